import { newSubmissionId } from '@/core/http/submissionKey';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

import { clearOtherConfirmations, keepOnlyParentDrafts, withOpenDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import { type BookedRecord, hasUnconfirmedSubmission, readBookedRecords } from '../confirmAndPost';
import type { MoneyConversationConfig } from '../moneyConversationConfig';
import { readSlipsOfDraft, type SlipsOfDraft } from '../slips/slipsOfDraft';

/** An open draft, and how far the conversation about it has come. */
export interface OpenDraft<Draft> {
  readonly draft: Draft;
  /** Identifies the attempts to book this draft. */
  readonly id: string;
  /** The field that was asked for last, or `UNKNOWN_NAME`. */
  readonly asked: string;
  /** True if the summary was shown. Then a yes books the draft. */
  readonly isWaiting: boolean;
  /** What is booked already, if a series was interrupted or the app was closed. */
  readonly booked: readonly BookedRecord[];
  /** The keys of the slips in the draft, so that none of them counts twice. */
  readonly slips: readonly string[];
  /** What these slips say. */
  readonly papers?: SlipsOfDraft;
  /**
   * If the last message has several meanings, a wording for each. The user has to choose one before the next summary.
   */
  readonly ways?: readonly string[];
  /** If the last name fits several records, the name of each. The next reply chooses one. */
  readonly namesakes?: readonly string[];
  /**
   * The user's words if they say that something is wrong, but not what. Until that's clear, a yes doesn't book the
   * draft.
   */
  readonly unplaced?: string;
}

/** `asked` after a name that wasn't found. Any reply that changes the draft answers it. */
export const UNKNOWN_NAME = 'name';

export interface DraftStore<Draft> {
  openIn(session: AssistantSession): OpenDraft<Draft> | null;
  /** Saves the draft in the session, and removes other drafts that could take the next message. */
  holding(session: AssistantSession, open: OpenDraft<Draft>): AssistantSession;
  /** The id stays while an attempt is unconfirmed. Otherwise, a changed draft gets a new one. */
  idOf(before: OpenDraft<Draft> | null, draft: Draft): string;
  /** Would the changed draft be booked in addition to an unconfirmed attempt? */
  isBeside(open: OpenDraft<Draft>, changed: Draft): boolean;
}

/** Keeps the drafts of one kind in the session. */
export function createDraftStore<Draft extends JsonRecord>(kind: MoneyConversationConfig<Draft>): DraftStore<Draft> {
  const { slot } = kind;
  return {
    openIn(session: AssistantSession): OpenDraft<Draft> | null {
      const kept: unknown = session[slot];
      if (!isJsonRecord(kept)) return null;
      const stored = withTodayAnew(kept);
      return {
        draft: kind.read(stored),
        id: fieldText(stored.postingId) || newSubmissionId(),
        asked: fieldText(stored.asked),
        isWaiting: stored.awaitingConfirmation === true,
        booked: readBookedRecords(stored.booked),
        slips: fieldText(stored.slips).split('\n').filter(Boolean),
        papers: readSlipsOfDraft(stored.papers),
        ways: textsIn(stored.ways),
        namesakes: textsIn(stored.namesakes),
        unplaced: fieldText(stored.unplaced),
      };
    },
    holding(session: AssistantSession, open: OpenDraft<Draft>): AssistantSession {
      const { draft, id, asked, isWaiting, booked, slips, papers, ways = [], namesakes = [], unplaced } = open;
      const kept = {
        ...(slips.length > 0 && { slips: slips.join('\n') }),
        ...(papers && { papers }),
        ...(ways.length > 0 && { ways }),
        ...(namesakes.length > 0 && { namesakes }),
        ...(unplaced && { unplaced }),
      };
      const stored = {
        ...draft,
        postingId: id,
        asked,
        awaitingConfirmation: isWaiting,
        booked,
        heldOn: businessDay(),
        ...kept,
      };
      const held = withOpenDraft(keepOnlyParentDrafts(session), slot, stored);
      return isWaiting ? clearOtherConfirmations(held, slot) : held;
    },
    idOf(before: OpenDraft<Draft> | null, draft: Draft): string {
      if (before && (hasUnconfirmedSubmission(before.id) || isSameData(before.draft, draft))) return before.id;
      return newSubmissionId();
    },
    isBeside({ draft, id }: OpenDraft<Draft>, changed: Draft): boolean {
      return hasUnconfirmedSubmission(id) && kind.isBeside?.(draft, changed) === true;
    },
  };
}

function textsIn(stored: unknown): readonly string[] {
  return Array.isArray(stored) ? stored.map(fieldText) : [];
}

/** A draft from an earlier day gets today's date, unless a summary or a slip has shown another one. */
function withTodayAnew(stored: JsonRecord): JsonRecord {
  const { heldOn, awaitingConfirmation, slips, slipUri, fromScan } = stored;
  const today = businessDay();
  if (!heldOn || heldOn === today || awaitingConfirmation === true || slips || slipUri || fromScan === true)
    return stored;
  return Object.fromEntries(Object.entries(stored).map(([name, value]) => [name, value === heldOn ? today : value]));
}
