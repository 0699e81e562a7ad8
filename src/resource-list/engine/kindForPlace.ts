import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind, SinglePlace } from '@/resource-list/contract/recordKind';

const FILLS: Readonly<Record<SinglePlace, (kind: RecordKind) => boolean>> = {
  details: ({ card }) => card?.details !== undefined,
  summary: ({ summary }) => summary !== undefined,
  money: ({ money }) => money !== undefined,
  exports: ({ exports }) => exports !== undefined,
  create: ({ create }) => create !== undefined,
};

/** The kind that fills a place with room for only one: the first that can and doesn't decline it. */
export function kindForPlace(list: OpenList, place: SinglePlace): RecordKind | undefined {
  const { flags } = list.opening();
  return list.kinds().find((kind) => FILLS[place](kind) && !kind.declines?.(place, flags));
}
