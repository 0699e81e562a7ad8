import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { CostMonthProps } from '@/hr/shell/hrPanelProps';
import { FactLines } from '@/ui/figures/FactLines';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { PageHead } from '@/ui/pages/PageHead';
import { MonthChoice } from './MonthChoice';
import { createMonthFiguresSource } from './monthFiguresViewModel';
import { type PayrollCostSummary, payrollCostFromPreview, readSavedAssignments } from './payrollCostSummary';
import { useMonthFigures } from './useMonthFigures';

const SOURCE = createMonthFiguresSource(
  '/hr/monthly-cost-preview',
  'payroll_month',
  'Could not load the payroll cost-month preview.',
);
const TITLE = 'Payroll cost-month preview';
const HELP =
  'This is payroll cost for the selected month: expected, truck, personal, posted, missing, unallocated, duplicates, mismatches, and difference. It is not the ordinary month-end configured-expense preview.';

/** Shows whether a month's payroll cost is fully recorded for trucks and persons. Read-only. */
export function MonthEndCostPreviewPanel({ token, month }: CostMonthProps) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, ...state } = useMonthFigures(token, month.slice(0, 7), SOURCE);
  const shown = state.read.value;
  const summary = shown ? payrollCostFromPreview(shown.reply) : null;
  const saved = readSavedAssignments(shown?.reply);
  return (
    <View role="group" aria-label={TITLE} style={styles.card}>
      <PageHead title={shown ? `${TITLE} · ${shown.month}` : TITLE} help={HELP} />
      <MonthChoice viewModel={viewModel} state={state} of="the payroll cost" button="Load payroll cost-month" />
      {summary && <Summary summary={summary} />}
      {shown && (
        <>
          <Text role="heading" style={styles.strong}>
            Saved assignment detail
          </Text>
          <Text style={styles.hint}>Planner rows only. Totals above are the cost-month recon.</Text>
          {saved.length === 0 && <Text style={styles.text}>None.</Text>}
          <View>
            <ShownInParts
              items={saved}
              renderItem={({ label, amount, detail }, index) => (
                <Text key={index} style={styles.text}>
                  {[label, formatMoneyWhole(amount), detail].filter(Boolean).join(' · ')}
                </Text>
              )}
            />
          </View>
        </>
      )}
    </View>
  );
}

function Summary({ summary }: { readonly summary: PayrollCostSummary }) {
  const money = formatMoneyWhole;
  return (
    <>
      <FactLines
        lines={[
          { label: 'Expected', text: money(summary.expected) },
          { label: 'Truck', text: money(summary.truck) },
          { label: 'Personal', text: money(summary.personal) },
          { label: 'Posted', text: money(summary.posted) },
          { label: 'Posted to trucks', text: money(summary.postedTruck) },
          { label: 'Posted as personal', text: money(summary.postedPersonal) },
          { label: `Missing · ${summary.missingCount} rows`, text: money(summary.missing) },
          { label: `Unallocated · ${summary.unallocatedCount} rows`, text: money(summary.unallocated) },
          { label: 'Duplicates', text: `${summary.duplicateCount} rows` },
          { label: 'Mismatches', text: `${summary.mismatchCount} rows` },
          { label: 'Difference', text: money(summary.difference) },
        ]}
      />
      <Notice
        message={{
          text: summary.balanced ? 'Balanced' : 'Not balanced',
          isError: false,
          isWarning: !summary.balanced,
        }}
      />
    </>
  );
}
