/*
 * Decides whether a message is a long account of a wish, by weighing its length against its
 * wording: the fewer the words, the more telling the phrases must be.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { createPhraseRegex } from './phrases';

const EXPLAINING = createPhraseRegex(
  'ninachotaka, ninavyotaka, nataka tu, ninaomba tu, naomba tu, mimi nataka, what i want, what i need, basically, ' +
    'kwa ufupi, kwa maneno mengine, simply put, let me explain, nielewe vizuri, elewa hivi, nawaza, ninamaanisha, ' +
    'nina maana, the thing is, unachotakiwa, fanya hivi, nifanyie, nisaidie kufanya, msaidie kufanya, help me do, ' +
    'i want you to, need you to, niweke, tuweke, tupost, apost, kuweka pamoja, kulinganisha, reconcile, amenipa, ' +
    'amenitumia, ameniletea',
);
const SEQUENCE = createPhraseRegex('kisha, halafu, then, baada ya, after that, kwanza, first, pia, also');

/** Whether the user explains at length what they want, instead of giving a command. */
export function isExplanatoryMessage(text: string): boolean {
  const said = normalizeAssistantText(text);
  const count = said === '' ? 0 : said.split(' ').length;
  // Fourteen words are enough alone, ten need a linking word such as "kisha", and five need a
  // phrase such as "ninachotaka"; four never pass.
  return count >= 14 || (count >= 5 && EXPLAINING.test(said)) || (count >= 10 && SEQUENCE.test(said));
}
