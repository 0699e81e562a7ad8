import { LOADING, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { choicesOf, inWords, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { RecordName } from '@/core/http/openSubmission';
import { newRequestKey } from '@/core/http/submissionKey';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { businessDay, unlessToday } from '@/core/time/businessTime';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { refusedFields } from '@/ui/keyboard/refusedFields';
import { NOTHING_TOLD } from '@/ui/pages/Notice';

import {
  type ExpenseEntry,
  emptyEntry,
  entryBody,
  entryKeyParts,
  isSameExpense,
  NO_ROUTES,
  readOpenRoutes,
} from './expenseEntry';
import {
  canBeSettled,
  EMPTY_TRANSFER,
  fetchMoneyRequests,
  isSamePayment,
  type MoneyRequests,
  type PaymentDraft,
  type PaymentRequest,
  paidInstalments,
  paymentBody,
  paymentDraft,
  paymentKeyParts,
  standingOfRequest,
  type TransferForm,
  type TransferRequest,
  transferBody,
  transferKeyParts,
} from './moneyRequests';
import { sendRequest } from './sendRequest';
import {
  fetchStaffExpenseLines,
  type LineFilter,
  readStaffExpenseLine,
  type StaffExpenseLine,
  standingOfLine,
} from './staffExpenseLine';
import { paymentPlace, problemsOf, type StaffExpenseState, type StaffRights, transferPlace } from './staffExpenseState';

const LINES = '/staff-expenses';
const REQUESTS = '/staff-expenses/inbox';
const SAVED_EARLIER =
  'What was sent earlier had been saved after all, and this was not. Look at it, then send this again.';

const SAME_AGAIN = 'This line was just saved. Save another one with the same values only for a second invoice.';

const TITLES = {
  approve: 'The approval',
  reject: 'The rejection',
  submit: 'The line',
  settle: 'The settlement',
} as const;

export type Verdict = 'approve' | 'reject';

export type StaffExpenseDesk = ReturnType<typeof createStaffExpenseDesk>;

export function createStaffExpenseDesk(token: string, rights: StaffRights) {
  const opening = newRequestKey();
  let at = '';
  /** The last step without a clear answer, in words: neither done nor failed. */
  let unclear = '';
  const desk: Desk<StaffExpenseState> = createDesk<StaffExpenseState>(
    {
      filter: 'waiting_approval',
      lines: LOADING,
      waiting: { count: 0, total: 0 },
      requests: LOADING,
      suppliers: LOADING,
      vehicles: LOADING,
      expenseTypes: LOADING,
      openRoutes: ready(NO_ROUTES),
      entry: emptyEntry(businessDay()),
      problems: {},
      isReviewed: false,
      saveStatus: 'idle',
      openRequest: '',
      requester: '',
      transfer: EMPTY_TRANSFER,
      payments: {},
      told: { ...NOTHING_TOLD, at },
    },
    (text, isError) => tell(text, isError),
  );
  const { getState, setState } = desk.store;
  const tell = (text: string, isError: boolean) =>
    setState({ told: { text, isError, isWarning: text === unclear, at } });

  const readLines = readInto(desk, 'lines', {
    of: [LINES],
    async ask() {
      const { filter } = getState();
      const { lines, waiting } = await inWords(
        fetchStaffExpenseLines(token, filter),
        'Could not load supplier expenses.',
      );
      if (waiting) setState({ waiting });
      return lines;
    },
  });
  readInto(desk, 'requests', {
    of: [REQUESTS],
    ask: () => inWords(fetchMoneyRequests(token), 'Could not load payment and transfer requests.'),
  });
  if (rights.enters) {
    const choices = (path: string, name: string) => choicesOf(token, path, (row) => fieldText(row[name]));
    // Who may use them changes with the user, not with what is entered here.
    const of = ['/users'];
    readInto(desk, 'suppliers', { ...choices('/staff-expenses/suppliers', 'supplier_name'), of });
    readInto(desk, 'vehicles', { ...choices('/staff-expenses/vehicles', 'registration_number'), of });
    readInto(desk, 'expenseTypes', choices('/expense-types', 'type_name'));
  }
  const readRoutes = readInto(desk, 'openRoutes', {
    of: ['/staff-expenses/trucks'],
    async ask() {
      const { truck, chargeTo } = getState().entry;
      if (!truck.id || chargeTo !== 'trip') return NO_ROUTES;
      const path = apiPath`/staff-expenses/trucks/${truck.id}/open-routes`;
      return readOpenRoutes(await inWords(fetchAuthedResource(path, token), 'Could not load open routes.'));
    },
  });

  function showLines(filter: LineFilter): Promise<unknown> {
    if (filter !== getState().filter) setState({ filter, lines: LOADING });
    return readLines();
  }

  /** One write at a time, whatever part of the page it belongs to. */
  function press(
    place: string,
    button: string,
    work: () => Promise<string | undefined>,
    failure: string | ((error: unknown) => string) = 'Action failed.',
  ): Promise<boolean> {
    if (getState().busy.size === 0) {
      at = place;
      tell('', false);
    }
    return desk.press('write', work, failure, button);
  }

  interface Decision {
    readonly record: RecordName;
    /** Of what is decided; the verb follows it. */
    readonly path: string;
    readonly title?: string;
    /** Without one, the server's own words tell what was done. */
    readonly success?: string;
    standing(): Promise<string>;
    /** For a settlement: what `standing` has read shows it. */
    isSettled?(): boolean;
  }

  function decide(
    place: string,
    verb: keyof typeof TITLES,
    { record, path, title = TITLES[verb], success, standing, isSettled }: Decision,
  ): Promise<boolean> {
    return press(place, verb, async () => {
      const body = verb === 'reject' ? { reason: 'Rejected' } : {};
      const end = await takeStep(token, { record, path: `${path}/${verb}`, body, title }, standing, isSettled);
      if (end.status === 'unclear') {
        unclear = unclearStepWords(end, end.now);
        return unclear;
      }
      return success || (isJsonRecord(end.answer) ? fieldText(end.answer.banner) : '');
    });
  }

  const decideLine = ({ id }: StaffExpenseLine, verb: Verdict | 'submit', success?: string) =>
    decide(id, verb, {
      record: `staff-expense:${id}`,
      path: apiPath`/staff-expenses/${id}`,
      success,
      standing: () => standingOfLine(token, id),
    });

  async function saveEntry(): Promise<string> {
    const { entry, openRequest } = getState();
    let drafts: readonly StaffExpenseLine[] = [];
    const stored = await sendRequest<StaffExpenseLine>(
      token,
      {
        path: LINES,
        form: opening,
        title: `${entry.item.trim()} · ${entry.supplier.label}`,
        keyParts: entryKeyParts(entry),
        body: entryBody(entry, openRequest),
      },
      {
        alike: (body) => drafts.filter((line) => isSameExpense(line, body)),
        idOf: ({ id }) => id,
        async readAgain() {
          drafts = (await fetchStaffExpenseLines(token, 'draft')).lines;
        },
      },
    );
    const answer = stored.status === 'stored' && isJsonRecord(stored.answer) ? stored.answer : null;
    const line = stored.status === 'found' ? stored.row : answer ? readStaffExpenseLine(answer) : undefined;
    const { requester } = getState();
    setState({
      openRequest: line?.requestId || openRequest,
      requester: line?.requester || requester,
      filter: 'draft',
      lines: ready([...(line?.id ? [line] : []), ...drafts.filter(({ id }) => id !== line?.id)]),
    });
    void readLines();
    if (stored.status === 'found' && !stored.isAsSent) throw new Error(SAVED_EARLIER);
    // What was typed meanwhile is another line.
    setState({ saveStatus: getState().entry === entry ? 'saved' : 'unsaved', isReviewed: false });
    return entry.intent === 'expense_only'
      ? 'Draft saved. Submission later does not post a cost or move money.'
      : 'Draft saved as Post expense and request payment. Expense approval posts the cost once; payment stays separate.';
  }

  async function askForMoney<Row>(
    request: {
      readonly path: string;
      readonly form: string;
      readonly title: string;
      readonly keyParts: readonly string[];
      readonly body: JsonRecord;
    },
    rowsOf: (requests: MoneyRequests) => readonly Row[],
    {
      isAlike,
      idOf,
      count,
    }: {
      isAlike(row: Row, body: JsonRecord): boolean;
      idOf(row: Row): string;
      count?(alike: readonly Row[]): number;
    },
  ): Promise<void> {
    let rows: readonly Row[] = [];
    const stored = await sendRequest<Row>(
      token,
      { ...request, count },
      {
        alike: (body) => rows.filter((row) => isAlike(row, body)),
        idOf,
        async readAgain() {
          const requests = await fetchMoneyRequests(token);
          setState({ requests: ready(requests) });
          rows = rowsOf(requests);
        },
      },
    );
    if (stored.status === 'found' && !stored.isAsSent) throw new Error(SAVED_EARLIER);
  }

  const nameOfSupplier = (id: unknown) => getState().suppliers.value?.find((one) => one.id === id)?.label;

  return {
    ...desk,
    rights,
    showLines,

    change(part: Partial<ExpenseEntry>): void {
      const { entry: before, problems, saveStatus } = getState();
      const isOtherCharge = part.truck !== undefined || part.chargeTo !== undefined;
      const entry = { ...before, ...part, ...(isOtherCharge && { route: '' }) };
      const left = Object.entries(problems).filter(([field]) => !(field in part));
      const onlyIntent = Object.keys(part).every((field) => field === 'intent');
      setState({ entry, problems: Object.fromEntries(left), saveStatus: onlyIntent ? saveStatus : 'unsaved' });
      if (!isOtherCharge) return;
      setState({ openRoutes: LOADING });
      void readRoutes();
    },

    async save(): Promise<void> {
      const problems = problemsOf(getState());
      if (getState().busy.size > 0) return;
      if (Object.keys(problems).length > 0) {
        setState({ problems, saveStatus: 'error' });
        at = 'entry';
        tell('', false);
        refusedFields.tell();
        return;
      }
      const isMeant = getState().saveStatus !== 'saved' || (await confirmAction('Save a second line?', SAME_AGAIN));
      if (!isMeant) return;
      const isSaved = await press('entry', 'save', saveEntry, (error) => {
        const sentence = parseApiError(error, 'Save failed.');
        return isUnclearWriteError(error) ? sentence : `${sentence} Your entries are still here.`;
      });
      if (!isSaved) setState({ saveStatus: 'error' });
    },

    submitRequest(): Promise<boolean> {
      const { openRequest } = getState();
      return decide('entry', 'submit', {
        record: `staff-expense:${openRequest}`,
        path: apiPath`/staff-expenses/requests/${openRequest}`,
        title: 'The request',
        success: 'Request submitted for line-level approval. No payment was created.',
        async standing() {
          const { lines } = await fetchStaffExpenseLines(token, 'draft');
          const drafts = lines.filter(({ requestId }) => requestId === openRequest).length;
          return drafts > 0 ? `Of its lines, ${drafts} are still drafts.` : 'None of its lines is a draft any more.';
        },
      });
    },

    submitLine: (line: StaffExpenseLine) =>
      decideLine(line, 'submit', 'Submitted for expense approval. No cost posted and no money moved.'),
    decideLine: (line: StaffExpenseLine, verdict: Verdict) => decideLine(line, verdict),

    changePayment(line: StaffExpenseLine, draft: PaymentDraft): void {
      setState(({ payments }) => ({
        payments: { ...payments, [line.id]: { ...draft, payDate: unlessToday(draft.payDate) } },
      }));
    },

    requestPayment(line: StaffExpenseLine): Promise<boolean> {
      const typed = getState().payments[line.id];
      const draft = paymentDraft(typed, businessDay());
      const body = paymentBody(line, draft);
      return press(line.id, 'payment', async () => {
        const amount = Number(body.amount);
        if (Number.isNaN(amount)) throw new Error(UNREADABLE_AMOUNT);
        await askForMoney<PaymentRequest>(
          {
            path: '/staff-expenses/payment-requests',
            form: `${opening} ${line.id}`,
            title: `Payment of ${draft.amount} for ${line.item}`,
            keyParts: paymentKeyParts(line, draft),
            body,
          },
          ({ payments }) => payments,
          {
            isAlike: isSamePayment,
            idOf: ({ id }) => id,
            count: (alike) =>
              alike.filter(({ status }) => !/paid|settled/.test(status)).length + paidInstalments(line, amount),
          },
        );
        setState(({ payments }) => {
          const { [line.id]: now, ...others } = payments;
          return { payments: now === typed ? others : payments };
        });
        return 'Payment request submitted against the existing posted expense. No money moved.';
      });
    },

    changeTransfer(part: Partial<TransferForm>): void {
      setState(({ transfer }) => ({ transfer: { ...transfer, ...part } }));
    },

    requestTransfer(): Promise<boolean> {
      const { transfer } = getState();
      const body = transferBody(transfer);
      return press('transfer', 'transfer', async () => {
        if (Number.isNaN(body.amount)) throw new Error(UNREADABLE_AMOUNT);
        await askForMoney<TransferRequest>(
          {
            path: '/staff-expenses/transfers',
            form: opening,
            title: `Transfer of ${transfer.amount}`,
            keyParts: transferKeyParts(transfer),
            body,
          },
          ({ transfers }) => transfers,
          {
            isAlike: (row, sent) =>
              row.from === nameOfSupplier(sent.from_supplier_id) &&
              row.to === nameOfSupplier(sent.to_supplier_id) &&
              row.amount === sent.amount &&
              row.reason === fieldText(sent.reason),
            idOf: ({ id }) => id,
          },
        );
        // A second tap asks for nothing more.
        if (getState().transfer === transfer) setState({ transfer: { ...transfer, amount: '' } });
        return 'Balance transfer request submitted. No money has moved.';
      });
    },

    decidePayment(request: PaymentRequest, verb: Verdict | 'settle'): Promise<boolean> {
      const { id } = request;
      let payments: readonly PaymentRequest[] = [request];
      return decide(paymentPlace(request), verb, {
        record: `request:${id}`,
        path: apiPath`/staff-expenses/payment-requests/${id}`,
        async standing() {
          payments = (await fetchMoneyRequests(token)).payments;
          return standingOfRequest(payments, id);
        },
        isSettled: verb === 'settle' ? () => !payments.some((one) => one.id === id && canBeSettled(one)) : undefined,
      });
    },

    decideTransfer(request: TransferRequest, verdict: Verdict): Promise<boolean> {
      const { id } = request;
      return decide(transferPlace(request), verdict, {
        record: `transfer-request:${id}`,
        path: apiPath`/staff-expenses/transfers/${id}`,
        standing: async () => standingOfRequest((await fetchMoneyRequests(token)).transfers, id),
      });
    },
  };
}
