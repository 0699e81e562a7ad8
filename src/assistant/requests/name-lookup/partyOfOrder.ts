/*
 * Gives a short question behind an order the full name of the party that it means. A word from a
 * party's name is tried first, and the draft's account only where no such word is found. What
 * askedOfMoney returns then decides whether the message is left alone, gets the name in place, or
 * becomes a question for a balance.
 */
import { accountIn, partiesIn } from '@/assistant/money/pointed-at/partiesIn';
import type { Place } from '@/assistant/requests/reader/places';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import type { AssistantSession } from '@/assistant/turn/session';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { textWords } from '@/records/matching/mentions';
import { askedOfMoney } from './accountsBelow';

interface Called extends Place {
  readonly party: string;
}

/** "Makambako", "Morogoro": the words that stand in the name of one party alone. */
function partiesCalled(words: string, parties: readonly string[]): readonly Called[] {
  return textWords(words).flatMap(({ word, from, to }) => {
    const isCalledSo = (name: string) => textWords(name).some((part) => part.word === word);
    // A word that two parties share points to neither.
    const [party, another] = isCommonWord(word) ? [] : parties.filter(isCalledSo);
    return party && !another ? { party, from, to } : [];
  });
}

const THE_ACCOUNT = /(?<!\p{L})(?:(?:kwenye|katika|in|the)\s+)*(?:akaunti|account|benki)(?!\p{L})/iu;

/** "Na kwenye akaunti imebaki ngapi?" */
function accountMeant(words: string, draft: JsonRecord): readonly Called[] {
  const said = THE_ACCOUNT.exec(words);
  const party = accountIn(draft);
  // The span takes in the words in front, so "kwenye akaunti" gives way as a whole.
  return said && party ? [{ party, from: said.index, to: said.index + said[0].length }] : [];
}

/** "Makambako sasa ina ngapi?" and "and Morogoro?" behind an order: whoever of it is called so, and no town. */
export function withPartyOfOrder(words: string, { lastOrder, conversationMemory }: AssistantSession): string {
  const parties = lastOrder ? partiesIn(lastOrder.draft) : [];
  const { names = [] } = conversationMemory.lastAsked ?? {};
  // An order that is no longer new still counts while the last question named one of its parties.
  if (!lastOrder || !(lastOrder.isNew || names.some(({ name }) => parties.includes(name)))) return words;
  const called = partiesCalled(words, parties);
  const [one, another] = called.length > 0 ? called : accountMeant(words, lastOrder.draft);
  if (!one || another) return words;
  const says = askedOfMoney(words, one);
  if (!says) return words;
  // With an empty set "and Morogoro?" keeps its other words; otherwise they are all dropped for
  // "salio la" and the name.
  return says.size === 0 ? words.slice(0, one.from) + one.party + words.slice(one.to) : `salio la ${one.party}`;
}
