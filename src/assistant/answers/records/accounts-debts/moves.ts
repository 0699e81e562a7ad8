import { COST_TYPES, COST_WORDS } from '@/assistant/answers/records/costs-invoices/expenses';
import { inCurrency, moneyText, type RecordList } from '@/assistant/answers/records/recordList';
import { rowsBehind, scopeOf, type TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { lastDays, type Period } from '@/assistant/language/periods/calendarPeriods';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { readStatementLines, type StatementLine } from '@/records/treasury/statementLines';
import { askedAccounts, currencyOf, isSelcom, nameOf, readSelcom, SELCOM, SUPPLIER_TYPES, sumText } from './balances';

interface Statement {
  readonly account: JsonRecord;
  readonly opening: number;
  readonly closing: number;
  readonly lines: readonly StatementLine[];
}

async function readStatement(token: string, account: JsonRecord, { from, to }: Period): Promise<Statement> {
  if (isSelcom(account)) return statementIn(account, (await readSelcom(token, { from, to })) ?? {});
  const address = `${apiPath`/bank-accounts/${fieldText(account.id)}/statement`}?from=${from}&to=${to}`;
  const reply = await fetchAuthedResource(address, token, { priority: true });
  return statementIn(account, isJsonRecord(reply) ? reply : {});
}

function statementIn(account: JsonRecord, { opening_balance, closing_balance, rows }: JsonRecord): Statement {
  const opening = readableAmount(opening_balance);
  const lines = readStatementLines(recordsIn(rows).map(withItsWay), opening);
  return { account, opening, closing: readableAmount(closing_balance), lines };
}

/** Selcom calls the kind of a line its type, and its way "in" or "out". */
function withItsWay(row: JsonRecord): JsonRecord {
  const ways: Readonly<Record<string, string>> = { in: 'credit', out: 'debit' };
  const way = ways[fieldText(row.direction)];
  return way ? { ...row, category: row.transaction_type, transaction_type: way } : row;
}

export async function readStatements(
  token: string,
  asked: AskedRecords,
  period: Period,
): Promise<readonly Statement[]> {
  const isOfSelcom =
    asked.says.includes('selcom') || asked.names.some(({ kind, name }) => kind === 'bank' && name === SELCOM);
  const accounts = isOfSelcom ? [] : await askedAccounts(token, asked);
  const selcom = isOfSelcom || isOfAll(asked) ? await readSelcom(token, period) : null;
  const statements = await Promise.all(accounts.map((account) => readStatement(token, account, period)));
  return selcom ? [...statements, statementIn(selcom, selcom)] : statements;
}

const isOfAll = ({ names, says, currency }: AskedRecords) =>
  !names.some(({ kind }) => kind === 'bank') && !says.includes('cash') && currency !== 'USD';

/** Money that came into an account, or left it. */
interface Move {
  readonly account: JsonRecord;
  readonly line: StatementLine;
  /** Who paid it, or got it. */
  readonly who: string;
  /** Whose funds were topped up, where it is asked what for. */
  readonly supplier?: JsonRecord;
}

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

const categoryOf = ({ line }: Move) => line.category.toLowerCase();
const isOf = (category: RegExp) => (move: Move) => category.test(categoryOf(move));
const kindOf = (move: Move) =>
  KINDS.find(([category]) => category.test(categoryOf(move)))?.[1] ?? codeWords(move.line.category);
const isToSupplier = isOf(/topup|payout|order/);

type CostType = (typeof COST_TYPES)[number];
const SELLS: { readonly [Type in CostType]?: readonly [string, (supplier: JsonRecord) => boolean] } = SUPPLIER_TYPES;
/** "Top up za mafuta" went to those who sell it, whatever was written beside them. */
const isFor =
  (type: CostType) =>
  ({ line, supplier }: Move) =>
    COST_WORDS[type][1].test(`${fieldText(line.record.description)} ${fieldText(supplier?.supplier_type)}`) ||
    (supplier !== undefined && SELLS[type]?.[1](supplier) === true);
const asksWhatFor = ({ says }: AskedRecords) =>
  ['topUps', 'suppliers'].some((word) => says.includes(word)) && COST_TYPES.some((type) => says.includes(type));
const dayOf = ({ line }: Move) => line.date.slice(0, 10);
const moneyOf = ({ account, line }: Move) => inCurrency(line.amount, currencyOf(account));

const OUT = ['iliyotoka', ({ line }: Move) => !line.isCredit] as const;
const DIRECTIONS = { received: ['iliyoingia', ({ line }: Move) => line.isCredit] as const, wentOut: OUT, paidOut: OUT };
const isIn = ({ line }: Move) => line.isCredit;
const areOfOneWay = (all: readonly Move[]) => all.every(isIn) || !all.some(isIn);

/** "Nani amepokea malipo kutoka kwetu": what others have received went out, as does what comes from an account. */
function withOneWay(question: AskedRecords): AskedRecords {
  // "Pesa iliyoingia na kutoka operations" moved both ways there.
  if (['received', 'wentOut'].every((way) => question.says.some((word) => word === way)))
    return withOneWay({
      ...question,
      says: [...question.says.filter((word) => word !== 'received' && word !== 'wentOut'), 'movements'],
      names: question.names.map(({ side, ...name }) => name),
    });
  // "Malipo makubwa yaliyotoka benki" are single ones, "benki gani" asks for each bank.
  const isOfEach = ['which', 'each', 'count', 'compare'].some((word) => question.says.includes(word));
  // "Tumetoa hela benki kuwawekea Mkuki" is none of what Selcom has paid them.
  const isOfParty = question.names.some(({ kind }) => kind !== 'bank' && kind !== 'company');
  // Nor are its fees charges of a bank.
  const isOnlyOfBanks = (isOfParty && !isOfEach) || question.says.includes('fees');
  const ofBanks = [...(isOfEach ? ['banks'] : []), ...(isOnlyOfBanks ? ['fromBanks'] : [])];
  const asked = { ...question, says: question.says.flatMap((word) => (word === 'banks' ? ofBanks : word)) };
  const { says, names } = asked;
  // "Topup za suppliers": whom else? What was paid for their orders is none.
  const isOfEachOne = ['which', 'each', 'most', 'least', 'who'].some((word) => says.includes(word));
  if (says.includes('topUps') && says.includes('suppliers') && !isOfEachOne)
    return withOneWay({ ...asked, says: says.filter((word) => word !== 'suppliers') });
  const isBetween = (['from', 'to'] as const).every((side) => names.some((name) => name.side === side));
  // "Dola ngapi kutoka dollars kwenda operations?": what left the one is another amount than what reached the other.
  if (isBetween && asked.currency)
    return {
      ...asked,
      currency: undefined,
      says: [...says.filter((word) => !['received', 'goingTo', 'paidOut', 'wentOut'].includes(word)), 'movements'],
    };
  // "What was charged to operations?": a fee leaves the account to which it is charged.
  if (says.includes('fees') && names.some(({ side }) => side))
    return withOneWay({ ...asked, names: names.map(({ side, ...name }) => name) });
  const isOut = ['paidOut', 'comingFrom'].some((word) => says.includes(word));
  if (isOut)
    return { ...asked, says: [...says.filter((word) => word !== 'received' && word !== 'paidOut'), 'paidOut'] };
  // A transfer stands in both accounts.
  const isGot = says.includes('goingTo') || isBetween;
  return isGot ? { ...asked, says: [...says, 'received'] } : asked;
}

const IS_DONE = /^(?:$|complete|done|posted|success|cleared|settled)/i;
const isPending = ({ line }: Move) => !IS_DONE.test(line.status);
const PENDING = ['ambayo haijathibitishwa', isPending] as const;
const ASK_PENDING = ['waiting', 'unapproved', 'standing'] as const;

/** What still waits hasn't moved yet; whoever asks for just that knows it. */
function movedText(all: readonly Move[], says: AskedRecords['says']): string {
  const sum = (some: readonly Move[]) => moneyText(some.map(moneyOf));
  const pending = ASK_PENDING.some((word) => says.includes(word)) ? [] : all.filter(isPending);
  const done = sum(all.filter((move) => !pending.includes(move)));
  return pending.length > 0 ? `${done} (nyingine ${sum(pending)} haijathibitishwa)` : done;
}

const WEEK = 7;
const YEAR = 365;

/** "Topup za suppliers" are all topups, and "withdraw za wamiliki" only theirs. */
function ofOneKind(says: AskedRecords['says']): AskedRecords['says'] {
  if (says.includes('topUps')) return says.filter((said) => said !== 'suppliers');
  return says.includes('owners') ? says.filter((said) => said !== 'withdrawals') : says;
}

/** What came into the banks, the tills and Selcom, and what left them. */
export const moves: RecordList<Move> = {
  title: 'Miamala',
  fields: {
    who: {
      called: '',
      besides: ['took', 'received', 'paidOut', 'wentOut'],
      of: (move) => `${move.who || kindOf(move)}, ${moneyText([moneyOf(move)])}`,
    },
    when: { called: '', of: dayOf },
    banks: { called: 'akaunti', of: ({ account }) => fieldText(account.account_name) },
    // "Zilienda wapi?"
    details: { called: '', by: ['where'], of: (move) => fieldText(move.line.record.description) || kindOf(move) },
  },
  none: 'hakuna iliyoandikwa kwenye mfumo',
  moduleId: 'banks',
  // The last payment to somebody may lie far back.
  meant: (asked) => {
    const isFar =
      ['last', 'months', 'withdrawals', 'nothing', 'waiting', 'unapproved', 'standing'].some((word) =>
        asked.says.includes(word),
      ) ||
      asked.names.some(({ kind }) => kind !== 'bank') ||
      (asked.search ?? []).length > 0;
    const days = lastDays(isFar ? YEAR : WEEK);
    // Of the last one, its day is told.
    const period = asked.says.includes('last') ? { ...days, name: '' } : days;
    return withOneWay({ ...asked, says: ofOneKind(asked.says), period: asked.period ?? period });
  },
  async read(token, asked) {
    const { names, says, period = lastDays(WEEK) } = asked;
    const ofBanks = { ...asked, names: names.filter(({ kind }) => kind === 'bank') };
    const suppliers = asksWhatFor(asked) ? await loadSuppliersForAssistant(token) : [];
    const all = (await readStatements(token, ofBanks, period)).flatMap(({ account, lines }) =>
      // Statements end with the newest line, and lists begin with it, also within a day.
      [...lines].reverse().map((line): Move => {
        const who = line.customer || line.counterparty || fieldText(line.record.recipient);
        return { account, line, who, supplier: suppliers.find((each) => supplierDisplayName(each) === who) };
      }),
    );
    if (!isOfAll(asked)) return all;
    // What only changes the account has neither come in nor gone out, and is no two transfers.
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
      suppliers: [
        'ya suppliers',
        (move, says) => isToSupplier(move) && (!says.includes('topUps') || isOf(/topup/)(move)),
      ],
      orders: ['ya orders', isOf(/order/)],
      customers: ['ya wateja', isOf(/invoice/)],
    },
    // "Posho zilizotoka petty cash"
    Object.fromEntries(
      COST_TYPES.map((type) => [type, [COST_WORDS[type][0].replace(/^z/, 'y'), isFor(type)] as const]),
    ),
    Object.fromEntries(ASK_PENDING.map((word) => [word, PENDING])),
    {
      selcom: ['ya Selcom', ({ account }) => isSelcom(account)],
      fromBanks: ['ya benki', ({ account }) => !isSelcom(account)],
    },
    { cash: ['ya cash', ({ account }) => /cash/i.test(nameOf(account))] },
  ],
  of: {
    supplier: ({ who, line }) => [who, fieldText(line.record.supplier_id)],
    customer: ({ who }) => [who],
    bank: ({ account }) => [fieldText(account.account_name), fieldText(account.bank_name)],
    truck: ({ who, line }) => [line.truck || who],
    // "Ilienda kwenye nini?": costs are told apart by what they were for.
    kind: (move, says) => [
      (says.includes('kinds') && isOf(/expense/)(move) && fieldText(move.line.record.description)) || kindOf(move),
    ],
  },
  sidesOf({ account, line, who }) {
    const own = [fieldText(account.account_name), fieldText(account.bank_name)];
    return line.isCredit ? { from: [who], to: own } : { from: own, to: [who] };
  },
  dayOf,
  moneyOf,
  inDollars: true,
  sums({ names, says }) {
    if (names.length > 0 || ['which', 'withdrawals'].some((word) => says.includes(word))) return [];
    // What Selcom takes is no charge of a bank.
    return [says.includes('fees') ? 'bank' : 'kind'];
  },
  // What came in and what went out are no sum.
  total(all, says) {
    const isOfOneWay = !says.includes('movements') || says.some((said) => said in DIRECTIONS);
    if (areOfOneWay(all) && isOfOneWay) return movedText(all, says);
    const [came, went] = [all.filter(isIn), all.filter((move) => !isIn(move))];
    const sum = (way: string, moved: readonly Move[]) => moved.length > 0 && `${way} ${movedText(moved, says)}`;
    return joinFilled([sum('imeingia', came), sum('imetoka', went)], ' · ');
  },
  lineOf(move) {
    const { account, line, who } = move;
    const money = `${line.isCredit ? '+' : '−'}${formatMoneyWhole(line.amount, currencyOf(account))}`;
    // "Pending"
    const state = isPending(move) && codeWords(line.status);
    const what = fieldText(line.record.description);
    return joinFilled([dayOf(move), money, who || kindOf(move), what, fieldText(account.account_name), state], ' · ');
  },
  // A file adds up each column: what came in, what went out and what still waits are no sum.
  cellsOf: (move) => ({
    date: dayOf(move),
    account: nameOf(move.account),
    kind: kindOf(move),
    party: move.who,
    description: move.line.record.description,
    reference: move.line.reference,
    currency: currencyOf(move.account),
    amount_in: isIn(move) && !isPending(move) ? move.line.amount : '',
    amount_out: isIn(move) || isPending(move) ? '' : move.line.amount,
    amount_pending: isPending(move) ? move.line.amount : '',
  }),
};

