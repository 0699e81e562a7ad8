import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';

import type { FormState, RecordForm, RecordForms } from './recordForms';
import { isSending } from './sendForm';

interface ShownForm<Draft extends object> extends FormState<Draft> {
  readonly form: RecordForm<Draft>;
  /** A write is running, so nothing else can be sent. */
  readonly isSending: boolean;
}

/** The form of one record, for the view that shows it. For a new record, pass `NEW_RECORD_ID`. */
export function useRecordForm<Draft extends object>(forms: RecordForms<Draft>, rowId: string): ShownForm<Draft> {
  const form = forms.getForm(useOpenList(), rowId);
  const state = useListState((list) => forms.getForm(list, rowId).state);
  return { ...state, form, isSending: useListState(isSending) };
}
