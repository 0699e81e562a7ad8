/*
 * Turns the statements of bank, cash and Selcom accounts into single payments and describes how
 * questions about them are narrowed, matched, added up and worded. `meant` first settles the
 * period and the direction of a question; `read` then loads one statement per account and flattens
 * the lines into moves, each of which keeps its account because currency and account name are read
 * from there. The period balance answer uses the same statement reader, but takes only the opening
 * and closing amounts. Nothing is cached here, so each question loads its statements again.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import { type AccountStatementLine, readAccountStatementLines } from '@/records/treasury/statementLines';

import { lastDaysPeriod, type Period } from '../../language/periodRanges';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import {
  formatBankAccountName,
  formatTotalsByCurrency,
  isSelcomAccount,
  loadRequestedAccounts,
  loadSelcomAccount,
  readAccountCurrency,
} from './balances';
import { buildCurrencyAmount, formatMoneyTotal, type RecordList } from './recordList';
import { buildAnswerRows, formatQuestionScope, type RecordQuestionHandler } from './recordsAnswer';

interface Statement {
  readonly account: JsonRecord;
  readonly opening: number;
  readonly closing: number;
  readonly lines: readonly AccountStatementLine[];
}

/**
 * A reply that isn't a record is read as an empty one, so the account still gets a statement. A
 * failed request isn't caught and rejects the whole answer.
 */
async function readStatement(token: string, account: JsonRecord, { from, to }: Period): Promise<Statement> {
  const address = `${apiPath`/bank-accounts/${fieldText(account.id)}/statement`}?from=${from}&to=${to}`;
  const reply = await fetchAuthedResource(address, token, { priority: true });
  return statementIn(account, isJsonRecord(reply) ? reply : {});
}

function statementIn(account: JsonRecord, { opening_balance, closing_balance, rows }: JsonRecord): Statement {
  const opening = amountOrZero(opening_balance);
  // Rows are converted before they are read, so that Selcom's lines and bank lines reach the
  // reader with the same field names.
  const lines = readAccountStatementLines(readRecords(rows).map(withItsWay), opening);
  return { account, opening, closing: amountOrZero(closing_balance), lines };
}

/** Converts a row of Selcom's statement, which uses other field names than bank statements. */
function withItsWay(row: JsonRecord): JsonRecord {
  // Selcom's `direction` decides: a row with direction "in" and transaction_type "topup" becomes
  // category "topup" with transaction_type "credit". The category is taken from the original row,
  // so overwriting transaction_type loses nothing. Rows with another direction, or none, pass
  // unchanged.
  const ways: Readonly<Record<string, string>> = { in: 'credit', out: 'debit' };
  const way = ways[fieldText(row.direction)];
  return way ? { ...row, category: row.transaction_type, transaction_type: way } : row;
}

async function readStatements(
  token: string,
  asked: RecordQuestionDetails,
  period: Period,
): Promise<readonly Statement[]> {
  // A question about Selcom loads no bank accounts. Otherwise Selcom joins the banks only if the
  // question covers all accounts, and a null Selcom account simply adds nothing.
  const isOfSelcom = asked.says.includes('selcom');
  const accounts = isOfSelcom ? [] : await loadRequestedAccounts(token, asked);
  const selcom = isOfSelcom || isOfAll(asked) ? await loadSelcomAccount(token, period) : null;
  const statements = await Promise.all(accounts.map((account) => readStatement(token, account, period)));
  // The Selcom record is the account and its own statement at once, so it is passed twice and
  // needs no further request.
  return selcom ? [...statements, statementIn(selcom, selcom)] : statements;
}

/**
 * Decides two things that must agree: whether Selcom is read as well, and whether `read` drops
 * internal transfers. Asking for "TZS" still counts as asking about everything; naming a bank,
 * cash or USD doesn't.
 */
const isOfAll = ({ names, says, currency }: RecordQuestionDetails) =>
  !names.some(({ kind }) => kind === 'bank') && !says.includes('cash') && currency !== 'USD';

