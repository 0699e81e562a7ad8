/*
 * Answers what lies in the bank accounts and what moved through them. The main split is by time: a
 * balance with a period goes to bankDays, one without goes to banks, and movements go to moves.
 * Answer functions return null where a wording fits but the question lacks what the row is for,
 * such as its days. Meanings are sometimes rewritten on a copy before they are passed on.
 */
import { businessDay } from '@/core/time/businessTime';
import type { AssistantAction } from '../assistantAction';
import { type AskedFor, eachWay, type Row, SENT, tell, tellOrSend } from '../requestRow';
import { ANYBODY, balanceOf, MOVED } from './rowAnswers';

/** What lies in the accounts, and what moved. */
export const MONEY_ROWS: readonly Row[] = [
  // "Namba ya akaunti ya operations"
  ...eachWay('banks', ['contact'], 'banks contact', { names: ['bank'], about: 'name', answer: tell('banks') }),
  // "Bank statement ya operations ya Oktoba"
  ...eachWay('moves', ['statement'], `${MOVED} statement`, {
    names: ['bank'],
    about: 'name',
    // A statement is told or sent as movements only when days were given; without a period it gets
    // null.
    answer: (asked) => (asked.period ? tellOrSend('moves')(asked) : null),
  }),
  // "Collections imeingiza ngapi?"
  ...eachWay('moves', ['income'], MOVED, {
    names: ['bank'],
    about: 'name',
    // Money that an account brought in is looked up as received, so income is swapped for that
    // word and the rest keep their order: income and banks become received and banks.
    answer: (asked) =>
      tellOrSend('moves')({ ...asked, says: asked.says.map((said) => (said === 'income' ? 'received' : said)) }),
  }),
  // "Malipo ya jana" came in or went out.
  ...eachWay('moves', ['payments'], '', {
    names: ['bank'],
    // Payments alone, or payments of today, get null. Another first day, a name or a currency is
    // enough to show that movements are meant.
    answer: (asked) =>
      isOfOtherDays(asked) || asked.names.length > 0 || asked.currency ? tellOrSend('moves')(asked) : null,
  }),
  { needs: 'selcom', heeds: 'balance money amount banks pay', answer: tell('banks') },
  ...eachWay('moves', ['received', 'wentOut', 'transfers'], `${MOVED} comingFrom goingTo`, {
    names: ['bank'],
    about: 'name',
  }),
  ...eachWay(
    'moves',
    [
      ...[
        'movements',
        'withdrawals',
        'topUps',
        'fees',
        'paidOut',
        'paid suppliers',
        'wentOut owners',
        'selcom wentOut',
      ],
      ...['banks received', 'banks wentOut', 'banks transfers', 'received wentOut'],
    ],
    MOVED,
    { names: ['bank'] },
  ),
  {
    needs: 'balance',
    heeds: 'banks money balance compare most least or',
    names: ['bank', 'company'],
    ofDays: true,
    inDollars: true,
    tellsAll: true,
    // Days are what this row is for: a balance without a period gets null here and is left to the
    // rows about how things stand now.
    answer: (asked) => (asked.period ? tell('bankDays')(asked) : null),
  },
  // "Operations ilikuwa na ngapi tarehe 1?"
  ...['count', 'amount'].map(
    (needs): Row => ({
      needs,
      names: ['bank'],
      about: 'name',
      ofDays: true,
      inDollars: true,
      tellsAll: true,
      // "Ngapi" beside a bank's name is read as a balance only when a period says which days.
      answer: (asked) => (asked.period ? tell('bankDays')(asked) : null),
    }),
  ),
  ...eachWay('supplierFunds', ['suppliers balance', 'suppliers money'], 'balance debt'),
  ...['balance', 'money'].map(
    (needs): Row => ({
      needs,
      heeds: 'balance money debt payments where companies',
      names: ANYBODY,
      about: 'name',
      inDollars: true,
      tellsAll: true,
      answer: balanceOf,
    }),
  ),
  ...eachWay('banks', ['balance', 'cash'], 'money balance cash', { names: [], answer: inBanks }),
  ...eachWay('banks', ['banks', 'money where'], 'balance where', { answer: inBanks }),
  ...eachWay('banks', ['money', 'amount', 'most', 'least'], 'balance', {
    names: ['bank'],
    about: 'name',
    answer: inBanks,
  }),
];

/** "Malipo leo" asks what there is to be paid. */
function isOfOtherDays({ period }: AskedFor): boolean {
  // Only the first day is compared. On the 5th, a period from the 1st counts as other days even if
  // it runs up to today, and one that starts on the 5th does not. No period at all gives false.
  return period !== undefined && period.from !== businessDay();
}

/** "Benki" alone opens them, and their statements are files of their own. */
function inBanks(asked: AskedFor): AssistantAction | null {
  // Unlike reportOf in the file rows, the word for report alone is enough here to make it a file.
  const isFile = asked.format !== undefined || asked.says.some((said) => said === 'report' || SENT.includes(said));
  // Banks and nothing else is bare, and so is an empty `says`, since `every` holds for an empty
  // list. A limit lifts this: banks with a limit of 3 is told, banks without one gives null.
  const isBare = asked.says.every((said) => said === 'banks') && !asked.limit;
  return isFile || isBare ? null : tell('banks')(asked);
}
