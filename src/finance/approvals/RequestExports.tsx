import { View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { requestSummaryExportError } from '@/reports/requests/requestSummaryExportError';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { ApprovalItem } from './approvalItem';
import { buildApprovalStyles } from './approvalStyles';

const EXPORTS = [
  { label: 'Download PDF', run: 'downloadRequestSummaryPdf', failure: 'PDF download failed.' },
  { label: 'Save as image', run: 'saveRequestSummaryImage', failure: 'Image save failed.' },
  { label: 'Share PDF', run: 'shareRequestSummaryPdf', failure: 'PDF share failed.' },
  { label: 'Share image', run: 'shareRequestSummaryImage', failure: 'Image share failed.' },
  { label: 'Copy request link', run: 'copyRequestSummaryLink', failure: 'Copy link failed.' },
] as const;

/** Downloads, shares or copies a request. Nothing here approves or pays it. */
export function RequestExports({ item }: { readonly item: ApprovalItem }) {
  const styles = useStyles(buildApprovalStyles);
  const [guard, isBusy] = useActionGuard();
  const start = ({ run, failure }: (typeof EXPORTS)[number]) =>
    guard(async () => {
      try {
        await (await reportWriters.load())[run](item.row, fieldText(item.row.category));
      } catch (error) {
        const message = requestSummaryExportError(error, failure);
        if (message) await showAlert('Request export', message);
      }
    });
  return (
    <View style={styles.exports}>
      {EXPORTS.map((action) => (
        <ExportButton key={action.label} label={action.label} busy={isBusy} onPress={() => void start(action)} />
      ))}
    </View>
  );
}
