import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { createSendOnce } from '@/core/http/submissionMemory';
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
  readonly customers: readonly ListChoice[];
  readonly staff: readonly ListChoice[];
  readonly form: AllocationForm | null;
  /** The trucks that are being written. */
  readonly busy: ReadonlySet<string>;
}

export interface AllocationDesk {
  readonly store: StoreApi<AllocationState>;
  load(): Promise<void>;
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
const CUSTOMER_NAME = fieldList('customer_name', 'name', 'id');

export function createAllocationDesk(token: string): AllocationDesk {
  const store = createStore<AllocationState>(() => ({
    cards: LOADING,
    customers: [],
    staff: [],
    form: null,
    busy: new Set(),
  }));
  const { getState, setState } = store;
  const gate = createLatestGate();
  const sendOnce = createSendOnce('allocation');

  async function loadBoard(): Promise<void> {
    const pass = gate.enter();
    try {
      const cards = readBoard(await fetchAuthedResource(BOARD, token));
      if (pass.current) setState({ cards: ready(cards) });
    } catch (error) {
      const message = parseApiError(error, 'The allocation board could not be loaded.');
      if (pass.current) setState(({ cards }) => ({ cards: failed(cards, message) }));
    }
  }

  async function loadChoices(path: string, name: (row: JsonRecord) => string): Promise<readonly ListChoice[] | null> {
    try {
      const rows = normalizeApiListResponse(await fetchAuthedResource(path, token));
      return rows.map((row) => ({ id: fieldText(row.id), label: name(row) || fieldText(row.id) }));
    } catch {
      return null;
    }
  }

  function changeCards(change: (cards: readonly AllocationCard[]) => readonly AllocationCard[]): void {
    setState(({ cards }) => (cards.value ? { cards: { ...cards, value: change(cards.value) } } : {}));
  }

  const putCard = (card: AllocationCard) =>
    changeCards((cards) => cards.map((each) => (each.truckId === card.truckId ? card : each)));

  /** One write for each truck at a time. */
  async function whileBusy(id: string, work: () => Promise<void>): Promise<void> {
    if (getState().busy.has(id)) return;
    setState(({ busy }) => ({ busy: new Set(busy).add(id) }));
    try {
      await work();
    } finally {
      setState(({ busy }) => ({ busy: new Set([...busy].filter((other) => other !== id)) }));
    }
  }

  /** The server may take a write with a known id for the first one: only a retry of the same values carries it again. */
  function write(kind: SaveKind, truckId: string, path: string, body: JsonRecord, ...named: readonly string[]) {
    return sendOnce(`${kind} ${truckId} ${JSON.stringify(body)}`, ({ idempotencyKey }) =>
      mutateAuthedResource(
        'POST',
        path,
        token,
        { ...body, client_request_id: allocationSaveKey(kind, truckId, [idempotencyKey, ...named].join(':')) },
        { sentOnce: true },
      ),
    );
  }

  const change = (changes: Partial<AllocationForm>) =>
    setState(({ form }) => ({ form: form && { ...form, ...changes } }));

  /** Another form may have been opened since this one was sent. */
  const isStillOpen = (sent: AllocationForm) => {
    const { form } = getState();
    return form?.truckId === sent.truckId && form.kind === sent.kind;
  };
  const closeSaved = (saved: AllocationForm) => isStillOpen(saved) && setState({ form: null });

  async function refuse(sent: AllocationForm, title: string, message: string): Promise<void> {
    if (isStillOpen(sent)) change({ error: message });
    await loadBoard();
    await showAlert(title, message);
  }

  async function allocate(form: AllocationForm): Promise<void> {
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

  async function finishLoading(form: AllocationForm): Promise<void> {
    const { truckId, driver } = form;
    const path = apiPath`/trucks/allocation-board/${truckId}/loading-done`;
    const reply = await write('loading_done', truckId, path, driver.id ? { driver_id: driver.id } : {});
    const card = readWrittenCard(reply);
    if (card && loadedResultIsComplete(card)) {
      putCard(card);
      closeSaved(form);
      return;
    }
    const answer = isJsonRecord(reply) ? reply : {};
    const cause = isJsonRecord(answer.details) ? fieldText(answer.details.cause) : '';
    const why = joinFilled([card?.incompleteStep ?? '', cause, fieldText(answer.message)], ' · ');
    const message = why
      ? `Loading was not marked Done. ${why}`
      : 'The trip and route were not linked, so this is not a complete Loaded result. Retry Done.';
    await refuse(form, 'Loading not finished', message);
  }

  return {
    store,

    async load() {
      const staffName = ({ first_name, last_name, name }: JsonRecord) =>
        joinFilled([fieldText(first_name), fieldText(last_name)], ' ') || fieldText(name);
      void loadChoices('/customers', (row) => firstFilledText(row, CUSTOMER_NAME)).then(
        (customers) => customers && setState({ customers }),
      );
      void loadChoices('/employees', staffName).then((staff) => staff && setState({ staff }));
      await loadBoard();
    },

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
      await whileBusy(form.truckId, async () => {
        try {
          await (isAllocation ? allocate(form) : finishLoading(form));
        } catch (error) {
          const fallback = 'The card could not be moved. Loading was not marked Done.';
          await refuse(form, writeFailureTitle(error, 'Not saved'), parseApiError(error, fallback));
        }
      });
    },

    cancelAllocation: ({ truckId }) =>
      whileBusy(truckId, async () => {
        try {
          const path = apiPath`/trucks/allocation-board/${truckId}/cancel`;
          const card = readWrittenCard(await write('cancel', truckId, path, {}));
          if (card) putCard(card);
          else changeCards((cards) => moveCancelled(cards, truckId));
          setState(({ form }) => (form?.truckId === truckId ? { form: null } : {}));
        } catch (error) {
          await loadBoard();
          const message = parseApiError(error, 'The waiting allocation could not be cancelled.');
          await showAlert(writeFailureTitle(error, 'Not cancelled'), message);
        }
      }),

    async uploadPdf({ truckId }, file) {
      // Loading can be finished while a file is on its way.
      await whileBusy(allocationSaveKey('pdf', truckId, file.name), async () => {
        try {
          const body = new FormData();
          file.addTo(body, 'document', 'application/pdf');
          const path = apiPath`/trucks/allocation-board/${truckId}/pdf`;
          const card = readWrittenCard(await mutateAuthedResource('POST', path, token, body));
          if (card) putCard(card);
          else await loadBoard();
        } catch (error) {
          const message = parseApiError(error, 'The truck PDF could not be uploaded.');
          await showAlert(writeFailureTitle(error, 'PDF not saved'), message);
        }
      });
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
          throw new Error('The API did not return stored PDF bytes. An HTML card is not accepted.');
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
