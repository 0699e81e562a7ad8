import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import {
  cashTransferAccountName,
  cashTransferDescription,
  formatCashTransferAmount,
} from '@/records/treasury/cashTransfers';
import { transferVoucherDateLabel } from '@/records/treasury/transferDay';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind, RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { createRowKeyTest } from '@/resource-list/engine/searchStage';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import {
  closeMovementForm,
  movementForms,
  openMovementForm,
  prefillMovementForm,
  submitBankFlowCreate,
} from '../movements/accountFlows';
import { exportCashTransferVoucherImage, transferVoucherSlice } from '../movements/cashVouchers';
import { bankFlowLabel, readMovementKind } from '../movements/moneyMovements';

const AccountFlowFields = createLazyComponent(
  async () => (await import('../movements/AccountFlowFields')).AccountFlowFields,
);
const BankFlowDetails = createLazyComponent(async () => (await import('../movements/BankFlowDetails')).BankFlowDetails);

function AccountFlowForm() {
  const list = useOpenList();
  const label = useListState((open) => bankFlowLabel(open.getSetup().flags));
  const mayCreate = useListState((open) => open.getSetup().rights.canMutate);
  if (!mayCreate) return null;
  return (
    <CreateForm
      forms={movementForms}
      title={`Create ${label}`}
      onOpen={() => openMovementForm(list)}
      onLeave={() => closeMovementForm(list)}
      onSend={() => void submitBankFlowCreate(list)}
    >
      <AccountFlowFields />
    </CreateForm>
  );
}

const PARTIES = fieldList('supplier_id', 'account_id', 'from_account_id', 'to_account_id');

/** If the list was opened from an account or a supplier, it shows only their movements. */
const bankFlowRows: RowPipeline<object> = {
  getInputs: () => ({}),
  focus(focusId) {
    const isFlow = createRowKeyTest(focusId);
    return (flow) => isFlow(flow) || fieldTexts(flow, PARTIES).includes(focusId);
  },
};

/** The lists of cash deposits, withdrawals, transfers between accounts, and top-ups of suppliers' funds. */
export const bankFlowKind: RecordKind = {
  rowId: readBankFlowId,
  start: prefillMovementForm,
  rows: bankFlowRows,
  header: { createForm: AccountFlowForm },
  card: { header, buttons: 1, details: BankFlowDetails },
  create: openMovementForm,
};

function header(flow: Row, list: OpenList): Partial<CardHeader> {
  const kind = readMovementKind(list.getSetup().flags);
  if (kind === 'topup') return {};
  return kind === 'transfer' ? transferHeader(flow, list) : movementHeader(flow);
}

/** The card of a transfer shows both accounts, with the amount below them. */
function transferHeader(transfer: Row, list: OpenList): Partial<CardHeader> {
  const { preparing } = list.read(transferVoucherSlice);
  const [from, to] = (['from', 'to'] as const).map((side) => cashTransferAccountName(transfer, side) || '—');
  return {
    primary: `${from} → ${to}`,
    amountAfterPrimary: formatCashTransferAmount(transfer),
    actions: [
      {
        name: 'voucher',
        run: exportCashTransferVoucherImage,
        label: preparing === list.rowId(transfer) ? 'Preparing picture…' : 'Export picture',
        disabled: preparing !== '' || isSending(list),
        keepsCardState: true,
      },
    ],
    secondary: joinFilled([transferVoucherDateLabel(transfer, ''), cashTransferDescription(transfer)], ' · '),
    meta: '',
  };
}

/** The card of a deposit or withdrawal shows the account's name. Amount and date have lines of their own. */
function movementHeader(movement: Row): Partial<CardHeader> {
  const account = nestedRecord(movement, 'account');
  const name = account && readBankAccountLabelFromRecord(account);
  if (!name) return {};
  return {
    primary: name,
    secondary: joinFilled([transferVoucherDateLabel(movement, ''), fieldText(movement.method)], ' · '),
  };
}
