import { createStore, type StoreApi } from 'zustand/vanilla';

import { createTaskQueue } from '@/core/actions/taskQueue';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { findUnconfirmedRecord } from '@/core/http/saveOnce';
import { newRequestKey } from '@/core/http/submissionKey';
import { loadUnconfirmedSubmissions, type SendOnceOptions } from '@/core/http/submissionMemory';
import { matchesSentContent, toStoredContent } from '@/core/http/unconfirmedSubmission';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { showChoiceDialog } from '@/platform/dialogs';

import { formatRequestFailure } from './formatRequestFailure';
import {
  checkArrivedRequests,
  closeArrivedRequests,
  findOrSendRequest,
  UnansweredRequestError,
} from './sendRequestOnce';
import { createStoredDraft, readTokenUserId } from './storedDraft';

/** A kind of request that users type and send to the office. */
interface TypedRequestKind<Draft> {
  /** The name of the draft in the device's storage. */
  readonly name: string;
  readonly path: string;
  readonly empty: Draft;
  readDraft(stored: JsonRecord): Draft;
  /** What stays in the form for the next request. */
  leftOf(sent: Draft): Draft;
  /** The part of the draft that is posted. */
  contentOf(draft: Draft): JsonRecord;
  readonly sent: TextPair;
  readonly failed: TextPair;
}

/** One of the user's own requests. `content` has the values that tell it from others, as they would be posted. */
export interface OwnRequest {
  readonly id: string;
  readonly content: JsonRecord;
}

/** All requests of this user that the office has. */
export interface OwnRequests {
  /** Null if loading failed. */
  getLoaded(): readonly OwnRequest[] | null;
  /** Throws if loading fails. */
  reload(): Promise<unknown>;
  /** Describes a request in one line, so that users can compare it with what they have typed. */
  formatRequest(content: JsonRecord, t: DriverText): string;
}

interface ToldInBoth {
  readonly words: TextPair;
  readonly isError: boolean;
  readonly isWarning?: boolean;
}

export interface TypedRequestState<Draft> {
  readonly draft: Draft;
  readonly isSending: boolean;
  /** The result of the last press. */
  readonly message: ToldInBoth;
  /** What is wrong with the draft, by field name. */
  readonly errors: Readonly<Record<string, string>>;
}

export interface TypedRequest<Draft> {
  readonly store: StoreApi<TypedRequestState<Draft>>;
  updateDraft(part: Partial<Draft>): void;
  /** Tells the user why nothing is sent. */
  showRefusal(words: TextPair, errors?: TypedRequestState<Draft>['errors']): void;
  /** `place` has the values that the screen adds to the draft, such as whose request it is. */
  send(place: JsonRecord, own: OwnRequests, t: DriverText): Promise<void>;
  /** Call this each time the user's requests are loaded. One whose answer was lost may be among them. */
  checkLoadedRequests(rows: readonly OwnRequest[], lineOf: OwnRequests['formatRequest']): Promise<void>;
}

const NOTHING: ToldInBoth = { words: ['', ''], isError: false };
const UNKNOWN: TextPair = [
  'Hatuna uhakika kama ofisi imepokea ulichotuma. Ukipata mtandao, bonyeza tena. Hakitatumwa mara mbili.',
  "We're not sure the office received what you sent. Press again when you have a connection. It won't be sent twice.",
];
const UNREAD: TextPair = [
  'Hakuna kilichotumwa sasa hivi: hatukuweza kuangalia ofisi imeshapokea nini. Ulichoandika kimehifadhiwa. Ukipata mtandao, bonyeza tena.',
  "Nothing was sent just now, because we couldn't check what the office already has. What you typed is saved. Press again when you have a connection.",
];

const lookupIn = (rows: () => readonly OwnRequest[]) => ({
  findSimilar: (content: JsonRecord) => rows().filter((one) => matchesSentContent(one.content, content)),
  readId: ({ id }: OwnRequest) => id,
});

const inBoth = (say: (t: DriverText) => string): TextPair => [say((sw) => sw), say((_, en) => en)];

/** What the office has received. A warning if the user has typed something else since. */
function heldWords(line: (t: DriverText) => string, isWarning: boolean): ToldInBoth {
  const words = inBoth((t) => `${t('Ofisi imepokea', 'The office has received')}: ${line(t)}`);
  return { words, isError: false, isWarning };
}

/**
 * A request to the office, from typing to its arrival. Until then, the device keeps the draft, only for its user. Once
 * sent, it can't be changed: later changes go out as another request. Create one object per kind and session, so that
 * users who return find its current state.
 */
