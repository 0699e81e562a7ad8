import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';

import type { FormState, RecordForm, RecordForms } from './recordForms';
import { isSending } from './sendForm';

interface ShownForm<Draft extends object> extends FormState<Draft> {
  readonly form: RecordForm<Draft>;
  /** Something is being written: nothing else can be sent. */
  readonly isSending: boolean;
}

/** The form of a record as its view draws it: `NEW_RECORD` for the one that adds a record. */
export function useRecordForm<Draft extends object>(forms: RecordForms<Draft>, rowId: string): ShownForm<Draft> {
  const form = forms.at(useOpenList(), rowId);
  const state = useListState((list) => forms.at(list, rowId).state);
  return { ...state, form, isSending: useListState(isSending) };
}
