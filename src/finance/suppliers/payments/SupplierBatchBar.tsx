import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { supplierPickOptions } from '@/finance/treasury/movements/pickOptions';
import { readExpenseId } from '@/records/expenses/expenseId';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { DayRange } from './DayRange';
import { openSupplierPayment } from './openSupplierPayment';
import { changeSupplierFilter, payFilterSlice, selectedSupplierName } from './payFilter';
import {
  clearPaySelection,
  createPayableExpenseCheck,
  selectExpensesToPay,
  selectedPayRows,
  sumUnpaidExpenses,
} from './paySelection';
import { selectPayableExpensesInRange } from './selectInRange';
import { selectAllMatchingUnpaidExpenses } from './selectMatching';

const HELP =
  'Weka From/To kuchuja orodha, kisha chagua yasiyolipwa kwenye range. / Set dates to filter the list, then select unpaid rows in that range and pay in one batch.';

/** Folded by default, to leave room for the rows. */
export function SupplierBatchBar() {
  const canPay = useListState((open) => open.getSetup().rights.canMutate);
  const filter = useListState((open) => open.read(payFilterSlice));
  const facts = [selectedSupplierName(filter), filter.from && `from ${filter.from}`, filter.to && `to ${filter.to}`];
  const inWords = facts.filter(Boolean).join(' · ');
  if (!canPay) return null;
  return (
    <View style={layout.bar}>
      <ExpandableDetails label={inWords ? `Pay suppliers: ${inWords}` : 'Pay suppliers'} openLabel="Pay suppliers">
        <BatchTools />
      </ExpandableDetails>
    </View>
  );
}

const visiblePayable = (list: OpenList) => list.rows('visible').filter(createPayableExpenseCheck(list));

function BatchTools() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const filter = useListState((open) => open.read(payFilterSlice));
  const token = useListState((open) => open.getSetup().session.token);
  const suppliers = useListState((open) => readReferenceList(open, 'suppliers').rows);
  const payable = useListState(visiblePayable);
  const selected = useListState(selectedPayRows);
  const isBusy = useListState(isSending);
  const [isFinding, setFinding] = useState(false);
  useEffect(() => void loadReferenceLists(list, ['suppliers']), [list]);
  const count = new Set(payable.map(readExpenseId).filter(Boolean)).size;
  const sum = formatMoneyWhole(sumUnpaidExpenses(selected));
  const findAll = async () => {
    setFinding(true);
    await selectAllMatchingUnpaidExpenses(list);
    setFinding(false);
  };
  return (
    <View style={layout.tools}>
      <View style={layout.fields}>
        <View style={layout.supplier}>
          <SupplierTypeaheadSelect
            {...FORM_TYPEAHEAD_PROPS}
            {...choicePickerProps({ id: filter.supplierId, label: filter.supplierText }, ({ id, label }) =>
              changeSupplierFilter(list, id, label),
            )}
            label="Supplier"
            token={token}
            extraOptions={supplierPickOptions(suppliers)}
            placeholder="Filter by supplier…"
            hint="Pick a supplier, then select unpaid expenses and pay in one batch."
          />
        </View>
        <DayRange range={filter} onChange={(range) => list.write(payFilterSlice, range)} />
      </View>
      <FoldedHelp text={HELP}>
        <View style={layout.buttons}>
          <SmallButton
            label={`Select this page (${count} unpaid)`}
            disabled={count === 0}
            onPress={() => selectExpensesToPay(list, payable, 'replace')}
          />
          <SmallButton
            label={isFinding ? 'Selecting…' : 'Select all matching unpaid records'}
            disabled={!token || isFinding}
            onPress={() => void findAll()}
          />
          <SmallButton label="Clear selection" onPress={() => clearPaySelection(list)} />
          <SmallButton
            label="Select unpaid in range"
            disabled={count === 0}
            onPress={() => selectPayableExpensesInRange(list, list.rows('visible'), filter)}
          />
          <SmallButton label="Clear dates" onPress={() => list.write(payFilterSlice, { from: '', to: '' })} />
        </View>
      </FoldedHelp>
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
  bar: { maxWidth: '100%', paddingHorizontal: PREMIUM_SPACE.md },
  tools: { gap: PREMIUM_SPACE.sm, paddingBottom: PREMIUM_SPACE.sm },
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md, rowGap: PREMIUM_SPACE.sm },
  supplier: { flexGrow: 1, flexBasis: 280, maxWidth: 480 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({ sum: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink } });
