import { useEffect } from 'react';

import type { EmbeddedModuleActions } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import { kindAt } from '@/resource-list/engine/singlePlace';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';

/** Lends the list's actions to the toolbar of the frame around it, and takes them back when the list goes. */
export function EmbeddedActions() {
  const list = useOpenList();
  const { isEmbedded, report } = useListState((open) => {
    const { embedInModuleChrome, onEmbeddedModuleActions } = open.opening().props;
    return { isEmbedded: embedInModuleChrome === true, report: onEmbeddedModuleActions };
  });
  const postingFocus = useListState(isPosting);

  useEffect(() => {
    report?.(isEmbedded ? { ...actionsOf(list), postingFocus } : null);
    return isEmbedded && report ? () => report(null) : undefined;
  }, [list, isEmbedded, report, postingFocus]);
  return null;
}

function isPosting(list: OpenList): boolean {
  return list.kinds().some(({ posting }) => posting?.isOpen(list));
}

function actionsOf(list: OpenList): EmbeddedModuleActions {
  return {
    reload: () => void list.reload(),
    scrollToTop: list.viewport.scrollToTop,
    openInlineCreate() {
      list.viewport.scrollToTop();
      const create = kindAt(list, 'create')?.create;
      if (!list.opening().rights.canMutate)
        void showAlert('Create', 'Your role may look at these records, not add any.');
      else if (create) create(list);
      else void showAlert('Create', 'The form for new records is not ready yet in this module.');
    },
    hasUnsavedPosting: () => list.kinds().some(({ posting }) => posting?.isOpen(list) && posting.hasUnsaved(list)),
  };
}
