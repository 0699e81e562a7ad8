/*
 * Lets the user enter one set of expense details and start one installment plan per selected
 * truck. The inputs live in the view model's store: fields write back through change or setState,
 * and the next render reads the new state. The preview runs the entered amount through
 * resolveInstallmentTzs and shows either the monthly shillings or the reason there is none yet.
 * The button hands over only the token and onPosted, so createPlan has to take trucks and fields
 * from the store itself.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ManySelect } from '@/ui/inputs/ManySelect';

import { PlanSupplierPicker, type SharedExpensePlanProps } from './ExpensePlanPickers';
import { resolveInstallmentTzs } from './expensePlan';
import type { ExpensePlanDraft as Form } from './expensePlansStore';

/**
 * The ids are the draft's own mode values, so a chosen id goes into the form without conversion.
 * Without "as const" they would be plain strings and not fit the draft's type.
 */
const MODES = [
  { id: 'monthly', label: 'Each month' },
  { id: 'total', label: 'Total amount' },
] as const;
const CURRENCIES = [
  { id: 'TZS', label: 'TZS' },
  { id: 'USD', label: 'USD' },
] as const;

/** Creates a plan for each selected truck. */
export function ExpensePlanForm(host: SharedExpensePlanProps) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, token, supplierOptions, onPosted } = host;
  const { form, trucks, isBusy } = useStore(viewModel.store);
  // Merges the changed fields into the form as this render saw it. Two calls from the same render
  // would both start from that form and the second would undo the first, so fields that change
  // together belong in one call.
  const change = (changed: Partial<Form>) => viewModel.store.setState({ form: { ...form, ...changed } });
  // The rate field appears for USD only. A rate typed before switching back to TZS stays in the
  // form, but resolveInstallmentTzs reads it for USD alone, so it has no effect on a TZS plan.
  const { currency, mode } = form;
  const amountLabel =
    mode === 'total' ? `Total amount (${currency}) * / Jumla` : `Monthly amount (${currency}) * / Kiasi kwa mwezi`;
  return (
    <View style={styles.innerForm}>
      <TruckChoice {...host} />
      <PlanSupplierPicker
        token={token}
        options={supplierOptions}
        value={form.supplier}
        onChange={(supplier) => change({ supplier })}
      />
      <FormTextField
        label="Expense name * / Jina la gharama"
        placeholder="e.g. TRUCK INSTALMENT"
        value={form.name}
        onChangeText={(name) => change({ name })}
      />
      <View style={layout.beside}>
        <CompactChoiceRow
          label="How to enter the amount / Jinsi ya kuweka kiasi"
          value={mode}
          options={MODES}
          onChange={(chosen) => change({ mode: chosen })}
        />
        <CompactChoiceRow
          label="Currency / Sarafu"
          value={currency}
          options={CURRENCIES}
          onChange={(chosen) => change({ currency: chosen })}
        />
      </View>
      <View style={layout.beside}>
        <View style={layout.field}>
          <AmountFieldWithCalculator
            label={amountLabel}
            placeholder={currency === 'TZS' ? 'e.g. 2870573' : 'e.g. 1000'}
            amountFormat="decimal"
            value={form.amountRaw}
            onChangeText={(text) => change({ amountRaw: formatDecimalAmountTyping(text) })}
          />
        </View>
        {currency === 'USD' && (
          <View style={layout.field}>
            <FormTextField
              label="Exchange rate * / Kiwango (1 USD = TZS)"
              placeholder="e.g. 2650"
              number="amount"
              value={form.rateRaw}
              onChangeText={(text) => change({ rateRaw: formatDecimalAmountTyping(text, -1) })}
            />
          </View>
        )}
        <View style={layout.field}>
          <FormTextField
            label="Number of months * / Idadi ya miezi"
            placeholder="e.g. 36"
            number="whole"
            value={form.countRaw}
            onChangeText={(countRaw) => change({ countRaw })}
          />
        </View>
      </View>
      <Preview form={form} truckCount={trucks.length} />
      <DatePickField
        proposesToday
        label="First post date * / Tarehe ya kuanza"
        value={form.startDate}
        onChange={(startDate) => change({ startDate })}
      />
      <FormTextField
        label="Description (optional) / Maelezo"
        placeholder="Optional note"
        value={form.description}
        onChangeText={(description) => change({ description })}
      />
      <ActionButton
        label={trucks.length > 1 ? `Start ${trucks.length} installment plans` : 'Start installment plan'}
        accessibilityLabel={isBusy ? 'Saving…' : undefined}
        busy={isBusy}
        onPress={() => void viewModel.createPlan(token, onPosted)}
      />
    </View>
  );
}

