import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import { type AccountExchange, formatConvertedAmount, formatRateTyping } from './accountExchange';
import { getMovementFormExchange, movementForms } from './accountFlows';
import { AccountPicker, SupplierPicker } from './FormPickers';
import { readMovementKind } from './moneyMovements';

const FIELD = { forms: movementForms, rowId: NEW_RECORD_ID };

/** The fields for a new deposit, withdrawal, transfer between accounts, or top-up. */
export function AccountFlowFields() {
  const { draft, errors, form } = useRecordForm(movementForms, NEW_RECORD_ID);
  const kind = useListState((list) => readMovementKind(list.getSetup().flags));
  const exchange = useListState(getMovementFormExchange);
  const pays = (
    <AccountPicker
      value={draft.fromAccount}
      onChange={(fromAccount) => form.updateDraft({ fromAccount })}
      placeholder="From account — search…"
      hint="Chagua account ya kutoa fedha."
      error={errors.fromAccount}
    />
  );
  const amountLabel = exchange.from ? `Amount (${exchange.from}) *` : 'Amount *';
  const rate = exchange.needsRate && (
    <>
      <FormText
        {...FIELD}
        field="exchangeRate"
        label="Exchange rate (1 USD = ? TZS) *"
        placeholder="e.g. 2650"
        number="amount"
        asTyped={formatRateTyping}
      />
      <FormHelp text={kind === 'topup' ? topupHint(draft.amount, exchange) : transferHint(exchange)} />
    </>
  );
  const day = (
    <FormDate
      {...FIELD}
      field="date"
      label={kind === 'transfer' ? 'Transfer date *' : 'Transaction date *'}
      proposesToday
    />
  );
  return (
    <>
      {(kind === 'cash' || kind === 'other') && (
        <FieldRow>
          <FormAmount {...FIELD} field="amount" label="Amount *" placeholder="Amount" calculatorTitle="Amount" />
          {day}
        </FieldRow>
      )}
      {kind === 'cash' && (
        <FieldRow>
          <AccountPicker
            value={draft.account}
            onChange={(account) => form.updateDraft({ account })}
            placeholder="Account — search by bank/account name…"
            hint="Chagua account kutoka orodha."
            error={errors.account}
          />
          <FormText {...FIELD} field="method" placeholder="Method (cash/mobile/bank/check/atm)" autoCapitalize="none" />
        </FieldRow>
      )}
      {kind === 'transfer' && (
        <>
          <FieldRow>
            {pays}
            <AccountPicker
              value={draft.toAccount}
              onChange={(toAccount) => form.updateDraft({ toAccount })}
              placeholder="To account — search…"
              hint="Chagua account inayopokea fedha."
              error={errors.toAccount}
            />
          </FieldRow>
          <FieldRow>
            {day}
            <FormAmount {...FIELD} field="amount" label={amountLabel} placeholder={amountExample(exchange.from)} />
          </FieldRow>
          {rate}
        </>
      )}
      {kind === 'topup' && (
        <>
          <FieldRow>
            {pays}
            <SupplierPicker
              value={draft.supplier}
              onChange={(supplier) => form.updateDraft({ supplier })}
              placeholder="Supplier — search by name…"
              hint="Chagua supplier kutoka orodha."
              error={errors.supplier}
            />
          </FieldRow>
          <FieldRow>
            {day}
            <FormAmount
              {...FIELD}
              field="amount"
              label={amountLabel}
              placeholder={exchange.from === 'USD' ? 'e.g. 100 USD' : 'e.g. 500,000 TZS'}
              calculatorTitle="Topup amount"
            />
          </FieldRow>
          {rate}
        </>
      )}
      <FieldRow>
        <FormText {...FIELD} field="reference" placeholder="Reference" />
        <FormText {...FIELD} field="note" placeholder="Note" />
        <FormText {...FIELD} field="status" placeholder="Status (completed, pending, failed)" autoCapitalize="none" />
      </FieldRow>
    </>
  );
}

function amountExample(currency: AccountCurrency | null): string {
  if (currency === 'USD') return 'e.g. 100 USD';
  return currency === 'TZS' ? 'e.g. 500,000' : 'Amount';
}

function transferHint(exchange: AccountExchange): string {
  const { from, to } = exchange;
  return (
    formatConvertedAmount(exchange) || `Cross-currency transfer: debit ${from}, credit ${to} using the rate above.`
  );
}

function topupHint(amount: string, { converted }: AccountExchange): string {
  if (converted === null) return 'USD account — supplier balance is credited in TZS using the rate above.';
  const debit = formatMoneyWhole(parseWholeAmountInput(amount), 'USD');
  return `Bank debits ${debit} · Supplier receives ${formatMoneyWhole(converted)}`;
}
