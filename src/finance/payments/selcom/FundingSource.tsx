import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { FieldError } from '@/ui/inputs/FieldError';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { buildPaymentStyles } from '../paymentStyles';
import { type FundingState, selectableFundingSources } from './fundingInternals';
import {
  compactFundingSummary,
  fundingPickerOpen,
  type SelcomFundingSourceRow,
  visibleFundingSources,
} from './fundingRules';
import type { FundingViewModel } from './fundingViewModel';

interface FundingSourceProps {
  readonly viewModel: FundingViewModel;
  readonly state: FundingState;
  readonly source: SelcomFundingSourceRow | null;
}

export function FundingSource({ viewModel, state, source }: FundingSourceProps) {
  const styles = useStyles(buildPaymentStyles);
  const { draft, isChangingSource } = state;
  const ofBanks = draft.kind === 'bank';
  const sources = selectableFundingSources(state);
  return (
    <>
      {source && <ChosenSource source={source} onChange={viewModel.changeSource} />}
      {fundingPickerOpen(draft.sourceId, isChangingSource) && (
        <TypeaheadSelect
          label={ofBanks ? 'Search bank' : 'Search supplier'}
          placeholder={ofBanks ? 'Search bank name or account number' : 'Search supplier name'}
          options={visibleFundingSources(sources, draft.search).map(sourceOption)}
          filtered
          total={visibleFundingSources(sources, draft.search, sources.length).length}
          showInitialOnFocus
          showLoadingWhenEmpty={false}
          emptyOptionsHint="No bank or supplier matches your search."
          nativePresentation="inline"
          value={draft.search}
          chosen={source && sourceOption(source)}
          takesNamed
          onChangeText={(search) => viewModel.change({ search })}
          onSelect={({ id, label }) => viewModel.chooseSource(String(id), label)}
        />
      )}
      {!source && <Text style={styles.hint}>Search and select a source. Payable debt cannot be used as funding.</Text>}
    </>
  );
}

function sourceOption(source: SelcomFundingSourceRow) {
  const { title, available, payable, restriction } = compactFundingSummary(source);
  return {
    id: source.id,
    label: title,
    subtitle: joinFilled([available, payable, restriction], ' · '),
    detail: source.number,
  };
}

interface ChosenSourceProps {
  readonly source: SelcomFundingSourceRow;
  onChange(): void;
}

function ChosenSource({ source, onChange }: ChosenSourceProps) {
  const styles = useStyles(buildPaymentStyles);
  const { title, available, payable, restriction } = compactFundingSummary(source);
  return (
    <View role="group" aria-label="Source" style={styles.innerBox}>
      <View style={styles.head}>
        <Text style={[styles.text, styles.headText]}>{title}</Text>
        <Pressable role="button" aria-label="Change source" hitSlop={12} onPress={onChange}>
          <Text style={styles.link}>Change source</Text>
        </Pressable>
      </View>
      <Text style={styles.strong}>{available}</Text>
      {payable !== '' && <Text style={styles.hint}>{payable}</Text>}
      <FieldError message={restriction} />
    </View>
  );
}
