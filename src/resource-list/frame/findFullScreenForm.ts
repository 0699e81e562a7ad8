import type { OpenList } from '@/resource-list/contract/openList';
import type { PostingForm } from '@/resource-list/contract/recordKind';

/** The open form that takes the whole screen, if there is one. */
export function findFullScreenForm(list: OpenList): PostingForm['shell'] {
  return list.kinds().find(({ posting }) => posting?.shell && posting.isOpen(list))?.posting?.shell;
}
