import { useEffect } from 'react';

import { ExpenseFundingChoices } from '@/finance/payments/expenses/ExpenseFundingChoices';
import { personalSlice } from '@/finance/personal/list/personalSlice';
import { SharedSlipNote } from '@/finance/treasury/movements/SharedSlipNote';
import { rowsToFundingSources } from '@/records/funding/fundingSources';
import { loadReferences, referenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { FieldError } from '@/ui/inputs/FieldError';

import { isPersonalRevenues } from '../list/personalLists';
import { PersonalFields } from './PersonalFields';
import { personalForms, takeFilteredOwner } from './personalForms';

const LOADING = 'Loading truck owners and suppliers… you can start typing — matches appear as lists load.';

export function PersonalCreateFields() {
  const list = useOpenList();
  const forms = useListState(personalForms);
  const formKey = useListState((open) => forms.at(open, NEW_RECORD).key);
  const isExpense = useListState((open) => !isPersonalRevenues(open.opening().flags));
  const filteredOwner = useListState((open) => open.read(personalSlice).personalOwnerFilterId);
  const isWaiting = useListState((open) => {
    const picked = [referenceList(open, 'truckOwners'), referenceList(open, 'suppliers')];
    return picked.every(({ rows }) => rows.length === 0) && picked.some(({ status }) => status === 'loading');
  });
  useEffect(() => void loadReferences(list, ['truckOwners', 'suppliers', 'bankAccounts'], { priority: true }), [list]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter names another owner
  useEffect(() => takeFilteredOwner(list), [list, filteredOwner]);
  return (
    <>
      {isWaiting && <FormHelp text={LOADING} />}
      <SharedSlipNote formKey={formKey} />
      <FormText forms={forms} rowId={NEW_RECORD} field="description" placeholder="Maelezo / description" />
      <PersonalFields rowId={NEW_RECORD} />
      {isExpense && <PaymentChoices />}
    </>
  );
}

function PaymentChoices() {
  const forms = useListState(personalForms);
  const { draft, errors, form } = useRecordForm(forms, NEW_RECORD);
  const token = useListState((list) => list.opening().session.token);
  const suppliers = useListState((list) => referenceList(list, 'suppliers').rows);
  const accounts = useListState((list) => referenceList(list, 'bankAccounts').rows);
  return (
    <>
      <ExpenseFundingChoices
        token={token}
        draft={draft.payment}
        onChange={(payment) => form.type({ payment })}
        sources={rowsToFundingSources(suppliers, accounts)}
        expenseAmount={draft.amount}
        expenseSupplierId={draft.supplier_id}
        expenseSupplierLabel={draft.supplierQuery}
        expenseAccountId={draft.account_id}
        expenseAccountLabel={draft.accountQuery}
        exchangeRateTzsPerUsd={draft.exchange_rate_tzs_per_usd}
        ownerLabel={draft.ownerQuery}
        description={draft.description}
        categoryHelp="Personal expense: identify the owner/person. This stays separate from truck operating costs. The supplier/bank chosen above is the funding source. Post unpaid, record an already-made payment, or request payment. Requesting does not send a transfer."
      />
      <FieldError message={errors.payment} />
    </>
  );
}
