import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { summarizeInvoicePaySupplierBalanceRow } from '@/records/invoices/invoiceMoney';
import { summarizeInvoicePayBankLedgerRow } from '@/records/invoices/payments/invoicePayments';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import type { RecordForms } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { AccountPicker, SupplierPicker } from '../../treasury/movements/FormPickers';
import { EMPTY_LIST_CHOICE } from '../../treasury/movements/moneyMovements';
import type { PaymentSourceDraft } from './paymentSource';

interface PaymentSourceFieldsProps {
  readonly forms: RecordForms<PaymentSourceDraft>;
  readonly rowId: string;
}

const SOURCES = [
  { id: 'bank', label: 'Bank' },
  { id: 'supplier', label: 'Supplier' },
] as const;

const VAT = [
  { id: 'off', label: 'Off' },
  { id: 'on', label: 'On' },
] as const;

/** The account or supplier that received the customer's payment. */
export function PaymentSourceFields({ forms, rowId }: PaymentSourceFieldsProps) {
  const { draft, errors, form } = useRecordForm(forms, rowId);
  const balance = useListState((list) => balanceOf(list, draft));
  return (
    <View style={layout.group}>
      <CompactChoiceRow
        label="Payment via"
        value={draft.payment_type_id}
        options={SOURCES}
        onChange={(payment_type_id) =>
          form.updateDraft(
            payment_type_id === 'bank'
              ? { payment_type_id, supplier: EMPTY_LIST_CHOICE }
              : { payment_type_id, account: EMPTY_LIST_CHOICE, include_vat_on_bank_deposit: false },
          )
        }
      />
      {draft.payment_type_id === 'bank' ? (
        <AccountPicker
          value={draft.account}
          onChange={(account) => form.updateDraft({ account })}
          label="Bank account"
          placeholder="Search bank account…"
          hint="Type letters to filter — e.g. “qi” for QIM."
          error={errors.account}
        />
      ) : (
        <SupplierPicker
          value={draft.supplier}
          onChange={(supplier) => form.updateDraft({ supplier })}
          label="Supplier"
          placeholder="Search supplier…"
          hint="Type letters to filter — e.g. “qim” for supplier name."
          error={errors.supplier}
        />
      )}
      {balance !== '' && <FormHelp text={balance} />}
    </View>
  );
}

function balanceOf(list: OpenList, { payment_type_id, account, supplier }: PaymentSourceDraft): string {
  if (payment_type_id === 'bank') {
    const chosen =
      account.id && readReferenceList(list, 'bankAccounts').rows.find(({ id }) => String(id) === account.id);
    return chosen ? summarizeInvoicePayBankLedgerRow(chosen) : '';
  }
  const suppliers = readReferenceList(list, 'suppliers').rows;
  const chosen = supplier.id && suppliers.find((known) => readSupplierId(known) === supplier.id);
  return chosen ? summarizeInvoicePaySupplierBalanceRow(chosen) : '';
}

/** Whether the bank deposit also contains the VAT of TZS invoices. */
export function DepositVatChoice({ forms, rowId, help }: PaymentSourceFieldsProps & { readonly help: string }) {
  const { draft, form } = useRecordForm(forms, rowId);
  return (
    <View style={layout.group}>
      <CompactChoiceRow
        label="18% VAT on bank deposit"
        value={draft.include_vat_on_bank_deposit ? 'on' : 'off'}
        options={VAT}
        onChange={(choice) => form.updateDraft({ include_vat_on_bank_deposit: choice === 'on' })}
      />
      <FormHelp text={help} />
    </View>
  );
}

export function PaymentNotes({ forms, rowId, isNew }: PaymentSourceFieldsProps & { readonly isNew: boolean }) {
  return (
    <FieldRow>
      <FormDate forms={forms} rowId={rowId} field="payment_date" label="Payment date" proposesToday={isNew} />
      <FormText forms={forms} rowId={rowId} field="description" label="Description (optional)" />
    </FieldRow>
  );
}

interface SummaryBoxProps {
  readonly title?: string;
  readonly lines: readonly string[];
}

export function SummaryBox({ title, lines }: SummaryBoxProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.box}>
      {title && <Text style={styles.title}>{title}</Text>}
      {lines.map((line) => (
        <Text key={line} selectable style={styles.line}>
          {line}
        </Text>
      ))}
    </View>
  );
}

const layout = StyleSheet.create({ group: { gap: PREMIUM_SPACE.sm } });

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      gap: 2,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.accentSoft,
    },
    title: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700', color: palette.ink },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
  });
