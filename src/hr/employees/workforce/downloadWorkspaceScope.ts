import { FileRefusal } from '@/reports/writers/fileFailure';

import type { WorkspaceScope } from './workspaceScope';

/** Files of HR are for the desk. */
export async function downloadWorkspaceScope(_format: 'xlsx' | 'pdf', _scope: WorkspaceScope): Promise<void> {
  throw new FileRefusal('Download the filtered Excel or PDF from the web app.');
}
