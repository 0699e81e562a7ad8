/*
 * Lets the user choose the dates that limit a truck's lists and reports, and exports the report as
 * PDF or Excel. A period has two halves: the chosen dates follow the inputs at once, while the
 * applied dates change after a successful load. The parent owns both and receives each change
 * through `onChange`. Exports use the applied dates, so they stay disabled while a choice is
 * pending or the truck's data is incomplete.
 */
import type { Dispatch, SetStateAction } from 'react';
import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { lazyCode } from '@/ui/lazy/lazyCode';

import {
  getAppliedDateRange,
  getCurrentMonthRange,
  hasDateLimit,
  isPeriodPending,
  NO_REPORT_PERIOD,
  type ReportPeriod,
  today,
  UNLIMITED_DATE_RANGE,
} from './reportPeriod';
import { TRUCK_LISTS } from './truckData';
import type { ReportDateRange, TruckView } from './truckView';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace } from './useTruckWorkspace';

/**
 * The export code is imported when the user first asks for a report, not when the workspace opens.
 */
const reports = lazyCode(() => import('./truckReportExport'));
const CONTENT =
  'PDF / Excel: taarifa za lori, kipindi (ukichagua), jumla kwa safari na kwa route ndani ya kipindi, muhtasari wa faida, mistari ya kina (safari, invoices, gharama za route, indirect, transactions).';

interface ReportPeriodBlockProps {
  readonly period: ReportPeriod;
  /**
   * Takes an updater function as well as a value, which the load needs in order to see the period
   * as it is when the data arrives.
   */
  readonly onChange: Dispatch<SetStateAction<ReportPeriod>>;
}

/** The period for all lists and reports, and the buttons that export the report. */
export function ReportPeriodBlock({ period, onChange }: ReportPeriodBlockProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel } = useTruckWorkspace();
  const { chosen, applied } = period;
  const [guard, isLoading] = useActionGuard();
  // A new date leaves the applied range alone: with March applied, choosing a day in April keeps
  // the lists on March until the load succeeds. Removing the last limit takes effect immediately,
  // because showing everything needs no load.
  const choose = (days: ReportDateRange) =>
    onChange({ chosen: days, applied: hasDateLimit(days) ? applied : UNLIMITED_DATE_RANGE });
  const load = () =>
    void guard(async () => {
      // The dates aren't passed to the load. They take effect through `applied`, and if the load
      // doesn't report success the earlier range stays in force.
      const isWhole = await viewModel.trucks.load(view.truckId, 'pull');
      // These are the dates from the render in which the button was pressed. If the user picks
      // other dates meanwhile, `now.chosen` keeps them and only the loaded dates are applied.
      const loaded = { from: chosen.from.trim(), to: chosen.to.trim() };
      // The user may have cleared the dates while the data was loading.
      if (isWhole) onChange((now) => (hasDateLimit(now.chosen) ? { ...now, applied: loaded } : now));
    });
  // Compares the dates as text, so it relies on a form with the year first and padded months and
  // days. The same day twice is allowed, and a range with one open end is never reversed.
  const isReversed = chosen.from !== '' && chosen.to !== '' && chosen.from > chosen.to;
  return (
    <View style={styles.wholeLine}>
      <Text style={styles.section}>Kipindi cha ripoti (orodha + PDF/Excel)</Text>
      <View style={styles.fields}>
        <View style={styles.field}>
          <DatePickField
            label="Kutoka (From)"
            allowEmpty
            emptyLabel="—"
            value={chosen.from}
            onChange={(from) => choose({ ...chosen, from })}
          />
        </View>
        <View style={styles.field}>
          <DatePickField
            label="Hadi (To)"
            allowEmpty
            emptyLabel="—"
            value={chosen.to}
            onChange={(to) => choose({ ...chosen, to })}
            error={isReversed ? 'Tarehe ya "Hadi" iko kabla ya tarehe ya "Kutoka".' : null}
          />
        </View>
      </View>
      <View style={styles.line}>
        <FilterChip label="Wote" onPress={() => onChange(NO_REPORT_PERIOD)} />
        <FilterChip label="Mwezi huu" onPress={() => choose(getCurrentMonthRange())} />
        <FilterChip label="Leo" onPress={() => choose(today())} />
        <ActionButton
          isPressedByEnter
          label="Pakia data ya kipindi"
          busy={isLoading || (hasDateLimit(chosen) && view.file.refreshing)}
          disabled={!hasDateLimit(chosen) || isReversed}
          onPress={load}
        />
      </View>
      <Text style={styles.muted}>{hintOf(view, period)}</Text>
      <Exports period={period} />
    </View>
  );
}

/**
 * Explains the state of the period beneath the buttons.
 */
function hintOf({ period: bundle }: TruckView, period: ReportPeriod): string {
  // Must come before the bundle check: a bundle for the previously applied range can still exist
  // while new dates are pending, and its label would then describe the wrong range.
  if (isPeriodPending(period)) {
    return 'Tarehe zimechaguliwa lakini kipindi bado hakijatumika. Bonyeza "Pakia data ya kipindi" kupakia safari, invoices, gharama za route, indirect na transactions, kisha orodha na ripoti zitahesabiwa kwa kipindi hicho.';
  }
  if (!bundle) {
    return 'Wacha kutoka/hadi tupu kuona data zote. Chagua tarehe, pakia data ya kipindi, kisha hamisha PDF/Excel.';
  }
  return `Orodha na hamisha: ndani ya kipindi ${bundle.rangeLabel}. Faida kwa safari/route = mapato − gharama za route (kwa mistari ya ndani ya kipindi).`;
}

/**
 * Renders the two export buttons, which share one guard, so a running PDF export disables the
 * Excel button too.
 */
function Exports({ period }: Pick<ReportPeriodBlockProps, 'period'>) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel } = useTruckWorkspace();
  const { palette } = usePremiumTheme();
  const [guard, isExporting] = useActionGuard();
  // `routeLoads` has to drop to zero as well, since the lists can all be current while details of
  // routes are still on their way.
  const { current, routeLoads } = view.file;
  // The export waits for all lists, because nobody would notice that one is missing from the report.
  const isWhole = TRUCK_LISTS.every((name) => current.includes(name)) && routeLoads === 0 && view.totals !== null;
  const share = (format: 'pdf' | 'xlsx') =>
    void guard(async () => {
      const name = format === 'pdf' ? 'PDF' : 'Excel';
      // Covers the import of the export code as well as the export, so a failure of either ends in
      // the same alert.
      try {
        const { shareTruckReport } = await reports.load();
        await shareTruckReport(viewModel.trucks.token, view, getAppliedDateRange(period), format);
      } catch (error) {
        void showAlert(`${name} imeshindwa`, parseApiError(error, `Failed to create ${name}.`));
      }
    });
  // With a pending period the report would cover the applied dates instead of the ones the user
  // sees in the inputs.
  const button = { disabled: isExporting || !isWhole || isPeriodPending(period) };
  return (
    <>
      <View style={styles.line}>
        <ExportButton
          {...button}
          label={isExporting ? '…' : 'Hamisha PDF'}
          aria-label="Hamisha PDF"
          colour={palette.danger}
          onPress={() => share('pdf')}
        />
        <ExportButton
          {...button}
          label={isExporting ? '…' : 'Hamisha Excel'}
          aria-label="Hamisha Excel"
          colour={palette.success}
          onPress={() => share('xlsx')}
        />
      </View>
      <Text style={styles.muted}>
        {isWhole ? CONTENT : 'Subiri data zote za lori hili zifunguke, kisha utaweza kutengeneza PDF au Excel.'}
      </Text>
    </>
  );
}
