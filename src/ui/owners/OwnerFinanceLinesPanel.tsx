import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { joinFilled } from '@/core/json/recordFields';
import { formatWithCents } from '@/core/money/moneyText';
import { isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { financeKindLabel, OWNER_FINANCE_KINDS } from '@/records/owners/financeLines';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { FinanceLineList } from './FinanceLineList';
import {
  createFinanceLinesViewModel,
  type FinanceFileFormat,
  type FinanceLinesViewModel,
} from './financeLinesViewModel';

interface OwnerFinanceLinesPanelProps {
  /** The truck owner whose lines the office wants to see. Truck owners only see their own. */
  readonly ownerId?: string;
  /** The truck that is selected at first. */
  readonly truckId?: string;
  readonly presetTruckLabel?: string;
}

const FORMATS: readonly (readonly [format: FinanceFileFormat, label: string])[] = [
  ['excel', 'Excel'],
  ['pdf', 'PDF'],
];
const KINDS = OWNER_FINANCE_KINDS.map(({ id, label }) => ({ value: id, label }));

/** A truck owner's own costs and income apart from the trucks, and the indirect costs of the trucks. */
export function OwnerFinanceLinesPanel({ ownerId = '', ...truck }: OwnerFinanceLinesPanelProps) {
  const { token, currentRoles } = useAuth();
  const owner = isTruckOwnerRole(currentRoles) ? '' : ownerId.trim();
  return token && <FinanceLines key={[token, owner, truck.truckId].join(' ')} token={token} owner={owner} {...truck} />;
}

interface FinanceLinesProps extends Omit<OwnerFinanceLinesPanelProps, 'ownerId'> {
  readonly token: string;
  readonly owner: string;
}

function FinanceLines({ token, owner, truckId = '', presetTruckLabel = '' }: FinanceLinesProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createFinanceLinesViewModel(token, owner, truckId));
  const { choice, shown, isReading, busy } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const lines = shown.value;
  const { kind } = lines?.choice ?? choice;
  const isOfPreset = truckId !== '' && (lines?.choice ?? choice).truckId === truckId;
  const isWaiting = isReading || shown.status === 'loading';
  const exporting = busy.get('export');
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.strong}>
        {joinFilled([financeKindLabel(kind), isOfPreset && presetTruckLabel], ' · ')}
      </Text>
      <FinanceLinesFilters viewModel={viewModel} />
      {lines && lines.note !== '' && <Text style={styles.hint}>{lines.note}</Text>}
      <ReadFailure message={isReading ? null : shown.message} onRetry={viewModel.retry} />
      <View style={styles.row}>
        {lines && (
          <Text style={styles.strong}>{`Total ${formatWithCents(lines.total)} · ${lines.lineCount} lines`}</Text>
        )}
        {FORMATS.map(([format, label]) => (
          <ExportButton
            key={format}
            label={exporting === format ? `${label}…` : label}
            busy={exporting !== undefined}
            disabled={!lines || isWaiting}
            onPress={() => void viewModel.export(format)}
          />
        ))}
        {isWaiting && <Spinner aria-label="Loading lines" />}
      </View>
      {lines && lines.lines.length > 0 && <FinanceLineList key={lines.query} kind={kind} lines={lines.lines} />}
      {lines && lines.lines.length === 0 && !isWaiting && <Text style={styles.text}>No lines in this range.</Text>}
    </View>
  );
}

function FinanceLinesFilters({ viewModel }: { readonly viewModel: FinanceLinesViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { choice, shown } = useStore(viewModel.store);
  const trucks = shown.value?.trucks ?? [];
  return (
    <>
      <FilterChips
        withoutMargin
        label="Kind of lines"
        choices={KINDS}
        chosen={choice.kind}
        onChoose={(kind) => void viewModel.choose({ kind })}
        wraps
      />
      <View style={[styles.fields, layout.period]}>
        <FormTextField
          label="Month"
          placeholder="2026-03"
          autoCapitalize="none"
          autoCorrect={false}
          maxLength={7}
          value={choice.month}
          onChangeText={(month) => void viewModel.choose({ month })}
          containerStyle={styles.small}
        />
        <View style={layout.days}>
          <View style={styles.small}>
            <DatePickField
              label="From"
              allowEmpty
              value={choice.from}
              onChange={(from) => void viewModel.choose({ from })}
              emptyLabel="Optional"
            />
          </View>
          <View style={styles.small}>
            <DatePickField
              label="To"
              allowEmpty
              value={choice.to}
              onChange={(to) => void viewModel.choose({ to })}
              emptyLabel="Optional"
            />
          </View>
        </View>
      </View>
      <Text style={styles.hint}>Month (YYYY-MM). A month replaces the From/To range.</Text>
      <FilterChips
        withoutMargin
        label="Truck"
        choices={[
          { value: '', label: 'All owned trucks' },
          ...trucks.map(({ id, registration }) => ({ value: id, label: registration || id })),
        ]}
        chosen={choice.truckId}
        onChoose={(truckId) => void viewModel.choose({ truckId })}
      />
    </>
  );
}

const layout = StyleSheet.create({
  period: { maxWidth: 640 },
  days: { flexDirection: 'row', flexGrow: 2, flexBasis: 280, maxWidth: '100%', gap: PREMIUM_SPACE.md },
});
