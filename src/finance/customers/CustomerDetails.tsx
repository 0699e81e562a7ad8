/*
 * Shows the details of one customer in a resource list: profile lines, buttons for managing the
 * record, a party statement and the invoice statement. Everything starts from the customer's row,
 * whose id finds the matching edit form and invoices in the state of the open list. The buttons
 * don't change anything themselves; each hands a row action to CardButton. The invoice part
 * follows the date filter of the whole list, so its cards and its rows cover the same days.
 */
import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { isPartyActive } from '@/records/parties/party';
import { readCustomerName } from '@/reports/customers/customerSheets';
import { filterInvoicesByDateRange, summarizeCustomerInvoices } from '@/reports/customers/customerStatement';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { listExportRange } from '@/resource-list/engine/dateFilter';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { exportStateSlice } from '@/resource-list/exports/runExport';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { FigureCards } from '@/ui/figures/FigureCards';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';

import { PartyStatementPanel } from '../party-statement/PartyStatementPanel';
import { CustomerFields } from './CustomerFields';
import { readCustomerId } from './customerForm';
import { beginCustomerEdit, customerForms, deleteCustomer, toggleCustomerStatus, updateCustomer } from './customers';
import { CustomerInvoiceStatementList } from './statement/CustomerInvoiceStatementList';
import { getCustomerInvoices, loadCustomerInvoices } from './statement/customerInvoices';
import { exportCustomerStatement } from './statement/statementExports';

/**
 * The order decides: a filled address wins, and location is used only if the other two are empty.
 */
const ADDRESS = fieldList('address', 'supplier_address', 'location');
/**
 * Stands in when no date range is set, so the filter can be called the same way with and without
 * one.
 */
const ALL_DAYS = { fromYmd: null, toYmd: null };

/**
 * The party statement needs both a session token and a customer id, and is left out without them.
 * Its key is the id, so React mounts a new panel for another customer instead of keeping the old
 * one's state.
 */
