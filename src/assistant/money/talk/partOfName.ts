import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { literally } from '../../language/phrases';
import type { Turn } from '../../turn/turn';
import { readCorrection } from '../corrections';
import { PARTY_SORTS, partyNames } from '../knownNames';

/** "Sio Frank ni Pendo" below Frank Shirima: only this part of the name is another one, where somebody is called so. */
export async function withPartOfNameCorrected(turn: Turn, draft: JsonRecord): Promise<Turn> {
  const { words } = turn;
  const { meant, denied } = readCorrection(words);
  if (!denied || !/^\p{L}+$/u.test(meant) || !words.includes(meant)) return turn;
  const part = new RegExp(`(?<!\\p{L})${literally(denied)}(?!\\p{L})`, 'iu');
  const names = Object.keys(draft).flatMap((field) => (field.endsWith('Label') ? fieldText(draft[field]) : []));
  const known = names.some((name) => part.test(name)) ? await partyNames(turn) : null;
  const whole = names
    .filter((name) => part.test(name) && normalizeAssistantText(name) !== normalizeAssistantText(denied))
    .map((name) => name.replace(part, meant))
    .find((name) => PARTY_SORTS.some((sort) => known?.[sort].has(normalizeAssistantText(name))));
  const corrected = whole ? words.replace(meant, whole) : words;
  return { ...turn, words: corrected, text: whole ? corrected : turn.text };
}
