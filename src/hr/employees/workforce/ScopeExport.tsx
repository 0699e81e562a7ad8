/*
 * Offers the filtered list as an Excel or a PDF file. Both buttons share one guard and one `save`,
 * which passes the rows, totals, filters, focus title and pay facts to `downloadWorkspaceScope`.
 * Progress is shown on the buttons, and a failure goes to the panel's message.
 */
import { useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { ExportButton } from '@/ui/buttons/ExportButton';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { downloadWorkspaceScope } from './downloadWorkspaceScope';
import { usePayFacts } from './usePayFacts';
import type { WorkforceTotals } from './workforceFilter';

interface ScopeExportProps {
  /** All rows that match the filters, in the order on screen. */
  readonly rows: readonly EmployeeWorkspaceRow[];
  readonly totals: WorkforceTotals;
}

/** Exports the filtered list. Disabled until the employees and the month's payroll are completely loaded. */
export function ScopeExport({ rows, totals }: ScopeExportProps) {
  const { onMessage } = useEmployeePanel();
  const [guard, isBusy] = useActionGuard();
  // The last chosen format. `isBusy` is shared by both buttons, so this tells which one shows the
  // progress; the other is just disabled.
  const [format, setFormat] = useState('');
  const filters = useWorkforceState((state) => state.filters);
  const focus = useWorkforceState((state) => state.focus?.title ?? '');
  // Both reads must be ready, or the file could lack employees or their pay.
  const isWhole = useWorkforceState(({ workspace, plan }) => workspace.status === 'ready' && plan.status === 'ready');
  const payById = usePayFacts();
  // The catch turns a failed download into a message, so it doesn't end as an unhandled rejection
  // behind the `void` below.
  const save = (next: 'xlsx' | 'pdf') =>
    guard(async () => {
      setFormat(next);
      onMessage('');
      await downloadWorkspaceScope(next, { rows, totals, filters, focus, payById }).catch((error: unknown) =>
        onMessage(fileExportErrorMessage(error, "Couldn't download the employee list.")),
      );
    });
  return (['xlsx', 'pdf'] as const).map((next) => (
    <ExportButton
      key={next}
      label={next === 'pdf' ? 'PDF' : 'Excel'}
      aria-label={`Employee list as ${next === 'pdf' ? 'PDF' : 'Excel'}`}
      busy={isBusy && format === next}
      disabled={!isWhole || isBusy}
      onPress={() => void save(next)}
    />
  ));
}
