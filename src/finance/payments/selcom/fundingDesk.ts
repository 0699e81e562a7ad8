import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { createTurns } from '@/core/actions/turns';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal, newSubmissionId } from '@/core/http/submissionKey';
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

import {
  bookedTransfer,
  draftToSend,
  emptySelcomFundDraft,
  type FundedTransfer,
  isSameTransfer,
  parseSelcomFundDraft,
  type SelcomFundingDraft,
  selcomFundDraftStorageKey,
  serializeSelcomFundDraft,
  transferOf,
} from './fundingDraft';
import {
  readFundingRecord,
  readFundingRecords,
  readFundingSources,
  type SelcomFundingRecord,
  type SelcomFundingSources,
} from './fundingRecord';
import { fundingReviewReady, moneyIn, type SelcomFundingSourceRow } from './fundingRules';

export interface FundingState {
  readonly draft: SelcomFundingDraft;
  /** False until the device was asked for an earlier draft. */
  readonly isRestored: boolean;
  readonly isChangingSource: boolean;
  /** Null before the first answer. */
  readonly sources: SelcomFundingSources | null;
  readonly records: readonly SelcomFundingRecord[] | null;
  readonly loadError: string;
  readonly error: string;
  readonly result: string;
  /** "pending" or "confirm" for the draft, the id of a listed record while that is confirmed, or empty. */
  readonly running: string;
}

export interface FundingDesk {
  readonly store: StoreApi<FundingState>;
  /** Brings back the draft that the device holds. */
  restore(): Promise<void>;
  load(): Promise<void>;
  change(part: Partial<SelcomFundingDraft>): void;
  chooseKind(kind: SelcomFundingDraft['kind']): void;
  chooseSource(id: string, label: string): void;
  changeSource(): void;
  review(): void;
  /** Records the transfer: as pending, or as received. */
  record(asReceived: boolean): Promise<void>;
  confirmRecord(record: SelcomFundingRecord): Promise<void>;
}

const FUNDING = '/payments/selcom/funding';
const CONFIRMED =
  'Confirmed received. Source reduced once. Disbursement books increased once. Selcom was not paid again.';
const NOT_RECORDED = 'Funding was not recorded.';
const PENDING = 'Pending. This did not send money and did not increase Selcom books.';
const DUPLICATE = 'This reference already exists. Books were not posted again.';

/** A panel that opens reads what the one before it has written last. */
const deviceTurns = createTurns();

