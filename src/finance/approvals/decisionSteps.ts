import { parseApiError } from '@/core/http/errorSentences';
import { type StepEnd, takeStep, unclearStepWords } from '@/core/http/takeStep';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn, saysYes } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';

import { mixedBulkApprovalIssue } from './approvalCenter';
import { type ApprovalItem, approvalRecord } from './approvalItem';
import type { ApprovalsInternals, Standing } from './approvalsInternals';
import { type BulkResult, chosenItems, nextToDecide } from './approvalsState';
import { selectedItems } from './bulkSelection';
import type { Decision } from './decisions';
import type { Inbox } from './inbox';

export function createDecisionSteps({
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
  const decided = new Map<string, Inbox | undefined>();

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

  return {
    decide: (item: ApprovalItem, decision: Decision) =>
      press(
        async () => {
          const { value: shown } = getState().inbox;
          if (decided.has(item.key) && decided.get(item.key) === shown) {
            return `Your last decision was already saved. ${(await standing(item)).text} Nothing else was sent.`;
          }
          const end = await send(item, decision);
          if (end.status === 'unclear') return unclearStepWords(end, end.now.text);
          decided.set(item.key, shown);
          if (decision.opensPayment) setState({ paying: readPaying(end.answer, item), view: 'make_payment' });
          const next = nextToDecide(getState(), item.key);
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
            const waiting = selectedItems([...(await reload()).lists.values()].flat(), new Set(ids));
            return `${waiting.length} of them still await your approval.`;
          });
          if (end.status === 'unclear') return unclearStepWords(end, end.now);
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
    succeeded: readableAmount(reply.succeeded),
    failed: readableAmount(reply.failed),
    skipped: readableAmount(reply.skipped),
    lines: recordsIn(reply.results).map(({ requester_name, ok, message }) =>
      [fieldText(requester_name), saysYes(ok) ? 'Approved' : 'Not approved', fieldText(message)]
        .filter(Boolean)
        .join(' · '),
    ),
  };
}
