import { useState } from 'react';
import { Text, View } from 'react-native';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { formatWhole } from '@/core/money/moneyText';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { QUICK_DATE_RANGES } from '@/reports/exportRanges';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { exportStateSlice, runExport } from '@/resource-list/exports/runExport';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { TruckRegistrationPeriodRulesPanel } from '@/ui/registrations/TruckRegistrationPeriodRulesPanel';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { ALL_DATES, dateRangeErrorMessage, type RegistrationName } from './registrationInvoices';
import { salesZipExport } from './registrationNameExports';
import {
  addSalesZipRegistration,
  changeSalesZipSelection,
  isSalesZipReady,
  loadSalesZipInvoices,
  loadSalesZipTrucks,
  removeSalesZipRegistration,
  type SalesZipState,
  salesZipRegistrationOptions,
  salesZipSlice,
  suggestPeriodRulesFromHistory,
} from './salesZip';
import { VatChoice } from './VatChoice';

/** Cached, because the panel of truck rules compares the array by identity. */
const labelsOf = memoizeByObject((registrations: readonly RegistrationName[]) =>
  registrations.map(({ label }) => label),
);

export function SalesZipForm() {
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <View role="group" aria-label="Export sales ZIP" style={styles.card}>
      <Text style={styles.hint}>
        Add registration name(s) and dates, tap <Text style={styles.strong}>Load invoices</Text>, then{' '}
        <Text style={styles.strong}>Export sales Excel ZIP</Text> (same button in the green toolbar above). Each
        registration becomes one Excel file: Summary sheet, then one sheet per customer (one row per payment).
      </Text>
      <VatChoice prefix="VAT on export: " without="No VAT" />
      <ZipSteps />
      <View style={styles.halves}>
        <View style={styles.half}>
          <Registrations />
          {!isWide && <TruckRules />}
        </View>
        <View style={styles.half}>
          <ZipDates />
        </View>
      </View>
      {isWide ? <TruckRules /> : <ZipSteps />}
    </View>
  );
}

function ZipSteps() {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const state = useListState((open) => open.read(salesZipSlice));
  const isBuilding = useListState((open) => open.read(exportStateSlice).running?.format === 'zip');
  const { registrations } = state.choice;
  const exportLabel = `2. Export sales Excel ZIP (${registrations.length})`;
  return (
    <View style={styles.row}>
      <ActionButton
        label={state.isLoading ? 'Loading…' : '1. Load invoices'}
        disabled={state.isLoading || registrations.length === 0}
        onPress={() => void loadSalesZipInvoices(list)}
      />
      <ActionButton
        label={isBuilding ? 'Building ZIP…' : exportLabel}
        tone={isSalesZipReady(state) ? 'primary' : 'plain'}
        disabled={isBuilding}
        // If nothing is loaded yet, this tells the user what to do first.
        onPress={() => void runExport(list, salesZipExport)}
      />
      <Text role="status" style={styles.hint}>
        {statusText(state)}
      </Text>
    </View>
  );
}

function statusText({ choice, loaded, isLoading }: SalesZipState): string {
  const { length } = choice.registrations;
  if (length === 0) return 'Add at least one registration name below.';
  const selected = `${countWithNoun(length, 'registration')} selected`;
  if (loaded?.choice === choice) {
    const found = `${selected} · Loaded invoices: ${formatWhole(loaded.count)}`;
    return loaded.count > 0 ? `${found} — ready to export` : found;
  }
  if (isLoading) return `${selected} · loading…`;
  return choice.from || choice.to
    ? `${selected} · step 1 → step 2`
    : `${selected} · pick dates below, then step 1 → step 2`;
}

function Registrations() {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const [search, setSearch] = useState('');
  const options = useListState(salesZipRegistrationOptions);
  const { choice } = useListState((open) => open.read(salesZipSlice));
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        showInitialOnFocus
        value={search}
        options={options}
        onChangeText={setSearch}
        onSelect={(option) => {
          addSalesZipRegistration(list, option);
          setSearch('');
        }}
        placeholder="Add registration name to ZIP export…"
        hint="Pick from the list. Each selection is included in the ZIP."
      />
      {choice.registrations.length > 0 && (
        <View style={styles.row}>
          {choice.registrations.map(({ id, label }) => (
            <ChoiceChip key={id} label={`${label} ×`} onPress={() => removeSalesZipRegistration(list, id)} />
          ))}
        </View>
      )}
    </>
  );
}

function TruckRules() {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const { choice, trucks, isSuggesting } = useListState((open) => open.read(salesZipSlice));
  useAutoLoad(['/trucks'], () => void loadSalesZipTrucks(list));
  return (
    <>
      <TruckRegistrationPeriodRulesPanel
        registrationNames={labelsOf(choice.registrations)}
        rules={choice.rules}
        onChange={(rules) => changeSalesZipSelection(list, { rules })}
        truckOptions={trucks.value ?? []}
        onSuggestFromHistory={() => void suggestPeriodRulesFromHistory(list)}
        suggestBusy={isSuggesting}
      />
      {trucks.status === 'failed' && choice.registrations.length > 0 && (
        <View style={styles.row}>
          <FieldError message={`Couldn't load the trucks. ${trucks.message}`} />
          <ActionButton label="Try again" tone="quiet" onPress={() => void loadSalesZipTrucks(list)} />
        </View>
      )}
    </>
  );
}

function ZipDates() {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const { choice } = useListState((open) => open.read(salesZipSlice));
  const ranges = QUICK_DATE_RANGES.filter(({ id }) => id === 'this_year' || id === 'last_cal_year');
  return (
    <>
      <View style={styles.fields}>
        <View style={styles.small}>
          <DatePickField
            label="From (optional)"
            emptyLabel="All dates"
            allowEmpty
            value={choice.from}
            onChange={(from) => changeSalesZipSelection(list, { from })}
          />
        </View>
        <View style={styles.small}>
          <DatePickField
            label="To (optional)"
            emptyLabel="All dates"
            allowEmpty
            value={choice.to}
            onChange={(to) => changeSalesZipSelection(list, { to })}
          />
        </View>
      </View>
      <FieldError message={dateRangeErrorMessage(choice)} />
      <Text style={styles.hint}>Quick range — fills From/To (then tap Load invoices):</Text>
      <View style={styles.row}>
        {ranges.map(({ id, label, rangeAt }) => (
          <FilterChip key={id} label={label} onPress={() => changeSalesZipSelection(list, rangeAt(new Date()))} />
        ))}
        <FilterChip label="Clear dates" onPress={() => changeSalesZipSelection(list, ALL_DATES)} />
      </View>
    </>
  );
}
