import { createStore, type StoreApi } from 'zustand/vanilla';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { showChoiceDialog } from '@/platform/dialogs';

import { createEmployeeForm, type EmployeeForm } from '../form/employeeForm';
import type { SavedEmployee } from '../form/saveEmployee';
import { createEmployeeViewModel, type EmployeeViewModel, type OpenEmployeeOptions } from './employeeViewModel';

/** What is open beside or instead of the employee list. */
export type ProfilePanelContent =
  | { readonly kind: 'list'; readonly saved: SavedEmployee | null }
  | { readonly kind: 'employee'; readonly employee: EmployeeViewModel; readonly opening: number }
  | { readonly kind: 'new'; readonly form: EmployeeForm; readonly opening: number };

interface PanelState {
  readonly pane: ProfilePanelContent;
  /** The employee whose record was just closed. The list scrolls to their row. */
  readonly returnedTo: string;
}

/** Opens employee records and forms, and asks before a draft is lost. */
export interface ProfilePanel {
  readonly store: StoreApi<PanelState>;
  open(employee: OpenEmployeeOptions & { readonly isEdited?: boolean }): void;
  /** Follows the employee selected on another HR tab, unless there is a draft here. */
  follow(employeeId: string): void;
  startNew(): void;
  /** Asks the user if there is a draft. */
  mayLeave(): boolean | Promise<boolean>;
  close(): void;
  /** Returns to the list without asking about drafts. */
  drop(): void;
}

interface ProfilePanelFor {
  readonly token: string;
  /** Selects an employee on all HR tabs. Empty for none. */
  onEmployeeId(id: string): void;
  onPreview(employeeId: string, preview: JsonRecord): void;
}

const NOTHING_OPEN: ProfilePanelContent = { kind: 'list', saved: null };

export function createProfilePanel(
  { token, onEmployeeId, onPreview }: ProfilePanelFor,
  showInlineMessage: ShowInlineMessage,
): ProfilePanel {
  const store: ProfilePanel['store'] = createStore(() => ({ pane: NOTHING_OPEN, returnedTo: '' }));
  const { getState, setState } = store;
  const show = (pane: ProfilePanelContent) => setState({ pane });
  let openings = 0;

  function isChanged(): boolean {
    const { pane } = getState();
    if (pane.kind === 'employee') return pane.employee.isChanged();
    return pane.kind === 'new' && pane.form.isChanged();
  }

  const confirmLeaving = () =>
    showChoiceDialog('Unsaved changes', 'Stay on this employee, or leave without saving.', [
      { label: 'Stay', value: false, tone: 'cancel' },
      { label: 'Leave without saving', value: true, tone: 'destructive' },
    ]);

  async function leaveOr(leave: () => void): Promise<void> {
    if (!isChanged() || (await confirmLeaving())) leave();
  }

  function openNow(opening: OpenEmployeeOptions): EmployeeViewModel {
    // If another employee is open by now, the message starts with the name.
    const tell: ShowInlineMessage = (sentence, isError) => {
      const { pane } = getState();
      if (pane.kind !== 'employee' || pane.employee.id === opening.id) return showInlineMessage(sentence, isError);
      const name = employee.store.getState().record.value?.full_name ?? 'Another employee';
      if (sentence) showInlineMessage(`${name}: ${sentence}`, isError);
    };
    const employee: EmployeeViewModel = createEmployeeViewModel(
      token,
      opening,
      { onSaved: hearSaved, onPreview },
      tell,
    );
    openings += 1;
    show({ kind: 'employee', employee, opening: openings });
    onEmployeeId(opening.id);
    return employee;
  }

  /** Closes the saved form, unless the user has opened another employee in the meantime. */
  function hearSaved(saved: SavedEmployee, form: EmployeeForm): void {
    const { pane } = getState();
    const isHere = pane.kind === 'new' ? pane.form === form : pane.kind === 'employee' && pane.employee.id === saved.id;
    if (!isHere) return;
    if (!saved.unsaved) {
      show({ kind: 'list', saved });
      onEmployeeId(saved.id);
      return;
    }
    // Opens the tab of the step that failed, with everything the user has typed.
    const { salary, allocation } = form.store.getState();
    openNow({
      id: saved.id,
      tab: saved.unsaved,
      allocation,
      typedSalary: saved.unsaved === 'salary' ? salary : undefined,
    });
  }

  return {
    store,
    mayLeave: () => !isChanged() || confirmLeaving(),
    open({ isEdited = false, ...opening }) {
      void leaveOr(() => {
        const employee = openNow(opening);
        if (isEdited) void employee.edit();
      });
    },
    follow(id) {
      const { pane } = getState();
      if (pane.kind !== 'employee' || !id || id === pane.employee.id || isChanged()) return;
      openNow({ id, tab: pane.employee.store.getState().tab });
    },
    startNew() {
      void leaveOr(() => {
        const form = createEmployeeForm(token, { onSaved: (saved) => hearSaved(saved, form) }, showInlineMessage);
        openings += 1;
        show({ kind: 'new', form, opening: openings });
        showInlineMessage('', false);
      });
    },
    close() {
      void leaveOr(() => {
        const { pane } = getState();
        setState({ pane: NOTHING_OPEN, returnedTo: pane.kind === 'employee' ? pane.employee.id : '' });
      });
    },
    drop: () => show(NOTHING_OPEN),
  };
}
