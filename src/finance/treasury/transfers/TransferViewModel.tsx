import { StyleSheet, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { balanceTransferHistoryCopy } from '@/core/server-calls/transferExportRules';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readAmount } from '@/records/rowAmounts';
import { firstAuthorisedSupplierLabel } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { exportStateSlice, runExport } from '@/resource-list/exports/runExport';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { CreatePlace } from '@/resource-list/forms/CreateForm';
import { closeDatedForm } from '@/resource-list/forms/datedForms';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { SummaryText } from '@/resource-list/frame/SummaryText';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { changeTestTransferSetting, transferSlice } from '../list/transferSlice';
import { SupplierPicker } from '../movements/FormPickers';
import { EMPTY_LIST_CHOICE } from '../movements/moneyMovements';
import { openTransferForm, transferForms } from './balanceTransferForm';
import { SupplierFundsPanel } from './SupplierFundsPanel';
import { TransferCreateForm } from './TransferFields';
import { matchingTransfersExcelExport, matchingTransfersPdfExport, transferExportSlice } from './transferExports';

export function TransferForm() {
  const list = useOpenList();
  const { isOpen, form } = useRecordForm(transferForms, NEW_RECORD_ID);
  if (!useListState((open) => open.getSetup().rights.canMutate)) return null;
  if (!isOpen) {
    return <CreateButton label="+ Create Balance Transfer" onPress={() => openTransferForm(list)} />;
  }
  return (
    <CreatePlace>
      <TransferCreateForm onLeave={() => closeDatedForm(form, 'date')} />
    </CreatePlace>
  );
}

/** Filters the list by one supplier, or by sender and receiver. */
export function TransferSearch() {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const { transferFirstSupplier, transferSecondSupplier } = useListState((open) => open.read(transferSlice));
  const chosen = [transferFirstSupplier, transferSecondSupplier].filter(
    ({ id }, place, both) => id !== '' && both.findIndex((other) => other.id === id) === place,
  );
  return (
    <View role="group" aria-label="Search transfers" style={[styles.search, isWide && styles.besideDates]}>
      <View style={styles.picker}>
        <SupplierPicker
          label={null}
          value={transferFirstSupplier}
          onChange={(supplier) => list.write(transferSlice, { transferFirstSupplier: named(supplier) })}
          placeholder="Supplier…"
        />
      </View>
      <View style={styles.picker}>
        <SupplierPicker
          label={null}
          value={transferSecondSupplier}
          onChange={(supplier) => list.write(transferSlice, { transferSecondSupplier: named(supplier) })}
          placeholder="To supplier (optional)…"
        />
      </View>
      {chosen.length > 0 && (
        <View style={styles.line}>
          {chosen.map((supplier) => (
            <SupplierFundsPanel key={supplier.id} supplier={supplier} />
          ))}
          <SmallButton
            label="Clear"
            aria-label="Clear supplier search"
            onPress={() =>
              list.write(transferSlice, {
                transferFirstSupplier: EMPTY_LIST_CHOICE,
                transferSecondSupplier: EMPTY_LIST_CHOICE,
              })
            }
          />
        </View>
      )}
    </View>
  );
}

/** Clears a label that is only an id, so that the field doesn't show it. */
function named({ id, label }: ListChoice): ListChoice {
  return { id, label: id ? firstAuthorisedSupplierLabel(label) : label };
}

export function TransferPanels() {
  return (
    <>
      <TestTransfersChip />
      <TransferExport />
    </>
  );
}

function TestTransfersChip() {
  const list = useOpenList();
  const { transferIncludeQa } = useListState((open) => open.read(transferSlice));
  return (
    <FilterChipRow label="Test transfers" wraps>
      <FilterChip
        label={transferIncludeQa ? 'Showing test transfers and their reversals' : 'Show test transfers'}
        selected={transferIncludeQa}
        onPress={() => changeTestTransferSetting(list, !transferIncludeQa)}
      />
    </FilterChipRow>
  );
}

export function TransferSummary() {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const shown = useListState((open) => open.rows('visible').length);
  const { paging, hasMore, loading } = useListState((open) => open.read(loadStateSlice));
  const total = useListState(totalOf);
  return (
    <View style={styles.summary}>
      <View style={isWide ? styles.inOneLine : styles.besideRefresh}>
        <SummaryText text="Supplier → supplier transfers" />
        <SummaryText text={balanceTransferHistoryCopy(shown, paging?.matched, !hasMore)} />
        {shown > 0 && total !== null && <SummaryText text={`Total Amount: ${formatMoneyWhole(total)}`} />}
      </View>
      <View style={styles.refresh}>
        <SmallButton
          label="Refresh"
          aria-label="Refresh transfer list"
          disabled={loading !== null}
          onPress={() => void list.reload()}
        />
      </View>
    </View>
  );
}

/** The server's total of all matching transfers, or else the total of the rows on screen. */
function totalOf(list: OpenList): number | null {
  const { paging } = list.read(loadStateSlice);
  if (paging) return paging.totals.amount ?? null;
  const amounts = list.rows('visible').flatMap((row) => readAmount(row) ?? []);
  return amounts.length > 0 ? amounts.reduce((sum, amount) => sum + amount, 0) : null;
}

/** Exports transfers of a separate period, which doesn't filter the list. */
function TransferExport() {
  return (
    <View style={styles.export}>
      <ExpandableDetails label="Export matching transfers">
        <ExportTools />
      </ExpandableDetails>
    </View>
  );
}

function ExportTools() {
  const list = useOpenList();
  const { from, to } = useListState((open) => open.read(transferExportSlice));
  const { running } = useListState((open) => open.read(exportStateSlice));
  return (
    <>
      <View style={styles.line}>
        <View style={styles.day}>
          <DatePickField
            label="From (optional)"
            value={from}
            onChange={(day) => list.write(transferExportSlice, { from: day })}
            allowEmpty
            emptyLabel="Any"
          />
        </View>
        <View style={styles.day}>
          <DatePickField
            label="To (optional)"
            value={to}
            onChange={(day) => list.write(transferExportSlice, { to: day })}
            allowEmpty
            emptyLabel="Any"
          />
        </View>
      </View>
      <View style={styles.line}>
        <ExportButton
          label="Export PDF"
          aria-label="Export balance transfers as PDF"
          busy={running !== null}
          onPress={() => void runExport(list, matchingTransfersPdfExport)}
        />
        <ExportButton
          label="Export Excel"
          aria-label="Export balance transfers as Excel"
          busy={running !== null}
          onPress={() => void runExport(list, matchingTransfersExcelExport)}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  search: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: PREMIUM_SPACE.md,
    rowGap: PREMIUM_SPACE.xs,
    paddingHorizontal: PREMIUM_SPACE.md,
    paddingVertical: PREMIUM_SPACE.xs,
  },
  besideDates: { flexGrow: 1, flexShrink: 1, flexBasis: 500 },
  picker: { flexGrow: 1, flexBasis: 220 },
  line: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
  export: { maxWidth: '100%', paddingHorizontal: PREMIUM_SPACE.md },
  summary: { flexDirection: 'row', alignItems: 'center', maxWidth: '100%' },
  inOneLine: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap' },
  besideRefresh: { flexGrow: 1, flexShrink: 1, gap: 2 },
  refresh: { alignItems: 'flex-start', paddingHorizontal: PREMIUM_SPACE.md },
  day: { flexGrow: 1, flexBasis: 130 },
});
