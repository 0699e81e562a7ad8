import { FileExportError } from '@/reports/writers/fileExportError';

import type { WorkspaceScope } from './workspaceScope';

/** HR files can only be downloaded in a browser. */
export async function downloadWorkspaceScope(_format: 'xlsx' | 'pdf', _scope: WorkspaceScope): Promise<void> {
  throw new FileExportError('Open the app in a browser to download this list as Excel or PDF.');
}
