import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { recordsIn } from '@/core/json/jsonRecord';

import { HR_REQUEST_FAILED } from '../hrShell';
import { type MileageApprovalsInternals, REQUESTS, UNDECIDED } from './mileageApprovalsInternals';
import { type MileageRequest, readMileageRequest } from './mileageRequests';

export function createMileageDecisions({ token, viewModel, refuse }: MileageApprovalsInternals) {
  const { getState, setState } = viewModel.store;

  /** Opens the fields for a decision. Returns whether they were already open. */
  function isDeciding({ id }: MileageRequest, on: 'rejection' | 'supplier'): boolean {
    const { deciding } = getState();
    if (deciding?.id === id && deciding.on === on) return true;
    setState({ ...UNDECIDED, deciding: { id, on } });
    return false;
  }

  /** Sends a decision. If the outcome is unconfirmed, it reloads the request and reports its current status. */
  async function step(request: MileageRequest, path: string, body: Readonly<Record<string, string>>, title: string) {
    const read = async () => recordsIn(await fetchAuthedResource(`${REQUESTS}?id=${request.id}`, token));
    const end = await takeStep(token, { record: `request:${request.id}`, path, body, title }, read);
    if (end.status === 'taken') return;
    const [now] = end.now.map(readMileageRequest);
    throw new Error(unclearStepWords(end, `The request is ${now?.status ?? 'no longer there'}.`));
  }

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
      const reason = getState().rejectReason.trim();
      if (!reason) return refuse({ rejectReason: 'Say why the request is rejected.' });
      if (await decide(request, { decision: 'rejected', reason }, 'Rejected.')) setState(UNDECIDED);
    },
    async changeSupplier(request: MileageRequest): Promise<void> {
      if (!isDeciding(request, 'supplier')) return;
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
      if (isDone) setState(UNDECIDED);
    },
  };
}
