import { StyleSheet, Text } from 'react-native';

import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { confirmFormClose } from '@/resource-list/forms/confirmFormClose';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp, SendButton } from '@/resource-list/forms/FormBox';
import { FormText } from '@/resource-list/forms/FormText';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { readBankAccountId } from '../list/bankAccountCard';
import { CASH_METHODS } from '../statement/statementCorrections';
import { formatConvertedAmount, formatRateTyping } from './accountExchange';
import {
  accountLabel,
  accountTransferForms,
  type CashDirection,
  cashMovementFormId,
  cashMovementForms,
  getAccountTransferExchange,
  submitAccountTransfer,
  submitCashMovement,
} from './accountMoney';
import { AccountPicker, SupplierPicker } from './FormPickers';
import { EMPTY_LIST_CHOICE } from './moneyMovements';

interface CashMovementDialogProps {
  readonly account: Row;
  readonly direction: CashDirection;
}

export function CashMovementDialog({ account, direction }: CashMovementDialogProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const field = { forms: cashMovementForms, rowId: cashMovementFormId(direction, account) };
  const { draft, form, isSending } = useRecordForm(cashMovementForms, field.rowId);
  const close = () => {
    form.close();
    list.closeDialog();
  };
  const leave = async () => {
    if (await confirmFormClose(list, form, direction === 'deposit' ? 'deposit' : 'withdrawal')) close();
  };
  return (
    <SheetWindow title={direction === 'deposit' ? 'Cash deposit' : 'Cash withdrawal'} onClose={() => void leave()}>
      <Text style={styles.account}>{accountLabel(account)}</Text>
      <CompactChoiceRow
        label="Method"
        value={draft.method}
        options={CASH_METHODS[direction].map((id) => ({ id, label: id }))}
        onChange={(method) => form.updateDraft({ method })}
      />
      <FormAmount {...field} field="amount" placeholder="Amount *" calculatorTitle="Deposit / withdrawal amount" />
      <FormDate {...field} field="date" label="Date" proposesToday />
      <FormText {...field} field="notes" placeholder="Notes (optional)" />
      <SheetFooter>
        <SendButton
          label="Save"
          isSending={isSending}
          onPress={() => void submitCashMovement(list, direction, account)}
        />
        <ActionButton label="Cancel" tone="plain" disabled={isSending} onPress={close} />
      </SheetFooter>
    </SheetWindow>
  );
}

const TARGETS = [
  { id: 'bank', label: 'Another bank account' },
  { id: 'supplier', label: 'Supplier (topup)' },
] as const;

/** Transfers money to another account or to a supplier's funds. */
export function AccountTransferDialog({ account }: { readonly account: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const accountId = readBankAccountId(account);
  const field = { forms: accountTransferForms, rowId: accountId };
  const { draft, errors, form, isSending } = useRecordForm(accountTransferForms, accountId);
  const exchange = useListState((open) => getAccountTransferExchange(open, account));
  const arrives = formatConvertedAmount(exchange);
  const close = () => {
    form.close();
    list.closeDialog();
  };
  const leave = async () => {
    if (await confirmFormClose(list, form, 'transfer')) close();
  };
  return (
    <SheetWindow title="Transfer from account" onClose={() => void leave()}>
      <Text style={styles.account}>{accountLabel(account)}</Text>
      <CompactChoiceRow
        label="Transfer to"
        value={draft.target}
        options={TARGETS}
        onChange={(target) => form.updateDraft({ target, toAccount: EMPTY_LIST_CHOICE, supplier: EMPTY_LIST_CHOICE })}
      />
      {draft.target === 'bank' ? (
        <AccountPicker
          except={accountId}
          value={draft.toAccount}
          onChange={(toAccount) => form.updateDraft({ toAccount })}
          placeholder="To account — search…"
          hint="Chagua account inayopokea fedha."
          error={errors.toAccount}
        />
      ) : (
        <SupplierPicker
          value={draft.supplier}
          onChange={(supplier) => form.updateDraft({ supplier })}
          placeholder="Supplier — search…"
          error={errors.supplier}
        />
      )}
      <FormAmount
        {...field}
        field="amount"
        label={exchange.from ? `Amount (${exchange.from}) *` : 'Amount *'}
        placeholder="Amount"
        calculatorTitle="Transfer amount"
      />
      {exchange.needsRate && (
        <>
          <FormText
            {...field}
            field="exchangeRate"
            label="Exchange rate (1 USD = ? TZS) *"
            placeholder="e.g. 2650"
            number="amount"
            asTyped={formatRateTyping}
          />
          {arrives !== '' && <FormHelp text={arrives} />}
        </>
      )}
      <FormDate {...field} field="date" label="Date" proposesToday />
      <FormText {...field} field="note" placeholder="Note (optional)" />
      <SheetFooter>
        <SendButton label="Transfer" isSending={isSending} onPress={() => void submitAccountTransfer(list, account)} />
        <ActionButton label="Cancel" tone="plain" disabled={isSending} onPress={close} />
      </SheetFooter>
    </SheetWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    account: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
  });
