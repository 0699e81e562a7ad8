import { memo, type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatDeviceNumber, formatMoneyWhole } from '@/core/money/moneyText';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import {
  beginRouteExpenseEdit,
  deleteRouteExpense,
  routeExpenseEditForms,
  saveRouteExpenseEdit,
  toggleRouteExpenseStatus,
} from '@/finance/expenses/route/routeExpenseActions';
import { readExpenseDay } from '@/records/expenses/expense';
import {
  expenseOverpaymentTzs,
  readExpenseQtyPriceTotal,
  rollupExpenseRowAmounts,
} from '@/records/expenses/expenseAmounts';
import { isRouteExpenseSupplierPayable } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpensePaymentDisplay } from '@/records/expenses/expensePayment';
import { readExpenseTripRouteLink } from '@/records/expenses/expenseTripRoute';
import { readExpenseOrderNumber, readExpenseTypeLabel } from '@/records/expenses/lists/expenseLabels';
import { tripStatusLooksTerminal } from '@/records/trips/tripStatus';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { CardAction, ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton, SmallButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { closeSupplierTrip } from '../list/closeSupplierTrip';
import { isExpenseSelectedToPay, toggleExpenseToPay } from '../payments/paySelection';

const EditFields = createLazyComponent(
  async () => (await import('@/finance/expenses/route/RouteExpenseEditFields')).RouteExpenseEditFields,
);

const NARRATION = fieldList('description', 'expense_name', 'narration');

interface LedgerExpenseProps {
  readonly expense: Row;
  /** Position in its group, starting at 1. */
  readonly number: number;
  readonly reload: ReloadHandler;
  /** Shown below the facts, such as the single payments. */
  readonly children?: ReactNode;
}

export const LedgerExpense = memo(function LedgerExpense({ expense, number, reload, children }: LedgerExpenseProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const id = readExpenseId(expense);
  const isSelected =
    useListState((open) => isExpenseSelectedToPay(open, expense)) && isRouteExpenseSupplierPayable(expense);
  const { paid, unpaid } = rollupExpenseRowAmounts(expense);
  const overpaid = expenseOverpaymentTzs(expense);
  const title = `#${number} ${readExpenseTypeLabel(expense)}`;
  return (
    <View role="group" aria-label={title} style={[styles.expense, isSelected && styles.selected]}>
      <View style={styles.top}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.sums}>
          {keepFactsTogether(`Paid: ${formatMoneyWhole(paid)} · Unpaid: ${formatMoneyWhole(unpaid)}`)}
        </Text>
        {overpaid > 0 && <Text style={styles.extra}>{`Extra paid: ${formatMoneyWhole(overpaid)}`}</Text>}
      </View>
      <FactLines facts={factsOf(expense)} />
      {children}
      <ExpenseActions expense={expense} isSelected={isSelected} reload={reload} />
      {id !== '' && (
        <RowForm
          forms={routeExpenseEditForms}
          rowId={id}
          title="Edit expense"
          help={`Route: ${readExpenseTripRouteLink(expense).routeId ?? '—'}`}
          sendLabel="Save"
          onSend={() => saveRouteExpenseEdit(list, expense, reload)}
        >
          <EditFields rowId={id} />
        </RowForm>
      )}
    </View>
  );
});

function factsOf(expense: Row): readonly string[] {
  const { qty, unitPrice, total } = readExpenseQtyPriceTotal(expense);
  const { primary, secondary } = readExpensePaymentDisplay(expense);
  const narration = firstFilledText(expense, NARRATION);
  const order = readExpenseOrderNumber(expense);
  const orderType = fieldText(expense.order_type);
  const orderId = fieldText(expense.order_id);
  const facts = [
    `Date: ${readExpenseDay(expense) || '-'}`,
    `Truck: ${readTruckNumber(expense) || '-'}`,
    `Status: ${fieldText(expense.status) || '-'}`,
    qty !== null && `Qty: ${formatDeviceNumber(qty, 0, 3)}`,
    unitPrice !== null && `Unit price: ${formatMoneyWhole(unitPrice)}`,
    total !== null && `Total: ${formatMoneyWhole(total)}`,
    narration && `Narration: ${narration}`,
    order ? `Order #: ${order}${orderType && ` (${orderType})`}` : orderId && 'From an order',
    primary && `Malipo: ${joinFilled([primary, secondary], '\n')}`,
  ];
  return facts.flatMap((fact) => fact || []);
}

interface ExpenseActionsProps extends Pick<LedgerExpenseProps, 'expense' | 'reload'> {
  readonly isSelected: boolean;
}

/** On phones, only the button that selects the expense for payment is always visible. */
function ExpenseActions({ expense, isSelected, reload }: ExpenseActionsProps) {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const [isUnfolded, unfold] = useState(false);
  const disabled = useListState(isSending);
  const { canMutate, canEdit, canDelete } = useListState((open) => open.getSetup().rights);
  const openModule = useListState((open) => open.getSetup().props.onOpenModule);
  const id = readExpenseId(expense);
  const isEditing = useListState((open) => routeExpenseEditForms.getForm(open, id).state.isOpen);
  const { tripId, tripStatus } = readExpenseTripRouteLink(expense);
  const canPay = canMutate && id !== '' && isRouteExpenseSupplierPayable(expense);
  const changes: readonly CardAction[] = [
    ...(canMutate && canEdit
      ? [
          {
            name: 'edit',
            run: beginRouteExpenseEdit,
            label: isEditing ? 'Editing…' : 'Edit expense',
            disabled: disabled || isEditing,
          },
          { name: 'status', run: toggleRouteExpenseStatus, label: 'Toggle status', disabled },
        ]
      : []),
    ...(canMutate && canDelete
      ? [{ name: 'delete', run: deleteRouteExpense, label: 'Delete', destroys: true, disabled }]
      : []),
  ];
  const opensTrip = openModule !== undefined && tripId !== null;
  const closesTrip = canMutate && tripId !== null && !tripStatusLooksTerminal(tripStatus);
  const hasMore = changes.length > 0 || opensTrip || closesTrip;
  if (!canPay && !hasMore) return null;
  return (
    <View style={layout.actions}>
      {canPay && (
        <CardButton
          row={expense}
          action={{ name: 'pay', run: toggleExpenseToPay, label: isSelected ? 'Unselect' : 'Select for pay', disabled }}
        />
      )}
      {hasMore && !isWide && (
        <SmallButton
          label={isUnfolded ? 'Less' : 'More'}
          aria-expanded={isUnfolded}
          onPress={() => unfold(!isUnfolded)}
        />
      )}
      {(isWide || isUnfolded) && (
        <>
          {changes.map((action) => (
            <CardButton key={action.name} row={expense} action={action} reload={reload} />
          ))}
          {opensTrip && <SmallButton label="Fungua trip" onPress={() => openModule('trips', { focusId: tripId })} />}
          {closesTrip && (
            <SmallButton
              label="Funga trip"
              disabled={disabled}
              onPress={() => void closeSupplierTrip(list, tripId, reload)}
            />
          )}
        </>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    expense: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    top: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg, alignItems: 'baseline' },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    sums: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    extra: {
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '800',
      color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
    },
  });
