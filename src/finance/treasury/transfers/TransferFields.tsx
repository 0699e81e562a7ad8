import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { BalanceTransferAmountPreview } from '@/finance/payments/supplier-funds/BalanceTransferAmountPreview';
import { SupplierSelectedBalanceCard } from '@/finance/payments/supplier-funds/SupplierSelectedBalanceCard';
import { useSupplierSelectedBalance } from '@/finance/payments/supplier-funds/useSupplierSelectedBalance';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { confirmFormClose } from '@/resource-list/forms/confirmFormClose';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FormBox, SendButton } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { SupplierPicker } from '../movements/FormPickers';
import { SharedSlipNote } from '../movements/SharedSlipNote';
import { markSenderSelected, submitBalanceTransfer, transferForms } from './balanceTransferForm';
import { saveTransferEdit } from './transferCorrections';

export function TransferCreateForm({ onLeave }: { readonly onLeave: () => void }) {
  const list = useOpenList();
  const { draft, form, isSending } = useRecordForm(transferForms, NEW_RECORD_ID);
  const token = useListState((open) => open.getSetup().session.token);
  const sender = useSupplierSelectedBalance(token, draft.from.id, draft.from.label);
  const receiver = useSupplierSelectedBalance(token, draft.to.id, draft.to.label);
  useEffect(() => void loadReferenceLists(list, ['suppliers']), [list]);
  const amount = parseWholeAmountInput(draft.amount) || 0;
  return (
    <FormBox title="Create Balance Transfer" help="New transfer. History is below." leaveLabel="Hide" onLeave={onLeave}>
      <SharedSlipNote formKey={form.key} />
      <TransferSuppliers rowId={NEW_RECORD_ID} />
      {(draft.from.id !== '' || draft.to.id !== '') && (
        <View style={styles.beside}>
          <View style={styles.side}>
            <SupplierSelectedBalanceCard
              side="from"
              balance={sender.balance}
              onRefresh={sender.refresh}
              testID="bt-from-supplier-balance-native"
            />
          </View>
          <View style={styles.side}>
            <SupplierSelectedBalanceCard
              side="to"
              balance={receiver.balance}
              onRefresh={receiver.refresh}
              testID="bt-to-supplier-balance-native"
            />
          </View>
        </View>
      )}
      <FieldRow>
        <FormDate forms={transferForms} rowId={NEW_RECORD_ID} field="date" label="Transfer date *" proposesToday />
        <FormAmount
          forms={transferForms}
          rowId={NEW_RECORD_ID}
          field="amount"
          label="Transfer amount (TZS) *"
          placeholder="e.g. 402,000"
          calculatorTitle="Transfer amount"
        />
      </FieldRow>
      <BalanceTransferAmountPreview from={sender.balance} to={receiver.balance} amount={amount} currency="TZS" />
      <FormText forms={transferForms} rowId={NEW_RECORD_ID} field="note" placeholder="Description (optional)" />
      <SendButton
        label="Transfer balance"
        isSending={isSending}
        onPress={() => void submitBalanceTransfer(list, sender.balance, sender.refresh)}
      />
    </FormBox>
  );
}

function TransferSuppliers({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const list = useOpenList();
  const { draft, errors, form } = useRecordForm(transferForms, rowId);
  return (
    <FieldRow>
      <SupplierPicker
        value={draft.from}
        onChange={(from) => {
          if (rowId === NEW_RECORD_ID) markSenderSelected(list);
          form.updateDraft({ from });
        }}
        placeholder="From supplier — search by name…"
        error={errors.from}
      />
      <SupplierPicker
        value={draft.to}
        onChange={(to) => form.updateDraft({ to })}
        placeholder="To supplier — search by name…"
        error={errors.to}
      />
    </FieldRow>
  );
}

export function TransferEditDialog({ transfer }: { readonly transfer: Row }) {
  const list = useOpenList();
  const rowId = readBankFlowId(transfer);
  const { form, isSending } = useRecordForm(transferForms, rowId);
  const field = { forms: transferForms, rowId };
  const cancel = () => {
    form.close();
    list.closeDialog();
  };
  const leave = async () => {
    if (await confirmFormClose(list, form, 'transfer')) cancel();
  };
  return (
    <SheetWindow title="Edit transfer" onClose={() => void leave()}>
      <TransferSuppliers rowId={rowId} />
      <FormAmount {...field} field="amount" placeholder="Amount" calculatorTitle="Transfer amount" />
      <FormDate {...field} field="date" label="Transfer date" />
      <FormText {...field} field="note" placeholder="Description / note" />
      <SheetFooter>
        <SendButton
          label="Save changes"
          isSending={isSending}
          onPress={() => saveTransferEdit(list, transfer, list.reload)}
        />
        <ActionButton label="Cancel" tone="plain" disabled={isSending} onPress={cancel} />
      </SheetFooter>
    </SheetWindow>
  );
}

const styles = StyleSheet.create({
  beside: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  side: { flexGrow: 1, flexBasis: 260, maxWidth: '100%' },
});
