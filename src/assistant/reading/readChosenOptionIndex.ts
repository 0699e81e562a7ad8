import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createExactPhraseRegex } from '../language/phrases';

const BESIDE = createExactPhraseRegex(
  'ya, wa, la, za, cha, ni, ile, lile, yule, huyu, hiyo, hilo, gari, lori, namba, the, of, number, truck, one',
);
const PLACES = ['1, kwanza, first', '2, pili, second', '3, tatu, third', '4, nne, fourth'].map((words) =>
  createExactPhraseRegex(words),
);

/** Index of the option that a reply chooses: 1 for "ya pili" or "the second one". Null for other replies. */
export function readChosenOptionIndex(reply: string): number | null {
  const [ordinal, another] = normalizeAssistantText(reply)
    .split(' ')
    .filter((word) => word && !BESIDE.test(word));
  const place = ordinal && !another ? PLACES.findIndex((words) => words.test(ordinal)) : -1;
  return place < 0 ? null : place;
}
