import { Text } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { findInstitution, searchInstitutions } from '@/records/payouts/institutions';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { DestinationsState } from '../destinations/DestinationsState';
import { buildPaymentStyles } from '../paymentStyles';
import type { useSelcomPayoutPanel } from './useSelcomPayoutPanel';

interface LookupTargetProps {
  readonly panel: ReturnType<typeof useSelcomPayoutPanel>;
}

export function LookupTarget({ panel }: LookupTargetProps) {
  const { tab, search, institution } = panel.entry;
  if (tab === 'favourite') return <Favourites panel={panel} />;
  const isBank = tab === 'bank';
  return (
    <TypeaheadSelect
      label={isBank ? 'Choose bank' : 'Choose mobile network'}
      placeholder={isBank ? 'Search Selcom, Amana, NMB…' : 'Search Mixx by Yas, M-Pesa, Airtel…'}
      emptyOptionsHint="No supported institution matches. Typing does not create one."
      options={searchInstitutions(search, tab).map(({ code, name }) => ({ id: code, label: name }))}
      filtered
      takesNamed
      showInitialOnFocus
      showLoadingWhenEmpty={false}
      nativePresentation="inline"
      webPresentation="inline"
      value={search}
      chosen={institution && { id: institution.code, label: institution.name }}
      onChangeText={(text) => panel.chooseInstitution(text, null)}
      onSelect={({ id }) => {
        const found = findInstitution(String(id));
        if (found?.channel === tab) panel.chooseInstitution(found.name, found);
      }}
    />
  );
}

function Favourites({ panel }: LookupTargetProps) {
  const styles = useStyles(buildPaymentStyles);
  const { list, reload } = panel.saved;
  return (
    <>
      <DestinationsState list={list} onRetry={reload} />
      {list.status === 'ready' && list.value.length === 0 && (
        <Text style={styles.hint}>No saved destinations yet.</Text>
      )}
      {list.value?.map((destination) => (
        <ActionButton
          key={destination.id}
          tone="plain"
          label={favouriteText(destination)}
          onPress={() => panel.chooseFavourite(destination)}
        />
      ))}
      <Text style={styles.hint}>Selecting a favourite fills the destination. It does not submit, approve, or pay.</Text>
    </>
  );
}

function favouriteText({ nickname, institutionName, accountMasked, isDefault }: PayoutDestination): string {
  return joinFilled([nickname, institutionName, accountMasked, isDefault && 'default'], ' · ');
}
