import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { balanceTransferHistoryCopy } from '@/core/server-calls/transferExportRules';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readAmount } from '@/records/rowAmounts';
import { firstAuthorisedSupplierLabel } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { exportSlice, runExport } from '@/resource-list/exports/runExport';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldsBeside } from '@/resource-list/forms/FormText';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { includeTestTransfers, transferSlice } from '../list/transferSlice';
import { SupplierPicker } from '../movements/FormPickers';
import { NOTHING_CHOSEN } from '../movements/moneyMovements';
import { SupplierFundsPanel } from './SupplierFundsPanel';
import { TransferCreateForm } from './TransferFields';
import { matchingTransfersExcel, matchingTransfersPdf, transferExportSlice } from './transferExports';

/** Above the transfers: the form for a new one, and what narrows and exports the list. On a desk they share the height. */
export function TransferDesk() {
  const styles = useStyles(buildStyles);
  const { canMutate } = useListState((list) => list.opening().rights);
  return (
    <View style={styles.desk}>
      {canMutate && (
        <View style={styles.form}>
          <TransferCreateForm />
        </View>
      )}
      <TransferSearch />
    </View>
  );
}

function TransferSearch() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { transferFirstSupplier, transferSecondSupplier, transferIncludeQa } = useListState((open) =>
    open.read(transferSlice),
  );
  const isRefreshing = useListState((open) => open.read(loadSlice).loading !== null);
  const isFiltered = transferFirstSupplier.id !== '' || transferSecondSupplier.id !== '';
  return (
    <View style={styles.box}>
      <View style={styles.line}>
        <Text role="heading" style={styles.title}>
          Supplier → supplier transfers
        </Text>
        <ActionButton
          label="Refresh"
          accessibilityLabel="Refresh transfer list"
          tone="quiet"
          busy={isRefreshing}
          onPress={() => void list.reload()}
        />
      </View>
      <Matches />
      <Text style={styles.label}>Search transfers</Text>
      <FieldsBeside>
        <SupplierPicker
          value={transferFirstSupplier}
          onChange={(supplier) => list.write(transferSlice, { transferFirstSupplier: named(supplier) })}
          placeholder="Supplier…"
        />
        <SupplierPicker
          value={transferSecondSupplier}
          onChange={(supplier) => list.write(transferSlice, { transferSecondSupplier: named(supplier) })}
          placeholder="To supplier (optional)…"
        />
      </FieldsBeside>
      {isFiltered && (
        <View style={styles.line}>
          {transferFirstSupplier.id !== '' && <SupplierFundsPanel supplier={transferFirstSupplier} />}
          {transferSecondSupplier.id !== '' && transferSecondSupplier.id !== transferFirstSupplier.id && (
            <SupplierFundsPanel supplier={transferSecondSupplier} />
          )}
          <ActionButton
            label="Clear"
            accessibilityLabel="Clear supplier search"
            tone="plain"
            style={styles.slim}
            onPress={() =>
              list.write(transferSlice, {
                transferFirstSupplier: NOTHING_CHOSEN,
                transferSecondSupplier: NOTHING_CHOSEN,
              })
            }
          />
        </View>
      )}
      <FilterChip
        label={
          transferIncludeQa
            ? 'Include QA: on (audit originals + cleanup reversals)'
            : 'Include QA: off (operational list)'
        }
        selected={transferIncludeQa}
        onPress={() => includeTestTransfers(list, !transferIncludeQa)}
      />
      <ExpandableDetails label="Export matching transfers">
        <TransferExport />
      </ExpandableDetails>
    </View>
  );
}

/** A name that is only an id stays out of the field. */
function named({ id, label }: ListChoice): ListChoice {
  return { id, label: id ? firstAuthorisedSupplierLabel(label) : label };
}

function Matches() {
  const shown = useListState((list) => list.rows('visible').length);
  const { paging, hasMore } = useListState((list) => list.read(loadSlice));
  const total = useListState(totalOf);
  return (
    <>
      <FormHelp text={balanceTransferHistoryCopy(shown, paging?.matched, !hasMore)} />
      {shown > 0 && total !== null && <FormHelp text={`Total Amount: ${formatMoneyWhole(total)}`} />}
    </>
  );
}

/** Of all that match, where the server tells it; else of the rows on screen. */
function totalOf(list: OpenList): number | null {
  const { paging } = list.read(loadSlice);
  if (paging) return paging.totals.amount ?? null;
  const amounts = list.rows('visible').flatMap((row) => readAmount(row) ?? []);
  return amounts.length > 0 ? amounts.reduce((sum, amount) => sum + amount, 0) : null;
}

function TransferExport() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { from, to } = useListState((open) => open.read(transferExportSlice));
  const { running } = useListState((open) => open.read(exportSlice));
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
        <ActionButton
          label="Export PDF"
          accessibilityLabel="Export balance transfers as PDF"
          tone="plain"
          style={styles.slim}
          busy={running === matchingTransfersPdf}
          disabled={running !== null}
          onPress={() => void runExport(list, matchingTransfersPdf)}
        />
        <ActionButton
          label="Export Excel"
          accessibilityLabel="Export balance transfers as Excel"
          tone="plain"
          style={styles.slim}
          busy={running === matchingTransfersExcel}
          disabled={running !== null}
          onPress={() => void runExport(list, matchingTransfersExcel)}
        />
      </View>
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    desk: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'flex-start',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
    },
    form: { flexGrow: 3, flexShrink: 1, flexBasis: 340 },
    box: {
      flexGrow: 2,
      flexShrink: 1,
      flexBasis: 300,
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    title: { flexGrow: 1, fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    label: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700', color: palette.ink },
    day: { flexGrow: 1, flexBasis: 130 },
    slim: { minHeight: 44 },
  });
