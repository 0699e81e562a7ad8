import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { offlineReportHint } from '@/core/caches/savedDataBanner';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { selectableRecordTypes } from '@/records/selectableRecordTypes';
import { formatExportRange } from '@/reports/exportRanges';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { SpokenCount } from '@/ui/pages/SpokenCount';
import { RecordPick, useRecordOptions } from '@/ui/typeahead/RecordPick';

import type { ReportFormat } from './exportReport';
import { ReportPreviewTable } from './ReportPreviewTable';
import { hasReportPeriodChanged, isReportLoading, type ReportViewModel } from './reportViewModel';

const FORMATS: readonly (readonly [format: ReportFormat, label: string])[] = [
  ['excel', 'Export Excel'],
  ['pdf', 'Export PDF'],
];

interface ReportDataProps {
  readonly viewModel: ReportViewModel;
  readonly token: string;
}

export function ReportData({ viewModel, token }: ReportDataProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { entry, shown, message, busy } = state;
  const isBusy = isReportLoading(state);
  const isOfOtherDays = hasReportPeriodChanged(state);
  const exporting = busy.get('export');
  const isTableReport = shown !== null && shown.rows.length > 0;
  return (
    <View style={styles.section}>
      <SpokenCount title={entry?.title ?? ''} isLoading={isBusy} count={shown?.rows.length ?? null} />
      {entry?.needsEntityId && (
        <RecordField key={entry.id} viewModel={viewModel} token={token} record={entry.needsEntityId} />
      )}
      {!entry?.needsEntityId && (!shown || isOfOtherDays || shown.savedAt !== undefined) && (
        <View style={styles.row}>
          <ActionButton isPressedByEnter label="Load report" busy={isBusy} onPress={() => void viewModel.read()} />
        </View>
      )}
      {message !== null && (
        <Text role="alert" style={styles.error}>
          {message}
        </Text>
      )}
      {shown?.savedAt !== undefined && (
        <Text role="alert" style={styles.hint}>
          {offlineReportHint(shown.savedAt)}
        </Text>
      )}
      <View style={styles.row}>
        <Text style={styles.strong}>{`Records: ${formatDeviceNumber(shown?.rows.length ?? 0)}`}</Text>
        {isBusy && <Text style={styles.text}>Loading report...</Text>}
        {shown && isOfOtherDays && (
          <Text style={styles.message}>{`These rows are for ${formatExportRange(shown.period)}.`}</Text>
        )}
        {isTableReport &&
          FORMATS.map(([format, label]) => (
            <ExportButton
              key={format}
              label={exporting === format ? 'Exporting…' : label}
              busy={exporting !== undefined}
              onPress={() => void viewModel.export(format)}
            />
          ))}
      </View>
      {isTableReport ? (
        <ReportPreviewTable rows={shown.rows} />
      ) : (
        <Text style={styles.hint}>
          {entry?.needsEntityId
            ? 'Choose a record and tap Load detail to enable export.'
            : 'Load a report with data to export.'}
        </Text>
      )}
    </View>
  );
}

interface RecordFieldProps extends ReportDataProps {
  readonly record: 'trip' | 'order';
}

function RecordField({ viewModel, token, record }: RecordFieldProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { label, path, nameOf } = selectableRecordTypes[record];
  return (
    <View style={[styles.section, { maxWidth: 480 }]}>
      <Text style={styles.hint}>{`Choose the ${record}, then export it as PDF or Excel.`}</Text>
      <RecordPick
        label={label}
        id={state.recordId}
        options={useRecordOptions(token, path, nameOf)}
        onChange={(recordId) => viewModel.store.setState({ recordId })}
      />
      <ActionButton
        isPressedByEnter
        label="Load detail"
        busy={isReportLoading(state)}
        onPress={() => void viewModel.read()}
      />
    </View>
  );
}
