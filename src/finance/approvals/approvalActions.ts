import { parseApiError } from '@/core/http/errorSentences';
import { formatUnconfirmedStep, type StepResult, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

import { mixedBulkApprovalIssue } from './approvalCenter';
import type { ApprovalDecision } from './approvalDecisions';
import type { ApprovalInbox } from './approvalInbox';
import { type ApprovalItem, approvalRecordName } from './approvalItem';
import type { ApprovalRequestStatus, ApprovalsInternals } from './approvalsInternals';
import { type BulkResult, findNextAwaitingRequestKey, selectedApprovalItems } from './approvalsState';
import { filterSelectedItems } from './bulkSelection';

export function createApprovalActions({
  token,
  viewModel,
  readRequests,
  reload,
  standing,
  press,
  asDone,
}: ApprovalsInternals) {
  const { getState, setState } = viewModel.store;
  /** The inbox that was on screen at each decision. Until it is reloaded, the request can't be decided again. */
  const decided = new Map<string, ApprovalInbox | undefined>();

  async function send(
    item: ApprovalItem,
    decision: ApprovalDecision,
    path = decision.path,
  ): Promise<StepResult<ApprovalRequestStatus>> {
    const title = `"${decision.label}" for ${item.reference || item.requesterName || 'the request'}`;
    try {
      const step = { record: approvalRecordName(item), path, body: decision.body(), title };
      return await sendStepOnce(token, step, () => standing(item), decision.settles && ((now) => now.isSettled));
    } catch (error) {
      const { otherPath } = decision;
      if (!otherPath || otherPath === path || !/not found/i.test(parseApiError(error))) throw error;
      return send(item, decision, otherPath);
    }
  }

  return {
    decide: (item: ApprovalItem, decision: ApprovalDecision) =>
      press(
        async () => {
          const { value: shown } = getState().inbox;
          if (decided.has(item.key) && decided.get(item.key) === shown) {
            return `Your last decision was already saved. ${(await standing(item)).text} Nothing else was sent.`;
          }
          const end = await send(item, decision);
          if (end.status === 'unclear') return formatUnconfirmedStep(end, end.currentState.text);
          decided.set(item.key, shown);
          if (decision.opensPayment) setState({ paying: readPaying(end.answer, item), view: 'make_payment' });
          const next = findNextAwaitingRequestKey(getState(), item.key);
          const { status, message } = await readRequests();
          if (status === 'failed') return `Saved, but we couldn't reload the list: ${message}`;
          if (decision.opensPayment) return undefined;
          setState({ nextKey: next });
          return asDone(`${item.reference || item.requesterName}: ${decision.done}.`);
        },
        decision.failure,
        `${item.key} ${decision.label}`,
        item.key,
      ),
    async approveSelected(): Promise<boolean> {
      const items = selectedApprovalItems(getState());
      const [first] = items;
      const issue = mixedBulkApprovalIssue(items.map(({ category }) => category));
      if (!first || issue) {
        setState({ message: { text: issue ?? '', isError: true }, messageRequestKey: '' });
        return false;
      }
      const ids = items.map(({ id }) => id);
      return press(
        async () => {
          const step = {
            record: items.map(approvalRecordName),
            path: '/requests-approvals/bulk-approve',
            body: { category: first.category, ids },
            title: `Approving ${ids.length} selected requests`,
          };
          const end = await sendStepOnce(token, step, async () => {
            const waiting = filterSelectedItems([...(await reload()).lists.values()].flat(), new Set(ids));
            return `${waiting.length} of them still await your approval.`;
          });
          if (end.status === 'unclear') return formatUnconfirmedStep(end, end.currentState);
          setState({ bulkResult: readBulkResult(end.answer), isReviewOpen: false, selection: new Set() });
          return undefined;
        },
        'Approving the selected requests did not finish.',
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
    succeeded: amountOrZero(reply.succeeded),
    failed: amountOrZero(reply.failed),
    skipped: amountOrZero(reply.skipped),
    lines: readRecords(reply.results).map(({ requester_name, ok, message }) =>
      [fieldText(requester_name), isYesValue(ok) ? 'Approved' : 'Not approved', fieldText(message)]
        .filter(Boolean)
        .join(' · '),
    ),
  };
}
