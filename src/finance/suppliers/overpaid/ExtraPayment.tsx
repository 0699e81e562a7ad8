/*
 * Lists the payments recorded for an overpaid expense and offers to correct them. The payment
 * lines, the selection and the sending status come from the list's shared state. Missing lines are
 * requested once the component is mounted, and the component renders again when their entry
 * changes. The buttons hand the expense to the toggle and fix actions, which do the actual work.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { readExpenseId } from '@/records/expenses/expenseId';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton, SmallButton } from '@/resource-list/frame/CardButton';
import { FieldError } from '@/ui/inputs/FieldError';

import { getExpensePaymentLines, loadExpensePaymentLines } from './expensePaymentLines';
import { fixExpenseOverpayment, overpaymentFixSlice, toggleOverpaidExpense } from './fixOverpaid';

/**
 * Passed to firstPresent to find the date shown for a payment. If none of these fields gives one,
 * a dash is the fallback.
 */
const PAID_ON = fieldList('payment_date', 'date', 'created_at');

interface ExtraPaymentProps {
  readonly expense: Row;
  /**
   * Given to the fix button but not to the select button, since selecting only changes local
   * state.
   */
  readonly reload: ReloadHandler;
}

/** The payments of an overpaid expense, with buttons to correct them. */
export function ExtraPayment({ expense, reload }: ExtraPaymentProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const id = readExpenseId(expense);
  // Undefined means that nothing has been requested yet, which differs from an entry that is
  // loading or empty. Object.is compares entries by identity.
  const lines = useListState((open) => getExpensePaymentLines(open, id), Object.is);
  const isSelected = useListState((open) => open.read(overpaymentFixSlice).fixSelection.has(id));
  // Without this right the payments stay visible, but both correction buttons are left out.
  const canFix = useListState((open) => open.getSetup().rights.canMutate);
  // Asks about the list, not about this expense. While something is being sent, both buttons are
  // disabled and the fix button reads "Fixing…".
  const disabled = useListState(isSending);
  const isMissing = lines === undefined;
  // Depends on whether an entry exists, not on its content. An entry without payments is therefore
  // not requested again and again; the button below does that on demand.
  useEffect(() => {
    if (isMissing) void loadExpensePaymentLines(list, id);
  }, [list, id, isMissing]);
  // Must stay below the hooks, because React needs the same hooks to run on every render.
  if (!id) return null;
  // Numbering starts at 1, so index 0 is shown as "Payment 1". A payment without an id uses its
  // index as the key. The load button appears once an entry has stopped loading and holds no
  // payments, with or without an error message.
  return (
    <View style={styles.payments}>
      {lines?.status === 'loading' && <Text style={styles.line}>Loading payment lines…</Text>}
      {lines?.value?.map((payment, index) => (
        <Text key={fieldText(payment.id) || index} style={styles.line}>
          {joinFilled(
            [
              `Payment ${index + 1}: ${formatMoneyWhole(amountOrZero(payment.amount_paid))}`,
              formatDisplayDateOnly(firstPresent(payment, PAID_ON), '-'),
              fieldText(payment.description),
            ],
            ' · ',
          )}
        </Text>
      ))}
      <FieldError message={lines?.message} />
      <View style={styles.buttons}>
        {lines && lines.status !== 'loading' && !lines.value?.length && (
          <SmallButton label="Load payment lines" onPress={() => void loadExpensePaymentLines(list, id)} />
        )}
        {canFix && (
          <>
            <CardButton
              row={expense}
              action={{
                name: 'select',
                run: toggleOverpaidExpense,
                label: isSelected ? 'Unselect' : 'Select for fix',
                disabled,
              }}
            />
            <CardButton
              row={expense}
              action={{
                name: 'fix',
                run: fixExpenseOverpayment,
                label: disabled ? 'Fixing…' : 'Fix to exact amount',
                disabled,
              }}
              reload={reload}
            />
          </>
        )}
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    payments: { gap: 2 },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
  });
