import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded, mapLoaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { readRecords } from '@/core/json/jsonRecord';
import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { postOnce } from '@/core/view-models/postOnce';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { choicePickerProps, type PickerChoice } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  buildExpenseSplitBody,
  checkExpenseSplit,
  type ExpenseSplit,
  readExpenseOption,
  SPLIT_METHODS,
  type SplitTruck,
} from './expenseSplit';
import { HR_REQUEST_FAILED, type HrShell } from './hrShell';
import { useHrLists, useHrShell } from './hrShellContext';

interface FoundExpenses {
  /** The search text that these options belong to. */
  readonly text: string;
  readonly options: readonly TypeaheadOption[];
}

interface SplitState extends ExpenseSplit {
  readonly truckSearch: string;
  readonly expense: PickerChoice;
  readonly expenses: Loaded<FoundExpenses>;
  readonly effectiveFrom: string;
}

const EXPENSES = '/hr/shared-costs/expenses';
const HELP =
  'This is not salary. Choose an existing expense to reference it. A second expense is not created, and the same expense cannot be allocated twice. Salary stays on the allocation above.';

function createSplitViewModel({ token, showInlineMessage }: HrShell) {
  const viewModel = createViewModel<SplitState>(
    {
      method: 'percent',
      total: '',
      trucks: [],
      truckSearch: '',
      expense: { id: '', label: '' },
      expenses: LOADING,
      effectiveFrom: businessDay(),
    },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;
  const search = autoLoadField(viewModel, 'expenses', {
    dependsOn: [EXPENSES],
    async load() {
      const text = getState().expense.label.trim();
      if (text.length < 2) return { text, options: [] };
      const query = new URLSearchParams({ q: text });
      const rows = readRecords(await fetchAuthedResource(`${EXPENSES}?${query}`, token));
      return { text, options: rows.flatMap((row) => readExpenseOption(row) ?? []) };
    },
  });
  return {
    ...viewModel,
    pickExpense(expense: PickerChoice) {
      const text = expense.label.trim();
      setState({ expense, ...(text.length < 2 && { expenses: ready({ text, options: [] }) }) });
      if (!expense.id) void search();
    },
    submit: () =>
      viewModel.runAction(
        'split',
        async () => {
          const state = getState();
          await postOnce(
            token,
            '/hr/shared-costs',
            buildExpenseSplitBody(state, state.expense.id, state.effectiveFrom),
          );
          return 'Existing expense referenced. No second expense was created.';
        },
        HR_REQUEST_FAILED,
      ),
  };
}

/** Splits an expense that is already in the books between trucks. */
export function ExpenseSplitForm() {
  const styles = useStyles(buildCardPageStyles);
  const shell = useHrShell();
  const [viewModel] = useState(() => createSplitViewModel(shell));
  const state = useStore(viewModel.store);
  useAutoReload(viewModel);
  const { setState } = viewModel.store;
  const check = checkExpenseSplit(state);
  return (
    <View role="group" aria-label="Split an existing expense" style={[styles.card, styles.form]}>
      <Text role="heading" style={styles.heading}>
        Split an existing expense
      </Text>
      <Text style={styles.hint}>{HELP}</Text>
      <ReadFailure message={state.expenses.message} onRetry={viewModel.load} />
      <TypeaheadSelect
        {...choicePickerProps(state.expense, viewModel.pickExpense)}
        label="Existing expense"
        placeholder="Search supplier, plate, or description"
        options={mapLoaded(state.expenses, ({ options }) => options)}
        filtered
        takesNamed={state.expenses.value?.text === state.expense.label.trim()}
        minQueryLength={2}
        nativePresentation="inline"
      />
      <View style={styles.fields}>
        <FormTextField
          label="Expense amount"
          number="whole"
          value={state.total}
          onChangeText={(text) => setState({ total: formatWholeAmountTyping(text) })}
          containerStyle={styles.small}
        />
        <View style={styles.small}>
          <DatePickField
            label="Effective from"
            value={state.effectiveFrom}
            onChange={(effectiveFrom) => setState({ effectiveFrom })}
            proposesToday
          />
        </View>
      </View>
      <CompactChoiceRow
        label="Split by"
        value={state.method}
        options={SPLIT_METHODS}
        onChange={(method) => setState({ method })}
      />
      <SplitTrucks
        split={state}
        search={state.truckSearch}
        onSearch={(truckSearch) => setState({ truckSearch })}
        onTrucks={(trucks) => setState({ trucks })}
      />
      <Text style={check.passes ? styles.strong : styles.hint}>{check.text}</Text>
      <ActionButton
        label="Reference existing expense"
        disabled={!check.passes || !state.expense.id}
        busy={state.busy.has('split')}
        onPress={() => void viewModel.submit()}
        style={styles.send}
      />
    </View>
  );
}

interface SplitTrucksProps {
  readonly split: ExpenseSplit;
  readonly search: string;
  onSearch(text: string): void;
  onTrucks(trucks: readonly SplitTruck[]): void;
}

function SplitTrucks({ split: { method, trucks }, search, onSearch, onTrucks }: SplitTrucksProps) {
  const styles = useStyles(buildCardPageStyles);
  const { trucks: options } = useHrLists();
  const isPercent = method === 'percent';
  const change = (id: string, share: string) =>
    onTrucks(trucks.map((truck) => (truck.id === id ? { ...truck, share } : truck)));
  return (
    <>
      <TypeaheadSelect
        label="Truck"
        placeholder="Search plate"
        value={search}
        chosen={null}
        options={options.filter(({ id }) => !trucks.some((truck) => truck.id === id))}
        onChangeText={onSearch}
        onSelect={({ id, label }) => {
          onTrucks([...trucks, { id: String(id), label, share: '' }]);
          onSearch('');
        }}
        showInitialOnFocus
        nativePresentation="inline"
      />
      {trucks.map(({ id, label, share }) => (
        <View key={id} role="group" aria-label={label} style={styles.row}>
          <Text style={styles.strong}>{label}</Text>
          {(isPercent || method === 'fixed') && (
            <FormTextField
              label={isPercent ? 'Percent' : 'Amount'}
              number={isPercent ? 'quantity' : 'whole'}
              value={share}
              onChangeText={(text) =>
                change(id, isPercent ? formatDecimalAmountTyping(text, -1) : formatWholeAmountTyping(text))
              }
              containerStyle={styles.small}
            />
          )}
          <ActionButton
            tone="quiet"
            label="Remove"
            accessibilityLabel={`Remove ${label}`}
            onPress={() => onTrucks(trucks.filter((truck) => truck.id !== id))}
          />
        </View>
      ))}
    </>
  );
}