/** Records transfers that were made into the company's account at Selcom. It sends no money. */
export function createFundingDesk(token: string): FundingDesk {
  const store = createStore<FundingState>(() => ({
    draft: emptySelcomFundDraft(),
    isRestored: false,
    isChangingSource: false,
    sources: null,
    records: null,
    loadError: '',
    error: '',
    result: '',
    running: '',
  }));
  const { getState, setState } = store;
  const gate = createLatestGate();

  function keep(draft: SelcomFundingDraft): Promise<void> {
    setState({ draft });
    const [key, text] = [selcomFundDraftStorageKey(), serializeSelcomFundDraft(draft)];
    return deviceTurns(() => keyValueStore.set(key, text)).catch(() => {});
  }

  function change(part: Partial<SelcomFundingDraft>): void {
    void keep({ ...getState().draft, ...part });
  }

  async function load(): Promise<void> {
    const pass = gate.enter();
    try {
      const sources = readFundingSources(await fetchAuthedResource('/payments/selcom/funding-sources', token));
      if (pass.current) setState({ sources });
      const records = readFundingRecords(await fetchAuthedResource(FUNDING, token));
      if (pass.current) setState({ records, loadError: '' });
    } catch (error) {
      const loadError = parseApiError(error, 'Funding sources could not be loaded.');
      if (pass.current) setState({ loadError });
    }
  }

  async function run(name: string, work: () => Promise<void>): Promise<void> {
    if (getState().running) return;
    setState({ running: name, error: '', result: '' });
    try {
      await work();
    } finally {
      setState({ running: '' });
    }
  }

  /** The server holds the transfer that was sent. What was typed since then stays. */
  async function settle(sent: FundedTransfer, status: 'confirmed' | 'pending' | 'duplicate'): Promise<void> {
    const { draft } = getState();
    if (status !== 'confirmed') {
      setState({ result: status === 'pending' ? PENDING : DUPLICATE });
      return keep({ ...draft, reviewing: false, sent: { ...sent, isHeld: true } });
    }
    setState({ result: CONFIRMED });
    // Should the next one not be stored, a restart must not bring this one back.
    const key = selcomFundDraftStorageKey();
    void deviceTurns(() => keyValueStore.remove(key)).catch(() => {});
    const isTypedOn = !isSameTransfer(transferOf(draft), sent);
    return keep(
      isTypedOn
        ? { ...draft, submissionId: newSubmissionId(), reviewing: false, sent: undefined }
        : emptySelcomFundDraft(),
    );
  }

  return {
    store,
    load,
    change,

    async restore() {
      const key = selcomFundDraftStorageKey();
      const stored = await deviceTurns(() => keyValueStore.get(key)).catch(() => null);
      setState({ isRestored: true });
      void keep(parseSelcomFundDraft(stored) ?? getState().draft);
    },

    chooseKind(kind) {
      change({ kind, sourceId: '', sourceName: '', search: '', reviewing: false });
      setState({ isChangingSource: false });
    },

    chooseSource(sourceId, sourceName) {
      change({ sourceId, sourceName, reviewing: false });
      setState({ isChangingSource: false });
    },

    changeSource() {
      change({ search: '', reviewing: false });
      setState({ isChangingSource: true });
    },

    review() {
      change({ reviewing: true });
      setState({ error: '', result: '' });
    },

    record: (asReceived) =>
      run(asReceived ? 'confirm' : 'pending', async () => {
        const source = chosenSource(getState());
        const draft = draftToSend(getState().draft, getState().records ?? []);
        if (!source || fundingReviewReady(draft, source)) return;
        // Were the app closed before an answer comes, the next try needs this id.
        await keep(draft);
        const { submissionId, sent } = draft;
        const body = fundingBody(draft, source, asReceived);
        const heldBy = (reply: unknown) => bookedTransfer(readFundingRecord(isJsonRecord(reply) ? reply : {}), sent);
        const outcome = await submitOnce(token, {
          path: FUNDING,
          content: body,
          title: `${source.name} · ${moneyIn(source.currency, sent.amount)}`,
          form: submissionId,
          newKey: submissionId,
          send: ({ idempotencyKey: id }) =>
            mutateAuthedResource('POST', FUNDING, token, { id, client_request_id: id, ...body }),
          // Two tabs may hold one draft with one id: the answer may be about the other one's transfer.
          judge: (reply) => (isSameTransfer(heldBy(reply), sent) ? 'booked' : 'booked before'),
        });
        switch (outcome.status) {
          case 'booked':
            await settle(sent, replyStatus(outcome.answer));
            return load();
          case 'booked before': {
            const held = heldBy(outcome.answer);
            await settle(held, 'duplicate');
            const facts = `${moneyIn(source.currency, held.amount)} · ${held.date} · ${held.reference}`;
            setState({ result: `An earlier transfer is in the books: ${facts}. Nothing else was recorded.` });
            return load();
          }
          default:
            setState({ error: 'error' in outcome ? parseApiError(outcome.error, NOT_RECORDED) : NOT_RECORDED });
            change({ reviewing: false });
        }
        if (outcome.status !== 'unknown') return;
        await load();
        const found = getState().records?.find((record) => record.submissionId === outcome.open.key);
        const isDone = found && (found.status === 'confirmed' || !asReceived);
        if (!isDone || Math.round(found.amount) !== Math.round(sent.amount)) return;
        await closeSubmission(outcome.open.key);
        setState({ error: '' });
        await settle(sent, found.status === 'confirmed' ? 'confirmed' : 'pending');
      }),

    confirmRecord: ({ id }) =>
      run(id, async () => {
        try {
          await mutateAuthedResource('POST', FUNDING + apiPath`/${id}/confirm`, token, {});
          setState({ result: CONFIRMED });
        } catch (error) {
          setState({ error: parseApiError(error, 'Funding was not confirmed.') });
          if (isClearRefusal(error)) return;
        }
        await load();
      }),
  };
}

/** The sources of the kind that the draft names. */
export function offeredSources({ sources, draft }: FundingState): readonly SelcomFundingSourceRow[] {
  return (draft.kind === 'bank' ? sources?.banks : sources?.suppliers) ?? [];
}

export function chosenSource(state: FundingState): SelcomFundingSourceRow | null {
  const { sourceId } = state.draft;
  return (sourceId && offeredSources(state).find(({ id }) => id === sourceId)) || null;
}

function fundingBody(draft: SelcomFundingDraft, source: SelcomFundingSourceRow, asReceived: boolean) {
  const { kind, date, reference, proof } = draft;
  return {
    source_kind: kind,
    source_id: source.id,
    amount: transferOf(draft).amount,
    currency: source.currency,
    transfer_date: date,
    reference: reference.trim(),
    proof_name: proof.trim() || null,
    confirm: asReceived,
  };
}

function replyStatus(reply: unknown) {
  const { duplicate, status } = isJsonRecord(reply) ? reply : {};
  return duplicate ? 'duplicate' : status === 'confirmed' ? 'confirmed' : 'pending';
}
