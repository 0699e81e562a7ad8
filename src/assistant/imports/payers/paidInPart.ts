import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

/** "Iliyobaki tutalipa baadae", "zilizobaki ni deni", "the rest next week" */
const REST_IS_LEFT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|zi|ki|li|ya)li(?:yo|zo|cho|lo)baki\p{L}*|the rest|the remainder|
      (?<!(?:from|our|their|kutoka|toa|kwenye) )balance
    )\s+(?:(?:ni|iwe|is|we|will be|bado|ita\p{L}+|tuna\p{L}+)\s+)*(?:
      (?:tu|ni|wa|i|zi|u)ta\p{L}+|bado|deni|baada\p{L}*|kesho|wiki|mwezi|later|tomorrow|next|owed|unpaid|will|
      we['’]ll
    )(?!\p{L})
  `,
  'iu',
);

/** "200,000 imetoka petty cash Dar, iliyobaki tutalipa baadae": neither that amount nor that till is all that a cost has. */
export function paysOnlyPart(words: string): boolean {
  return REST_IS_LEFT.test(words);
}

/** "Advance ya laki moja ilitoka petty cash Dar" */
const ADVANCE = /(?<!\p{L})(?:advance|kianzio|sehemu|part payment)\s+(?:(?:ya|of|ni)\s+)*$/iu;

/** An amount beside it isn't what the whole has cost. */
export function saysPart(words: string): boolean {
  return paysOnlyPart(words) || readNamedAmounts(words).some(({ from }) => ADVANCE.test(words.slice(0, from)));
}

const ACCOUNT = /\b(?:cash|petty|float|till|benki?|bank|akaunti|account|operations|collections|salio|funds?)\b/i;

/** "100,000 petty cash Dar na 210,000 operations" */
export function isPaidByTwo(words: string, total: number): boolean {
  const [one, other, another] = readNamedAmounts(words).filter(({ value }) => value !== null);
  if (!one?.value || !other?.value || another || one.value + other.value !== total) return false;
  const payers = [words.slice(one.to, other.from), words.slice(other.to)].map((text) =>
    text.toLowerCase().replace(/\b(?:na|and)\b|[^\p{L}]+/gu, ''),
  );
  return (
    ACCOUNT.test(words.slice(one.to, other.from)) && ACCOUNT.test(words.slice(other.to)) && payers[0] !== payers[1]
  );
}

const HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;

const THOUSAND = 1000;
/** "Dereva alitoa 200", of a clutch: nobody pays less than a thousand. */
const amountsIn = (text: string) =>
  readNamedAmounts(text).flatMap(({ value }) => (value && value < THOUSAND ? value * THOUSAND : (value ?? [])));

/** "110,000 petty cash Dar, 200,000 bado wanatudai" */
export function namesBothParts(words: string, total: number): boolean {
  const [one = 0, other = 0, another] = amountsIn(words);
  return one > 0 && other > 0 && !another && one + other === total;
}

/** How much of a cost was paid, where that was only a part of it; else 0. `ofPayer` is the clause that names who has paid. */
export function partPaid(ofPayer: string, words: string, total: number): number {
  const [said, another] = [ofPayer, words].map(amountsIn).find(({ length }) => length > 0) ?? [];
  const part = said ?? (HALF.test(ofPayer) ? total / 2 : 0);
  return part < total && !another ? part : 0;
}

interface Line {
  readonly file: { readonly total: number; readonly partPaid?: number };
  readonly paidBy?: { readonly part?: number };
}

/** Where nobody can tell which account has paid which part, its user reads what isn't in the books yet. */
export function tellPaidInPart(words: string, rows: readonly Line[]): string {
  const [row, another] = rows;
  if (row?.paidBy?.part ?? row?.file.partPaid) return '';
  const total = another || !row ? Number.POSITIVE_INFINITY : row.file.total;
  const unwritten = 'Gharama yote itaandikwa kama deni, na malipo hayo bado hayajarekodiwa.';
  if (isPaidByTwo(words, total)) return `⚠️ Umesema imelipwa kutoka akaunti mbili. ${unwritten}`;
  const isPart = another ? paysOnlyPart(words) : saysPart(words);
  const [paid] = isPart ? readNamedAmounts(words).flatMap(({ value }) => value ?? []) : [];
  return paid && paid < total ? `⚠️ Umesema imelipwa sehemu tu, ${formatMoneyWhole(paid)}. ${unwritten}` : '';
}
