import { textWords } from '@/records/matching/mentions';

import { isVerb, meaningAt } from '../askedWords';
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
  const isOfEach = BY_ONE.test(words) || (isOfRecords && !TOGETHER.test(words.replace(ASKS_SUM, '')));
  return isOfEach && !limit.isCount ? { ...limit, isOfEach } : limit;
}
