/*
 * Shows one truck owner's report for a chosen period, with its exports, tabs and personal lines. A
 * view model made on the first render holds the report, the read state and the running export; the
 * component subscribes to its store and passes new periods on to it. An earlier report can stay on
 * screen during a read or after a failed one, so the label and the tabs follow the days stored in
 * that report rather than the chosen period.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { offlineReportHint } from '@/core/caches/savedDataBanner';
import { canExportTruckOwnerFullReportZip } from '@/core/edition/buildVariant';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ownerPeriodLabel } from '@/records/owners/ownerReportDates';
import { type TruckOwnerPeriod, truckOwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { OwnerFinanceLinesPanel } from '@/ui/owners/OwnerFinanceLinesPanel';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { SpokenCount } from '@/ui/pages/SpokenCount';

import { OwnerReportTabs } from './OwnerReportTabs';
import { createOwnerReportViewModel, type ReportedOwner } from './ownerReportViewModel';
import { readTruckSummaries } from './ownerTruckRows';

interface OwnerReportProps {
  readonly token: string;
  readonly owner: ReportedOwner;
  readonly period: TruckOwnerPeriod;
  onLeave(): void;
}

/**
 * The first item of a pair is passed to the view model's export and is also compared with the
 * running export to pick the button text. The ZIP isn't listed because it has its own call and is
 * offered only if the build allows it.
 */
const FORMATS = [
  ['pdf', 'Export full report PDF'],
  ['excel', 'Export full report Excel'],
] as const;
const FULL_ZIP = 'Export Full Report ZIP';
const ZIP_HINT = "The ZIP contains the owner's summary, and a workbook of trips for each truck.";

export function OwnerReport({ token, owner, period, onLeave }: OwnerReportProps) {
  const styles = useStyles(buildCardPageStyles);
  // The initializer runs only on mount, so token and owner stay fixed for the life of this
  // component. A new period reaches the view model through setDays below, but another owner needs
  // a fresh mount.
  const [viewModel] = useState(() => createOwnerReportViewModel(token, owner, truckOwnerQueryDates(period)));
  const { report, isReading, zipProgress, busy } = useStore(viewModel.store);
  useAutoReload(viewModel);
  useEffect(() => viewModel.setDays(truckOwnerQueryDates(period)), [viewModel, period]);
  // Returns leave itself as the cleanup, so it runs on unmount and not when the effect starts. It
  // is handed over without its object, as refresh is for the retry button, so both must work
  // without "this".
  useEffect(() => viewModel.leave, [viewModel]);
  useBackToClose(onLeave);
  const shown = report.value;
  // Prefers the days of the report on screen. If July's report is still shown after a failed read
  // of August, the label says July and so matches the figures beside it.
  const label = useCurrentDay(() => ownerPeriodLabel(shown?.days ?? truckOwnerQueryDates(period)));
  // Undefined while no export runs. The export buttons share this one value, so a running PDF
  // export makes the Excel and ZIP buttons busy too, but only the PDF button changes its text.
  const exporting = busy.get('export');
  const mayExportZip = canExportTruckOwnerFullReportZip();
  // Also true while an earlier report is still shown during a new read. Exports are then disabled,
  // since the chosen period and the figures on screen may differ.
  const isWaiting = isReading || report.status === 'loading';
  // On a phone, the export buttons come last, so that the first screen has room for the figures.
  const { isWide } = useLayoutBreakpoint();
  // Built once and placed in one of two spots below, depending on the width. Without a report
  // there is nothing to export, so no buttons appear.
  const exports = shown && (
    <>
      {FORMATS.map(([format, name]) => (
        <ExportButton
          key={format}
          label={exporting === format ? 'Exporting…' : name}
          aria-label={name}
          busy={exporting !== undefined}
          disabled={isWaiting}
          onPress={() => void viewModel.export(format)}
        />
      ))}
      {mayExportZip && (
        <ExportButton
          label={exporting === 'zip' ? 'Exporting ZIP…' : FULL_ZIP}
          aria-label={FULL_ZIP}
          busy={exporting !== undefined}
          disabled={isWaiting}
          onPress={() => void viewModel.exportFullReportZip()}
        />
      )}
    </>
  );
  // An empty progress text falls back to the fixed hint. The live region lets a screen reader
  // announce progress as the text changes.
  const zipLine = shown && mayExportZip && (
    <Text accessibilityLiveRegion="polite" style={styles.hint}>
      {zipProgress || ZIP_HINT}
    </Text>
  );
  return (
    <View style={styles.section}>
      <View style={styles.row}>
        <Text role="heading" style={styles.heading}>
          {owner.name}
        </Text>
        <ActionButton label="Change truck owner" tone="quiet" onPress={onLeave} style={IN_LINE} />
        <ActionButton
          label="Refresh owner report"
          tone="quiet"
          busy={isWaiting}
          onPress={() => void viewModel.refresh()}
          style={IN_LINE}
        />
      </View>
      {isWide && <View style={styles.row}>{exports}</View>}
      {isWide && zipLine}
      <ReadFailure
        message={
          isReading || !report.message ? null : shown ? `${report.message} Still shown: ${label}.` : report.message
        }
        onRetry={viewModel.refresh}
      />
      {shown?.savedAt !== undefined && (
        <Text role="alert" style={styles.message}>
          {offlineReportHint(shown.savedAt)}
        </Text>
      )}
      <SpokenCount
        title={`Report of ${owner.name}`}
        isLoading={isWaiting}
        count={shown ? readTruckSummaries(shown.root).length : null}
      />
      {isWaiting && <Spinner aria-label="Loading owner report" />}
      {shown && (
        <>
          <OwnerReportTabs key={`${shown.days.from} ${shown.days.to}`} token={token} owner={owner} report={shown} />
          <ExpandableDetails label="Personal lines and indirect costs">
            <OwnerFinanceLinesPanel ownerId={owner.id} />
          </ExpandableDetails>
          {!isWide && <View style={styles.row}>{exports}</View>}
          {!isWide && zipLine}
        </>
      )}
    </View>
  );
}

/**
 * Read only while rendering, when the module has finished loading, so it can stand below the
 * component that uses it.
 */
const IN_LINE = { minHeight: 44, paddingVertical: 0, paddingHorizontal: PREMIUM_SPACE.sm };
