import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import {
  type DraftSlot,
  describeActiveAssistantDraft,
  openDraft,
  openSlots,
  waitingIn,
} from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { JsonRecord } from '@/core/json/jsonRecord';

/** Whoever goes on with an open file lays aside the order of money that waits in front of it. */
export function goOnWithFile(session: AssistantSession, name: DraftSlot, draft: JsonRecord): AssistantSession {
  const waiting = session[name] ? openSlots(session, ['money']).map((slot) => [slot, session[slot]]) : [];
  const laidAside = waiting.length > 0 ? Object.fromEntries(waiting) : session.laidAside;
  return { ...openDraft(session, name, draft), laidAside };
}

/** Once the file has had its yes or no, the order is open again: the next yes shows its summary. */
export function withLaidAside(words: string, session: AssistantSession): AssistantSession {
  const isFree = waitingIn(session) === null && openSlots(session, ['money', 'slips']).length === 0;
  return session.laidAside && isFree && readAnswer(words) !== null
    ? { ...session, ...session.laidAside, laidAside: null, isSummaryPast: true }
    : session;
}

/** What is said of an order of money that a reply about an open file has passed by. */
export function tellPassedBy(before: AssistantSession, after: AssistantSession, asksYes: boolean): string {
  const isFileTold = openSlots(after, ['work']).some((name) => before[name] && after[name] !== before[name]);
  const [passed] = openSlots(before, ['money']).filter((name) => after[name] === before[name]);
  const isLaidAside = after.laidAside !== null && after.laidAside !== before.laidAside;
  const isBack = before.laidAside !== null && after.laidAside === null;
  if (!isLaidAside && !isBack && !(isFileTold && passed)) return '';
  const label = describeActiveAssistantDraft({ ...after, ...after.laidAside });
  if (!label) return '';
  return asksYes ? `${label} inafuata baada ya hii.` : `${label} bado inasubiri: andika ndio kuona muhtasari.`;
}
