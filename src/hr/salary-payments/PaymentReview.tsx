import { Text, View } from 'react-native';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useStyles } from '@/core/theme/useStyles';
import { countPayMethods, methodLabel } from '@/records/payroll/payMethods';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { type FactLine, FactLines } from '@/ui/figures/FactLines';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { fundingMoney } from '../funding/fundingLists';
import { joinFirstItems } from './batchResultMessage';
import { REVIEW_OUTDATED } from './payrollPaymentInternals';
import type { PayrollPaymentView } from './payrollPaymentView';
import { isBlockedItem, isPaidItem, isReadyItem, previewItemReasons } from './salaryBatch';

const MOST_ITEMS = 12;

/** How the batch changes the account's balance, and the server's review of the batch. */
export function PaymentReview({ view }: { readonly view: PayrollPaymentView }) {
  const styles = useStyles(buildCardPageStyles);
  const { state, payment } = view;
  return (
    <View style={styles.card}>
      <FactLines heading="Payment summary" lines={summaryLines(view)} />
      {state.preview && <ServerReview view={view} />}
      {state.preview && !payment.isReviewed && <Text style={styles.message}>{REVIEW_OUTDATED}</Text>}
    </View>
  );
}

function summaryLines({ state, payment, recorded }: PayrollPaymentView): readonly FactLine[] {
  const { source, figures, totals } = payment;
  const money = (amount: number | null) => (amount === null ? '—' : fundingMoney(amount, source?.currency));
  const { expectedAvailable } = state;
  const count = state.target.rows.length;
  const after = recorded
    ? { label: 'Expected after this batch', amount: expectedAvailable }
    : { label: 'Expected available after recording', amount: figures.after };
  return [
    recorded
      ? { label: 'Funding source live available', text: money(figures.available) }
      : {
          label: 'Funding source available balance BEFORE payment',
          text: source ? money(figures.available) : 'Choose a source',
        },
    ...(count > 0 ? [{ label: countWithNoun(count, 'employee'), text: formatPayrollAmount(totals.recording) }] : []),
    { label: 'Account', text: source?.name ?? 'No account selected' },
    ...(after.amount === null ? [] : [{ label: after.label, text: money(after.amount) }]),
  ];
}

function ServerReview({ view: { state, payment, isUnclear } }: { readonly view: PayrollPaymentView }) {
  const styles = useStyles(buildCardPageStyles);
  const { target, form, preview } = state;
  if (!preview) return null;
  const { answer } = preview;
  const { items } = answer;
  const account = answer.fundingSourceName || (payment.source?.name ?? '');
  const methodOf = (item: (typeof items)[number]) => item.actualMethod || form.methods[item.employeeId];
  const methods = countPayMethods(items.map((item) => ({ method: methodOf(item) })));
  const ready = items.filter((item) => isReadyItem(item) || item.selcomEligible).length;
  const blocked = items.filter(isBlockedItem).length;
  const problem = answer.sendBlockReason || answer.blockReason || joinFirstItems(previewItemReasons(answer), ' ');
  const after = payment.figures.after;
  return (
    <View role="group" aria-label="Review" style={styles.section}>
      <View>
        <Text style={styles.strong}>{isUnclear ? 'Review' : 'Review. Not recorded yet.'}</Text>
        <Text style={problem ? styles.message : styles.text}>{problem || 'Ready. No money has been sent.'}</Text>
        <Text
          style={styles.text}
        >{`Pay from ${account}. Amount ${formatPayrollAmount(payment.totals.recording)}.`}</Text>
        <Text style={styles.text}>
          {`Ready to record ${ready}. Already paid ${items.filter(isPaidItem).length}. Blocked ${blocked}. Remaining on this selection ${formatPayrollAmount(payment.remainingAfter)}. Salary total ${formatPayrollAmount(answer.batchTotal ?? payment.totals.recording)}.`}
        </Text>
        {payment.isLinked && (
          <Text style={styles.text}>Linked to an existing expense. The funding source will not be reduced again.</Text>
        )}
      </View>
      <ExpandableDetails>
        <Text style={styles.text}>
          {`Salary remaining after this payment ${formatPayrollAmount(payment.remainingAfter)}.`}
        </Text>
        <Text style={styles.text}>
          {`Funding balance after this payment ${after === null ? '—' : fundingMoney(after, payment.source?.currency)}.`}
        </Text>
        <Text style={styles.text}>
          {`Payroll month ${target.payrollMonth || target.month}. Installment due ${target.installmentDueOn}. Payment date ${answer.paidOn || form.paidOn}.`}
        </Text>
        <Text style={styles.text}>
          {joinFilled(
            [`Reference ${form.reference.trim() || '—'}.`, form.receipt.trim() && `Note ${form.receipt.trim()}`],
            ' ',
          )}
        </Text>
        <Text style={styles.hint}>Each employee keeps their payment method. Funding source is separate.</Text>
        <Text style={styles.text}>
          {`Methods in this preview: Cash ${methods.cash} · Mobile Money ${methods.mobile_money} · Bank ${methods.bank} · not stored ${methods.missing}.`}
        </Text>
        {items.slice(0, MOST_ITEMS).map((item) => (
          <Text key={item.employeeId} style={styles.text}>
            {`${item.employeeName} · ${item.recording === null ? 'Not configured' : formatMoneyWhole(item.recording)} · ${methodLabel(methodOf(item))} · funding ${account}`}
          </Text>
        ))}
        {items.length > MOST_ITEMS && (
          <Text style={styles.text}>
            {`…and ${items.length - MOST_ITEMS} more. Open employee review for everyone.`}
          </Text>
        )}
      </ExpandableDetails>
    </View>
  );
}
