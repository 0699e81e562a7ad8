import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { referenceList } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD, type RecordForms } from '@/resource-list/forms/recordForms';

import { supplierPickOptions } from './pickOptions';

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

/** The supplier that a list was opened on; null for one of the list's own records, which links and notices open too. */
export function supplierOpenedOn(list: OpenList, id: string): ListChoice | null {
  const { rows, status } = referenceList(list, 'suppliers');
  const known = supplierPickOptions(rows).find((option) => option.id === id)?.label;
  const label = known || rememberedAuthorisedSupplierName(id);
  if (label) return { id, label };
  return status === 'failed' || rows.some((row) => readSupplierId(row) === id) ? { id, label: id } : null;
}
