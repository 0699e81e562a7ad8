/*
 * Shows a table with one row per payment method and a total row at the end. The method rows are
 * taken from the summary as they are, while the total row is built here in the same shape so that
 * the same columns can draw it. A row's button passes its method name and employee ids to onFocus.
 */
import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import type { MonthControlSummary, PaymentMethodSummary } from '@/records/payroll/monthControl';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DataTable, type TableColumn } from '@/ui/lists/DataTable';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { paymentMethodsHint } from './monthControlTexts';

interface PaymentMethodsTableProps {
  readonly summary: MonthControlSummary;
  readonly onFocus: ((title: string, employeeIds: readonly string[]) => void) | undefined;
}

/**
 * Has to match the method text in the summary exactly, because the count of payees without a saved
 * method is looked up by it.
 */
const UNKNOWN = 'Needs confirmation';
/**
 * Serves as the row's label, as its key and as the mark by which the table leaves out its "Show"
 * button.
 */
const TOTAL = 'Total';

/** Shows a dash instead of an amount if nobody is paid this way. */
function dashAmount(count: number, amount: number): string {
  // The count decides, not the amount: a method with 2 payees and nothing due shows a formatted 0,
  // and one with no payees shows the dash.
  return count === 0 ? '—' : formatMoneyWhole(amount);
}

/**
 * Built once when the module loads. It can call amountColumn above its definition because function
 * declarations are hoisted.
 */
const COLUMNS: readonly TableColumn<PaymentMethodSummary>[] = [
  { label: 'Method', width: 130, textOf: ({ method }) => method },
  { label: 'Payees', width: 70, isAmount: true, textOf: ({ count }) => String(count) },
  amountColumn(INSTALLMENT_NAMES['15th'].name, 'dueFifteenth'),
  amountColumn(INSTALLMENT_NAMES['Month end'].name, 'dueMonthEnd'),
  amountColumn('Paid', 'paid'),
  amountColumn('Outstanding', 'outstanding'),
];

/**
 * The field type admits only the numeric amounts of a row, so a column cannot be pointed at the
 * method or the ids.
 */
function amountColumn(
  label: string,
  field: 'dueFifteenth' | 'dueMonthEnd' | 'paid' | 'outstanding',
): TableColumn<PaymentMethodSummary> {
  return { label, width: 117, isAmount: true, textOf: (row) => dashAmount(row.count, row[field]) };
}

/** Payment methods such as bank or cash, with the amounts due, paid and outstanding for each. */
export function PaymentMethodsTable({ summary, onFocus }: PaymentMethodsTableProps) {
  const styles = useStyles(buildCardPageStyles);
  const { methods } = summary;
  const total = totalOf(summary);
  // Without a row for unknown methods, the count in the hint is 0.
  const unknown = methods.find(({ method }) => method === UNKNOWN)?.count ?? 0;
  return (
    <View style={styles.section}>
      <View>
        <Text role="heading" style={styles.heading}>
          Payment methods
        </Text>
        <Text style={styles.hint}>
          {`${unknown} payees have no saved method. Mobile Money, Cash and Bank stay blank until a method is saved.`}
        </Text>
        <Text style={styles.hint}>{paymentMethodsHint(summary, total.outstanding)}</Text>
      </View>
      <DataTable
        label="Payment methods"
        columns={COLUMNS}
        rows={[...methods, total]}
        keyOf={({ method }) => method}
        actionOf={
          onFocus &&
          (({ method, ids }) =>
            method !== TOTAL && (
              <ActionButton
                tone="quiet"
                label="Show"
                accessibilityLabel={`Show ${method}`}
                onPress={() => onFocus(method, ids)}
              />
            ))
        }
      />
    </View>
  );
}

/** The total row. It includes planned and draft amounts, so it is higher than the sum of the rows. */
function totalOf({ payroll, methods, employees }: MonthControlSummary): PaymentMethodSummary {
  const paid = payroll.paidFifteenth + payroll.paidMonthEnd;
  // Adds up what is due in the method rows, not the scheduled amounts shown in the total row. With
  // rows of 100 + 200 and 50 + 0, due is 350; if 100 has been paid, 250 is outstanding.
  const due = methods.reduce((sum, { dueFifteenth, dueMonthEnd }) => sum + dueFifteenth + dueMonthEnd, 0);
  return {
    method: TOTAL,
    count: employees,
    ids: [],
    dueFifteenth: payroll.scheduledFifteenth,
    dueMonthEnd: payroll.scheduledMonthEnd,
    paid,
    outstanding: due - paid,
  };
}
