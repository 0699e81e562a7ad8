import { reportWriters } from '@/ui/lazy/reportWriters';

import { buildWorkspaceScopeRows, buildWorkspaceScopeSummary, type WorkspaceScope } from './workspaceScope';

const TITLE = 'Employees';

export async function downloadWorkspaceScope(format: 'xlsx' | 'pdf', scope: WorkspaceScope): Promise<void> {
  const { shareReportPdf, shareReportXlsx } = await reportWriters.load();
  const rows = buildWorkspaceScopeRows(scope);
  const facts = buildWorkspaceScopeSummary(scope);
  if (format === 'xlsx') {
    const sheets = [
      { name: 'Employees', rows, autoFilter: true },
      { name: 'Filters', rows: facts },
    ];
    return shareReportXlsx(sheets, 'employees');
  }
  const sections = [
    { heading: 'Report information', rows: facts },
    { heading: 'Employees', rows },
  ];
  await shareReportPdf(TITLE, sections, 'employees', { landscape: true });
}
