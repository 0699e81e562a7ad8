import { newRequestKey } from '@/core/http/submissionKey';
import { type MergeRules, mergeWithLatest } from '@/core/json/mergeWithLatest';
import { changedFields } from '@/core/json/sentFields';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

/** Error messages by form field. */
export type FieldErrors = Readonly<Record<string, string>>;

export interface FormState<Draft extends object> {
  readonly isOpen: boolean;
  /** The values when the form was opened. A correction sends only what differs from them. */
  readonly openedDraft: Draft;
  readonly draft: Draft;
  readonly errors: FieldErrors;
  /** What is sent with this key is booked only once, even if values change. Saving or a refusal renews it. */
  readonly key: string;
}

/** What `sendForm` needs of a form. */
export interface SendableForm {
  readonly key: string;
  /** For a refusal: shows the server's messages under their fields. The next send counts as a new attempt. */
  showRefusal(errors: FieldErrors): void;
  /** For a saved form: closes and empties it. */
  closeAndReset(): void;
  /** For forms that keep their key after a refusal: the next send books a separate record. */
  startAnother?(): void;
}

/** One form in an open list. */
export interface RecordForm<Draft extends object> extends SendableForm {
  readonly state: FormState<Draft>;
  /** Fills the form with the record's values. Without them, it opens as it was left. */
  open(draft?: Draft): void;
  /** Changes fields as the user types or picks, and clears their error messages. */
  updateDraft(change: Partial<Draft>): void;
  updateText(field: TextFieldName<Draft>, text: string): void;
  /** Fills in proposed values. They don't count as typed, so the form closes without a question about them. */
  suggest(change: Partial<Draft>): void;
  suggestText(field: TextFieldName<Draft>, text: string): void;
  showErrors(errors: FieldErrors): void;
  /** Replaces the opened values with the record as it is now. What the user has changed stays. */
  mergeLatest(latest: Draft, rules?: MergeRules<Draft>): void;
  /** Keeps what was typed for the next time. */
  close(): void;
}

export type TextFieldName<Draft> = { [Name in keyof Draft]: Draft[Name] extends string ? Name : never }[keyof Draft] &
  string;

/** Used instead of a row id for the form that adds a record. */
export const NEW_RECORD_ID = '';

/** All forms of one type in a list: one that adds a record, and one for each row. */
export interface RecordForms<Draft extends object> {
  getForm(list: OpenList, rowId: string): RecordForm<Draft>;
}

/** For each type of form: returns true if a list has an open one that the user has changed. */
const changeChecks: ((list: OpenList) => boolean)[] = [];

export function hasChangedForm(list: OpenList): boolean {
  return changeChecks.some((isChangedIn) => isChangedIn(list));
}

export function isFormChanged<Draft extends object>({ isOpen, openedDraft, draft }: FormState<Draft>): boolean {
  return isOpen && Object.keys(changedFields(openedDraft, draft)).length > 0;
}

/**
 * `id` names their state in the list. What users type is kept by row id, so that it stays with its record when another
 * card draws it.
 */
export function createRecordForms<Draft extends object>(id: string, empty: Draft): RecordForms<Draft> {
  type Forms = Readonly<Record<string, FormState<Draft>>>;
  const slice: ListSlice<{ readonly forms: Forms }> = {
    id,
    createInitialState: () => ({ forms: {} }),
    // Another list may have records with the same ids, so only the draft of a new record is kept.
    follow({ forms }, now, before) {
      if (now.session.userKey !== before.session.userKey) return { forms: {} };
      if (now.flags === before.flags) return {};
      const left = forms[NEW_RECORD_ID];
      const kept: Forms = left ? { [NEW_RECORD_ID]: { ...left, isOpen: false, errors: {} } } : {};
      return { forms: kept };
    },
  };
  changeChecks.push((list) => Object.values(list.read(slice).forms).some(isFormChanged));
  const untouched: FormState<Draft> = { isOpen: false, openedDraft: empty, draft: empty, errors: {}, key: '' };

  return {
    getForm(list, rowId) {
      const state = list.read(slice).forms[rowId] ?? untouched;
      const write = (change: Partial<FormState<Draft>>) =>
        list.write(slice, ({ forms }) => ({
          forms: { ...forms, [rowId]: { ...(forms[rowId] ?? { ...untouched, key: newRequestKey() }), ...change } },
        }));
      const fill = (fields: readonly string[], change: (draft: Draft) => Draft, isSuggested = false) => {
        const { isOpen, openedDraft, draft, errors } = list.read(slice).forms[rowId] ?? untouched;
        const others = Object.entries(errors).filter(([field]) => !fields.includes(field));
        write({
          draft: change(draft),
          errors: Object.fromEntries(others),
          // While the form is closed, only the app fills in values, such as those of the next record.
          ...((isSuggested || !isOpen) && { openedDraft: change(openedDraft) }),
        });
      };
      const refuse = (change: Partial<FormState<Draft>>) => {
        write(change);
        focusFirstInvalidField();
      };
      return {
        state,
        key: state.key,
        // What the user typed before the form was hidden still counts as typed.
        open: (draft) => write({ isOpen: true, errors: {}, ...(draft && { openedDraft: draft, draft }) }),
        updateDraft: (change) => fill(Object.keys(change), (draft) => ({ ...draft, ...change })),
        updateText: (field, text) => fill([field], (draft) => ({ ...draft, [field]: text })),
        suggest: (change) => fill(Object.keys(change), (draft) => ({ ...draft, ...change }), true),
        suggestText: (field, text) => fill([field], (draft) => ({ ...draft, [field]: text }), true),
        showErrors: (errors) => refuse({ errors }),
        mergeLatest(latest, rules) {
          // The user may have typed more while the record was loading.
          const { openedDraft, draft } = list.read(slice).forms[rowId] ?? untouched;
          write({ openedDraft: latest, draft: mergeWithLatest(openedDraft, draft, latest, rules).fields });
        },
        close: () => write({ isOpen: false, errors: {} }),
        showRefusal: (errors) => refuse({ errors, key: newRequestKey() }),
        closeAndReset: () => write({ ...untouched, key: newRequestKey() }),
      };
    },
  };
}
