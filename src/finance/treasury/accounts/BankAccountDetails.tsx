import { useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { formatStoredAmount } from '@/records/rowAmounts';
import { readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { BankAccountDetailSnapHost } from '@/reports/bank/BankAccountDetailSnapHost';
import { type BankAccountCustomerDetail, buildBankAccountCustomerDetailModel } from '@/reports/bank/bankDetails';
import { shareBankAccountCustomerDetailPdf } from '@/reports/documents/documentPdfs';
import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { readBankAccountId } from '../list/bankAccountCard';
import { BankStatementSection } from '../statement/BankStatementSection';
import { BankAccountFields } from './BankAccountFields';
import { accountCurrencyLabel } from './bankAccountForm';
import {
  bankAccountForms,
  deleteBankAccount,
  saveBankAccountEdit,
  startBankAccountEdit,
  toggleBankAccountStatus,
} from './bankAccounts';

export function BankAccountDetails({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row)} />
      <AccountManagement account={row} />
      <SendToCustomer account={row} />
      {readBankAccountId(row) !== '' && <BankStatementSection account={row} />}
    </View>
  );
}

function factsOf(account: Row): readonly string[] {
  const currency = accountCurrencyLabel(account);
  const said = (name: string, missing = '-') => fieldText(account[name]) || missing;
  const money = (name: string) => formatStoredAmount(account[name], currency) || '-';
  return [
    `Bank: ${said('bank_name')}`,
    `Branch: ${said('branch_name')}`,
    `Account Name: ${said('account_name')}`,
    `Account Number: ${said('account_number')}`,
    `Branch code: ${said('branch_code', '—')}`,
    `SWIFT/BIC: ${said('swift_bic', '—')}`,
    `IBAN: ${said('iban', '—')}`,
    `Currency: ${currency}`,
    `Current Balance: ${money('current_balance')}`,
    `Total Deposits: ${money('total_deposits')}`,
    `Total Withdrawals: ${money('total_withdrawals')}`,
  ];
}

function AccountManagement({ account }: { readonly account: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const id = readBankAccountId(account);
  const { canManageBankDetails, canDelete } = useListState((open) => open.getSetup().rights);
  const isEditing = useListState((open) => id !== '' && bankAccountForms.getForm(open, id).state.isOpen);
  const disabled = useListState(isSending);
  if (!canManageBankDetails) {
    return <FormHelp text="Your role cannot change bank details. Admin, Accountant, or Management can edit them." />;
  }
  if (!id) return null;
  const editLabel = isEditing ? 'Editing…' : 'Edit Bank Details';
  return (
    <>
      <View style={styles.buttons}>
        <CardButton
          row={account}
          action={{
            name: 'edit',
            run: startBankAccountEdit,
            label: disabled ? 'Please wait...' : editLabel,
            disabled: disabled || isEditing,
          }}
        />
        <CardButton
          row={account}
          action={{ name: 'status', run: toggleBankAccountStatus, label: 'Toggle Status', disabled }}
        />
        {canDelete && (
          <CardButton
            row={account}
            action={{ name: 'delete', run: deleteBankAccount, label: 'Delete', destroys: true, disabled }}
          />
        )}
      </View>
      <RowForm
        forms={bankAccountForms}
        rowId={id}
        title="Edit Bank Details"
        onSend={() => saveBankAccountEdit(list, account, list.reload)}
      >
        <BankAccountFields rowId={id} />
      </RowForm>
    </>
  );
}

/** Shares the bank details that a customer needs for a transfer. It must never show the balance. */
function SendToCustomer({ account }: { readonly account: Row }) {
  const styles = useStyles(buildStyles);
  const pictures = useRef<PictureHost<BankAccountCustomerDetail>>(null);
  const [guard, isPreparing] = useActionGuard();
  const label = readBankAccountLabelFromRecord(account) || readBankAccountId(account) || 'account';
  const share = (work: () => Promise<void>, fallback: string) =>
    guard(async () => {
      try {
        await work();
      } catch (error) {
        void showAlert('Export failed', parseApiError(error, fallback));
      }
    });
  const sharePicture = async () => {
    if (!pictures.current) throw new Error('Could not prepare bank details image.');
    await pictures.current.captureAndShare(buildBankAccountCustomerDetailModel(account));
  };
  return (
    <View style={styles.part}>
      <Text role="heading" style={styles.title}>
        Send to customer
      </Text>
      <FormHelp text="Export bank details only (no balance) for the customer to make a transfer." />
      <View style={styles.buttons}>
        <ActionButton
          label="Export PDF"
          accessibilityLabel="Export bank details as PDF"
          tone="plain"
          disabled={isPreparing}
          onPress={() =>
            void share(() => shareBankAccountCustomerDetailPdf(account, label), 'Unable to create bank details PDF.')
          }
        />
        <ActionButton
          label={isPreparing ? 'Preparing picture…' : 'Export picture'}
          tone="plain"
          disabled={isPreparing}
          onPress={() => void share(sharePicture, 'Unable to export bank details picture.')}
        />
      </View>
      <BankAccountDetailSnapHost ref={pictures} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    details: { gap: PREMIUM_SPACE.sm },
    part: { gap: PREMIUM_SPACE.xs },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
