import { Text, View } from 'react-native';

import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { CostMonthProps } from '@/hr/shell/hrPanelProps';
import { FactLines } from '@/ui/figures/FactLines';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import type { MonthFiguresSource } from './monthFiguresViewModel';
import { useMonthFigures } from './useMonthFigures';

const EXPENSES = '/hr/payroll/hr-monthly-expenses';
const CLOSING = '/hr/payroll/month-end-reconciliation';
const SOURCE: MonthFiguresSource = {
  of: [EXPENSES, CLOSING],
  async ask(token, month) {
    const query = new URLSearchParams({ month });
    const [expenses, closing] = await Promise.all(
      [EXPENSES, CLOSING].map((path) => fetchAuthedResource(`${path}?${query}`, token)),
    );
    return { expenses, closing };
  },
  failure: 'Could not load month-end reconciliation.',
};
const TITLE = 'Ordinary month-end preview';
const HELP =
  'Configured monthly expense / writer. This is not payroll cost-month. When the writer is off, this card stays at zero, even if payroll costs were posted.';
const TOTALS = [
  ['amount', 'Configured monthly expense'],
  ['allocated', 'Allocation preview'],
  ['outstanding', 'Actual payable obligation'],
  ['paid', 'Paid amount'],
  ['held', 'Held / excluded'],
] as const;

/** Monthly expenses set up by HR, with what is owed and paid. */
export function HrMonthEndReconPanel({ token, month }: CostMonthProps) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, read, reading } = useMonthFigures(token, month.slice(0, 7), SOURCE);
  const shown = read.value;
  const reply = isJsonRecord(shown?.reply) ? shown.reply : {};
  const part = (name: string, of: string) => nestedRecord(nestedRecord(reply, name) ?? {}, of) ?? {};
  const totals = part('expenses', 'totals');
  return (
    <View role="group" aria-label={TITLE} style={styles.card}>
      <PageHead title={shown ? `${TITLE} · ${shown.month}` : TITLE} help={HELP} />
      <ReadFailure message={read.message} busy={reading > 0} onRetry={viewModel.load} />
      {!shown && reading > 0 && <Text style={styles.hint}>Loading…</Text>}
      {shown && (
        <>
          <FactLines
            lines={TOTALS.map(([name, label]) => ({ label, text: formatMoneyWhole(amountOrZero(totals[name])) }))}
          />
          <Text style={styles.message}>
            {fieldText(part('closing', 'posting').reason) || 'Monthly cost writer is off.'}
          </Text>
          <Text style={styles.message}>
            {fieldText(part('closing', 'octoberClosing').reason) || 'Closing stays Owner-controlled.'}
          </Text>
        </>
      )}
      <Text style={styles.hint}>
        A saved monthly HR cost is not an unpaid bill. SALARY ACCOUNT was not debited again.
      </Text>
    </View>
  );
}
