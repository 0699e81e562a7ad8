import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind, SinglePlace } from '@/resource-list/contract/recordKind';

const FILLS: Readonly<Record<SinglePlace, (kind: RecordKind) => boolean>> = {
  details: ({ card }) => card?.details !== undefined,
  summary: ({ summary }) => summary !== undefined,
  money: ({ money }) => money !== undefined,
  exports: ({ exports }) => exports !== undefined,
  create: ({ create }) => create !== undefined,
};

/** The kind that a place with room for one belongs to: the first that fills it and doesn't decline it here. */
export function kindAt(list: OpenList, place: SinglePlace): RecordKind | undefined {
  const { flags } = list.opening();
  return list.kinds().find((kind) => FILLS[place](kind) && !kind.declines?.(place, flags));
}
