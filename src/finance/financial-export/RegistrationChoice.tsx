import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { registrationKey } from '@/records/expenses/registrationExport';
import { QUICK_DATE_RANGES } from '@/reports/exportRanges';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { TruckRegistrationPeriodRulesPanel } from '@/ui/registrations/TruckRegistrationPeriodRulesPanel';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';
import { isReversedRange, REVERSED_DATES_MESSAGE } from './exportState';
import { buildExportStyles } from './exportStyles';
import { useFinancialExport } from './FinancialExportContext';

/** Step 1: registration names, and rules for trucks that changed theirs. */
export function RegistrationChoice() {
  const styles = useStyles(buildExportStyles);
  const { viewModel, state } = useFinancialExport();
  const [search, setSearch] = useState('');
  const { choice, registrations, trucks, isSuggesting } = state;
  const { names, rules } = choice;
  const taken = names.map(registrationKey);
  return (
    <View style={styles.step}>
      <Text role="heading" style={styles.label}>
        Step 1 · Registrations
      </Text>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        label={null}
        showInitialOnFocus
        value={search}
        options={(registrations.value ?? []).filter(({ label }) => !taken.includes(registrationKey(label)))}
        onChangeText={setSearch}
        onSelect={({ label }) => {
          viewModel.addName(label);
          setSearch('');
        }}
        placeholder="Add registration to ZIP export…"
        hint="Pick from list. Each selection adds to the ZIP set."
      />
      {registrations.status === 'failed' && (
        <View role="alert" style={[styles.notice, styles.doubt]}>
          <Text style={styles.text}>{`Couldn't load the registration names. ${registrations.message}`}</Text>
          <ActionButton label="Try again" tone="quiet" onPress={viewModel.loadReferences} />
        </View>
      )}
      {names.length > 0 && (
        <View style={styles.row}>
          {names.map((name) => (
            <ChoiceChip
              key={name}
              label={`${name} ×`}
              onPress={() => viewModel.choose({ names: names.filter((other) => other !== name) })}
            />
          ))}
        </View>
      )}
      <TruckRegistrationPeriodRulesPanel
        registrationNames={names}
        rules={rules}
        onChange={(changed) => viewModel.choose({ rules: changed })}
        truckOptions={trucks.value ?? []}
        onSuggestFromHistory={() => void viewModel.suggestRules()}
        suggestBusy={isSuggesting}
      />
      {names.length > 0 && trucks.status === 'failed' && (
        <ReadFailure message={`Couldn't load the trucks. ${trucks.message}`} onRetry={viewModel.loadReferences} />
      )}
    </View>
  );
}

export function DateRange() {
  const styles = useStyles(buildExportStyles);
  const { viewModel, state } = useFinancialExport();
  const { from, to } = state.choice;
  return (
    <View style={styles.step}>
      <Text role="heading" style={styles.label}>
        Step 2 · Date range
      </Text>
      <View style={styles.fields}>
        <View style={styles.field}>
          <DatePickField
            label="From"
            emptyLabel="YYYY-MM-DD"
            allowEmpty
            value={from}
            onChange={(day) => viewModel.choose({ from: day })}
          />
        </View>
        <View style={styles.field}>
          <DatePickField
            label="To"
            emptyLabel="YYYY-MM-DD"
            allowEmpty
            value={to}
            onChange={(day) => viewModel.choose({ to: day })}
          />
        </View>
      </View>
      <FieldError id="range-error" message={isReversedRange(state.choice) ? REVERSED_DATES_MESSAGE : null} />
      <Text style={styles.text}>Quick ranges (then tap Load data in step 3):</Text>
      <FilterChipRow withoutMargin label="Quick ranges" wraps>
        {QUICK_DATE_RANGES.map(({ id, label, rangeAt }) => {
          const range = rangeAt(new Date());
          return (
            <FilterChip
              key={id}
              label={label}
              selected={range.from === from && range.to === to}
              onPress={() => viewModel.choose(range)}
            />
          );
        })}
        {(from !== '' || to !== '') && (
          <FilterChip label="Clear dates" onPress={() => viewModel.choose({ from: '', to: '' })} />
        )}
      </FilterChipRow>
    </View>
  );
}

export function LoadButton() {
  const styles = useStyles(buildExportStyles);
  const { viewModel, state } = useFinancialExport();
  return (
    <>
      <Text role="heading" style={styles.label}>
        Step 3 · Load
      </Text>
      <ActionButton
        label={state.isLoading ? 'Loading…' : 'Load data'}
        busy={state.isLoading}
        onPress={() => void viewModel.loadData()}
      />
    </>
  );
}
