import { useEffect } from 'react';

import { ExpenseFundingChoices } from '@/finance/payments/expenses/ExpenseFundingChoices';
import { personalSlice } from '@/finance/personal/list/personalSlice';
import { SharedSlipNote } from '@/finance/treasury/movements/SharedSlipNote';
import { rowsToFundingSources } from '@/records/funding/fundingSources';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { FieldError } from '@/ui/inputs/FieldError';

import { isPersonalRevenues } from '../list/personalLists';
import { PersonalFields } from './PersonalFields';
import { fillOwnerFromFilter, getPersonalForms } from './personalForms';

const LOADING = 'Loading truck owners and suppliers… you can start typing — matches appear as lists load.';

export function PersonalCreateFields() {
  const list = useOpenList();
  const forms = useListState(getPersonalForms);
  const formKey = useListState((open) => forms.getForm(open, NEW_RECORD_ID).key);
  const isExpense = useListState((open) => !isPersonalRevenues(open.getSetup().flags));
  const filteredOwner = useListState((open) => open.read(personalSlice).personalOwnerFilterId);
  const isWaiting = useListState((open) => {
    const picked = [readReferenceList(open, 'truckOwners'), readReferenceList(open, 'suppliers')];
    return picked.every(({ rows }) => rows.length === 0) && picked.some(({ status }) => status === 'loading');
  });
  useEffect(
    () => void loadReferenceLists(list, ['truckOwners', 'suppliers', 'bankAccounts'], { priority: true }),
    [list],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter names another owner
  useEffect(() => fillOwnerFromFilter(list), [list, filteredOwner]);
  return (
    <>
      {isWaiting && <FormHelp text={LOADING} />}
      <SharedSlipNote formKey={formKey} />
      <FormText forms={forms} rowId={NEW_RECORD_ID} field="description" placeholder="Maelezo / description" />
      <PersonalFields rowId={NEW_RECORD_ID} />
      {isExpense && <PaymentChoices />}
    </>
  );
}

function PaymentChoices() {
  const forms = useListState(getPersonalForms);
  const { draft, errors, form } = useRecordForm(forms, NEW_RECORD_ID);
  const token = useListState((list) => list.getSetup().session.token);
  const suppliers = useListState((list) => readReferenceList(list, 'suppliers').rows);
  const accounts = useListState((list) => readReferenceList(list, 'bankAccounts').rows);
  return (
    <>
      <ExpenseFundingChoices
        token={token}
        draft={draft.payment}
        formKey={draft.submissionId}
        onChange={(payment) => form.updateDraft({ payment })}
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
