import { useState } from 'react';
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { formatShillingsOrDash } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { PostedSalaryTruckCostPanelProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FigureCards } from '@/ui/figures/FigureCards';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { MonthChoice } from './MonthChoice';
import { createMonthFiguresSource, type MonthFiguresViewModel } from './monthFiguresViewModel';
import { TruckCostRow } from './TruckCostRow';
import { readTruckMonthCosts, type TruckMonthCosts } from './truckMonthCosts';
import { useMonthFigures } from './useMonthFigures';

const SOURCE = createMonthFiguresSource(
  '/hr/payroll/posted-truck-costs',
  'month',
  'Posted salary truck costs are not available.',
);
const NO_NOTE =
  'Salary, yard, office, workshop, and other truck expenses for the month. Nothing is posted by opening this screen.';
const HELP =
  'Truck net profit already includes saved monthly expenses for that truck. This month total also includes the salary projection and the configured HR allocation. Opening this screen does not post the month or change net profit.';

/** Monthly costs of all trucks, or of one if `truckId` is set. Trip costs aren't included. */
export function PostedSalaryTruckCostPanel({ token, month = '', truckId }: PostedSalaryTruckCostPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, ...state } = useMonthFigures(token, month, SOURCE);
  const shown = state.read.value;
  const costs = shown && readTruckMonthCosts(shown.reply);
  return (
    <View role="group" aria-label="Monthly truck cost" style={styles.card}>
      <PageHead title={shown ? `Monthly truck cost · ${shown.month}` : 'Monthly truck cost'} help={HELP} />
      <Text style={styles.hint}>{costs?.note || NO_NOTE}</Text>
      <MonthChoice viewModel={viewModel} state={state} of="the truck costs" />
      {costs?.month && <MonthCosts costs={costs} month={costs.month} truckId={truckId} />}
      {costs?.month && (
        <View style={styles.row}>
          <ActionButton
            tone="plain"
            label="Confirm monthly review"
            busy={state.busy.has(REVIEW)}
            onPress={() => void confirmReview(viewModel, token, shown?.month ?? '')}
          />
        </View>
      )}
      {costs?.month && <Lines start="Not a truck cost · " texts={costs.month.personal} style={styles.hint} />}
    </View>
  );
}

interface MonthCostsProps {
  readonly costs: TruckMonthCosts;
  readonly month: NonNullable<TruckMonthCosts['month']>;
  readonly truckId: string | undefined;
}

function MonthCosts({ costs, month, truckId }: MonthCostsProps) {
  const styles = useStyles(buildCardPageStyles);
  const [opened, setOpened] = useState(truckId ?? '');
  const trucks = truckId ? month.trucks.filter((truck) => truck.truckId === truckId) : month.trucks;
  return (
    <>
      <FigureCards
        figures={[{ label: 'All trucks', amount: month.total }, ...month.kinds].map(({ label, amount }) => ({
          label,
          text: formatShillingsOrDash(amount),
          copies: amount,
        }))}
      />
      <Text style={styles.hint}>
        {`Salary reconciliation difference ${formatShillingsOrDash(costs.difference)}. Month cost difference ${formatShillingsOrDash(month.difference)}. Personal rent or yard records are not included in the truck total.`}
      </Text>
      {truckId && trucks.length === 0 && <Text style={styles.text}>This truck has no cost in this month.</Text>}
      <View>
        <ShownInParts
          items={trucks}
          renderItem={(truck) => (
            <TruckCostRow
              key={truck.truckId}
              truck={truck}
              isOpen={opened === truck.truckId}
              onToggle={() => setOpened(opened === truck.truckId ? '' : truck.truckId)}
            />
          )}
        />
      </View>
      <Lines texts={month.sources} style={styles.hint} />
      <Lines start="Conflict · " texts={month.conflicts} style={styles.message} />
    </>
  );
}

interface LinesProps {
  readonly start?: string;
  readonly texts: readonly string[];
  readonly style: StyleProp<TextStyle>;
}

function Lines({ start = '', texts, style }: LinesProps) {
  return texts.map((text, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two records may read the same
    <Text key={index} style={style}>
      {start + text}
    </Text>
  ));
}

const REVIEW = 'review';

/** Confirms the month whose figures are shown, even if the field already has another one. */
async function confirmReview(viewModel: MonthFiguresViewModel, token: string, month: string): Promise<void> {
  await viewModel.runAction(
    REVIEW,
    async () => {
      const end = await sendStepOnce(
        token,
        {
          record: `cost-month:${month}`,
          path: '/hr/payroll/monthly-cost-posting',
          body: { month },
          title: `The monthly review of ${month}`,
        },
        viewModel.reload,
      );
      if (end.status === 'unclear') throw new Error(formatUnconfirmedStep(end, 'The costs have been reloaded.'));
      return (isJsonRecord(end.answer) && fieldText(end.answer.reason)) || 'Nothing was posted.';
    },
    'The monthly review was not posted.',
  );
}
