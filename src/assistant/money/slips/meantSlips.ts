import { orderIn } from '../../imports/lineOrder';
import { hasQuestionWord } from '../../language/questionTests';
import { linesNamedIn, type SpokenLine } from '../../uploads/spokenLine';
import { clausesOf } from '../talk/clausesOf';
import type { SlipBatchItem } from './slipBatch';

const ONLY = /\b(?:tu|pekee|peke yake|only|just)\b/gi;
const POINTS =
  /\b(?:ni|ile|hiyo|hii|ya|za|wa|the|that|this|one|weka|chukua|andika|take|use|put|message|ujumbe|sms|muamala|transaction|slip|risiti|receipt|malipo|payment)\b|[^\p{L}\d]+/giu;
const PICTOGRAPHS = /\s*\p{Extended_Pictographic}+\s*/gu;

const spokenLine = ({ hints }: SlipBatchItem, at: number): SpokenLine => ({
  line: at + 1,
  words: [hints.narration, hints.beneficiary, hints.payer].join(' '),
  amount: hints.amount ?? 0,
  truck: hints.truckPlate ?? '',
  day: hints.date ?? '',
  number: hints.reference,
});

/** "Ya mwisho": a day or a name alone may be told of the whole. */
const WHICH = /\b(?:kwanza|pili|tatu|mwisho|first|second|third|last)\b/i;
/** What the payments have cost besides */
const FEE = /\b(?:makato|tozo|ada ya (?:kutuma|muamala)|fees?|charges?|commission)\b/i;

/** The lines that a clause leaves of several; null where it speaks of something else. */
function linesLeft(clause: string, lines: readonly SpokenLine[]): readonly SpokenLine[] | null {
  if (FEE.test(clause)) return null;
  const saysWhich = clause.search(ONLY) >= 0 || WHICH.test(clause);
  for (const { lines: named, rest } of linesNamedIn(clause.replace(ONLY, ' '), lines)) {
    const isNamed = ({ line }: SpokenLine) => named.includes(line);
    if (named.length === lines.length) continue;
    if (saysWhich && rest.replace(POINTS, '') === '') return lines.filter(isNamed);
    if (orderIn(rest) === 'ruka') return lines.filter((line) => !isNamed(line));
  }
  return null;
}

/** "Luku ni ya nyumbani, iache": what is left out stands before the comma. */
function withLeaving(clauses: readonly string[]): readonly string[] {
  const joined: string[] = [];
  for (const clause of clauses) {
    const isLeaving = /^\S+(?: (?:it|out|hiyo))?$/.test(clause) && orderIn(clause) === 'ruka';
    const before = isLeaving ? joined.pop() : undefined;
    joined.push(before ? `${before} ${clause}` : clause);
  }
  return joined;
}

/** "Ile ya mwisho tu", "Luku iache": those of several payments that are meant, and what else is said; null for any other text. */
export function meantSlips(
  items: readonly SlipBatchItem[],
  words: string,
): { readonly items: readonly SlipBatchItem[]; readonly rest: string } | null {
  if (items.length < 2 || hasQuestionWord(words)) return null;
  const all = items.map(spokenLine);
  const rest: string[] = [];
  let meant: readonly SpokenLine[] = all;
  for (const clause of withLeaving(clausesOf(words.replace(PICTOGRAPHS, '. ')))) {
    const left = linesLeft(clause, all);
    if (left) meant = meant.filter((line) => left.includes(line));
    else rest.push(clause);
  }
  const isSome = meant.length > 0 && meant.length < items.length;
  return isSome
    ? { items: items.filter((_, at) => meant.some(({ line }) => line === at + 1)), rest: rest.join(', ') }
    : null;
}

const TAKEN_OFF =
  /^(?:bila|without|no|minus)\s+(?:ya\s+)?(?:hiyo\s+)?(?:ada|makato|tozo|fees?|charges?)(?:\s+ya\s+(?:m-?pesa|kutuma|muamala|simu|benki))?\W*$|^(?:(?:hiyo|ile|the)\s+)?(?:makato|tozo|ada(?:\s+ya\s+(?:m-?pesa|kutuma|muamala|simu|benki))?|fees?|charges?)\s+(?:usi\p{L}+|isi\p{L}+|iache|leave (?:it )?out)\W*$/iu;

/** "Petty cash Dar, bila ada ya mpesa": what a payment has cost besides is in no slip's amount; the rest is what is said. */
export function withoutFeeLeftOut(words: string): string {
  const clauses = clausesOf(words);
  const others = clauses.filter((clause) => !TAKEN_OFF.test(clause));
  return others.length < clauses.length ? others.join(', ') : words;
}