/** A payment into or out of an account. */
interface Move {
  readonly account: JsonRecord;
  readonly line: AccountStatementLine;
  /** Who paid or received the money. */
  readonly who: string;
}

/**
 * The first matching pattern gives the label, so the order matters: "transfer_fee" is labelled as
 * a transfer, not as a fee. The filters in `only` test their patterns independently, so the same
 * payment also counts among the fees.
 */
const KINDS: readonly (readonly [category: RegExp, called: string])[] = [
  [/invoice/, 'Malipo ya wateja'],
  [/topup/, 'Top-up za suppliers'],
  [/payout|order/, 'Malipo kwa suppliers'],
  [/transfer/, 'Uhamisho kati ya akaunti zetu'],
  [/charge|fee/, 'Ada'],
  [/expense/, 'Gharama'],
  [/deposit/, 'Pesa iliyowekwa'],
  [/withdraw/, 'Pesa iliyotolewa'],
];
const TRANSFER = /transfer/;

/**
 * The patterns above are lower case and have no `i` flag, so categories must be lowered before
 * they are tested.
 */
const categoryOf = ({ line }: Move) => line.category.toLowerCase();
const isOf = (category: RegExp) => (move: Move) => category.test(categoryOf(move));
/**
 * A category that no pattern knows is shown in its own words instead of being dropped.
 */
const kindOf = (move: Move) =>
  KINDS.find(([category]) => category.test(categoryOf(move)))?.[1] ?? codeToWords(move.line.category);
const isToSupplier = isOf(/topup|payout|order/);
const dayOf = ({ line }: Move) => line.date.slice(0, 10);
const moneyOf = ({ account, line }: Move) => buildCurrencyAmount(line.amount, readAccountCurrency(account));

/**
 * Both outgoing words share this filter. `withOneWay` adds "paidOut" to questions, so that key
 * must stay among the directions.
 */
const OUT = ['iliyotoka', ({ line }: Move) => !line.isCredit] as const;
const DIRECTIONS = { received: ['iliyoingia', ({ line }: Move) => line.isCredit] as const, wentOut: OUT, paidOut: OUT };
const isIn = ({ line }: Move) => line.isCredit;
/**
 * True for an empty list too, since no payment in it goes the other way.
 */
const areOfOneWay = (all: readonly Move[]) => all.every(isIn) || !all.some(isIn);

/**
 * "Nani amepokea malipo kutoka kwetu" (who has received payments from us) asks for outgoing payments, although it says
 * "received".
 */
function withOneWay(question: RecordQuestionDetails): RecordQuestionDetails {
  // "Malipo makubwa yaliyotoka benki" (large payments from the bank) doesn't ask for a total per bank.
  const isOfEach = ['which', 'each', 'count', 'compare'].some((word) => question.says.includes(word));
  const asked = isOfEach ? question : { ...question, says: question.says.filter((word) => word !== 'banks') };
  // The call below repeats at most once: it clears the currency, and without a currency this
  // branch can't be entered again.
  const { says, names } = asked;
  // "Kutoka dollars kwenda operations" (from dollars to operations) names the dollar account. It doesn't ask for
  // amounts in dollars.
  if (says.includes('transfers') && says.includes('goingTo') && asked.currency)
    return withOneWay({ ...asked, currency: undefined });
  // Outgoing is checked first, so "comingFrom" wins over "goingTo". For example, ["received",
  // "paidOut"] becomes ["paidOut"]; leaving "received" in would ask for both directions at once.
  const isOut = ['paidOut', 'comingFrom'].some((word) => says.includes(word));
  if (isOut)
    return { ...asked, says: [...says.filter((word) => word !== 'received' && word !== 'paidOut'), 'paidOut'] };
  // A transfer appears in both accounts, so only the incoming payment counts.
  const isGot =
    says.includes('goingTo') || (['from', 'to'] as const).every((side) => names.some((name) => name.side === side));
  return isGot ? { ...asked, says: [...says, 'received'] } : asked;
}

/**
 * An empty status counts as done. The pattern is tied to the beginning, so "Completed" and
 * "successful" pass, while "incomplete" and "Pending" don't.
 */
