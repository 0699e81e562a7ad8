import { LOADING, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { buildSubmissionError } from '@/core/http/requireBooked';
import { submitOnce } from '@/core/http/submissionMemory';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';

import { HR_REQUEST_FAILED } from '../hrShell';
import type { MileageApprovalsInternals, MileageApprovalsState } from './mileageApprovalsInternals';
import {
  earlierMileagePaymentMessage,
  isRequestedAmountPaid,
  type MileageRequest,
  type MileageStatus,
  mileagePaymentMessage,
  readRecordedMileagePayment,
} from './mileageRequests';

const NO_CLEAR_ANSWER = `We're not sure whether the payment was recorded. Check the request, then press "Pay" again. It won't be paid twice.`;

export function createMileagePaymentActions({ token, viewModel, readPreview, refuse }: MileageApprovalsInternals) {
  const { getState, setState } = viewModel.store;

  return {
    async openPayment(request: MileageRequest): Promise<void> {
      const isOther = request.id !== getState().previewed?.id;
      // Clears an amount that was typed for another request.
      setState({ previewed: request, errors: {}, ...(isOther && { preview: LOADING, amount: '' }) });
      await readPreview();
    },
    async pay(): Promise<boolean> {
      const { previewed, preview, amount } = getState();
      if (!previewed || preview.status !== 'ready') return false;
      const typed = amount.trim() ? parseAmountInput(amount) : null;
      if (typed !== null && !(typed > 0)) {
        refuse({ amount: 'Enter an amount above 0, or leave it empty to pay the full balance.' });
        return false;
      }
      return viewModel.runAction(
        'payment',
        async () => {
          setState({ errors: {} });
          const payment = await payOnce(token, previewed, typed);
          setState((now) => ({
            amount: '',
            outstanding: { ...now.outstanding, [previewed.id]: payment.outstanding },
            status: payment.outstanding > 0 ? 'approved' : 'paid',
            noticedId: '',
            requests: withStatus(now.requests, previewed.id, payment.outstanding > 0 ? 'approved' : 'paid'),
          }));
          return payment.isEarlier
            ? earlierMileagePaymentMessage(payment)
            : mileagePaymentMessage(payment, preview.value?.amount ?? null);
        },
        (error) => {
          setState({ errors: parseApiValidationFieldMap(error) });
          return parseApiError(error, HR_REQUEST_FAILED);
        },
      );
    },
  };
}

function withStatus(
  requests: MileageApprovalsState['requests'],
  id: string,
  status: MileageStatus,
): MileageApprovalsState['requests'] {
  const value = requests.value?.map((request) => (request.id === id ? { ...request, status } : request));
  return requests.status === 'ready' && value ? ready(value) : requests;
}

/** Pays a request in full or in part. While the outcome is unconfirmed, another attempt counts as the same payment. */
async function payOnce(token: string, { id, stageName }: MileageRequest, amount: number | null) {
  const outcome = await submitOnce(token, {
    path: apiPath`/mileage/requests/${id}/pay`,
    content: { payment_date: businessDay(), ...(amount !== null && { amount }) },
    title: `Mileage for ${stageName}`,
    records: [`request:${id}`],
    form: `mileage ${id}`,
    judge: (answer, contents) =>
      contents.length === 1 || isRequestedAmountPaid(readRecordedMileagePayment(answer), amount)
        ? 'booked'
        : 'booked before',
  });
  if (outcome.status === 'unknown') throw new Error(NO_CLEAR_ANSWER);
  if (outcome.status !== 'booked' && outcome.status !== 'booked before') throw buildSubmissionError(outcome);
  return { ...readRecordedMileagePayment(outcome.answer), isEarlier: outcome.status === 'booked before' };
}
