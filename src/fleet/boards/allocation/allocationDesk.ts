import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk, type Words } from '@/core/desks/desk';
import { sendOnce } from '@/core/desks/postOnce';
import { choicesOf, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import type { ChosenDocument } from '@/platform/documentPicker';

import {
  type AllocationCard,
  allocationSaveKey,
  loadedResultIsComplete,
  moveAllocated,
  moveCancelled,
  readBoard,
  readWrittenCard,
  type SaveKind,
} from './allocationLanes';

export interface AllocationForm {
  readonly kind: 'allocate' | 'loading_done';
  readonly truckId: string;
  readonly customer: ListChoice;
  readonly driver: ListChoice;
  readonly pickup: string;
  readonly destination: string;
  readonly error: string;
}

export interface AllocationState {
  readonly cards: Loaded<readonly AllocationCard[]>;
  readonly customers: Loaded<readonly ListChoice[]>;
  readonly staff: Loaded<readonly ListChoice[]>;
  readonly form: AllocationForm | null;
}

export interface AllocationDesk extends Desk<AllocationState> {
  openForm(card: AllocationCard, kind: AllocationForm['kind']): void;
  change(changes: Partial<AllocationForm>): void;
  closeForm(): void;
  save(): Promise<void>;
  cancelAllocation(card: AllocationCard): Promise<void>;
  uploadPdf(card: AllocationCard, file: ChosenDocument): Promise<void>;
  shareStoredPdf(card: AllocationCard, fallback: string): Promise<void>;
}

const BOARD = '/trucks/allocation-board';
const NO_CHOICE: ListChoice = { id: '', label: '' };
const CUSTOMER_NAME = fieldList('customer_name', 'name');

const staffName = ({ first_name, last_name, name }: JsonRecord) =>
  joinFilled([fieldText(first_name), fieldText(last_name)], ' ') || fieldText(name);

export function createAllocationDesk(token: string): AllocationDesk {
  const desk = createDesk<AllocationState>({ cards: LOADING, customers: LOADING, staff: LOADING, form: null });
  const { getState, setState } = desk.store;

  readInto(desk, 'cards', {
    of: [BOARD],
    ask: async () => readBoard(await fetchAuthedResource(BOARD, token)),
    failure: 'The allocation board could not be loaded.',
  });
  readInto(
    desk,
    'customers',
    choicesOf(token, '/customers', (row) => firstFilledText(row, CUSTOMER_NAME)),
  );
  readInto(desk, 'staff', choicesOf(token, '/employees', staffName));

  function changeCards(change: (cards: readonly AllocationCard[]) => readonly AllocationCard[]): void {
    setState(({ cards }) => (cards.value ? { cards: { ...cards, value: change(cards.value) } } : {}));
  }

  const putCard = (card: AllocationCard) =>
    changeCards((cards) => cards.map((each) => (each.truckId === card.truckId ? card : each)));

  /** The server may take a write with a known id for the first one: only a retry of the same values carries it again. */
  async function write(kind: SaveKind, truckId: string, path: string, body: JsonRecord, ...named: readonly string[]) {
    const { answer } = await sendOnce(`${kind} ${truckId} ${JSON.stringify(body)}`, ({ idempotencyKey }) =>
      mutateAuthedResource(
        'POST',
        path,
        token,
        { ...body, client_request_id: allocationSaveKey(kind, truckId, [idempotencyKey, ...named].join(':')) },
        { sentOnce: true },
      ),
    );
    return answer;
  }

  const change = (changes: Partial<AllocationForm>) =>
    setState(({ form }) => ({ form: form && { ...form, ...changes } }));

  /** Another form may have been opened since this one was sent. */
  const isStillOpen = (sent: AllocationForm) => {
    const { form } = getState();
    return form?.truckId === sent.truckId && form.kind === sent.kind;
  };
  const closeSaved = (saved: AllocationForm) => isStillOpen(saved) && setState({ form: null });

  /** The form says so too, while it is open. */
  function refusal(sent: AllocationForm, title: string, message: string): Words {
    if (isStillOpen(sent)) change({ error: message });
    return [title, message];
  }

  async function allocate(form: AllocationForm): Promise<undefined> {
    const { truckId, customer, driver } = form;
    const [pickup, destination] = [form.pickup.trim(), form.destination.trim()];
    const driverId = driver.id && { driver_id: driver.id };
    const body = { truck_id: truckId, customer_id: customer.id, ...driverId, pickup, destination };
    const card = readWrittenCard(
      await write('allocate', truckId, `${BOARD}/allocate`, body, customer.id, pickup, destination),
    );
    if (card) putCard(card);
    else {
      const to = { customerId: customer.id, customerName: customer.label, pickup, destination };
      changeCards((cards) => moveAllocated(cards, truckId, to));
    }
    closeSaved(form);
  }

  async function finishLoading(form: AllocationForm): Promise<Words | undefined> {
    const { truckId, driver } = form;
    const path = apiPath`/trucks/allocation-board/${truckId}/loading-done`;
    const reply = await write('loading_done', truckId, path, driver.id ? { driver_id: driver.id } : {});
    const card = readWrittenCard(reply);
    if (card && loadedResultIsComplete(card)) {
      putCard(card);
      closeSaved(form);
      return undefined;
    }
    const answer = isJsonRecord(reply) ? reply : {};
    const cause = isJsonRecord(answer.details) ? fieldText(answer.details.cause) : '';
    const why = joinFilled([card?.incompleteStep ?? '', cause, fieldText(answer.message)], ' · ');
    const message = why
      ? `Loading was not marked Done. ${why}`
      : 'The trip and route were not linked, so this is not a complete Loaded result. Retry Done.';
    return refusal(form, 'Loading not finished', message);
  }

  return {
    ...desk,

    openForm({ truckId, lane, customerId, customerName, pickup, destination }, kind) {
      const isChange = kind === 'allocate' && lane === 'waiting_loading';
      const held = isChange ? { customer: { id: customerId, label: customerName }, pickup, destination } : {};
      const empty = { customer: NO_CHOICE, driver: NO_CHOICE, pickup: '', destination: '', error: '' };
      setState({ form: { kind, truckId, ...empty, ...held } });
    },

    change,

    closeForm: () => setState({ form: null }),

    async save() {
      const { form } = getState();
      if (!form) return;
      const isAllocation = form.kind === 'allocate';
      if (isAllocation && !(form.customer.id && form.pickup.trim() && form.destination.trim())) {
        return showAlert('Details required', 'Choose the customer and enter pickup and destination.');
      }
      await desk.press(
        form.truckId,
        () => (isAllocation ? allocate(form) : finishLoading(form)),
        (error) => {
          const fallback = 'The card could not be moved. Loading was not marked Done.';
          return refusal(form, writeFailureTitle(error, 'Not saved'), parseApiError(error, fallback));
        },
      );
    },

    async cancelAllocation({ truckId }) {
      await desk.press(truckId, async () => {
        const path = apiPath`/trucks/allocation-board/${truckId}/cancel`;
        const card = readWrittenCard(await write('cancel', truckId, path, {}));
        if (card) putCard(card);
        else changeCards((cards) => moveCancelled(cards, truckId));
        setState(({ form }) => (form?.truckId === truckId ? { form: null } : {}));
      }, ['Not cancelled', 'The waiting allocation could not be cancelled.']);
    },

    async uploadPdf({ truckId }, file) {
      // Loading can be finished while a file is on its way.
      await desk.press(allocationSaveKey('pdf', truckId, file.name), async () => {
        const body = new FormData();
        file.addTo(body, 'document', 'application/pdf');
        const path = apiPath`/trucks/allocation-board/${truckId}/pdf`;
        const card = readWrittenCard(await mutateAuthedResource('POST', path, token, body));
        if (card) putCard(card);
      }, ['PDF not saved', 'The truck PDF could not be uploaded.']);
    },

    async shareStoredPdf({ pdf }, fallback) {
      if (!pdf?.url) {
        return showAlert(
          'No stored PDF',
          'Upload a truck PDF on this card. A generated summary is not used in its place.',
        );
      }
      try {
        const { bytes, fileName } = await fetchAuthedBinary(pdf.url, token);
        if (new TextDecoder().decode(bytes.subarray(0, 4)) !== '%PDF') {
          throw new Error('The stored PDF could not be read. Upload it again.');
        }
        const [{ bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
          import('@/reports/writers/base64'),
          import('@/reports/writers/fileHandoff'),
        ]);
        const name = fileName.split(/[/\\]/).pop() || 'truck.pdf';
        await shareAttachmentFromBase64(bytesToBase64(bytes), name, 'application/pdf');
      } catch (error) {
        await showAlert('File unavailable', parseApiError(error, fallback));
      }
    },
  };
}
