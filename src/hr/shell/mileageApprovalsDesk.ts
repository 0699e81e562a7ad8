import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { submissionFailure } from '@/core/http/requireBooked';
import { submitOnce } from '@/core/http/submissionMemory';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { recordsIn } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import { refusedFields } from '@/ui/keyboard/refusedFields';
import type { Choice } from '@/ui/typeahead/pickedChoice';

import { HR_REQUEST_FAILED } from './hrShell';
import {
  asMileageStatus,
  earlierPaymentWords,
  holdsWhatWasAsked,
  type MileagePaymentPreview,
  type MileageRequest,
  type MileageStatus,
  paymentWords,
  readMileagePayment,
  readMileagePreview,
  readMileageRequest,
} from './mileageRequests';

export interface MileageApprovalsState {
  readonly status: MileageStatus;
  /** The request that a notice led to, in place of those with the status; empty for none. */
  readonly noticedId: string;
  readonly requests: Loaded<readonly MileageRequest[]>;
  /** The request that the fields below are for; null while none is asked for. */
  readonly deciding: { readonly id: string; readonly on: 'rejection' | 'supplier' } | null;
  readonly rejectReason: string;
  readonly supplier: Choice;
  readonly supplierReason: string;
  /** Whose payment is shown. */
  readonly previewed: MileageRequest | null;
  readonly preview: Loaded<MileagePaymentPreview | null>;
  readonly amount: string;
  /** What payments have left of requests, by id; a preview doesn't say it. */
  readonly outstanding: Readonly<Record<string, number>>;
  /** What is wrong with a field, by its name. */
  readonly errors: Readonly<Partial<Record<'rejectReason' | 'supplier' | 'supplierReason' | 'amount', string>>>;
}

export interface MileageApprovalsDesk extends Desk<MileageApprovalsState> {
  show(status: MileageStatus): Promise<void>;
  follow(requestId: string): Promise<void>;
  approve(request: MileageRequest): Promise<void>;
  /** These two first ask for what they need. */
  reject(request: MileageRequest): Promise<void>;
  changeSupplier(request: MileageRequest): Promise<void>;
  openPayment(request: MileageRequest): Promise<void>;
  pay(): Promise<boolean>;
}

const REQUESTS = '/mileage/requests';
const NO_CLEAR_ANSWER =
  'The payment had no clear answer. Look at the request as it is now, then press "Pay" again: it is paid once.';
/** Each decision starts without what was typed for another one. */
const UNDECIDED = {
  deciding: null,
  rejectReason: '',
  supplier: { id: '', label: '' },
  supplierReason: '',
  errors: {},
} as const;

