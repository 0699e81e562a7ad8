import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD_ID, type RecordForms } from '@/resource-list/forms/recordForms';

import { supplierPickOptions } from './pickOptions';

interface Prefill<Draft extends object> {
  readonly forms: RecordForms<Draft>;
  /** The supplier or account with this id. Null if its name isn't loaded yet. */
  choiceOf(id: string): ListChoice | null;
  put(choice: ListChoice): Partial<Draft>;
  /** Called after the form was filled for the first time. */
  filled?(): void;
}

/**
 * Fills the form once with the account or supplier that the module was opened from. If its name loads later, it is
 * added, unless the user has changed the form.
 */
export function prefillFromOpeningRecord<Draft extends object>(list: OpenList, prefill: Prefill<Draft>): () => void {
  let handled = '';
  let left: { readonly draft: Draft; readonly label: string } | null = null;
  const fill = (choice: ListChoice) => {
    prefill.forms.getForm(list, NEW_RECORD_ID).suggest(prefill.put(choice));
    return { draft: prefill.forms.getForm(list, NEW_RECORD_ID).state.draft, label: choice.label };
  };
  const follow = () => {
    const { focusId = '', opening = '' } = list.getSetup().props;
    const wanted = focusId.trim();
    const choice = wanted ? prefill.choiceOf(wanted) : null;
    if (!choice) return;
    if (handled !== `${wanted} ${opening}`) {
      handled = `${wanted} ${opening}`;
      left = null;
      fill(choice);
      prefill.filled?.();
      left = { draft: prefill.forms.getForm(list, NEW_RECORD_ID).state.draft, label: choice.label };
    } else if (
      left &&
      left.label !== choice.label &&
      left.draft === prefill.forms.getForm(list, NEW_RECORD_ID).state.draft
    ) {
      left = null;
      left = fill(choice);
    }
  };
  follow();
  return list.subscribe(follow);
}

/** The supplier that the list was opened from. Null if the id belongs to a record of the list instead. */
export function findOpeningSupplier(list: OpenList, id: string): ListChoice | null {
  const { rows, status } = readReferenceList(list, 'suppliers');
  const known = supplierPickOptions(rows).find((option) => option.id === id)?.label;
  const label = known || rememberedAuthorisedSupplierName(id);
  if (label) return { id, label };
  return status === 'failed' || rows.some((row) => readSupplierId(row) === id) ? { id, label: id } : null;
}
