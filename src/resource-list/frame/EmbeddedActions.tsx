import { useEffect } from 'react';

import type { EmbeddedModuleActions } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import { findKindForSlot } from '@/resource-list/engine/findKindForSlot';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { hasChangedForm } from '@/resource-list/forms/recordForms';
import { isAwaitingAnswer } from '@/resource-list/forms/sendForm';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';

/** Gives the list's actions to the toolbar around it, and removes them when the list closes. */
export function EmbeddedActions() {
  const list = useOpenList();
  const { isEmbedded, report } = useListState((open) => {
    const { embedInModuleChrome, onEmbeddedModuleActions } = open.getSetup().props;
    return { isEmbedded: embedInModuleChrome === true, report: onEmbeddedModuleActions };
  });
  const postingFocus = useListState(isPosting);
  useBeforeClose(() => {
    if (isAwaitingAnswer(list) && (hasChangedForm(list) || hasUnsavedPosting(list))) return refuseCloseWhileSending();
    // In the visible tab, the toolbar asks about an unsaved expense.
    if (postingFocus) return report !== undefined || !hasUnsavedPosting(list) || confirmDiscard('expense');
    return !hasChangedForm(list) || confirmDiscard('form');
  });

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
      const create = findKindForSlot(list, 'create')?.create;
      if (!list.getSetup().rights.canMutate)
        void showAlert('Create', 'You can view these records, but not add new ones.');
      else if (create) create(list);
      else void showAlert('Create', "You can't add new records in this list.");
    },
    // An expense that is being sent isn't lost when the user shows another tab.
    hasUnsavedPosting: () => !isAwaitingAnswer(list) && hasUnsavedPosting(list),
  };
}

function hasUnsavedPosting(list: OpenList): boolean {
  return list.kinds().some(({ posting }) => posting?.isOpen(list) && posting.hasUnsavedChanges(list));
}
