import { createContext, use } from 'react';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk, type DeskState, type Words } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError, WORKFLOW_API_UNAVAILABLE, workflowUnavailableMessage } from '@/core/http/errorSentences';
import { type StepEnd, takeStep, unclearStepWords } from '@/core/http/takeStep';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import type { DailyMoneyAction, DailyMoneyActionId } from '@/navigation/modules/dailyMoneyActions';
import { dailyWorkFromInitial } from '@/navigation/modules/dailyWork';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { requestMoney } from '@/records/requests/requestSummary';

import type { Told } from '@/ui/pages/Notice';
import {
  APPROVAL_CENTER_CATEGORIES,
  type ApprovalCategory,
  type KindFilter,
  mixedBulkApprovalIssue,
} from './approvalCenter';
import { type ApprovalItem, approvalRecord } from './approvalItem';
import { type Selection, selectedItems } from './bulkSelection';
import { canBeSettled, type Decision } from './decisions';
import {
  groupByRequester,
  type Inbox,
  type OwnerPayouts,
  type RequesterGroup,
  readInbox,
  readOwnerPayouts,
  visibleItems,
} from './inbox';
import { approvalRowStatusLine, approvalStatusBucket } from './statusBuckets';

export type ApprovalsStart = Pick<
  AppScreenProps['RequestsApprovalsPanel'],
  'focusId' | 'initialCategory' | 'initialWork'
>;

export interface BulkResult {
  readonly succeeded: number;
  readonly failed: number;
  readonly skipped: number;
  readonly lines: readonly string[];
}

interface ApprovalsState {
  readonly inbox: Loaded<Inbox>;
  readonly payouts: Loaded<OwnerPayouts>;
  readonly view: Exclude<DailyMoneyActionId, 'payroll_payment'>;
  readonly queueFilter: string;
  readonly focusId: string;
  readonly category: ApprovalCategory;
  readonly search: string;
  readonly kindFilter: KindFilter;
  readonly includeQa: boolean;
  /** What the user has opened or closed, by the keys of the groups. */
  readonly expanded: ReadonlyMap<string, boolean>;
  /** The request that the keyboard goes on to after a decision. */
  readonly nextKey: string;
  readonly selection: Selection;
  readonly isReviewOpen: boolean;
  readonly bulkResult: BulkResult | null;
  /** The payment that "Approve & Pay" has opened. */
  readonly paying: { readonly note: string; readonly id: string } | null;
  /** What became of the last press, or why something couldn't be read. */
  readonly told: Told;
  /** The request whose button was pressed last: there it is told. */
  readonly toldAt: string;
}

export interface Standing {
  readonly text: string;
  /** It waits for no settlement any more. */
  readonly isSettled: boolean;
}

export interface ApprovalsDesk extends Desk<ApprovalsState> {
  /** Follows what the screen is opened for. */
  open(start: ApprovalsStart): void;
  openWork(action: DailyMoneyAction): void;
  choose(category: ApprovalCategory): void;
  showQa(includeQa: boolean): Promise<void>;
  refresh(): Promise<void>;
  decide(item: ApprovalItem, decision: Decision): Promise<boolean>;
  approveSelected(): Promise<boolean>;
  /** How a request stands once it was read again. Fails when it can't be read. */
  standing(item: Pick<ApprovalItem, 'key'>): Promise<Standing>;
}

const INBOX = '/requests-approvals/inbox';
const PAYOUTS = '/truck-owner/payout-requests';
const BULK_FAILURE = 'Approving the selected requests did not finish.';
const NO_PAYOUTS: OwnerPayouts = new Map();
const NOTHING_TOLD = { told: { text: '', isError: false }, toldAt: '' } as const;

