import { Text, View } from 'react-native';

import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { useStyles } from '@/core/theme/useStyles';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { PaymentRow } from './payrollPaymentState';
import type { PayrollPaymentView } from './payrollPaymentView';

interface PaymentReceiptsProps {
  readonly view: Pick<PayrollPaymentView, 'viewModel' | 'state' | 'recordedIds'>;
  readonly people: readonly PaymentRow[];
  readonly token: string;
  /** Query of the payroll plan, as the screen around this panel uses it. */
  readonly query: string;
}

const FORMATS = [
  { format: 'pdf', label: 'PDF payment receipt' },
  { format: 'xlsx', label: 'Excel payment receipt' },
] as const;

/** Downloads receipts for the recorded payments of the selected employees. */
export function PaymentReceipts({
  view: { viewModel, state, recordedIds },
  people,
  token,
  query,
}: PaymentReceiptsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { installment } = state.target;
  // Employees who were paid in full are no longer selected, but still get a receipt.
  const paid = new Set([...recordedIds, ...people.filter((row) => row.paid > 0).map(({ employeeId }) => employeeId)]);
  const count = paid.size;

  async function download(format: string): Promise<string> {
    const parts = new URLSearchParams({
      format,
      view: INSTALLMENT_NAMES[installment].exportView,
      employee_ids: [...paid].join(','),
    });
    const reply = await downloadHrFile(`/hr/payroll/payslips/export?${query}&${parts}`, token);
    const totals = isJsonRecord(reply.totals) ? reply.totals : {};
    const record = fieldText(reply.payrollRecord) || 'Recorded payment copy.';
    return `Downloaded ${fieldText(reply.filename)}. ${record} Paid ${formatPayrollAmount(amountOrNull(totals.paid))}.`;
  }

  return (
    <View>
      <Text style={styles.hint}>
        {count === 0
          ? 'No selected employee has a recorded payment on this installment. A receipt is not offered until a payment is stored.'
          : `${count} selected ${count === 1 ? 'employee' : 'employees'} already have a recorded payment on this installment.`}
      </Text>
      <View style={styles.row}>
        {FORMATS.map(({ format, label }) => (
          <ExportButton
            key={format}
            label={label}
            disabled={count === 0}
            busy={state.busy.has(format)}
            onPress={() =>
              void viewModel.runAction(format, () => download(format), 'The payment receipt could not be downloaded.')
            }
          />
        ))}
      </View>
    </View>
  );
}
