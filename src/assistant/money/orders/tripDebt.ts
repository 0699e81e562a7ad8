import { readCostRows } from '@/assistant/answers/reading/companyLists';
import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { asksForRecords, hasQuestionWord } from '@/assistant/language/questionTests';
import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { namesOldDebt } from '@/assistant/reading/costs/oldDebt';
import { namesCostOfTruck } from '@/assistant/reading/costs/standingCosts';
import { saysFunds } from '@/assistant/reading/costs/supplierFunds';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { readMessage } from '@/assistant/requests/readMessage';
import { stillSpokenOf } from '@/assistant/requests/spoken-of/forServer';
import { onlyOpenWork, withWorkBehind } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { LONGEST_OWED_DAYS } from '@/records/expenses/booking/owedCost';
import { costKindIn } from '@/records/expenses/costKind';
import { readExpense } from '@/records/expenses/expense';
import { isRouteExpenseSupplierPayable, routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseRowCalled } from '@/records/expenses/expenseNames';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { SHALL_BE_PAID } from './orderTests';

const imports = lazyCode(async () => await import('@/assistant/imports/from-files/receiptImport'));

/** "Ile baki", "deni la", "what is left on" */
const OF_REST = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ili(?:yo)?|zili(?:zo)?|kili(?:cho)?)?baki\p{L}*|(?:ma)?deni|wanalotudai|wanachodai|tunachodaiwa|\p{L}{0,4}(?:lip(?:we|a|e)|maliz\p{L}+) yote|rest|remainder|in full|
      (?:what(?:['’]s| is)|what we still) (?:left|owed|owe)|still owed?|outstanding
    )(?!\p{L})
  `,
  'iu',
);

/** An account that nobody has recognised is asked about. */
const TAKEN_FROM = /(?<!\p{L})(?:kutoka|toka|from|kwa)\s+(?!salio)([^,;.?]+)\W*$/iu;
/** What trucks cost by the month has its own orders. */
const OF_MONTH = {
  test: (words: string) => namesCostOfTruck(words) || /(?<!\p{L})(?:mwezi|monthly|month)(?!\p{L})/iu.test(words),
};

const OF_PART = /(?<!\p{L})(?:nusu|robo|sehemu|half|quarter|part)(?!\p{L})/iu;

type Facts = ReturnType<typeof factsIn>['facts'];

/** All records that may be meant where a text names one of a sort. */
const namedOf = (facts: Facts, sort: 'account' | 'supplier') =>
  facts.flatMap((fact) => (fact.is === 'party' && fact.named[sort] ? [fact.named[sort].records] : []));

/** A cost of a truck's trip, with what the company still owes of it to its supplier */
export function costInBooks(row: JsonRecord) {
  return { ...readExpense(row), typeName: readExpenseRowCalled(row), unpaid: routeExpenseUnpaidBalanceTzs(row) };
}
type OwedCost = ReturnType<typeof costInBooks>;

/** What an order says of the debt that it pays. */
interface DebtOrder {
  readonly words: string;
  readonly facts: Facts;
  readonly truck: string;
}

/** "Tumelipa Rusumo 660,000 ya T 160 DXJ" says that it was paid, and is as good as an order where the books have just that as owed. */
async function readDebtOrder(turn: Turn): Promise<DebtOrder | null> {
  // What an order notes down orders nothing: "unda invoice maelezo: lipa kwanza".
  const { rest: words } = readOpening(readNote(turn.words).rest);
  const isOther = hasQuestionWord(words) || asksForRecords({ words, text: words }) || OF_MONTH.test(words);
  if (isOther || platesIn(words).length !== 1 || invoiceRefsIn(words).length > 0 || !turn.options.token) return null;
  if (moneyRefusal(turn, ['expenses'], { signIn: '', refusal: '' }) !== null) return null;
  const isOrder = SHALL_BE_PAID.test(words) || namesOldDebt(words);
  if (!isOrder && !paymentPlacesIn(words).some(({ is }) => is === 'paid')) return null;
  const told = factsIn(words, await readRecordNames(turn), []);
  const { facts } = told;
  const [truck] = facts.flatMap((fact) => (fact.is === 'truck' ? fact.plate : []));
  // "Lipa nusu ya …", "… ila sio ya Mpaka": nobody pays more than was said.
  const isLimited = OF_PART.test(words) || facts.some(({ isDenied }) => isDenied) || restMatters(told, false);
  const namesDebt = facts.some(({ is }) => is === 'figure') || (isOrder && (namesKind(facts) || OF_REST.test(words)));
  return truck && !isLimited && namesDebt ? { words, facts, truck } : null;
}

const namesKind = (facts: Facts) => facts.some(({ is }) => is === 'cost');

/** The costs of its truck that the books have as owed, and that fit all that an order says. */
async function debtsMeant(
  { words, facts, truck }: DebtOrder,
  { session, options }: Turn,
): Promise<readonly OwedCost[]> {
  const [kind] = facts.flatMap((fact) => (fact.is === 'cost' ? fact.kind : []));
  const sums = facts.flatMap((fact) => (fact.is === 'figure' ? fact.value : []));
  const sellers = namedOf(facts, 'supplier');
  const from = addCalendarDays(businessDay(), -LONGEST_OWED_DAYS);
  const rows = await readCostRows(options.token ?? '', { from });
  const owed = rows
    .filter(isRouteExpenseSupplierPayable)
    .map(costInBooks)
    .filter(
      (cost) =>
        truckPlatesMatch(cost.truck, truck) &&
        (!kind || costKindIn(cost.typeName) === kind) &&
        sellers.every((records) => records.some(({ row }) => row.id === cost.supplierId)) &&
        sums.every((sum) => sum === cost.unpaid),
    );
  // "Ile baki", below a supplier's list, is theirs.
  const spokenOf = session.spokenOf.find(({ sort }) => sort === 'supplier')?.name ?? '';
  const theirs = owed.filter(({ supplierName }) => spokenOf !== '' && supplierName === spokenOf);
  // "Ya tarehe 21" is that of the cost, where one has it.
  const day = readReplyDate(words);
  const ofDay = owed.filter((each) => each.day === day);
  return [ofDay, theirs, owed].find(({ length }) => length > 0) ?? [];
}

const textOf = ({ typeName, truck, day, supplierName, unpaid }: OwedCost) =>
  `${typeName} ya ${truck}, ${day}, ${supplierName}: ${formatMoneyWhole(unpaid)}`;

/**
 * "Lipa ile baki ya T 575 DRU kutoka operations", "lipa Mpaka ile 405,000 ya T 221 DVF": what the company still owes a supplier for a
 * truck's trip. It is summed up like the paper of such a payment. Null where nothing of that kind is owed.
 */
export async function payTripDebt(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session } = turn;
  const order = await readDebtOrder(turn);
  const meant = order ? await debtsMeant(order, turn) : [];
  const [cost, other] = meant;
  if (!order || !cost) return null;
  const { words, facts, truck } = order;
  const account = onlyRecord(namedOf(facts, 'account'));
  const isFromFunds = !account && (facts.some(({ is }) => is === 'funds') || saysFunds(words));
  if (other) {
    const from = isFromFunds ? ' kutoka salio letu' : account ? ` kutoka ${account.label}` : '';
    const orderFor = ({ unpaid, typeName, supplierName }: OwedCost) =>
      `lipa deni la ${unpaid} ${typeName} ya ${truck} ${supplierName}${from}`;
    // "Ilikuwa shilingi ngapi?" is still about what the order has named.
    const { conversationMemory: memory } = session;
    const lastAsked = stillSpokenOf(await readMessage(turn), memory.lastAsked);
    return {
      message: ['Sijalipa kitu. Ni deni lipi?', ...meant.map((each) => `• ${textOf(each)}`)].join('\n'),
      session: { ...session, conversationMemory: { ...memory, lastAsked } },
      suggestions: meant.slice(0, 3).map(orderFor),
    };
  }
  const day = readReplyDate(words);
  const { importSpokenCost } = await imports.load();
  const paid = {
    ...{ rowIndex: 0, expenseDate: (day !== cost.day && day) || businessDay(), routeHint: '', truckHint: truck },
    ...{ description: cost.typeName, expenseTypeName: cost.typeName, supplierName: cost.supplierName },
    ...{ qty: 1, unitPrice: cost.unpaid, total: cost.unpaid, isPaid: true as const },
    paidFor: { days: [cost.day], isSent: true },
    ...(isFromFunds
      ? { isFromDeposit: true as const }
      : { paidFrom: account?.label ?? TAKEN_FROM.exec(words)?.[1] ?? '' }),
  };
  const reviewed = await importSpokenCost(paid, { ...turn, session: onlyOpenWork(session) });
  return { ...reviewed, session: withWorkBehind(reviewed.session, session) };
}
