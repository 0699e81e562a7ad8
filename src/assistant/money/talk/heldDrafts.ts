import { newSubmissionId } from '@/core/http/submissionKey';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

import { askToConfirm, onlyOpenWork, openDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { MoneyKind } from '../moneyKind';
import { type Booked, mayBeBooked, readBooked } from '../postOnce';
import { readSlipsOfDraft, type SlipsOfDraft } from '../slips/slipsOfDraft';

/** A draft on its way through the talk. */
export interface Open<Draft> {
  readonly draft: Draft;
  /** Names it to the memory of submissions. */
  readonly id: string;
  /** The field that was asked for last, or `A_NAME`. */
  readonly asked: string;
  /** Its summary was shown: a yes books it. */
  readonly isWaiting: boolean;
  /** Of a series that broke off, or of a turn that never ended. */
  readonly booked: readonly Booked[];
  /** The keys of those that are in it: none counts twice. */
  readonly slips: readonly string[];
  /** What they say. */
  readonly papers?: SlipsOfDraft;
  /** What the last words may mean, to choose from: until then there is no summary. */
  readonly ways?: readonly string[];
  /** Those who are as like a name that was said: the next reply says which of them. */
  readonly namesakes?: readonly string[];
  /** A reply that puts something right, and nobody knows what: until it is answered, no yes is of the summary before it. */
  readonly unplaced?: string;
}

/** One that wasn't found: whatever changes the draft answers. */
export const A_NAME = 'name';

export interface HeldDrafts<Draft> {
  openIn(session: AssistantSession): Open<Draft> | null;
  /** The session with the draft, and without whatever else could claim the next message. */
  holding(session: AssistantSession, open: Open<Draft>): AssistantSession;
  /** An unclear try is known by its id; else a changed draft is another submission, also for a second tab. */
  idOf(before: Open<Draft> | null, draft: Draft): string;
  /** Is this another record than the one that may be in the books? */
  isBeside(open: Open<Draft>, changed: Draft): boolean;
}

/** How the session keeps the drafts of a kind. */
export function heldDrafts<Draft extends JsonRecord>(kind: MoneyKind<Draft>): HeldDrafts<Draft> {
  const { slot } = kind;
  return {
    openIn(session: AssistantSession): Open<Draft> | null {
      const kept: unknown = session[slot];
      if (!isJsonRecord(kept)) return null;
      const stored = withTodayAnew(kept);
      return {
        draft: kind.read(stored),
        id: fieldText(stored.postingId) || newSubmissionId(),
        asked: fieldText(stored.asked),
        isWaiting: stored.awaitingConfirmation === true,
        booked: readBooked(stored.booked),
        slips: fieldText(stored.slips).split('\n').filter(Boolean),
        papers: readSlipsOfDraft(stored.papers),
        ways: textsIn(stored.ways),
        namesakes: textsIn(stored.namesakes),
        unplaced: fieldText(stored.unplaced),
      };
    },
    holding(session: AssistantSession, open: Open<Draft>): AssistantSession {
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
      const held = openDraft(onlyOpenWork(session), slot, stored);
      return isWaiting ? askToConfirm(held, slot) : held;
    },
    idOf(before: Open<Draft> | null, draft: Draft): string {
      if (before && (mayBeBooked(before.id) || isSameData(before.draft, draft))) return before.id;
      return newSubmissionId();
    },
    isBeside({ draft, id }: Open<Draft>, changed: Draft): boolean {
      return mayBeBooked(id) && kind.isBeside?.(draft, changed) === true;
    },
  };
}

function textsIn(stored: unknown): readonly string[] {
  return Array.isArray(stored) ? stored.map(fieldText) : [];
}

/** A draft that was begun yesterday is of today, unless its summary or a slip says which day it is of. */
function withTodayAnew(stored: JsonRecord): JsonRecord {
  const { heldOn, awaitingConfirmation, slips, slipUri, fromScan } = stored;
  const today = businessDay();
  if (!heldOn || heldOn === today || awaitingConfirmation === true || slips || slipUri || fromScan === true)
    return stored;
  return Object.fromEntries(Object.entries(stored).map(([name, value]) => [name, value === heldOn ? today : value]));
}