const IS_DONE = /^(?:$|complete|done|posted|success|cleared|settled)/i;
const PENDING = ['ambayo haijathibitishwa', ({ line }: Move) => !IS_DONE.test(line.status)] as const;

const WEEK = 7;
const YEAR = 365;

/** Payments into and out of the company's bank accounts, cash accounts and Selcom account. */
export const accountMovementRecords: RecordList<Move> = {
  title: 'Miamala',
  fields: {
    who: {
      called: '',
      // Payments without a known payer or recipient are described by their kind.
      of: (move) => `${move.who || kindOf(move)}, ${formatMoneyTotal([moneyOf(move)])}`,
    },
    when: { called: '', of: dayOf },
    banks: { called: 'akaunti', of: ({ account }) => fieldText(account.account_name) },
    details: { called: '', of: ({ line }) => fieldText(line.record.description) },
  },
  moduleId: 'banks',
  // The last payment to somebody may be long ago, so such questions cover a whole year.
  meant: (asked) => {
    // Any name that isn't a bank, such as a supplier or a truck, also widens the search to a year.
    const isFar =
      ['last', 'withdrawals', 'nothing', 'waiting', 'unapproved'].some((word) => asked.says.includes(word)) ||
      asked.names.some(({ kind }) => kind !== 'bank');
    const days = lastDaysPeriod(isFar ? YEAR : WEEK);
    // The answer shows the date of the last payment, so the title doesn't need a period.
    const period = asked.says.includes('last') ? { ...days, name: '' } : days;
    // A period given in the question wins over the default, and the direction is settled in both
    // cases.
    return withOneWay(asked.period ? asked : { ...asked, period });
  },
  async read(token, asked) {
    // The default covers callers that pass a question without a period, as `meant` would otherwise
    // have set one.
    const { names, says, period = lastDaysPeriod(WEEK) } = asked;
    // Only bank names may choose accounts. Other names belong to the people or trucks in the
    // payments and are compared through `of`.
    const ofBanks = { ...asked, names: names.filter(({ kind }) => kind === 'bank') };
    // The newest payment comes first within each account, but the accounts follow one another, so
    // the whole list isn't sorted by date.
    const all = (await readStatements(token, ofBanks, period)).flatMap(({ account, lines }) =>
      // Statements begin with the oldest payment, but answers begin with the newest.
      [...lines].reverse().map((line): Move => {
        // Uses `||` rather than `??`, so that an empty name also falls through to the next field.
        const who = line.customer || line.counterparty || fieldText(line.record.recipient);
        return { account, line, who };
      }),
    );
    // For a single bank, cash or dollars, transfers stay in, because they do change what lies in
    // those accounts. Across all accounts, 500 moved between two of them appears as 500 out and
    // 500 in: both are dropped, or, for questions about transfers, the outgoing 500 alone is kept,
    // so the sum is 500 and not 1,000.
    if (!isOfAll(asked)) return all;
    // For the company as a whole, a transfer between its accounts is neither income nor spending. Questions about
    // transfers get only the outgoing payment.
    return all.filter((move) => !isOf(TRANSFER)(move) || (says.includes('transfers') && !isIn(move)));
  },
  only: [
    DIRECTIONS,
    {
      transfers: ['ya uhamisho kati ya akaunti zetu', isOf(TRANSFER)],
      withdrawals: ['iliyotolewa benki', isOf(/withdraw/)],
      fees: ['ya ada', isOf(/charge|fee/)],
      topUps: ['ya top-up za suppliers', isOf(/topup/)],
      owners: ['ya wamiliki wa lori', ({ who }) => /owner/i.test(who)],
      suppliers: ['ya suppliers', isToSupplier],
      orders: ['ya orders', isOf(/order/)],
      customers: ['ya wateja', isOf(/invoice/)],
    },
    { waiting: PENDING, unapproved: PENDING },
    { selcom: ['ya Selcom', ({ account }) => isSelcomAccount(account)] },
    { cash: ['ya cash', ({ account }) => /cash/i.test(formatBankAccountName(account))] },
  ],
  of: {
    supplier: ({ who, line }) => [who, fieldText(line.record.supplier_id)],
    customer: ({ who }) => [who],
    bank: ({ account }) => [fieldText(account.account_name), fieldText(account.bank_name)],
    // Lines that name no truck are matched by the payer or recipient instead.
    truck: ({ who, line }) => [line.truck || who],
    kind: (move) => [kindOf(move)],
  },
  // Money comes from the other party on a credit and goes to it on a debit. The own side lists
  // account and bank name, so either can be matched.
  sidesOf({ account, line, who }) {
    const own = [fieldText(account.account_name), fieldText(account.bank_name)];
    return line.isCredit ? { from: [who], to: own } : { from: own, to: [who] };
  },
  dayOf,
  moneyOf,
  inDollars: true,
  // The breakdown by kind is left out where a name or one of these words already narrows the
  // question.
  sums: ({ names, says }) =>
    names.length > 0 || ['which', 'withdrawals'].some((word) => says.includes(word)) ? [] : ['kind'],
  // Incoming and outgoing payments aren't added up.
  total(all) {
    // `sum(true)` adds the incoming payments and `sum(false)` the outgoing ones. With payments in
    // one direction only, undefined is returned and no such pair is written.
    const sum = (isSo: boolean) => formatMoneyTotal(all.filter((move) => isIn(move) === isSo).map(moneyOf));
    return areOfOneWay(all) ? undefined : `imeingia ${sum(true)} · imetoka ${sum(false)}`;
  },
  lineOf(move) {
    const { account, line, who } = move;
    // The sign is taken from the direction of the line, not from its amount.
    const money = `${line.isCredit ? '+' : '−'}${formatMoneyWhole(line.amount, readAccountCurrency(account))}`;
    // Status such as "Pending", if the payment isn't complete.
    const state = !IS_DONE.test(line.status) && codeToWords(line.status);
    const what = fieldText(line.record.description);
    return joinFilled([dayOf(move), money, who || kindOf(move), what, fieldText(account.account_name), state], ' · ');
  },
  cellsOf: (move) => ({
    date: dayOf(move),
    account: formatBankAccountName(move.account),
    direction: move.line.isCredit ? 'in' : 'out',
    kind: kindOf(move),
    party: move.who,
    currency: readAccountCurrency(move.account),
    amount: move.line.amount,
    reference: move.line.reference,
  }),
};

