import { Text, View } from 'react-native';
import { countWithNoun } from '@/core/text/countWithNoun';

import { useStyles } from '@/core/theme/useStyles';
import { PaymentFlowSteps } from '@/hr/payroll/payment/PaymentFlowSteps';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { payrollHeadcount } from '@/records/payroll/payrollHeadcount';
import { SALARY_PAYMENT_STEPS, salaryPaymentStep } from '@/records/payroll/salaryPaymentSteps';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { PayrollPaymentView } from './payrollPaymentView';

/** Heading of the payment panel: month, installment, total, and which step the user has reached. */
export function PaymentHead({ view: { state, payment, recorded } }: { readonly view: PayrollPaymentView }) {
  const styles = useStyles(buildCardPageStyles);
  const { target, preview } = state;
  const done = useScrollIntoView(recorded !== '', () => {});
  const step = salaryPaymentStep({
    selectedCount: target.rows.length,
    fundingSelected: payment.source !== null,
    previewReady: preview !== null && !preview.answer.blocked,
    recorded: recorded !== '',
  });
  return (
    <View style={styles.section}>
      <PaymentFlowSteps step={step} steps={SALARY_PAYMENT_STEPS} />
      <View>
        <Text role="heading" style={styles.heading}>
          Record salary payments
        </Text>
        <Text style={styles.text}>
          {`${target.payrollMonth || target.month}. ${INSTALLMENT_NAMES[target.installment].title}.`}
        </Text>
        {target.rows.length > 0 && (
          <Text style={styles.strong}>
            {`${countWithNoun(payrollHeadcount(target.rows).employees, 'employee')}. Amount ${formatPayrollAmount(payment.totals.recording)}.`}
          </Text>
        )}
      </View>
      {recorded !== '' && (
        <View ref={done} role="status" style={[styles.card, styles.waiting]}>
          <Text style={styles.strong}>Payment recorded</Text>
          <Text selectable style={styles.text}>
            {recorded}
          </Text>
          <Text style={styles.hint}>
            This is a saved payment, not a preview. Live source available is the ledger after the batch.
          </Text>
        </View>
      )}
    </View>
  );
}
