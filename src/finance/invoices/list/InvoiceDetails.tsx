import { StyleSheet, View } from 'react-native';
import { canMutateByRole } from '@/core/roles/roles';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readInvoice } from '@/records/invoices/invoice';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { Spinner } from '@/ui/icons/Spinner';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { RouteReportActions } from '@/ui/route-reports/RouteReportActions';
import { InvoiceAmountFields } from '../edit/InvoiceAmountFields';
import {
  confirmAndDeleteInvoice,
  invoiceEditForms,
  saveInvoiceEdit,
  startInvoiceEdit,
  toggleInvoiceStatus,
} from '../edit/invoiceActions';
import { buildInvoiceEditDraft } from '../edit/invoiceEdit';
import { InvoicePaymentSupportsBox, InvoicePaymentsBox } from '../payments/InvoicePaymentsBox';
import { openInvoicePayment } from '../payments/openPayment';
import { exportProfessionalInvoicePdf, invoicePdfSlice } from '../pdf/invoicePdfAction';
import { InvoiceSubmissionPanel } from '../submission/InvoiceSubmissionPanel';
import { formatInvoiceDetails } from './formatInvoiceDetails';
import { invoiceDetailSlice, loadInvoiceDetail } from './invoiceDetail';
import { readInvoiceId } from './invoiceId';

export function InvoiceDetails({ row }: RowViewProps) {
  const list = useOpenList();
  const id = readInvoiceId(row);
  const { token, roles } = useListState((open) => open.getSetup().session);
  return (
    <View style={styles.details}>
      <InvoicePaymentSupportsBox invoice={row} />
      <FactLines facts={formatInvoiceDetails(row)} />
      <InvoiceButtons invoice={row} />
      {token && <RouteReportActions token={token} routeId={readInvoice(row).routeId ?? ''} invoiceId={id} />}
      <InvoicePaymentsBox invoice={row} />
      {token && id !== '' && (
        <InvoiceSubmissionPanel
          token={token}
          invoiceId={id}
          item={row}
          // Some roles may only edit how an invoice was submitted, so `canMutate` is too strict here.
          canEdit={canMutateByRole(roles)}
          onSaved={(patch) => {
            const shown = list.rows('loaded').find((invoice) => readInvoiceId(invoice) === id);
            if (shown) list.putRows([{ ...shown, ...patch }]);
          }}
        />
      )}
    </View>
  );
}

function InvoiceButtons({ invoice }: { readonly invoice: Row }) {
  const list = useOpenList();
  const id = readInvoiceId(invoice);
  const { canMutate, canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  const isEditing = useListState((open) => invoiceEditForms.getForm(open, id).state.isOpen);
  const isPreparing = useListState((open) => open.read(invoicePdfSlice).preparing === id);
  const isLoading = useListState((open) => open.read(invoiceDetailSlice).invoicesInDetail.has(id));
  const disabled = useListState(isSending);
  if (!id) return null;
  const editLabel = isEditing ? 'Editing...' : 'Edit Invoice';
  return (
    <>
      <View style={styles.buttons}>
        <CardButton
          row={invoice}
          action={{
            name: 'pdf',
            run: exportProfessionalInvoicePdf,
            label: isPreparing ? 'Preparing PDF…' : 'Export invoice PDF',
            disabled: disabled || isPreparing,
          }}
        />
        {canMutate && canEdit && (
          <CardButton
            row={invoice}
            action={{
              name: 'edit',
              run: startInvoiceEdit,
              label: disabled ? 'Please wait...' : editLabel,
              disabled: disabled || isEditing,
            }}
          />
        )}
        {canMutate && isUnpaidInvoiceRow(invoice) && (
          <CardButton row={invoice} action={{ name: 'pay', run: openInvoicePayment, label: 'Pay invoice', disabled }} />
        )}
        {canMutate && (
          <CardButton
            row={invoice}
            action={{ name: 'status', run: toggleInvoiceStatus, label: 'Toggle Status', disabled }}
          />
        )}
        <CardButton
          row={invoice}
          action={{
            name: 'reload',
            run: loadInvoiceDetail,
            label: isLoading ? 'Loading detail…' : 'Reload full detail',
            disabled: disabled || isLoading,
          }}
        />
        {isLoading && <Spinner aria-label="Loading detail" />}
        {canMutate && canDelete && (
          <CardButton
            row={invoice}
            action={{ name: 'delete', run: confirmAndDeleteInvoice, label: 'Delete Invoice', destroys: true, disabled }}
          />
        )}
      </View>
      {!canMutate && <FormHelp text="Your role cannot edit or delete invoices." />}
      <RowForm
        forms={invoiceEditForms}
        rowId={id}
        title="Edit Invoice"
        onSend={() => saveInvoiceEdit(list, invoice, list.reload)}
      >
        <InvoiceEditFields invoice={invoice} rowId={id} />
      </RowForm>
    </>
  );
}

function InvoiceEditFields({ invoice, rowId }: { readonly invoice: Row; readonly rowId: string }) {
  const { draft, errors, form } = useRecordForm(invoiceEditForms, rowId);
  const field = { forms: invoiceEditForms, rowId };
  return (
    <>
      <FieldRow>
        <FormText {...field} field="invoice_number" label="Invoice Number" autoCapitalize="characters" />
        <FormDate {...field} field="invoice_date" label="Invoice date" />
        <CompactChoiceRow
          label="Status"
          value={draft.status}
          error={errors.status}
          options={statusChoices(invoice)}
          onChange={(status) => form.updateDraft({ status })}
        />
      </FieldRow>
      <InvoiceAmountFields {...field} />
    </>
  );
}

/** Includes the invoice's current status, such as "unpaid", so that saving the form doesn't change it. */
function statusChoices(invoice: Row) {
  const statuses = new Set(['open', 'paid', buildInvoiceEditDraft(invoice).status].filter(Boolean));
  return [...statuses].map((id) => ({ id, label: id }));
}

const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.md },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
