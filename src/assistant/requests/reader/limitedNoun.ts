import { isVerb, meaningAt } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';
import { textWords } from '@/records/matching/mentions';
import { beginsWithVerb } from '../../language/commandWords';
import type { AmountLimit } from '../assistantAction';
import type { Meaning } from '../meanings';
import type { Place } from './places';

/** Each has an amount of its own, whoever got it. */
const PAPERS: readonly (Meaning | null)[] = ['invoices', 'orders'];
const RECORDS: readonly (Meaning | null)[] = [...PAPERS, 'expenses', 'payments', 'transfers', 'withdrawals', 'topUps'];
const HOLDERS: readonly (Meaning | null)[] = [
  ...(['customers', 'debtors', 'suppliers', 'owners', 'drivers', 'staff'] as const),
  ...(['trucks', 'trips', 'companies', 'banks', 'months', 'days', 'who', 'which'] as const),
];

const TOGETHER = /\b(?:jumla|kwa pamoja|kila|total|altogether|each|every)\b/i;
/** "Jumla ya malipo ya wateja zaidi ya …" asks what these come to. */
const ASKS_SUM = /^\W*(?:\p{L}+\s+){0,2}(?:jumla\s+ya|total\s+(?:of|for))\s/iu;
const BY_ONE = /\b(?:moja moja|mmoja mmoja|kwa mara moja|kwa mkupuo|at once|at a time|in one go|single)\b/i;

/** "Tumetumia", "imevuka", "are we owed", but neither "zilizozidi" nor "tuna invoice" */
const SAYS_SO = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu|u|m|a|wa|i|zi|ya|li)(?:me|ta|(?:li|na)(?![yzl]o|ye|o(?![mn])))\p{L}{3,}|
      ha(?:tu|wa|i|zi|ya|li)?(?:ja|ku)\p{L}{3,}|(?:tu|wa|a|i|zi|li)na(?=\s+(?:zaidi|chini|pungufu)\s)
    )(?!\p{L})|
    ^\W*(?:(?:so|and|but|is it true(?: that)?)\s+)*(?:did|do|does|have|has|had|are|is|was|were|we|they)\s
  `,
  'iu',
);
/** "Gari zipi …?", "kuna invoice …?", "nipe …" want the records themselves, or how many there are. */
const WANTS_RECORDS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*ngapi|gani|nani|(?:z|[iy]|wa|ya|li)?ipi|[yw]?[ae]pi|yupi|kuna|ambao|ambazo|ambayo|ambaye|kila|
      which|who|whose|what|how|any|each|every|there|list|show|orodha|wenye|zenye|yenye
    )(?!\p{L})
  `,
  'iu',
);

/** "Ni kweli tumetumia zaidi ya milioni 400 mwezi huu?": a whole sentence says of all of it that it is so much. */
const isSaidOfAll = (words: string) => SAYS_SO.test(words) && !WANTS_RECORDS.test(words) && !beginsWithVerb(words);

/**
 * A limit belongs to the noun before it: "invoice zaidi ya dola 6000 za wateja" are large ones, "gari zenye gharama zaidi
 * ya milioni 5" have cost so much in all.
 */
export function withWhatItLimits({ from, limit }: Place & { limit: AmountLimit }, words: string): AmountLimit {
  const nouns = textWords(words.slice(0, from)).flatMap(({ word }) => {
    const says = isVerb(word) ? null : (meaningAt([word])?.says ?? null);
    return RECORDS.includes(says) || HOLDERS.includes(says) ? [says] : [];
  });
  const isOfRecords = nouns.some((noun) => PAPERS.includes(noun)) || RECORDS.includes(nouns[0] ?? null);
  if (!BY_ONE.test(words) && (limit.isCount || !PAPERS.includes(nouns.at(-1) ?? null)) && isSaidOfAll(words))
    return { ...limit, isOfAll: true };
  const isOfEach = BY_ONE.test(words) || (isOfRecords && !TOGETHER.test(words.replace(ASKS_SUM, '')));
  return isOfEach && !limit.isCount ? { ...limit, isOfEach } : limit;
}
