import { type FinishedFile, filesOf } from '@/reports/sharing/finishedFiles';
import type { ActionOptions } from '../actions/actionResult';

/** Shares what an answer hands out, or holds it back until the reply itself is given. */
export async function holdingFiles<Result>(
  { holdsFiles }: ActionOptions,
  share: () => Promise<Result>,
): Promise<{ readonly result: Result; readonly files: readonly FinishedFile[] }> {
  if (!holdsFiles) return { result: await share(), files: [] };
  const { result, files } = await filesOf(share);
  const [, another] = files;
  // What the user has made elsewhere meanwhile waits for no answer.
  if (another) for (const each of files) await each.share();
  return { result, files: another ? [] : files };
}
