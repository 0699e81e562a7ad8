import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind, SingleKindSlot } from '@/resource-list/contract/recordKind';

const FILLS: Readonly<Record<SingleKindSlot, (kind: RecordKind) => boolean>> = {
  details: ({ card }) => card?.details !== undefined,
  summary: ({ summary }) => summary !== undefined,
  money: ({ money }) => money !== undefined,
  exports: ({ exports }) => exports !== undefined,
  create: ({ create }) => create !== undefined,
};

/** The kind that fills a place with room for only one: the first that can and doesn't decline it. */
export function findKindForSlot(list: OpenList, place: SingleKindSlot): RecordKind | undefined {
  const { flags } = list.getSetup();
  return list.kinds().find((kind) => FILLS[place](kind) && !kind.declines?.(place, flags));
}
