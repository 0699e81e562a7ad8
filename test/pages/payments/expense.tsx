/*
 * Runs the payment part of an expense form on loaded suppliers and bank accounts. The inner form
 * holds the amount, currency, supplier, payment draft and payee, and passes them to the funding
 * choices, which send back a new draft. The draft is turned into its payload on each render and
 * printed, so every choice shows its effect at once. The form mounts only after the lists have
 * loaded.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { ExpensePayToPicker } from '@/finance/payments/destinations/ExpensePayToPicker';
import { emptyExpensePayTo } from '@/finance/payments/destinations/expensePayTo';
import { ExpenseFundingChoices } from '@/finance/payments/expenses/ExpenseFundingChoices';
import { emptyExpensePayment, expensePaymentPayload } from '@/records/funding/expensePaymentDraft';
import { rowsToFundingSources } from '@/records/funding/fundingSources';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { Note } from '../kit/Note';
import { ReviewRows } from '../kit/ReviewRows';

/**
 * The `as const` keeps the ids as the literals 'tzs' and 'usd', from which the type of the
 * currency state is derived. A currency added here widens that type too.
 */
const CURRENCIES = [
  { id: 'tzs', label: 'Shillings' },
  { id: 'usd', label: 'Dollars' },
] as const;
const HELP = 'Diesel is booked on the route.';

/** The payment section of an expense form, and what the form would send. */
export default function Expense() {
  return (
    <ReviewRows paths={['/suppliers', '/bank-accounts']}>
      {(token, [suppliers = [], accounts = []]) => (
        <ExpenseForm token={token} suppliers={suppliers} accounts={accounts} />
      )}
    </ReviewRows>
  );
}

/**
 * The two lists come in the order of the paths requested above, suppliers first. Swapping the
 * paths would swap the lists without a type error, as both hold plain JSON records.
 */
interface ExpenseFormProps {
  readonly token: string;
  readonly suppliers: readonly JsonRecord[];
  readonly accounts: readonly JsonRecord[];
}

function ExpenseForm({ token, suppliers, accounts }: ExpenseFormProps) {
  // Kept as formatted text, the same form the field shows, and passed on to the funding choices
  // unparsed.
  const [amount, setAmount] = useState('250,000');
  // Also decides the funding sources, which are worked out again for the chosen currency on each
  // render. The exchange rate of 2,650 is passed only for dollars; for shillings it is undefined.
  const [currency, setCurrency] = useState<(typeof CURRENCIES)[number]['id']>('tzs');
  // An empty id is the "None" choice. The row offers it with at most the first three suppliers.
  const [supplierId, setSupplierId] = useState('');
  // While this is off, the funding choices get false in place of the payee picker. The payee's own
  // state stays in this component, so turning the chip off and on again brings back the same
  // value.
  const [asksPayee, setAsksPayee] = useState(false);
  // The function form builds the empty draft only on the first render. The fixed date keeps the
  // printed payload the same from day to day.
  const [draft, setDraft] = useState(() => emptyExpensePayment('2026-03-02'));
  const [payTo, setPayTo] = useState(emptyExpensePayTo);
  // Looked up only for its name. The result is undefined when no row has the chosen id, hence the
  // optional access where the label is read.
  const supplier = suppliers.find(({ id }) => id === supplierId);
  return (
    <View style={{ gap: 16 }}>
      <AmountFieldWithCalculator
        label="Amount of the cost"
        value={amount}
        onChangeText={(text) => setAmount(formatWholeAmountTyping(text))}
      />
      <CompactChoiceRow label="Currency" value={currency} options={CURRENCIES} onChange={(id) => setCurrency(id)} />
      <CompactChoiceRow
        label="Supplier"
        value={supplierId}
        options={[
          { id: '', label: 'None' },
          ...suppliers
            .slice(0, 3)
            .map((row) => ({ id: fieldText(row.id), label: `For ${fieldText(row.supplier_name)}` })),
        ]}
        onChange={setSupplierId}
      />
      <ChoiceChip label="With a payee" selected={asksPayee} onPress={() => setAsksPayee(!asksPayee)} />
      <ExpenseFundingChoices
        token={token}
        draft={draft}
        onChange={setDraft}
        sources={rowsToFundingSources(suppliers, accounts, { expenseCurrency: currency })}
        expenseAmount={amount}
        expenseCurrency={currency}
        exchangeRateTzsPerUsd={currency === 'usd' ? '2,650' : undefined}
        expenseSupplierId={supplierId}
        expenseSupplierLabel={fieldText(supplier?.supplier_name)}
        ownerLabel="Neema Joseph"
        description="Diesel at Chalinze"
        categoryHelp={HELP}
        payTo={
          asksPayee && <ExpensePayToPicker token={token} supplierId={supplierId} value={payTo} onChange={setPayTo} />
        }
      />
      <Note text={JSON.stringify(expensePaymentPayload(draft))} />
      <Note text={`${payTo.nickname || 'Nobody'} ${payTo.account}`} />
    </View>
  );
}
