import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { isOurs, sidesSaid } from '@/records/documents/own-accounts/ownSides';
import { plainNumber } from '../../treasury/accountNumbers';
import type { SlipHints } from '../slipHints';
import { chancesOfEach } from './choices';
import type { Weights } from './oddsOf';
import { OPINION } from './signsOfAmounts';
import WEIGHTS from './weightsOfWays.json';
import { stemsOf } from './wordsOnPaper';

/** Money has left the company, come into it, or only lies in another of its accounts now. */
export const WAYS = ['out', 'in', 'moved'] as const;
export type Way = (typeof WAYS)[number];

type Rows = readonly JsonRecord[];

const OURSELVES = 'ourselves';
const [US = ''] = stemsOf(OURSELVES);

/** "HARBO LOGISTICS operations" is also called by its first two words. */
const WORDS_OF_NAME = 2;

/** Every company has its own names and numbers: what papers teach of one holds for all. */
function withoutOwnNames(text: string, accounts: Rows): string {
  const names = accounts.flatMap(({ account_name, account_number }) => {
    const words = fieldText(account_name).match(/[\p{L}\d]+/gu) ?? [];
    const number = plainNumber(account_number).replace(/^0+/, '');
    return [words.length < WORDS_OF_NAME ? '' : words.slice(0, WORDS_OF_NAME).join(String.raw`\s+`), number];
  });
  const each = [...new Set(names.filter(Boolean))].join('|');
  return each ? text.replace(new RegExp(String.raw`(?<![\p{L}\d])0*(?:${each})(?![\p{L}\d])`, 'giu'), OURSELVES) : text;
}

/** Whoever has written a paper stands above all else. */
const LINES_OF_WRITER = 2;

/** All that may tell which way the money of a paper went: its words, who gave and who got it, and whose paper it is. */
export function signsOfWay(hints: SlipHints, accounts: Rows, rules: Way): ReadonlySet<string> {
  const { rawText = '', payer, beneficiary, transactionKind = 'unknown', isReceived } = hints;
  const lines = withoutOwnNames(rawText, accounts)
    .split(/[\n\f]/)
    .map(stemsOf)
    .filter(({ length }) => length > 0);
  const words = lines.flat();
  const isOfOurs = lines.slice(0, LINES_OF_WRITER).flat().includes(US);
  const place = isOfOurs ? 'at the head' : words.includes(US) ? 'below' : 'nowhere';
  const [giver, taker] = [payer, beneficiary].map((party) =>
    party === undefined ? 'nobody' : isOurs(party, accounts) ? 'we' : 'others',
  );
  const sides = `${giver} to ${taker}`;
  return new Set([
    'any',
    ...words,
    ...(isOfOurs ? words.map((word) => `our paper: ${word}`) : []),
    `${OPINION}${rules}`,
    `${OPINION}${rules}, we ${place}`,
    `from ${giver}`,
    `to ${taker}`,
    sides,
    `${sides}, ${transactionKind}, we ${place}`,
    `we ${place}`,
    `is ${transactionKind}`,
    ...[...sidesSaid(accounts, rawText)].map((side) => `${side} our account`),
    ...(isReceived ? ['received'] : []),
  ]);
}

/** How likely each way is, from 0 to 1. */
export function chancesOfWays(signs: ReadonlySet<string>, weights: Weights = WEIGHTS): Readonly<Record<Way, number>> {
  const [out = 0, cameIn = 0, moved = 0] = chancesOfEach(WAYS, signs, weights);
  return { out, in: cameIn, moved };
}
