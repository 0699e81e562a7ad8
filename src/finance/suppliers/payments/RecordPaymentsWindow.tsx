import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { expenseTypeOptions } from '@/finance/expenses/list/expenseTypeOptions';
import { type ExpenseTypeOption, resolveExpenseTypeDisplayName } from '@/records/expenses/lists/expenseLabels';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { confirmFormClose } from '@/resource-list/forms/confirmFormClose';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';

import { payFilterSlice, selectedSupplierName } from './payFilter';
import { type SupplierPayRow, selectedPayRows, sumUnpaidExpenses } from './paySelection';
import { expenseRecordName } from './postExpensePayments';
import {
  payProgressSlice,
  recordSupplierExpensePayments,
  reloadSelectedExpenses,
  supplierPaymentForms,
} from './recordPayments';

const FORM = { forms: supplierPaymentForms, rowId: NEW_RECORD_ID };

/** Pays all selected expenses in full, with one payment date. */
export function RecordPaymentsWindow() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { height } = useWindowDimensions();
  const rows = useListState(selectedPayRows);
  const { form, isSending: isBusy } = useRecordForm(supplierPaymentForms, NEW_RECORD_ID);
  const { done, total } = useListState((open) => open.read(payProgressSlice));
  const supplier = useListState((open) => selectedSupplierName(open.read(payFilterSlice)));
  const isMonthly = useListState((open) => open.getSetup().flags.isIndirectExpensesEndpoint);
  const types = useListState(expenseTypeOptions);
  const token = useListState((open) => open.getSetup().session.token);
  const unanswered = useUnconfirmedSubmissions(
    rows.map(({ id }) => expenseRecordName(isMonthly ? 'monthly' : 'route', id)),
  );
  const close = () => {
    form.close();
    list.closeDialog();
  };
  const leave = async () => {
    // Many payments take a while. The form stays open, so that its text is still there if they fail.
    if (isBusy) list.closeDialog();
    else if (await confirmFormClose(list, form, 'payment')) close();
  };
  return (
    <SheetWindow title={`Pay ${rows.length} expense${rows.length === 1 ? '' : 's'}`} onClose={() => void leave()}>
      <FormHelp text={`Each selected row is paid in full (unpaid balance). Supplier filter: ${supplier || '—'}`} />
      {!isBusy && <OpenSubmissions token={token} open={unanswered} onSettled={() => reloadSelectedExpenses(list)} />}
      <Text style={styles.total}>{`Total: ${formatMoneyWhole(sumUnpaidExpenses(rows))}`}</Text>
      <ScrollView
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        style={[styles.rows, { maxHeight: Math.min(360, height * 0.32) }]}
        contentContainerStyle={styles.content}
      >
        <ShownInParts
          items={rows}
          renderItem={(row) => (
            <View key={row.id} style={styles.row}>
              <Text numberOfLines={2} style={styles.label}>
                {labelOf(row, isMonthly, types)}
              </Text>
              <Text style={styles.amount}>{`Pay ${formatMoneyWhole(row.unpaid)}`}</Text>
            </View>
          )}
        />
      </ScrollView>
      <FieldRow>
        <FormDate {...FORM} field="payment_date" label="Payment date" proposesToday />
        <FormText {...FORM} field="description" label="Description (optional)" />
      </FieldRow>
      <SheetFooter>
        <ActionButton
          label={isBusy ? `Saving… (${done}/${total})` : 'Record payments'}
          disabled={isBusy || rows.length === 0}
          onPress={() => void recordSupplierExpensePayments(list)}
        />
        <ActionButton label="Cancel" tone="plain" disabled={isBusy} onPress={() => void leave()} />
      </SheetFooter>
    </SheetWindow>
  );
}

function labelOf({ id, expense }: SupplierPayRow, isMonthly: boolean, types: readonly ExpenseTypeOption[]): string {
  const name = isMonthly ? fieldText(expense.expense_name) || 'Expense' : resolveExpenseTypeDisplayName(expense, types);
  return joinFilled([name, readTruckNumber(expense)], ' · ') || id.slice(0, 8);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    total: {
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: PREMIUM_TYPE.section,
      fontWeight: '800',
      color: palette.ink,
      backgroundColor: palette.accentSoft,
    },
    rows: { flexGrow: 0, borderWidth: 1, borderColor: palette.line, borderRadius: PREMIUM_RADIUS.control },
    content: { gap: PREMIUM_SPACE.xs, padding: PREMIUM_SPACE.sm },
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.md,
      paddingVertical: 2,
    },
    label: { flexShrink: 1, fontSize: PREMIUM_TYPE.meta, color: palette.ink },
    amount: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
  });
