import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Meaning } from '@/assistant/requests/meanings';
import { asksLitres } from '@/assistant/requests/question-frame/rowsAsked';
import { kindsOfWords } from '@/assistant/requests/said-with/wordKinds';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

/** What people say who want to know what the rows come to. */
const OF_SUM = {
  sum: { words: 'jumla, ujumla, total, totals, sum, altogether, overall', forms: /jumlish\p{L}+$/u },
  comesTo: { words: 'come, comes, add, adds, amount, amounts', forms: /^ina(?:kuja|fika|fikia|toka|leta)$/ },
  // "And in total?"
  whole: { words: 'kuu, grand, up, to, in, kwa, zote, all, everything, pamoja, nzima' },
  notEach: { words: "line, lines, one, by, don't, mistari, moja, detail, details" },
} as const;

/** "And in total?": below what is owed since some day, it may be more than that. */
const IN_TOTAL = /\b(?:in total|overall|altogether|kwa u?jumla)\b/i;

const OF_TIME = /(?<!\p{L})(?:mwezi|miezi|wiki|siku|mwaka|months?|weeks?|days?|years?)(?!\p{L})/iu;
/** "Do they have a load to come back with?" */
const COMES_BACK = /\bcom(?:e|es|ing) (?:back|home|from|in)\b/i;
const ASKS: readonly Meaning[] = ['amount', 'count', 'which'];

/** "What do they all come to?", "naomba jumla kuu ya oda hizo" below them: their sum, however it is called. */
export function withSumAsked(words: string, before: AskedBefore | undefined): string {
  if (!before?.says.length || periodPlacesIn(words).length > 0 || OF_TIME.test(words)) return words;
  if (asksLitres({ words }) || COMES_BACK.test(words)) return words;
  const said = kindsOfWords(words, OF_SUM, [...ASKS, ...before.says]);
  const isSum = said?.has('sum') || (said?.has('comesTo') && said.has('whole'));
  if (!isSum || !(said?.has('whole') || said?.has('comesTo'))) return words;
  return IN_TOTAL.test(words) ? 'kwa ujumla ni ngapi?' : 'jumla ni ngapi?';
}
