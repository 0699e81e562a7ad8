import { PARTY_SORTS, type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import type { HeldDrafts } from '@/assistant/money/talk/heldDrafts';
import type { NextStep } from '@/assistant/money/talk/nextStep';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { readPurpose } from '@/assistant/reading/words-left/readNote';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

export const NOTES = ['note', 'notes', 'description'];

/** What a draft notes, and didn't before. */
export const remarkIn = (now: JsonRecord, before: JsonRecord) =>
  NOTES.map((field) => (now[field] === before[field] ? '' : fieldText(now[field]))).find(Boolean) ?? '';

/** The notes of a draft as they were before. */
export const notesOf = (now: JsonRecord, before: JsonRecord) =>
  Object.fromEntries(NOTES.flatMap((field) => (field in now || field in before ? [[field, before[field]]] : [])));

/** "Ya Kibaha na Gurudumu" is whose it is, "ya fundi" what for. */
export function beginsWithName(remark: string, names: PartyNames): boolean {
  const [first = ''] = remark.split(/\s+/);
  return PARTY_SORTS.some((sort) =>
    namePlacesIn(remark, names[sort]).some(
      ({ from, to }) => from === 0 && (!isOrdinaryWord(first) || (to === remark.length && /\s/.test(remark))),
    ),
  );
}

/** "Rashid amechukua" tells who took the money, where no owner has a place. */
async function fitting({ ownerLabel }: JsonRecord, turn: Turn): Promise<PartyNames> {
  const names = await partyNames(turn);
  return ownerLabel ? names : { ...names, owner: new Set() };
}

/**
 * Somebody of the books is no note, unless he was called one: what a summary has newly noted of that kind is named back,
 * and no yes passes it by.
 */
export function withNamesHeld<Draft extends JsonRecord>({ openIn }: HeldDrafts<Draft>, goOn: NextStep<Draft>) {
  return async (
    result: AssistantTurnResult | null,
    before: JsonRecord,
    turn: Turn,
  ): Promise<AssistantTurnResult | null> => {
    const next = result && openIn(result.session);
    const remark = next?.isWaiting && readPurpose(turn.words).note === null ? remarkIn(next.draft, before) : '';
    if (!next || !remark || !beginsWithName(remark, await fitting(next.draft, turn))) return result;
    const draft = { ...next.draft, ...notesOf(next.draft, before) };
    const left = [{ text: remark, isWeighty: true, isPlain: false }];
    return goOn(draft, { ...turn, session: result.session, words: '', text: '' }, { ...next, draft }, left);
  };
}
