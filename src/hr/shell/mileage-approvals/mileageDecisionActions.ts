/*
 * Sends approvals, rejections and supplier changes for mileage requests. An approval goes out on
 * the first press, while the other two first open their fields and read the typed values from the
 * store on the next press. Each is sent by `step` inside `runAction`, with the request's id as the
 * subject, and an unconfirmed outcome becomes an error there instead of a success text.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { readRecords } from '@/core/json/jsonRecord';

import { HR_REQUEST_FAILED } from '../hrShell';
import {
  EMPTY_MILEAGE_DECISION,
  MILEAGE_REQUESTS_PATH,
  type MileageApprovalsInternals,
} from './mileageApprovalsInternals';
import { type MileageRequest, readMileageRequest } from './mileageRequests';

export function createMileageDecisionActions({ token, viewModel, refuse }: MileageApprovalsInternals) {
  const { getState, setState } = viewModel.store;

  /** Opens the fields for a decision. Returns whether they were already open. */
  function isDeciding({ id }: MileageRequest, on: 'rejection' | 'supplier'): boolean {
    const { deciding } = getState();
    // The id and the kind must both match. Pressing the supplier change while the same request's
    // rejection is open counts as a first press: it switches the fields and discards the typed
    // reason.
    if (deciding?.id === id && deciding.on === on) return true;
    setState({ ...EMPTY_MILEAGE_DECISION, deciding: { id, on } });
    return false;
  }

  /** Sends a decision. If the outcome is unconfirmed, it reloads the request and reports its current status. */
  async function step(request: MileageRequest, path: string, body: Readonly<Record<string, string>>, title: string) {
    const read = async () => readRecords(await fetchAuthedResource(`${MILEAGE_REQUESTS_PATH}?id=${request.id}`, token));
    const end = await sendStepOnce(token, { record: `request:${request.id}`, path, body, title }, read);
    if (end.status === 'taken') return;
    // Without a row, `now` is undefined and the sentence says 'no longer there'. A row with the
    // status 'approved' gives 'The request is approved.'
    const [now] = end.currentState.map(readMileageRequest);
    throw new Error(formatUnconfirmedStep(end, `The request is ${now?.status ?? 'no longer there'}.`));
  }

  // Resolves to whether the action succeeded, which `reject` needs to know before it clears the
  // fields.
  const decide = (request: MileageRequest, body: Readonly<Record<string, string>>, done: string) =>
    viewModel.runAction(
      request.id,
      async () => {
        await step(request, apiPath`/mileage/requests/${request.id}/decide`, body, 'The decision');
        return done;
      },
      HR_REQUEST_FAILED,
    );

  return {
    async approve(request: MileageRequest): Promise<void> {
      await decide(request, { decision: 'approved' }, 'Approved. Not paid yet.');
    },
    async reject(request: MileageRequest): Promise<void> {
      if (!isDeciding(request, 'rejection')) return;
      // A reason of nothing but spaces becomes empty here and is refused.
      const reason = getState().rejectReason.trim();
      if (!reason) return refuse({ rejectReason: 'Say why the request is rejected.' });
      // Clears the fields only after a success, so that a failed attempt keeps the typed reason
      // for the next press.
      if (await decide(request, { decision: 'rejected', reason }, 'Rejected.')) setState(EMPTY_MILEAGE_DECISION);
    },
    async changeSupplier(request: MileageRequest): Promise<void> {
      if (!isDeciding(request, 'supplier')) return;
      // Read before the request is sent, so edits made in the meantime don't change its body.
      const { supplier, supplierReason } = getState();
      const reason = supplierReason.trim();
      if (!supplier.id) return refuse({ supplier: 'Choose the new supplier.' });
      if (!reason) return refuse({ supplierReason: 'Say why the supplier changes.' });
      const isDone = await viewModel.runAction(
        request.id,
        async () => {
          const body = { new_supplier_id: supplier.id, reason };
          await step(request, apiPath`/mileage/requests/${request.id}/supplier`, body, 'The change of supplier');
          return 'Supplier changed. The original supplier, reason, and your user were recorded.';
        },
        HR_REQUEST_FAILED,
      );
      if (isDone) setState(EMPTY_MILEAGE_DECISION);
    },
  };
}