/** Account balances at the beginning and end of a period. */
export const answerPeriodBalanceQuestion: RecordQuestionHandler = async (token, asked) => {
  // Balances cover the last week unless the question names a period, and the title is built from
  // the period that was really used.
  const period = asked.period ?? lastDaysPeriod(WEEK);
  const accounts = await loadRequestedAccounts(token, asked);
  const days = await Promise.all(accounts.map((account) => readStatement(token, account, period)));
  // Opening and closing amounts are added up per currency, since shillings and dollars have no
  // common sum here.
  const sum = (part: 'opening' | 'closing') =>
    formatTotalsByCurrency(days.map((day) => [day[part], readAccountCurrency(day.account)]));
  const title = `Benki — ${formatQuestionScope({ ...asked, period })}`;
  const lines = days.map(({ account, opening, closing }) => {
    const [before, after] = [opening, closing].map((amount) => formatMoneyWhole(amount, readAccountCurrency(account)));
    return `• ${formatBankAccountName(account)}: ${before} → ${after}`;
  });
  // The list of single accounts follows only if there are at least two; for one account it would
  // repeat the totals.
  return {
    message: [
      `${title}:`,
      `• Salio mwisho wa ${period.to}: ${sum('closing')}`,
      `• Mwanzo wa ${period.from}: ${sum('opening')}`,
      ...(days.length > 1 ? ['', ...lines] : []),
    ].join('\n'),
    ...buildAnswerRows(
      'banks',
      title,
      days.map(({ account, opening, closing }) => ({
        account: formatBankAccountName(account),
        currency: readAccountCurrency(account),
        opening_balance: opening,
        closing_balance: closing,
      })),
    ),
  };
};
