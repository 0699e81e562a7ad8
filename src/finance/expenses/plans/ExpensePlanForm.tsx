import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { selectedState } from '@/ui/buttons/selectedState';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { type ExpensePlansHost, PlanSupplierPicker } from './ExpensePlanPickers';
import { resolveInstallmentTzs } from './expensePlan';
import type { ExpensePlanForm as Form } from './expensePlansDesk';

const MODES = [
  { id: 'monthly', label: 'Each month' },
  { id: 'total', label: 'Total amount' },
] as const;
const CURRENCIES = [
  { id: 'TZS', label: 'TZS' },
  { id: 'USD', label: 'USD' },
] as const;

/** Starts the same monthly cost for one truck or several, each with a plan of its own. */
export function ExpensePlanForm(host: ExpensePlansHost) {
  const styles = useStyles(buildPaymentStyles);
  const { desk, token, supplierOptions, onPosted } = host;
  const { form, trucks, isBusy } = useStore(desk.store);
  const change = (changed: Partial<Form>) => desk.store.setState({ form: { ...form, ...changed } });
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
              keyboardType="decimal-pad"
              value={form.rateRaw}
              onChangeText={(text) => change({ rateRaw: formatDecimalAmountTyping(text, -1) })}
            />
          </View>
        )}
        <View style={layout.field}>
          <FormTextField
            label="Number of months * / Idadi ya miezi"
            placeholder="e.g. 36"
            keyboardType="number-pad"
            value={form.countRaw}
            onChangeText={(countRaw) => change({ countRaw })}
          />
        </View>
      </View>
      <Preview form={form} truckCount={trucks.length} />
      <DatePickField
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
        onPress={() => void desk.createPlan(token, onPosted)}
      />
    </View>
  );
}

function Preview({ form, truckCount }: { readonly form: Form; readonly truckCount: number }) {
  const styles = useStyles(buildPaymentStyles);
  if (!form.amountRaw.trim() || !form.countRaw.trim()) return null;
  const amount = resolveInstallmentTzs(form);
  if ('error' in amount) return <Text style={styles.hint}>{amount.error}</Text>;
  const { monthlyTzs, months, entered, rate, sourceTzs } = amount;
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

const MOST_TRUCKS = 80;

function TruckChoice({ desk, truckOptions }: ExpensePlansHost) {
  const styles = useStyles(buildPaymentStyles);
  const rows = useStyles(buildRowStyles);
  const { trucks, truckSearch } = useStore(desk.store);
  const search = truckSearch.trim().toLowerCase();
  const matches = truckOptions.filter(({ id, label }) => `${label}\n${id}`.toLowerCase().includes(search));
  const selected = new Set(trucks.map(({ id }) => id));
  const toggle = (id: string) => {
    const wanted = new Set(selected.has(id) ? [...selected].filter((other) => other !== id) : [...selected, id]);
    const options = truckOptions.map((option) => ({ id: String(option.id), label: option.label }));
    desk.store.setState({ trucks: options.filter((option) => wanted.has(option.id)) });
  };
  return (
    <View style={styles.rows}>
      <FormTextField
        label="Truck(s) * / Lori — chagua zaidi ya moja ikiwa ni sawa kwa kila lori"
        placeholder="Search trucks…"
        autoCapitalize="none"
        autoCorrect={false}
        value={truckSearch}
        onChangeText={(text) => desk.store.setState({ truckSearch: text })}
      />
      {trucks.length > 0 && (
        <View role="group" aria-label="Selected trucks" style={styles.innerBox}>
          <Text style={styles.section}>{`Selected (${trucks.length})`}</Text>
          <ScrollView style={layout.chosen} nestedScrollEnabled>
            <View style={styles.row}>
              {trucks.map(({ id, label }) => (
                <ChoiceChip key={id} label={`${label} ×`} onPress={() => toggle(id)} />
              ))}
            </View>
          </ScrollView>
        </View>
      )}
      <Text style={styles.hint}>
        Tap a truck below to add or remove. Same expense details apply to each selected truck (one plan per truck).
      </Text>
      {matches.length === 0 && (
        <Text style={styles.text}>{search ? 'No trucks match your search.' : 'No trucks loaded yet.'}</Text>
      )}
      <ScrollView style={layout.trucks} nestedScrollEnabled>
        {matches.slice(0, MOST_TRUCKS).map(({ id, label }) => {
          const isSelected = selected.has(String(id));
          return (
            <Pressable
              key={id}
              role="button"
              aria-label={label}
              {...selectedState(isSelected)}
              onPress={() => toggle(String(id))}
              style={[rows.truck, isSelected && rows.selected]}
            >
              <Text style={rows.label}>{label}</Text>
              <Text style={styles.hint}>{isSelected ? '✓ Selected' : 'Tap to select'}</Text>
            </Pressable>
          );
        })}
      </ScrollView>
      {matches.length > MOST_TRUCKS && <Text style={styles.hint}>Showing first 80 matches — narrow your search.</Text>}
    </View>
  );
}

const layout = StyleSheet.create({
  beside: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
  field: { flexGrow: 1, flexBasis: 200 },
  chosen: { maxHeight: 100 },
  trucks: { maxHeight: 220 },
});

const buildRowStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    truck: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingHorizontal: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
    },
    selected: { backgroundColor: palette.accentSoft },
    label: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
  });
