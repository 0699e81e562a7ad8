import { newRequestKey } from '@/core/http/submissionKey';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { refusedFields } from '@/ui/keyboard/refusedFields';

/** By the names of the form's fields. */
export type FieldErrors = Readonly<Record<string, string>>;

export interface FormState<Draft extends object> {
  readonly isOpen: boolean;
  /** As the form was when it was opened: what a correction sends differs from it. */
  readonly opened: Draft;
  readonly draft: Draft;
  readonly errors: FieldErrors;
  /** Names the form to what it sends, which is booked once however its values change: new once it was emptied. */
  readonly key: string;
}

/** What the sending of a form needs of it. */
export interface SentForm {
  readonly key: string;
  /** The server took nothing: its messages stand under their fields, and what is sent next is another try. */
  refuse(errors: FieldErrors): void;
  /** Saved: the form is closed and empty. */
  finish(): void;
  /** For who keeps its key after a refusal: what is sent next is another record. */
  startAnother?(): void;
}

/** One form of an open list. */
export interface RecordForm<Draft extends object> extends SentForm {
  readonly state: FormState<Draft>;
  /** With what the record holds; the form of a new one opens as it was left. */
  open(draft?: Draft): void;
  /** What the user types or picks; it clears the messages of these fields. */
  type(change: Partial<Draft>): void;
  typeText(field: TextFields<Draft>, text: string): void;
  showErrors(errors: FieldErrors): void;
  /** What was typed is there when the form opens again. */
  close(): void;
}

export type TextFields<Draft> = { [Name in keyof Draft]: Draft[Name] extends string ? Name : never }[keyof Draft] &
  string;

/** In the place of a row id, for the form that adds a record. */
export const NEW_RECORD = '';

/** The forms of one sort that a list may have open: one that adds a record, and one for each row. */
export interface RecordForms<Draft extends object> {
  at(list: OpenList, rowId: string): RecordForm<Draft>;
}

/**
 * `id` names the forms among the slices of the list. What is typed is kept by row id, so that it stays with its
 * record, wherever a card draws it.
 */
export function recordForms<Draft extends object>(id: string, empty: Draft): RecordForms<Draft> {
  type Forms = Readonly<Record<string, FormState<Draft>>>;
  const slice: ListSlice<{ readonly forms: Forms }> = {
    id,
    first: () => ({ forms: {} }),
    // Another list may have records with the same ids.
    follow({ forms }, now, before) {
      if (now.session.userKey !== before.session.userKey) return { forms: {} };
      if (now.flags === before.flags) return {};
      const left = forms[NEW_RECORD];
      const kept: Forms = left ? { [NEW_RECORD]: { ...left, isOpen: false, errors: {} } } : {};
      return { forms: kept };
    },
  };
  const untouched: FormState<Draft> = { isOpen: false, opened: empty, draft: empty, errors: {}, key: '' };

  return {
    at(list, rowId) {
      const state = list.read(slice).forms[rowId] ?? untouched;
      const write = (change: Partial<FormState<Draft>>) =>
        list.write(slice, ({ forms }) => ({
          forms: { ...forms, [rowId]: { ...(forms[rowId] ?? { ...untouched, key: newRequestKey() }), ...change } },
        }));
      const type = (change: (draft: Draft) => Draft, fields: readonly string[]) => {
        const { draft, errors } = list.read(slice).forms[rowId] ?? untouched;
        const others = Object.entries(errors).filter(([field]) => !fields.includes(field));
        write({ draft: change(draft), errors: Object.fromEntries(others) });
      };
      const refuse = (change: Partial<FormState<Draft>>) => {
        write(change);
        refusedFields.tell();
      };
      return {
        state,
        key: state.key,
        open: (draft = state.draft) => write({ isOpen: true, opened: draft, draft, errors: {} }),
        type: (change) => type((draft) => ({ ...draft, ...change }), Object.keys(change)),
        typeText: (field, text) => type((draft) => ({ ...draft, [field]: text }), [field]),
        showErrors: (errors) => refuse({ errors }),
        close: () => write({ isOpen: false, errors: {} }),
        refuse: (errors) => refuse({ errors, key: newRequestKey() }),
        finish: () => write({ ...untouched, key: newRequestKey() }),
      };
    },
  };
}