export function createApprovalsDesk(token: string, openModule: OpenModule): ApprovalsDesk {
  const desk: Desk<ApprovalsState> = createDesk<ApprovalsState>(
    {
      inbox: LOADING,
      payouts: LOADING,
      view: 'request_payment',
      queueFilter: '',
      focusId: '',
      category: 'all',
      search: '',
      kindFilter: '',
      includeQa: false,
      expanded: new Map(),
      nextKey: '',
      selection: new Set(),
      isReviewOpen: false,
      bulkResult: null,
      paying: null,
      ...NOTHING_TOLD,
    },
    // What can't be read concerns all requests.
    (text, isError) =>
      setState(({ busy, toldAt }) => ({
        told: { text, isError, isWarning: !isError && text !== done },
        toldAt: busy.has('decision') ? toldAt : '',
      })),
  );
  const { getState, setState } = desk.store;
  /** The last decision that is saved, in words: all else that is told and no error asks to be looked at. */
  let done = '';
  /** What was decided without the list being read again since, with the list that still shows it as it was. */
  const decided = new Map<string, Inbox | undefined>();

  /** The newest answer to come. */
  let reading: Promise<Inbox> | undefined;
  const readRequests = readInto(desk, 'inbox', {
    of: [INBOX],
    ask() {
      reading = fetchAuthedResource(getState().includeQa ? `${INBOX}?include_qa=1` : INBOX, token).then(readInbox);
      return reading;
    },
    failure: (error) => workflowUnavailableMessage(error, 'Requests could not be loaded.'),
  });
  readInto(desk, 'payouts', {
    of: [PAYOUTS],
    async ask() {
      const requests = await reading;
      // Most users see none, and may not ask for them either.
      if (!requests?.lists.get('owner_payout')?.length) return NO_PAYOUTS;
      return readOwnerPayouts(await fetchAuthedResource(PAYOUTS, token));
    },
  });

  async function readAgain(): Promise<Inbox> {
    const read = await readRequests();
    if (read.status !== 'ready') throw new Error(read.message);
    return read.value;
  }

  async function standing({ key }: Pick<ApprovalItem, 'key'>): Promise<Standing> {
    const item = [...(await readAgain()).lists.values()].flat().find((one) => one.key === key);
    if (!item) return { text: 'The request is no longer listed here.', isSettled: true };
    const text = `It reads "${approvalRowStatusLine(item)}" now, with ${requestMoney(item.requested, item.currency)} requested.`;
    return { text, isSettled: !canBeSettled(item) };
  }

  async function send(item: ApprovalItem, decision: Decision, path = decision.path): Promise<StepEnd<Standing>> {
    const title = `"${decision.label}" for ${item.reference || item.requesterName || 'the request'}`;
    try {
      const step = { record: approvalRecord(item), path, body: decision.body(), title };
      return await takeStep(token, step, () => standing(item), decision.settles && ((now) => now.isSettled));
    } catch (error) {
      const { otherPath } = decision;
      if (!otherPath || otherPath === path || !/not found/i.test(parseApiError(error))) throw error;
      return send(item, decision, otherPath);
    }
  }

  function press(
    work: () => Promise<Words | undefined>,
    failure: string,
    button: string,
    toldAt = '',
  ): Promise<boolean> {
    if (!getState().busy.has('decision')) setState({ ...NOTHING_TOLD, toldAt });
    return desk.press('decision', work, (error) => workflowUnavailableMessage(error, failure), button);
  }

  return {
    ...desk,
    standing,
    open({ focusId, initialCategory, initialWork }) {
      const work = dailyWorkFromInitial(initialWork);
      if (work === 'payroll_payment') return openModule('hr', { query: 'payroll' });
      const category = APPROVAL_CENTER_CATEGORIES.find(({ id }) => id === initialCategory)?.id;
      setState({
        focusId,
        // What was approved and is paid now was another request.
        paying: null,
        view: category ? 'request_payment' : work,
        // Nothing may hide the request that it is opened for.
        ...(focusId && { category: 'all', search: '', kindFilter: '', expanded: new Map() }),
        ...(category && { category }),
        ...(work === 'make_payment' && { queueFilter: initialWork }),
      });
    },
    openWork({ id, moduleId, workflow, query }) {
      if (id === 'payroll_payment') return openModule(moduleId, { query: query || 'payroll' });
      if (id === 'make_payment' && workflow) setState({ queueFilter: workflow });
      if (moduleId === 'requests-approvals' || id === 'post_expense') {
        setState(({ view, paying }) => ({ view: id, paying: view === id ? paying : null }));
      }
      if (moduleId !== 'requests-approvals') openModule(moduleId, { query, expenseWorkflow: workflow });
    },
    choose: (category) =>
      setState({
        ...NOTHING_TOLD,
        view: 'request_payment',
        category,
        paying: null,
        selection: new Set(),
        isReviewOpen: false,
      }),
    refresh() {
      setState(NOTHING_TOLD);
      return desk.load();
    },
    showQa(includeQa) {
      setState({ ...NOTHING_TOLD, includeQa });
      return desk.load();
    },
    decide: (item, decision) =>
      press(
        async () => {
          const { value: shown } = getState().inbox;
          if (decided.has(item.key) && decided.get(item.key) === shown) {
            return `An earlier decision was saved. ${(await standing(item)).text} Nothing else was sent.`;
          }
          const end = await send(item, decision);
          if (end.status === 'unclear') return unclearStepWords(end, end.now.text);
          decided.set(item.key, shown);
          if (decision.opensPayment) setState({ paying: readPaying(end.answer, item), view: 'make_payment' });
          const next = nextToDecide(getState(), item.key);
          const { status, message } = await readRequests();
          if (status === 'failed') return `Saved, but the list could not be read again: ${message}`;
          if (decision.opensPayment) return undefined;
          setState({ nextKey: next });
          done = `${item.reference || item.requesterName}: ${decision.done}.`;
          return done;
        },
        decision.failure,
        `${item.key} ${decision.label}`,
        item.key,
      ),
    async approveSelected() {
      const items = chosenItems(getState());
      const [first] = items;
      const issue = mixedBulkApprovalIssue(items.map(({ category }) => category));
      if (!first || issue) {
        setState({ told: { text: issue ?? '', isError: true }, toldAt: '' });
        return false;
      }
      const ids = items.map(({ id }) => id);
      return press(
        async () => {
          const step = {
            record: items.map(approvalRecord),
            path: '/requests-approvals/bulk-approve',
            body: { category: first.category, ids },
            title: `Approving ${ids.length} selected requests`,
          };
          const end = await takeStep(token, step, async () => {
            const waiting = selectedItems([...(await readAgain()).lists.values()].flat(), new Set(ids));
            return `${waiting.length} of them still await your approval.`;
          });
          if (end.status === 'unclear') return unclearStepWords(end, end.now);
          setState({ bulkResult: readBulkResult(end.answer), isReviewOpen: false, selection: new Set() });
          return undefined;
        },
        BULK_FAILURE,
        'bulk',
      );
    },
  };
}

