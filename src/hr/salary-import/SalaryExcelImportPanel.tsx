import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { WorkbookPanelProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { ImportApproval } from './ImportApproval';
import { ImportRows } from './ImportRows';
import { ImportSummaryCard } from './ImportSummaryCard';
import { ReplacementCard } from './ReplacementCard';
import { createSalaryImportViewModel } from './salaryImportViewModel';

const TEMPLATES = [
  ['Download salary template', '/hr/templates/salary.xlsx', 'The salary template could not be downloaded.'],
  [
    'Download truck allocation template',
    '/hr/templates/truck-allocation.xlsx',
    'The allocation template could not be downloaded.',
  ],
] as const;

/**
 * Imports changed salaries from a workbook, or replaces a whole payroll month with one. The server checks the workbook
 * first.
 */
export function SalaryExcelImportPanel({ token, onMessage }: WorkbookPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createSalaryImportViewModel(token, onMessage));
  useAutoReload(viewModel);
  const { busy, effectiveOn, open, summary, replacement } = useStore(viewModel.store);
  const isBusy = busy.size > 0;
  const working = busy.get('workbook');
  return (
    <View role="group" aria-label="Import Salary Excel" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Import Salary Excel
      </Text>
      <Text style={styles.hint}>
        Upload checks a salary workbook. Nothing is written until Approve & Apply, and that action writes a salary event
        only. The replacement workbook preview is separate. After it, Apply reviewed workbook saves the payroll month's
        rows, truck groups and confirmed schedules, and does not record salary payments.
      </Text>
      <View style={FIELD}>
        <DatePickField
          label="Effective date"
          value={effectiveOn}
          proposesToday={!open}
          onChange={viewModel.chooseDate}
        />
      </View>
      <View style={styles.row}>
        <ActionButton
          label="Upload Excel"
          tone={summary || replacement ? 'plain' : 'primary'}
          busy={working === 'upload'}
          disabled={isBusy}
          onPress={() => void viewModel.upload()}
        />
        <ActionButton
          label="Preview replacement workbook"
          tone="plain"
          busy={working === 'preview'}
          disabled={isBusy}
          onPress={() => void viewModel.previewReplacement()}
        />
        {open && (
          <ActionButton
            label="Check again"
            tone="plain"
            disabled={isBusy}
            onPress={() => void viewModel.checkAgain()}
          />
        )}
      </View>
      {replacement && <ReplacementCard viewModel={viewModel} replacement={replacement} isBusy={isBusy} />}
      {summary && open && (
        <>
          <ImportSummaryCard summary={summary} open={open} />
          <View style={styles.section}>
            <ImportRows viewModel={viewModel} />
            <ImportApproval viewModel={viewModel} />
          </View>
        </>
      )}
      <View style={styles.row}>
        {TEMPLATES.map(([label, path, failure]) => (
          <ExportButton
            key={path}
            label={label}
            busy={busy.has(path)}
            disabled={isBusy}
            onPress={() => void viewModel.download(path, failure)}
          />
        ))}
      </View>
    </View>
  );
}

const FIELD = { maxWidth: 240 };
