/*
 * Loads the month summary from the server and gives it to the view that the variant asks for, as
 * well as to the parent through onSummary. The view model is created once and holds the loading
 * state; the effects pass its results on, and the render picks the overview, the cost groups or
 * nothing. Loading works the same way for all variants.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import type { OctoberControlPanelProps } from '@/hr/shell/hrPanelProps';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { type MonthControlSummary, readMonthControlSummary } from '@/records/payroll/monthControl';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { CostGroupTable } from './CostGroupTable';
import { MonthOverview } from './MonthOverview';

interface BoardState {
  readonly summary: Loaded<MonthControlSummary>;
}

/**
 * The overview of the company's payroll month. The variant "data" shows nothing and only passes on the loaded summary.
 */
export function OctoberControlPanel(props: OctoberControlPanelProps) {
  const { token, variant = 'overview', onMessage, onSummary } = props;
  const styles = useStyles(buildCardPageStyles);
  // Takes the first word of the period label, so a label such as "October 2027" gives "October".
  // Without a period the name is an empty string.
  const [month = ''] = payrollMonthPeriod(getDefaultPayrollMonth().start)?.label.split(' ') ?? [];
  // The initializer runs only on mount, so redraws keep the same store. The load function holds
  // the token of that first render.
  const [viewModel] = useState(() => {
    const first: BoardState = { summary: LOADING };
    const created = createViewModel(first);
    autoLoadField<BoardState, 'summary'>(created, 'summary', {
      dependsOn: ['/hr/october-control'],
      load: async () => readMonthControlSummary(await fetchAuthedResource('/hr/october-control', token)),
      failure: `The ${month} summary could not be loaded.`,
    });
    return created;
  });
  useAutoReload(viewModel);
  const { value: summary, message } = useStore(viewModel.store).summary;

  // An effect event sees the latest onSummary without being a dependency. A parent that passes a
  // new function on each render therefore does not get the same summary again.
  const handOver = useEffectEvent((read: MonthControlSummary) => onSummary?.(read));
  useEffect(() => {
    // There is no value until the first load succeeds, so onSummary is never called without a
    // summary.
    if (summary) handOver(summary);
  }, [summary]);
  // The "data" variant shows nothing itself, so its parent has to show the error.
  const tellFailure = useEffectEvent((sentence: string) => onMessage(sentence));
  useEffect(() => {
    if (variant === 'data' && message) tellFailure(message);
  }, [variant, message]);

  // This has to stay below the hooks: React needs the same hooks on every render, and the "data"
  // variant relies on them to load and report.
  if (variant === 'data') return null;
  return (
    <View style={styles.section}>
      <ReadFailure message={message} onRetry={viewModel.load} />
      {!summary && !message && <Text style={styles.hint}>{`Loading ${month}…`}</Text>}
      {summary && variant === 'allocations' && <CostGroupTable {...props} summary={summary} />}
      {summary && variant === 'overview' && <MonthOverview {...props} summary={summary} />}
    </View>
  );
}