function readPaying(answer: unknown, { id }: ApprovalItem) {
  const reply = isJsonRecord(answer) ? answer : {};
  const requestId = fieldText(nestedRecord(reply, 'preview')?.request_id);
  const approvalId = fieldText(nestedRecord(reply, 'approval')?.id);
  return { note: fieldText(nestedRecord(reply, 'payment')?.note), id: requestId || approvalId || id };
}

function readBulkResult(answer: unknown): BulkResult {
  const reply: JsonRecord = isJsonRecord(answer) ? answer : {};
  return {
    succeeded: readableAmount(reply.succeeded),
    failed: readableAmount(reply.failed),
    skipped: readableAmount(reply.skipped),
    lines: recordsIn(reply.results).map(({ requester_name, ok, message }) =>
      [fieldText(requester_name), ok === true ? 'Approved' : 'Not approved', fieldText(message)]
        .filter(Boolean)
        .join(' · '),
    ),
  };
}

/** The request below a decided one that awaits a decision too, among those that are on view; empty when there is none. */
function nextToDecide(state: ApprovalsState, decidedKey: string): string {
  const groups = groupByRequester(listedItems(state)).filter((group) => isGroupOpen(state, group));
  const shown = groups.flatMap(({ items }) => items);
  const below = shown.slice(shown.findIndex(({ key }) => key === decidedKey) + 1);
  return below.find((item) => approvalStatusBucket(item) === 'awaiting_approval')?.key ?? '';
}

export function isGroupOpen({ expanded, focusId }: ApprovalsState, { key, items }: RequesterGroup): boolean {
  return expanded.get(key) ?? items.some(({ id }) => id === focusId);
}

/** What is listed now. */
export function listedItems({ inbox, payouts, ...filter }: ApprovalsState): readonly ApprovalItem[] {
  return inbox.value ? visibleItems(inbox.value, payouts.value ?? NO_PAYOUTS, filter) : [];
}

export function chosenItems(state: ApprovalsState): readonly ApprovalItem[] {
  return selectedItems(listedItems(state), state.selection);
}

/** The server has no such module yet: nothing can be decided. */
export function isUnavailable({ inbox }: ApprovalsState): boolean {
  return inbox.message === WORKFLOW_API_UNAVAILABLE;
}

export const ApprovalsDeskContext = createContext<ApprovalsDesk | null>(null);

export function useApprovals(): ApprovalsDesk {
  const desk = use(ApprovalsDeskContext);
  if (!desk) throw new Error('There are no approvals around this part.');
  return desk;
}

export function useApprovalsDesk() {
  const desk = useApprovals();
  return { desk, state: useStore(desk.store) };
}

/** For a card among many: it is drawn again only when this part of the state changes. */
export function useApprovalsPart<Part>(part: (state: DeskState<ApprovalsState>) => Part): Part {
  return useStore(useApprovals().store, part);
}