const balanceNow = (account: JsonRecord) => [readableAmount(account.current_balance), currencyOf(account)] as const;

/** What lay in the accounts when some days began, and at their end. */
export const tellBankDays: TellRecords = async (token, asked) => {
  const period = asked.period ?? lastDays(WEEK);
  const accounts = await askedAccounts(token, asked);
  const days = await Promise.all(accounts.map((account) => readStatement(token, account, period)));
  const sum = (part: 'opening' | 'closing') => sumText(days.map((day) => [day[part], currencyOf(day.account)]));
  const title = `${asked.says.includes('selcom') ? 'Selcom' : 'Benki'} — ${scopeOf({ ...asked, period })}`;
  const lines = days.map(({ account, opening, closing }) => {
    const [before, after] = [opening, closing].map((amount) => formatMoneyWhole(amount, currencyOf(account)));
    return `• ${nameOf(account)}: ${before} → ${after}`;
  });
  return {
    message: [
      `${title}:`,
      `• Salio mwisho wa ${period.to}: ${sum('closing')}`,
      `• Mwanzo wa ${period.from}: ${sum('opening')}`,
      // "Imebaki ngapi, na jana ilikuwa ngapi?"
      ...(period.to < businessDay() ? [`• Sasa: ${sumText(accounts.map(balanceNow))}`] : []),
      ...(days.length > 1 ? ['', ...lines] : []),
    ].join('\n'),
    ...rowsBehind(
      'banks',
      title,
      days.map(({ account, opening, closing }) => ({
        account: nameOf(account),
        currency: currencyOf(account),
        opening_balance: opening,
        closing_balance: closing,
      })),
    ),
  };
};