export function createTypedRequest<Draft extends object>(
  token: string,
  kind: TypedRequestKind<Draft>,
): TypedRequest<Draft> {
  const first: TypedRequestState<Draft> = { draft: kind.empty, isSending: false, message: NOTHING, errors: {} };
  const store = createStore(() => first);
  const { getState, setState } = store;
  const stored = createStoredDraft(kind.name, token);
  /** Stays the same until the result is known, even if the user changes the draft. */
  let key = '';
  /** The version of this draft that the office received before the user changed it. */
  let earlier: JsonRecord | null = null;
  const restored = bringBack();
  const runInOrder = createTaskQueue();

  async function bringBack(): Promise<void> {
    const kept = await stored.read();
    if (!isJsonRecord(kept?.draft)) return;
    key = fieldText(kept.key);
    earlier = isJsonRecord(kept.earlier) ? kept.earlier : null;
    // Keep what the user has typed meanwhile.
    if (getState().draft === kind.empty) setState({ draft: kind.readDraft(kept.draft) });
    const isOpen = (await loadUnconfirmedSubmissions()).some(({ form }) => form !== '' && form === key);
    if (isOpen && !getState().isSending) setState({ message: { words: UNKNOWN, isError: false, isWarning: true } });
  }

  async function save(): Promise<void> {
    await restored;
    await stored.save({ draft: getState().draft, key, earlier });
  }

  /**
   * Called when the office has the request. If the user has changed the draft since `done`, the draft stays, the user
   * is asked before it is sent, and this returns false.
   */
  async function close(content: JsonRecord, done: Draft | null): Promise<boolean> {
    key = '';
    if (getState().draft === done) {
      earlier = null;
      setState({ draft: kind.leftOf(done) });
      await stored.remove();
      return true;
    }
    earlier = content;
    await save();
    return false;
  }

  async function bring(place: JsonRecord, own: OwnRequests, t: DriverText): Promise<ToldInBoth> {
    await restored;
    const { draft } = getState();
    /** Some servers don't say which version they have. */
    const lineOf = (one: JsonRecord, say: DriverText) =>
      own.formatRequest(one, say) || say('ulichotuma kwanza', 'what you sent first');
    const content = { ...place, ...kind.contentOf(draft) };
    let isOut = false;
    let isFresh = false;
    const reload = async () => {
      if (!isFresh) await own.reload();
      isFresh = true;
    };
    const send = (once: SendOnceOptions) => {
      isOut = true;
      isFresh = false;
      return mutateAuthedResource('POST', kind.path, token, content, { ...once, max429Retries: 0 });
    };
    const lookup = { ...lookupIn(() => own.getLoaded() ?? []), reload };
    try {
      // Without the earlier requests, one of them could be taken for the new one.
      if (!own.getLoaded()) await reload();
      for (;;) {
        if (earlier && !(await isAnother(lineOf(earlier, t), t))) {
          const stays = earlier;
          await close(stays, draft);
          return heldWords((say) => lineOf(stays, say), true);
        }
        earlier = null;
        key ||= newRequestKey();
        await save();
        const end = await findOrSendRequest(token, { path: kind.path, form: key, newKey: key, content, send }, lookup);
        const isAsTyped = end.status === 'stored' || end.isAsSent;
        const isAll = await close(isAsTyped ? content : (end.row?.content ?? {}), isAsTyped ? draft : null);
        // Don't say "sent" if the request was there before this press, or if the form has changed since.
        if (isAll && isOut) return { words: kind.sent, isError: false };
        if (isAsTyped) return heldWords((say) => lineOf(content, say), !isAll);
      }
    } catch (error) {
      setState({ errors: parseApiValidationFieldMap(error) });
      const words = !isOut
        ? UNREAD
        : error instanceof UnansweredRequestError
          ? UNKNOWN
          : inBoth((say) => formatRequestFailure(error, say, kind.failed));
      return { words, isError: true };
    }
  }

  async function closeArrived(rows: readonly OwnRequest[], lineOf: OwnRequests['formatRequest']): Promise<void> {
    await restored;
    const lookup = lookupIn(() => rows);
    // The running press will show its own result.
    if (getState().isSending) return checkArrivedRequests(token, kind.path, lookup);
    const found = key
      ? await findUnconfirmedRecord({ path: kind.path, form: key, user: readTokenUserId(token) }, lookup)
      : undefined;
    // Another window may have sent a request too. Close it, so that it isn't taken for a later one.
    await closeArrivedRequests(token, [kind.path], lookup);
    if (!found?.row) return;
    const { draft } = getState();
    const { content } = found.row;
    const isAsTyped = found.isAsSent && matchesSentContent(toStoredContent(kind.contentOf(draft)), found.content);
    await close(content, isAsTyped ? draft : null);
    setState({ message: heldWords((t) => lineOf(content, t), !isAsTyped) });
  }

  return {
    store,
    updateDraft(part) {
      const isOver = !key && !earlier;
      setState(({ draft, message }) => ({
        draft: { ...draft, ...part },
        errors: {},
        message: isOver ? NOTHING : message,
      }));
      void save();
    },
    showRefusal: (words, errors = {}) => setState({ message: { words, isError: true }, errors }),
    async send(place, own, t) {
      if (getState().isSending) return;
      setState({ isSending: true, message: NOTHING, errors: {} });
      const told = await bring(place, own, t);
      setState({ isSending: false, message: told });
    },
    // Screens may load the same requests twice at once.
    checkLoadedRequests: (rows, lineOf) => runInOrder(() => closeArrived(rows, lineOf)),
  };
}

function isAnother(line: string, t: DriverText): Promise<boolean> {
  return showChoiceDialog(
    t('Ofisi imeshapokea hii', 'The office already has this'),
    t(
      `${line}\n\nHuwezi kuibadilisha tena. Unataka kutuma pia ulichoandika sasa?`,
      `${line}\n\nYou can't change it any more. Do you also want to send what you have typed now?`,
    ),
    [
      { label: t('Hapana, usitume', "No, don't send it"), value: false, tone: 'cancel' },
      { label: t('Ndiyo, tuma', 'Yes, send it'), value: true },
    ],
  );
}
