/*
 * Runs the expense entry form: it loads the choices, applies edits, checks the entry and saves it
 * as a draft line. `save` validates first, then runs `saveEntry` through `press`, which calls
 * `storeDraft` to send the line and get back the current drafts. The store holds the shared state,
 * and `saveStatus` decides whether another save needs a confirmation. Edits made during a save are
 * kept, because the code compares the draft it sent with the one now in the store.
 */
import { LOADING, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { autoLoadField, choiceLoader, withReadableError } from '@/core/view-models/autoLoadField';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import { EARLIER_VERSION_SAVED_MESSAGE, sendStaffExpenseRequest } from './sendStaffExpenseRequest';
import {
  buildStaffExpenseBody,
  EMPTY_ROUTE_OPTIONS,
  expenseKeyParts,
  matchesExpenseRequest,
  readOpenRouteOptions,
  type StaffExpenseDraft,
} from './staffExpenseDraft';
import type { StaffExpenseInternals } from './staffExpenseInternals';
import { fetchStaffExpenseLines, readStaffExpenseLine, type StaffExpenseLine } from './staffExpenseLine';
import { getExpenseFormErrors } from './staffExpenseState';

const SAME_AGAIN = 'This line was just saved. Save it again only if there is a second invoice with the same values.';

export function loadExpenseFormOptions({ token, viewModel }: StaffExpenseInternals): void {
  // Builds a loader for one picker, with `name` as the row field that holds the visible label.
  const choices = (path: string, name: string) => choiceLoader(token, path, (row) => fieldText(row[name]));
  // These lists depend on the user's rights, so they reload only when users change.
  const of = ['/users'];
  autoLoadField(viewModel, 'suppliers', { ...choices('/staff-expenses/suppliers', 'supplier_name'), dependsOn: of });
  autoLoadField(viewModel, 'vehicles', {
    ...choices('/staff-expenses/vehicles', 'registration_number'),
    dependsOn: of,
  });
  autoLoadField(viewModel, 'expenseTypes', choices('/expense-types', 'type_name'));
}

/** Edits, checks and saves the expense form. `readLines` reloads the list below the form. */
export function createExpenseFormActions(internals: StaffExpenseInternals, readLines: () => Promise<unknown>) {
  const { token, viewModel, press, turnTo } = internals;
  const { getState, setState } = viewModel.store;

  // Also returns a function to load again, which `change` calls when the truck or the charge is
  // changed.
  const readRoutes = autoLoadField(viewModel, 'openRoutes', {
    dependsOn: ['/staff-expenses/trucks'],
    async load() {
      const { truck, chargeTo } = getState().draft;
      // Routes matter only for a trip with a chosen truck. Otherwise the field gets the empty
      // options without a request.
      if (!truck.id || chargeTo !== 'trip') return EMPTY_ROUTE_OPTIONS;
      const path = apiPath`/staff-expenses/trucks/${truck.id}/open-routes`;
      return readOpenRouteOptions(
        await withReadableError(fetchAuthedResource(path, token), 'Could not load open routes.'),
      );
    },
  });

  async function saveEntry(): Promise<string> {
    // Every edit puts a new draft object in the store, so this reference serves below to tell
    // whether the user typed during the save.
    const { draft, openRequest } = getState();
    const { line, drafts, isAsSent } = await storeDraft(internals, draft, openRequest);
    // Read after the wait, so that a requester set during the save is not overwritten with an
    // older one.
    const { requester } = getState();
    // Shows the saved line at once, ahead of the drafts from the last reload. Those may already
    // contain it, so its id is filtered out to avoid a double entry. If the answer had no readable
    // line, the open request and the requester stay as they were.
    setState({
      openRequest: line?.requestId || openRequest,
      requester: line?.requester || requester,
      filter: 'draft',
      lines: ready([...(line?.id ? [line] : []), ...drafts.filter(({ id }) => id !== line?.id)]),
    });
    // Not awaited, so the save finishes without waiting for the list to load again.
    void readLines();
    // Thrown only after the store was updated, so the user can see the earlier line that the
    // message tells them to check.
    if (!isAsSent) throw new Error(EARLIER_VERSION_SAVED_MESSAGE);
    // What the user typed while the line was being saved belongs to a new line.
    setState({ saveStatus: getState().draft === draft ? 'saved' : 'unsaved', isReviewed: false });
    return draft.intent === 'expense_only'
      ? 'Draft saved. Submission later does not post a cost or move money.'
      : 'Draft saved as Post expense and request payment. Expense approval posts the cost once; payment stays separate.';
  }

  return {
    // Applies an edit and drops the error messages of the edited fields only. Other messages stay
    // until their field is changed or the form is checked again.
    change(part: Partial<StaffExpenseDraft>): void {
      const { draft: before, draftErrors, saveStatus } = getState();
      // An open route belongs to one truck and applies only to a trip, so a change of either
      // clears the route and loads the options again.
      const isOtherCharge = part.truck !== undefined || part.chargeTo !== undefined;
      const entry = { ...before, ...part, ...(isOtherCharge && { route: '' }) };
      const left = Object.entries(draftErrors).filter(([field]) => !(field in part));
      // Changing the intent alone keeps the status. After a save it is still `saved`, so saving
      // again asks for a confirmation.
      const onlyIntent = Object.keys(part).every((field) => field === 'intent');
      setState({
        draft: entry,
        draftErrors: Object.fromEntries(left),
        saveStatus: onlyIntent ? saveStatus : 'unsaved',
      });
      if (!isOtherCharge) return;
      // Set before the reload, so that the routes of the previous truck cannot be picked while the
      // new ones load.
      setState({ openRoutes: LOADING });
      void readRoutes();
    },

    async save(): Promise<void> {
      const problems = getExpenseFormErrors(getState());
      // While any action is running, a further tap does nothing and shows no messages.
      if (getState().busy.size > 0) return;
      if (Object.keys(problems).length > 0) {
        setState({ draftErrors: problems, saveStatus: 'error' });
        turnTo('entry');
        focusFirstInvalidField();
        return;
      }
      // The question comes only if the form still counts as saved. After a failed save or an edit
      // of a field other than the intent, the line is sent without asking.
      const isMeant =
        getState().saveStatus !== 'saved' || (await confirmAction('Save a second line?', SAME_AGAIN, { pays: true }));
      if (!isMeant) return;
      // After an unconfirmed write the sentence is shown alone. For other errors it adds that the
      // entries are still in the form.
      const isSaved = await press('entry', 'save', saveEntry, (error) => {
        const sentence = parseApiError(error, 'Save failed.');
        return isUnconfirmedWriteError(error) ? sentence : `${sentence} Your entries are still here.`;
      });
      if (!isSaved) setState({ saveStatus: 'error' });
    },
  };
}

/** Saves the line as a draft. `isAsSent` is false if an earlier try was saved with other values than these. */
async function storeDraft({ token, opening }: StaffExpenseInternals, entry: StaffExpenseDraft, openRequest: string) {
  // Filled by `reload` and read by `findSimilar`. `sendStaffExpenseRequest` reloads before it
  // looks for similar lines, so the empty start value is never searched.
  let drafts: readonly StaffExpenseLine[] = [];
  const stored = await sendStaffExpenseRequest<StaffExpenseLine>(
    token,
    {
      path: '/staff-expenses',
      form: opening,
      title: `${entry.item.trim()} · ${entry.supplier.label}`,
      keyParts: expenseKeyParts(entry),
      body: buildStaffExpenseBody(entry, openRequest),
    },
    {
      findSimilar: (body) => drafts.filter((line) => matchesExpenseRequest(line, body)),
      readId: ({ id }) => id,
      async reload() {
        drafts = (await fetchStaffExpenseLines(token, 'draft')).lines;
      },
    },
  );
  // The line was found in the list instead of confirmed by an answer, so it may hold earlier
  // values. `isAsSent` passes that on to `saveEntry`.
  if (stored.status === 'found') return { line: stored.row, drafts, isAsSent: stored.isAsSent };
  return {
    line: isJsonRecord(stored.answer) ? readStaffExpenseLine(stored.answer) : undefined,
    drafts,
    isAsSent: true,
  };
}
