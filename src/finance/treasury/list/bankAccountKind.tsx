import { showAlert } from '@/platform/dialogs';
import type { CardAction, CardHeader, RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { SummaryNote } from '@/resource-list/frame/SummaryText';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { bankAccountForms, createBankAccount } from '../accounts/bankAccounts';
import { type CashDirection, openAccountTransferForm, openCashMovementForm } from '../movements/accountMoney';
import { loadOutdatedBankStatement } from '../statement/bankStatements';
import { BankAccountSummary, TestAccountsChip } from './BankAccountSummary';
import { bankAccountCard, readBankAccountId } from './bankAccountCard';
import { bankAccountRows } from './bankAccountRows';
import { bankAccountSlice } from './bankAccountSlice';

const BankAccountFields = createLazyComponent(
  async () => (await import('../accounts/BankAccountFields')).BankAccountFields,
);
const BankAccountDetails = createLazyComponent(
  async () => (await import('../accounts/BankAccountDetails')).BankAccountDetails,
);
const CashMovementDialog = createLazyComponent(
  async () => (await import('../movements/AccountMoneyDialogs')).CashMovementDialog,
);
const AccountTransferDialog = createLazyComponent(
  async () => (await import('../movements/AccountMoneyDialogs')).AccountTransferDialog,
);

const MAY_NOT_CREATE = 'Your role cannot add or edit bank details. Admin, Accountant, or Management can.';

function BankAccountCreateForm() {
  const list = useOpenList();
  const mayManage = useListState((open) => open.getSetup().rights.canManageBankDetails);
  if (!mayManage) {
    return <SummaryNote text={MAY_NOT_CREATE} />;
  }
  return (
    <CreateForm
      forms={bankAccountForms}
      title="Add Bank Details"
      sendLabel="Save Bank Details"
      onSend={() => createBankAccount(list)}
    >
      <BankAccountFields rowId={NEW_RECORD_ID} />
    </CreateForm>
  );
}

const openCash =
  (direction: CashDirection): RowAction =>
  (list, account) => {
    if (!readBankAccountId(account)) return;
    openCashMovementForm(list, direction, account);
    list.openDialog(<CashMovementDialog account={account} direction={direction} />);
  };

const openTransfer: RowAction = (list, account) => {
  if (!readBankAccountId(account)) return;
  openAccountTransferForm(list, account);
  list.openDialog(<AccountTransferDialog account={account} />);
};

const MONEY_ACTIONS: readonly CardAction[] = [
  { name: 'deposit', run: openCash('deposit'), label: 'Deposit', keepsCardState: true },
  { name: 'withdraw', run: openCash('withdraw'), label: 'Withdraw', keepsCardState: true },
  { name: 'transfer', run: openTransfer, label: 'Transfer', keepsCardState: true },
];

function header(account: Row, list: OpenList): Partial<CardHeader> {
  return {
    ...bankAccountCard.header?.(account, list),
    ...(list.getSetup().rights.canMutate && { actions: MONEY_ACTIONS }),
  };
}

export const bankAccountKind: RecordKind = {
  rowId: readBankAccountId,
  rows: bankAccountRows,
  summary: BankAccountSummary,
  header: { panels: TestAccountsChip, createForm: BankAccountCreateForm },
  activeFilters: (list) => (list.read(bankAccountSlice).bankAccountIncludeQa ? 'Test accounts' : ''),
  card: {
    header,
    buttons: MONEY_ACTIONS.length,
    details: BankAccountDetails,
    onOpen: (account, list) => void loadOutdatedBankStatement(list, readBankAccountId(account)),
  },
  create(list) {
    if (list.getSetup().rights.canManageBankDetails) bankAccountForms.getForm(list, NEW_RECORD_ID).open();
    else void showAlert('Create', MAY_NOT_CREATE);
  },
};
