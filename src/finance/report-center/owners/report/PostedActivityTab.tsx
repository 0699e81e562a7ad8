import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { type OwnerPostedActivity, postedActivityTotals } from '@/records/owners/postedActivity';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FigureCards } from '@/ui/figures/FigureCards';
import { Spinner } from '@/ui/icons/Spinner';
import { DataTable } from '@/ui/lists/DataTable';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { fmtTzs } from './ownerSummaryLines';
import { exportPostedActivity, POSTED_ACTIVITY_TABLE_COLUMNS } from './postedExport';
import type { TabDataLoader } from './tabDataLoader';

interface PostedActivityTabProps {
  readonly posted: TabDataLoader<OwnerPostedActivity>;
  readonly ownerName: string;
  readonly range: string;
}

/** Everything that was booked for an owner during the report's period. */
export function PostedActivityTab({ posted, ownerName, range }: PostedActivityTabProps) {
  const styles = useStyles(buildCardPageStyles);
  const [guard, isExporting] = useActionGuard();
  const { status, value, message } = useStore(posted.store);
  useEffect(() => posted.need());

  const missing = value?.missing ?? [];
  const totals = value && postedActivityTotals(value);
  const share = (activity: OwnerPostedActivity, format: 'csv' | 'pdf') => () =>
    void guard(async () => {
      if (activity.rows.length === 0) return showAlert('Export', 'No posted items in this date range.');
      try {
        await exportPostedActivity(format, activity, ownerName, range);
      } catch (error) {
        await showAlert('Export failed', fileExportErrorMessage(error, 'Unable to export right now.'));
      }
    });
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.strong}>
        POSTED IN PERIOD
      </Text>
      <Text style={styles.text}>{`Date filter: ${range}`}</Text>
      <ReadFailure
        message={
          message ??
          (missing.length > 0
            ? `Couldn't load everything. Missing: ${joinFilled(
                missing.map(({ what }) => what),
                ', ',
              )}.`
            : null)
        }
        onRetry={posted.retry}
      />
      {status === 'loading' && (
        <View style={styles.row}>
          <Spinner aria-label="Loading posted activity" />
          <Text style={styles.hint}>Loading the invoices and costs of each truck…</Text>
        </View>
      )}
      {totals && (
        <FigureCards
          figures={[
            { label: 'Income TZS', text: fmtTzs(totals.income), copies: totals.income },
            { label: 'Direct TZS', text: fmtTzs(totals.direct), copies: totals.direct },
            { label: 'Indirect TZS', text: fmtTzs(totals.indirect), copies: totals.indirect },
            { label: 'Personal TZS', text: fmtTzs(totals.personal), copies: totals.personal },
          ]}
        />
      )}
      {value && (
        <View style={styles.row}>
          <Text style={styles.strong}>{`Line items (${value.rows.length})`}</Text>
          <ExportButton
            label="Export CSV"
            busy={isExporting}
            disabled={missing.length > 0}
            onPress={share(value, 'csv')}
          />
          <ExportButton
            label="Export PDF"
            busy={isExporting}
            disabled={missing.length > 0}
            onPress={share(value, 'pdf')}
          />
        </View>
      )}
      {value && value.rows.length > 0 && (
        <DataTable
          label="Line items"
          columns={POSTED_ACTIVITY_TABLE_COLUMNS}
          rows={value.rows}
          keyOf={({ sortKey }, index) => `${sortKey} ${index}`}
        />
      )}
      {value && value.rows.length === 0 && missing.length === 0 && (
        <Text style={styles.text}>
          No income, direct/indirect expenses, or personal items posted in this date range.
        </Text>
      )}
    </View>
  );
}
