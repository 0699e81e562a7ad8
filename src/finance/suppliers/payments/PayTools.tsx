import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';

import { filterSupplierLedgerRows } from '../ledger/ledgerRows';
import { getSupplierLedger, loadAllSupplierExpenses } from '../ledger/supplierLedger';
import { changeSupplierPanel, getSupplierPanel } from '../ledger/supplierPanelSlice';
import { DayRange } from './DayRange';
import { openSupplierPayment } from './openSupplierPayment';
import { clearPaySelection, paySelectionSlice, selectedPayRows, sumUnpaidExpenses } from './paySelection';
import { selectPayableExpenses, selectPayableExpensesInRange } from './selectInRange';

const HELP = [
  'Chagua matumizi yasiyolipwa kadhaa, kisha lipa kwa pamoja. / Select multiple unpaid expenses, then pay in one batch. Kwa malipo kwa registration name ya order, tumia tab Pay orders.',
  'Weka tarehe kuchuja orodha (expense date). Select unpaid in range inapakia gharama zote kutoka server, kisha chagua zisizolipwa. Ikiwa hesabu ni chini ya Excel, utaona ni ipi ilirukwa na kwa nini. / Filters by expense date; shows skip reasons when Excel row count differs.',
].join('\n');

/** Null if some expenses can't be loaded. The user is then told that nothing was selected. */
export async function loadCompleteLedger(list: OpenList, supplierId: string): Promise<readonly Row[] | null> {
  const { rows, isComplete, error } = await loadAllSupplierExpenses(list, supplierId);
  if (isComplete) return rows;
  if (error) void showAlert('Nothing was selected', `Couldn't load all expenses. ${error}`);
  return null;
}

export function PayTools({ supplierId }: { readonly supplierId: string }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const panel = useListState((open) => getSupplierPanel(open, supplierId));
  const { rows, total, isLoading } = useListState((open) => getSupplierLedger(open, supplierId));
  const { skipNote } = useListState((open) => open.read(paySelectionSlice));
  const selected = useListState(selectedPayRows);
  const isBusy = useListState(isSending);
  const loading = isLoading && `Loading ${formatWhole(rows.length)}/${total === null ? '…' : formatWhole(total)}`;
  const sum = formatMoneyWhole(sumUnpaidExpenses(selected));
  const select = async (choose: (expenses: readonly Row[]) => void) => {
    const expenses = await loadCompleteLedger(list, supplierId);
    if (expenses) choose(expenses);
  };
  return (
    <View style={layout.tools}>
      <DayRange range={panel} onChange={(range) => changeSupplierPanel(list, supplierId, range)} />
      <FoldedHelp text={HELP}>
        <View style={layout.buttons}>
          <SmallButton
            label={loading || 'Select all unpaid'}
            disabled={isLoading || isBusy}
            onPress={() =>
              void select((expenses) =>
                selectPayableExpenses(list, filterSupplierLedgerRows(expenses, getSupplierPanel(list, supplierId))),
              )
            }
          />
          <SmallButton
            label={loading || 'Select unpaid in range'}
            disabled={isLoading || isBusy}
            onPress={() =>
              void select((expenses) =>
                selectPayableExpensesInRange(list, expenses, getSupplierPanel(list, supplierId)),
              )
            }
          />
          <SmallButton label="Clear selection" disabled={isBusy} onPress={() => clearPaySelection(list)} />
          <SmallButton
            label="Clear dates"
            onPress={() => changeSupplierPanel(list, supplierId, { from: '', to: '' })}
          />
        </View>
      </FoldedHelp>
      {skipNote !== '' && <Text style={styles.note}>{skipNote}</Text>}
      {selected.length > 0 && (
        <View style={layout.buttons}>
          <Text style={styles.sum}>{`Selected to pay: ${sum} (${selected.length})`}</Text>
          <SmallButton
            label={`Pay selected (${selected.length}) · ${sum}`}
            disabled={isBusy}
            onPress={() => openSupplierPayment(list)}
          />
        </View>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  tools: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    sum: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    note: {
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '700',
      color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
    },
  });
