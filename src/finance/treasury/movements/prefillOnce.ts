import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { OpenList } from '@/resource-list/contract/openList';
import { NEW_RECORD, type RecordForms } from '@/resource-list/forms/recordForms';

interface Prefill<Draft extends object> {
  readonly forms: RecordForms<Draft>;
  /** What is known of the record; null while it can't be filled in yet. */
  choiceOf(id: string): ListChoice | null;
  put(choice: ListChoice): Partial<Draft>;
  /** After the first filling. */
  filled?(): void;
}

/**
 * Fills the form of a new record once for the record that the module was opened on, each time that it is opened.
 * Lists that come later only complete its name, and nothing once the user has changed anything.
 */
export function prefillOnce<Draft extends object>(list: OpenList, prefill: Prefill<Draft>): () => void {
  let handled = '';
  let left: { readonly draft: Draft; readonly label: string } | null = null;
  const fill = (choice: ListChoice) => {
    prefill.forms.at(list, NEW_RECORD).type(prefill.put(choice));
    return { draft: prefill.forms.at(list, NEW_RECORD).state.draft, label: choice.label };
  };
  const follow = () => {
    const { focusId = '', opening = '' } = list.opening().props;
    const wanted = focusId.trim();
    const choice = wanted ? prefill.choiceOf(wanted) : null;
    if (!choice) return;
    if (handled !== `${wanted} ${opening}`) {
      handled = `${wanted} ${opening}`;
      left = null;
      fill(choice);
      prefill.filled?.();
      left = { draft: prefill.forms.at(list, NEW_RECORD).state.draft, label: choice.label };
    } else if (left && left.label !== choice.label && left.draft === prefill.forms.at(list, NEW_RECORD).state.draft) {
      left = null;
      left = fill(choice);
    }
  };
  follow();
  return list.subscribe(follow);
}