function Preview({ form, truckCount }: { readonly form: Form; readonly truckCount: number }) {
  const styles = useStyles(buildPaymentStyles);
  // An empty amount or month count shows nothing, so a form not yet filled in doesn't open with an
  // error. A missing dollar rate isn't checked here and does bring up its message.
  if (!form.amountRaw.trim() || !form.countRaw.trim()) return null;
  const amount = resolveInstallmentTzs(form);
  if ('error' in amount) return <Text style={styles.hint}>{amount.error}</Text>;
  const { monthlyTzs, months, entered, rate, sourceTzs } = amount;
  // Parts that don't apply are false and drop out in filter(Boolean). A total of USD 10,000 at
  // 2650 over 36 months gives 26,500,000 shillings, 736,111 a month and a plan total of
  // 26,499,996: the plan total multiplies the rounded month, so it can differ from the typed
  // amount.
  const facts = [
    `${months} months · plan total ${formatMoneyWhole(monthlyTzs * months)}`,
    form.mode === 'total' && `${form.currency} ${entered} ÷ ${months}`,
    rate !== null && `USD ${entered} × ${rate} = ${formatMoneyWhole(sourceTzs)}`,
    truckCount > 1 && `${truckCount} trucks, one plan each`,
  ];
  return (
    <View style={styles.innerBox}>
      <Text style={styles.hint}>Each month / Kila mwezi — posted in TZS</Text>
      <Text style={styles.title}>{formatMoneyWhole(monthlyTzs)}</Text>
      <Text style={styles.text}>{facts.filter(Boolean).join(' · ')}</Text>
    </View>
  );
}

function TruckChoice({ viewModel, truckOptions }: SharedExpensePlanProps) {
  const { trucks, truckSearch } = useStore(viewModel.store);
  // An empty search matches every option, since includes('') is true. Label and id are searched as
  // one text with a line break between them, so a search can't match the end of a label joined to
  // the start of an id.
  const search = truckSearch.trim().toLowerCase();
  const toggle = (id: string) => {
    const selected = trucks.map((truck) => truck.id);
    const wanted = new Set(selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id]);
    // Ids become strings here because the selection is compared by string id; a numeric id would
    // never be found in the set.
    const options = truckOptions.map((option) => ({ id: String(option.id), label: option.label }));
    // Builds the selection from the options instead of appending, so trucks keep the order of
    // truckOptions whatever the order of taps. A selected truck that is no longer among the
    // options drops out at the next tap.
    viewModel.store.setState({ trucks: options.filter((option) => wanted.has(option.id)) });
  };
  return (
    <ManySelect
      label="Truck(s) * / Lori — chagua zaidi ya moja ikiwa ni sawa kwa kila lori"
      placeholder="Search trucks…"
      query={truckSearch}
      onQueryChange={(text) => viewModel.store.setState({ truckSearch: text })}
      options={truckOptions.filter(({ id, label }) => `${label}\n${id}`.toLowerCase().includes(search))}
      selected={trucks}
      onToggle={({ id }) => toggle(String(id))}
      hint="Tap a truck below to add or remove. Same expense details apply to each selected truck (one plan per truck)."
      emptyText={search ? 'No trucks match your search.' : 'No trucks loaded yet.'}
    />
  );
}

const layout = StyleSheet.create({
  beside: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
  field: { flexGrow: 1, flexBasis: 200 },
});