export function CustomerDetails({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const id = readCustomerId(row);
  const token = useListState((open) => open.getSetup().session.token);
  return (
    <View style={styles.details}>
      <FactLines facts={profileOf(row)} />
      <CustomerManagement customer={row} />
      {token && id !== '' && (
        <PartyStatementPanel key={id} token={token} kind="customer" partyId={id} partyName={readCustomerName(row)} />
      )}
      <InvoiceStatement customer={row} />
    </View>
  );
}

/**
 * Each line stays even if its field is empty, with a dash in its place, so the profile has the
 * same seven lines for every customer.
 */
function profileOf(customer: Row): readonly string[] {
  // Uses || and not ??, because a missing field arrives as empty text, which ?? would let through.
  const said = (name: string, missing = '—') => fieldText(customer[name]) || missing;
  return [
    `Phone: ${said('phone_number', '-')}`,
    `Email: ${said('email', '-')}`,
    `Address: ${firstFilledText(customer, ADDRESS) || '-'}`,
    `Status: ${said('status', '-')}`,
    `Type: ${said('customer_type')}`,
    `Contact: ${said('contact_person_name')} · ${said('contact_person_phone')}`,
    `TIN / VRN: ${joinFilled([fieldText(customer.tin), fieldText(customer.vrn)], ' / ') || '—'}`,
  ];
}

/**
 * A role without canMutate sees a sentence instead of buttons. With it, editing and deleting each
 * need a further right, while the status button needs none.
 */
function CustomerManagement({ customer }: { readonly customer: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const id = readCustomerId(customer);
  const { canMutate, canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  // The id is checked first, so no form is looked up for a row without one.
  const isEditing = useListState((open) => id !== '' && customerForms.getForm(open, id).state.isOpen);
  // Covers sending anywhere in the list, not just for this customer, so all the buttons here wait
  // for it.
  const disabled = useListState(isSending);
  // Has to come after the hooks above. React needs the same hooks on each render, and the role's
  // rights could change between two of them.
  if (!canMutate) return <FormHelp text="Your role cannot edit or delete customers." />;
  const editLabel = isEditing ? 'Editing...' : 'Edit Customer';
  // Decides both the label and the destroys mark: deactivating counts as destructive, activating
  // doesn't.
  const isActive = isPartyActive(customer);
  const statusLabel = isActive ? 'Deactivate Customer' : 'Activate Customer';
  return (
    <>
      <View style={styles.buttons}>
        {canEdit && (
          <CardButton
            row={customer}
            action={{
              name: 'edit',
              run: beginCustomerEdit,
              label: disabled ? 'Please wait...' : editLabel,
              disabled: disabled || isEditing,
            }}
          />
        )}
        <CardButton
          row={customer}
          action={{ name: 'status', run: toggleCustomerStatus, label: statusLabel, destroys: isActive, disabled }}
        />
        {canDelete && (
          <CardButton
            row={customer}
            action={{ name: 'delete', run: deleteCustomer, label: 'Delete Customer', destroys: true, disabled }}
          />
        )}
      </View>
      {id !== '' && (
        <RowForm
          forms={customerForms}
          rowId={id}
          title="Edit Customer"
          isSentByEnter
          onSend={() => updateCustomer(list, customer, list.reload)}
        >
          <CustomerFields rowId={id} />
        </RowForm>
      )}
    </>
  );
}

/**
 * Makes a row action for a given filter. The invoices module is searched by the customer's name,
 * not the id, so customers with the same name share the result. Nothing happens if the list has no
 * onOpenModule.
 */
const openInvoices =
  (invoiceFilter: 'all' | 'unpaid'): RowAction =>
  (list, customer) =>
    list.getSetup().props.onOpenModule?.('invoices', { query: readCustomerName(customer), invoiceFilter });
/**
 * Made once here, so the buttons get the same function on each render.
 */
const openAllInvoices = openInvoices('all');
const openUnpaidInvoices = openInvoices('unpaid');

/**
 * The void operator drops the promise, so these three actions return at once. The buttons learn of
 * progress from the list's state instead.
 */
const refreshStatement: RowAction = (list, customer) => void loadCustomerInvoices(list, readCustomerId(customer), true);
const exportPdf: RowAction = (list, customer) => void exportCustomerStatement(list, customer, 'pdf');
const exportExcel: RowAction = (list, customer) => void exportCustomerStatement(list, customer, 'xlsx');

/**
 * Loading, failure and data are shown independently. If a reload fails while invoices from before
 * are still held, the error appears above them instead of replacing them.
 */
function InvoiceStatement({ customer }: { readonly customer: Row }) {
  const styles = useStyles(buildStyles);
  const id = readCustomerId(customer);
  const { invoices, isReading } = useListState((open) => getCustomerInvoices(open, id));
  // Any running export blocks both export buttons, whether it is the PDF, the Excel file or
  // another one recorded in the same state.
  const isExporting = useListState((open) => open.read(exportStateSlice).running !== null);
  // Without a way to open modules, the two buttons that need it are left out, since pressing them
  // would do nothing.
  const opensModules = useListState((open) => open.getSetup().props.onOpenModule !== undefined);
  const filter = useListState((open) => open.read(viewStateSlice).listDateFilter);
  // Stays undefined until invoices have been read, which hides the cards and the rows. An empty
  // list is still a value, so a customer without invoices gets cards with zero counts.
  const shown = invoices.value && filterInvoicesByDateRange(invoices.value, listExportRange(filter) ?? ALL_DAYS);
  return (
    <View style={styles.part}>
      <Text role="heading" style={styles.title}>
        Invoice statement
      </Text>
      <FormHelp text="Orodha ya invoice na malipo. Tumia chips All / Today / This month / Custom juu kuchuja tarehe." />
      <View style={styles.buttons}>
        {opensModules && (
          <>
            <CardButton row={customer} action={{ name: 'invoices', run: openAllInvoices, label: 'Open invoices' }} />
            <CardButton
              row={customer}
              action={{ name: 'receive', run: openUnpaidInvoices, label: 'Receive payment' }}
            />
          </>
        )}
        <CardButton
          row={customer}
          action={{
            name: 'refresh',
            run: refreshStatement,
            label: isReading ? 'Loading…' : 'Refresh statement',
            disabled: isReading || id === '',
          }}
        />
        <CardButton
          row={customer}
          action={{ name: 'pdf', run: exportPdf, label: 'Export statement PDF', disabled: isExporting || id === '' }}
        />
        <CardButton
          row={customer}
          action={{
            name: 'xlsx',
            run: exportExcel,
            label: 'Export statement Excel',
            disabled: isExporting || id === '',
          }}
        />
        {isReading && <Spinner aria-label="Loading invoice statement…" />}
      </View>
      {invoices.status === 'failed' && <FieldError message={invoices.message} />}
      {shown && (
        <>
          <SummaryCards invoices={shown} />
          <CustomerInvoiceStatementList invoices={shown} />
        </>
      )}
    </View>
  );
}

/**
 * Sums only the invoices it is given, which are already limited to the chosen dates. The figures
 * are therefore for that period and not for the customer's whole history.
 */
function SummaryCards({ invoices }: { readonly invoices: readonly Row[] }) {
  const { count, unpaidCount, unpaidTzs, unpaidUsd, totalTzs, totalUsd } = summarizeCustomerInvoices(invoices);
  // Both dollar cards depend on the dollar total, not on their own amount. With 500 USD invoiced
  // and all of it paid, six cards appear, one of them showing 0 USD unpaid; with no dollar
  // invoices there are only the four others.
  const dollars = (label: string, amount: number) =>
    totalUsd > 0 ? [{ label: `${label} (USD)`, text: formatMoney(amount, 'USD') }] : [];
  return (
    <FigureCards
      figures={[
        { label: 'Invoices', text: String(count) },
        { label: 'Unpaid count', text: String(unpaidCount) },
        { label: 'Unpaid (TZS)', text: formatMoney(unpaidTzs) },
        ...dollars('Unpaid', unpaidUsd),
        { label: 'Total (TZS)', text: formatMoney(totalTzs) },
        ...dollars('Total', totalUsd),
      ]}
    />
  );
}

/**
 * Takes the palette as an argument so that the title colour follows the theme. It stands outside
 * the components, so useStyles gets the same function each time.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    details: { gap: PREMIUM_SPACE.md },
    part: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
  });
