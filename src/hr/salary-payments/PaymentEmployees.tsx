import { useState } from 'react';
import { Text, View } from 'react-native';

import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { methodLabel } from '@/records/payroll/payMethods';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { PersonPayment } from './PersonPayment';
import { type PaymentRow, payoutMethod } from './payrollPaymentState';
import type { PayrollPaymentView } from './payrollPaymentView';
import { formatUnpaidSalary, parseSalaryAmount, salaryRecordingIssue, typedText } from './salaryAmounts';

const PAGE = 8;
const METHODS = [
  { id: '', label: 'Saved' },
  { id: 'cash', label: 'Cash' },
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'bank', label: 'Bank' },
] as const;

/** Amount and payment method for each employee who is paid. */
export function PaymentEmployees({ view }: { readonly view: PayrollPaymentView }) {
  const styles = useStyles(buildCardPageStyles);
  const { rows } = view.state.target;
  const [isOpen, setOpen] = useState(true);
  const [search, setSearch] = useState('');
  const [page, setPage] = useState(0);
  const wanted = search.trim().toLowerCase();
  const found = rows.filter(({ employeeName, employeeCode }) =>
    `${employeeName} ${employeeCode}`.toLowerCase().includes(wanted),
  );
  const pages = Math.max(1, Math.ceil(found.length / PAGE));
  const shown = Math.min(page, pages - 1);
  const toggle = `employees / edit partial amounts (${rows.length})`;
  return (
    <View style={styles.card}>
      <ExpandableDetails label={`Review ${toggle}`} openLabel={`Hide ${toggle}`} isOpen={isOpen} onToggle={setOpen}>
        <View style={styles.section}>
          <Text style={styles.hint}>
            {`The payment summary stays above. You do not need to scroll through everyone to fund or confirm. Funding source stays ${view.payment.source?.name ?? 'the selected account'}, whichever payment method an employee has.`}
          </Text>
          {rows.length > PAGE && (
            <SearchTextField
              value={search}
              onChangeText={(text) => {
                setSearch(text);
                setPage(0);
              }}
              placeholder="Search selected employees"
            />
          )}
          {found.slice(shown * PAGE, (shown + 1) * PAGE).map((row) => (
            <EmployeePayment key={row.employeeId} row={row} view={view} />
          ))}
          {found.length === 0 && <Text style={styles.text}>No selected employee matches this search.</Text>}
          {found.length > PAGE && (
            <View style={styles.row}>
              <ActionButton label="Previous" tone="plain" disabled={shown === 0} onPress={() => setPage(shown - 1)} />
              <Text style={styles.text}>{`Page ${shown + 1} of ${pages}`}</Text>
              <ActionButton
                label="Next"
                tone="plain"
                disabled={shown === pages - 1}
                onPress={() => setPage(shown + 1)}
              />
            </View>
          )}
        </View>
      </ExpandableDetails>
    </View>
  );
}

interface EmployeePaymentProps {
  readonly row: PaymentRow;
  readonly view: PayrollPaymentView;
}

function EmployeePayment({ row, view: { viewModel, state } }: EmployeePaymentProps) {
  const styles = useStyles(buildCardPageStyles);
  const { form } = state;
  const { employeeId, employeeName, employeeCode, remaining } = row;
  const text = typedText(row, form.amounts);
  const amount = parseSalaryAmount(row, form.amounts);
  const isUnreadable = Number.isNaN(parseAmountInput(text));
  const isFull = amount === remaining;
  const setAmount = (typed: string) => viewModel.change({ amounts: { ...form.amounts, [employeeId]: typed } });
  return (
    <PersonPayment
      name={employeeName}
      facts={
        <>
          <Text style={styles.hint}>{`${employeeCode} · ${row.allocationLabel || 'Not allocated'}`}</Text>
          <Text style={styles.text}>
            {`Scheduled ${formatPayrollAmount(row.due)} · Already paid ${formatPayrollAmount(row.paid)} · Outstanding ${formatPayrollAmount(remaining)}`}
          </Text>
        </>
      }
      amountLabel="Pay now"
      amount={text}
      onAmount={setAmount}
      // For text that isn't a number, the field shows its own error.
      error={isUnreadable ? null : salaryRecordingIssue(text, remaining)}
      method={
        <CompactChoiceRow
          label={`Payment method ${methodLabel(payoutMethod(row, form))}. Saved preference ${methodLabel(row.preferredMethod)}.`}
          value={form.methods[employeeId] ?? ''}
          options={METHODS}
          onChange={(method) => viewModel.change({ methods: { ...form.methods, [employeeId]: method } })}
        />
      }
    >
      <View style={styles.row}>
        <Text style={isFull ? styles.hint : styles.strong}>
          {`${isFull ? 'Full balance' : 'Partial payment'}. Remaining after this payment ${formatMoneyWhole(Math.max(0, remaining - amount))}.`}
        </Text>
        {!isFull && (
          <ActionButton label="Pay full balance" tone="quiet" onPress={() => setAmount(formatUnpaidSalary(row))} />
        )}
      </View>
    </PersonPayment>
  );
}
