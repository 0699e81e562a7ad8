import type { NameKind } from '@/records/matching/mentions';

import type { AskedRecords } from '../../requests/assistantAction';

/** Somebody of these kinds is named, or left out: each record has to tell whose it is. */
export function choosesBy(
  { names, leftOut = [], takenOut = [] }: AskedRecords,
  ...kinds: readonly NameKind[]
): boolean {
  return [...names, ...leftOut, ...takenOut.flatMap((part) => part.names)].some(({ kind }) => kinds.includes(kind));
}
