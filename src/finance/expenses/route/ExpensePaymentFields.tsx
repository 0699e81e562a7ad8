import { parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { ExpensePayToPicker } from '@/finance/payments/destinations/ExpensePayToPicker';
import { ExpenseFundingChoices } from '@/finance/payments/expenses/ExpenseFundingChoices';
import { canEditRecords } from '@/navigation/roles/recordRights';
import { canManageSupplierDestinations } from '@/navigation/roles/staffTaskRights';
import { rowsToFundingSources } from '@/records/funding/fundingSources';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import type { FieldErrors } from '@/resource-list/forms/recordForms';
import { FieldError } from '@/ui/inputs/FieldError';

import type { RouteExpenseDraft } from './routeExpenseDraft';

type PaymentChoice = Pick<RouteExpenseDraft, 'payment' | 'payTo'>;

interface ExpensePaymentFieldsProps {
  /** The fields that the payment depends on. */
  readonly draft: PaymentChoice &
    Pick<
      RouteExpenseDraft,
      | 'supplier_id'
      | 'supplier_query'
      | 'account_id'
      | 'account_query'
      | 'amount'
      | 'description'
      | 'expense_currency'
      | 'exchange_rate_tzs_per_usd'
    >;
  readonly errors: FieldErrors;
  /** Identifies the form among unconfirmed submissions. */
  readonly formKey: string;
  readonly categoryHelp?: string;
  onChange(change: Partial<PaymentChoice>): void;
}

/** All forms for expenses use these fields to pay, to request a payment, or to do neither. */
export function ExpensePaymentFields({
  draft,
  errors,
  formKey,
  categoryHelp = 'Approval does not pay.',
  onChange,
}: ExpensePaymentFieldsProps) {
  const { isWide } = useLayoutBreakpoint();
  const { token, roles } = useListState((list) => list.getSetup().session);
  const suppliers = useListState((list) => readReferenceList(list, 'suppliers').rows);
  const accounts = useListState((list) => readReferenceList(list, 'bankAccounts').rows);
  const { payment, payTo, supplier_id, expense_currency } = draft;
  const isSuppliersAccount = supplier_id !== '' && payTo.recipient === 'supplier';
  return (
    <>
      <ExpenseFundingChoices
        token={token}
        draft={payment}
        onChange={(next) => onChange({ payment: next })}
        sources={rowsToFundingSources(suppliers, accounts, { expenseCurrency: expense_currency })}
        expenseCurrency={expense_currency}
        exchangeRateTzsPerUsd={parseFxTzsPerUsd(draft.exchange_rate_tzs_per_usd)}
        expenseAmount={draft.amount}
        expenseSupplierId={supplier_id}
        expenseSupplierLabel={draft.supplier_query}
        expenseAccountId={draft.account_id}
        expenseAccountLabel={draft.account_query}
        description={draft.description}
        allowRecordPayment={canEditRecords(roles, true)}
        compact={!isWide}
        formKey={formKey}
        categoryHelp={categoryHelp}
        payTo={
          payment.intent === 'request_payment' && (
            <ExpensePayToPicker
              token={token}
              supplierId={supplier_id}
              value={payTo}
              onChange={(next) => onChange({ payTo: next })}
              canAdd={!isSuppliersAccount || canManageSupplierDestinations(roles)}
            />
          )
        }
      />
      <FieldError message={errors.funding_source_id} />
      <FieldError message={errors.payment_amount} />
    </>
  );
}