/** What drivers ask for their stages: some approve it, others pay it. */
export function createMileageApprovalsDesk(
  token: string,
  first: Pick<MileageApprovalsState, 'status' | 'noticedId'>,
  tellInLine: TellInLine,
): MileageApprovalsDesk {
  const desk = createDesk<MileageApprovalsState>(
    {
      ...first,
      requests: LOADING,
      ...UNDECIDED,
      previewed: null,
      preview: ready(null),
      amount: '',
      outstanding: {},
    },
    tellInLine,
  );
  const { getState, setState } = desk.store;

  const readRequests = readInto(desk, 'requests', {
    of: [REQUESTS],
    async ask() {
      const { noticedId, status } = getState();
      const query = new URLSearchParams(noticedId ? { id: noticedId } : { status });
      const rows = recordsIn(await fetchAuthedResource(`${REQUESTS}?${query}`, token)).map(readMileageRequest);
      const now = noticedId && asMileageStatus(rows[0]?.status ?? '');
      // The chips say where the request stands.
      if (now && getState().noticedId === noticedId) setState({ status: now });
      return rows;
    },
    failure: (error) =>
      getState().noticedId ? 'This mileage request could not be opened.' : parseApiError(error, HR_REQUEST_FAILED),
  });
  const readPreview = readInto(desk, 'preview', {
    of: [REQUESTS],
    async ask() {
      const { previewed } = getState();
      if (!previewed) return null;
      return readMileagePreview(await fetchAuthedResource(apiPath`/mileage/requests/${previewed.id}/preview`, token));
    },
    failure: 'The payment preview could not be loaded.',
  });

  function refuse(errors: MileageApprovalsState['errors']): void {
    setState({ errors });
    refusedFields.tell();
  }

  /** Opens the fields of a decision, and says whether they were open. */
  function isDeciding({ id }: MileageRequest, on: 'rejection' | 'supplier'): boolean {
    const { deciding } = getState();
    if (deciding?.id === id && deciding.on === on) return true;
    setState({ ...UNDECIDED, deciding: { id, on } });
    return false;
  }

  /** A decision about a request, noted until its answer is clear. */
  async function step(request: MileageRequest, path: string, body: Readonly<Record<string, string>>, title: string) {
    const read = async () => recordsIn(await fetchAuthedResource(`${REQUESTS}?id=${request.id}`, token));
    const end = await takeStep(token, { record: `request:${request.id}`, path, body, title }, read);
    if (end.status === 'taken') return;
    const [now] = end.now.map(readMileageRequest);
    throw new Error(unclearStepWords(end, `The request is ${now?.status ?? 'no longer there'}.`));
  }

  const decide = (request: MileageRequest, body: Readonly<Record<string, string>>, done: string) =>
    desk.press(
      request.id,
      async () => {
        await step(request, apiPath`/mileage/requests/${request.id}/decide`, body, 'The decision');
        return done;
      },
      HR_REQUEST_FAILED,
    );

  return {
    ...desk,
    async show(status) {
      setState({ status, noticedId: '', requests: LOADING });
      await readRequests();
    },
    async follow(noticedId) {
      setState({ noticedId });
      await readRequests();
    },
    async approve(request) {
      await decide(request, { decision: 'approved' }, 'Approved. Not paid yet.');
    },
    async reject(request) {
      if (!isDeciding(request, 'rejection')) return;
      const reason = getState().rejectReason.trim();
      if (!reason) return refuse({ rejectReason: 'Say why the request is rejected.' });
      if (await decide(request, { decision: 'rejected', reason }, 'Rejected.')) setState(UNDECIDED);
    },
    async changeSupplier(request) {
      if (!isDeciding(request, 'supplier')) return;
      const { supplier, supplierReason } = getState();
      const reason = supplierReason.trim();
      if (!supplier.id) return refuse({ supplier: 'Choose the new supplier.' });
      if (!reason) return refuse({ supplierReason: 'Say why the supplier changes.' });
      const isDone = await desk.press(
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
    async openPayment(request) {
      const isOther = request.id !== getState().previewed?.id;
      // An amount typed for one request would be paid for another.
      setState({ previewed: request, errors: {}, ...(isOther && { preview: LOADING, amount: '' }) });
      await readPreview();
    },
    async pay() {
      const { previewed, preview, amount } = getState();
      if (!previewed || preview.status !== 'ready') return false;
      const typed = amount.trim() ? parseAmountInput(amount) : null;
      if (typed !== null && !(typed > 0)) {
        refuse({ amount: 'Enter an amount above 0, or leave it empty to pay all that is outstanding.' });
        return false;
      }
      return desk.press(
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
            ? earlierPaymentWords(payment)
            : paymentWords(payment, preview.value?.amount ?? null);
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

/** Pays a request, or a part of it. Until a clear answer, every further try is the same payment. */
async function payOnce(token: string, { id, stageName }: MileageRequest, amount: number | null) {
  const outcome = await submitOnce(token, {
    path: apiPath`/mileage/requests/${id}/pay`,
    content: { payment_date: businessDay(), ...(amount !== null && { amount }) },
    title: `Mileage for ${stageName}`,
    records: [`request:${id}`],
    form: `mileage ${id}`,
    judge: (answer, contents) =>
      contents.length === 1 || holdsWhatWasAsked(readMileagePayment(answer), amount) ? 'booked' : 'booked before',
  });
  if (outcome.status === 'unknown') throw new Error(NO_CLEAR_ANSWER);
  if (outcome.status !== 'booked' && outcome.status !== 'booked before') throw submissionFailure(outcome);
  return { ...readMileagePayment(outcome.answer), isEarlier: outcome.status === 'booked before' };
}
