import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { limitsInvoiceFinance } from '@/navigation/roles/staffTaskRights';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { formatRowCount, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { FilterPicker } from '@/resource-list/frame/FilterPicker';
import { SummaryNote } from '@/resource-list/frame/SummaryText';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';

import { getInvoiceExportVatMode, invoiceExportVatSlice, NO_INVOICE_EXPORT_VAT } from '../exports/invoiceExportVat';
import { invoicePdfSlice } from '../pdf/invoicePdfAction';
import { countInvoicesByStatus, invoiceCustomerOptions } from './invoiceCounts';
import { invoiceSlice } from './invoiceSlice';
import { InvoiceSelectionTools } from './SelectionPayBar';

const NO_ROWS: readonly Row[] = [];

const STATUSES = [
  { value: 'all', label: 'All' },
  { value: 'unpaid', label: 'Unpaid' },
  { value: 'paid', label: 'Paid' },
  { value: 'not_submitted', label: 'Unsubmitted' },
  { value: 'submitted', label: 'Submitted' },
  { value: 'follow_up_due', label: 'Follow-up due' },
] as const;

const PICKER_HINT = 'Type to filter by customer name, or pick a row to match one customer exactly.';

const EXPORT_VAT = [
  { value: 'none', label: 'VAT off' },
  { value: 'all_unpaid_tzs', label: 'All unpaid TZS' },
  { value: 'selected_unpaid_tzs', label: 'Selected rows' },
] as const;
const EXPORT_VAT_HELP =
  'TZS: add 18% VAT on the unpaid amount in CSV, PDF, and Excel (Amount / VAT / Total). Does not change the invoices.';

const PDF_CHOICES = [
  { withVat: false, label: 'Invoice PDF — VAT off' },
  { withVat: true, label: 'Invoice PDF — +18% VAT' },
];
const PDF_VAT_HELP = 'TZS: adds 18% VAT in the PDF of an invoice. Does not change the invoice.';

/** Settings for VAT in printed and exported invoices, and buttons to select many invoices. */
export function InvoiceFileSettings() {
  const list = useOpenList();
  const includesVat = useListState((open) => open.read(invoicePdfSlice).includesVat);
  return (
    <>
      <ExportVatChips />
      <FilterChipRow label="Printing and selection" icon="document-text-outline">
        {PDF_CHOICES.map(({ withVat, label }) => (
          <FilterChip
            key={label}
            label={label}
            selected={withVat === includesVat}
            onPress={() => list.write(invoicePdfSlice, { includesVat: withVat })}
          />
        ))}
        <InvoiceSelectionTools />
      </FilterChipRow>
      {includesVat && (
        <View style={styles.pdfVatHelp}>
          <SummaryNote text={PDF_VAT_HELP} />
        </View>
      )}
    </>
  );
}

export function InvoiceStatusChips() {
  const dated = useSettledState((open) => ({ rows: open.rows('dated'), load: open.read(loadStateSlice) }), null);
  const counts = dated && countInvoicesByStatus(dated.rows);
  const list = useOpenList();
  const status = useListState((open) => open.read(invoiceSlice).invoiceStatusFilter);
  const seesPaid = useListState((open) => !limitsInvoiceFinance(open.getSetup().session.roles));
  return (
    <FilterChips
      label="Status"
      choices={STATUSES.filter(({ value }) => seesPaid || value !== 'paid').map((choice) => ({
        ...choice,
        count: dated && counts ? formatRowCount(dated.load, counts[choice.value]) : undefined,
      }))}
      chosen={status}
      onChoose={(invoiceStatusFilter) => {
        list.write(invoiceSlice, { invoiceStatusFilter });
        if (invoiceStatusFilter !== 'unpaid') list.write(invoiceExportVatSlice, NO_INVOICE_EXPORT_VAT);
      }}
    />
  );
}

/** VAT can only be added to exports of unpaid invoices. */
function ExportVatChips() {
  const list = useOpenList();
  const isUnpaid = useListState((open) => open.read(invoiceSlice).invoiceStatusFilter === 'unpaid');
  const chosen = useListState(getInvoiceExportVatMode);
  if (!isUnpaid) return null;
  return (
    <View style={styles.exportVat}>
      <FilterChips
        label="VAT in exported files"
        icon="download-outline"
        choices={EXPORT_VAT}
        chosen={chosen}
        onChoose={(invoiceExportVatMode) => list.write(invoiceExportVatSlice, { invoiceExportVatMode })}
      />
      <View style={styles.beside}>
        <SummaryNote text={EXPORT_VAT_HELP} />
      </View>
    </View>
  );
}

export function InvoiceCustomerPicker() {
  const [isUsed, setUsed] = useState(false);
  const options = invoiceCustomerOptions(useSettledState((open) => (isUsed ? open.rows('dated') : NO_ROWS), NO_ROWS));
  const list = useOpenList();
  const text = useListState((open) => open.read(invoiceSlice).invoiceCustomerFilterText);
  const isPicked = useListState((open) => open.read(invoiceSlice).invoiceCustomerFilterId !== '');
  return (
    <FilterPicker
      value={text}
      options={options}
      onFocus={() => setUsed(true)}
      // A typed name replaces the customer chosen before.
      onChangeText={(typed) =>
        list.write(invoiceSlice, { invoiceCustomerFilterText: typed, invoiceCustomerFilterId: '' })
      }
      onSelect={({ id, label }) =>
        list.write(invoiceSlice, { invoiceCustomerFilterText: label, invoiceCustomerFilterId: String(id) })
      }
      placeholder="Filter by customer…"
      hint={text && !isPicked ? PICKER_HINT : undefined}
      maxVisible={25}
    />
  );
}

export function formatActiveInvoiceFilters(list: OpenList): string {
  const { invoiceCustomerFilterText } = list.read(invoiceSlice);
  const addsVat = list.read(invoicePdfSlice).includesVat || getInvoiceExportVatMode(list) !== 'none';
  return joinFilled([invoiceCustomerFilterText.trim(), addsVat && 'files with +18% VAT'], ' · ');
}

const styles = StyleSheet.create({
  // On wide screens, the explanation is beside the chips.
  exportVat: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  beside: { flexGrow: 1, flexBasis: 340, maxWidth: '100%' },
  // Phones show it below the chips, and wide screens beside them if there is room.
  pdfVatHelp: { maxWidth: '100%' },
});
