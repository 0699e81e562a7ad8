import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { costKindIn } from '@/records/expenses/costKind';
import { readExpense } from '@/records/expenses/expense';
import { isRouteExpenseSupplierPayable, routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { LONGEST_OWED_DAYS } from '@/records/expenses/owedCost';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { readCostRows } from '../answers/reading/companyLists';
import { onlyRecord } from '../imports/told/partsOfLine';
import { hasQuestionWord } from '../language/questionTests';
import { namesOldDebt } from '../reading/oldDebt';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { readReplyDate } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { namesCostOfTruck } from '../reading/standingCosts';
import { saysFunds } from '../reading/supplierFunds';
import { onlyOpenWork, withWorkBehind } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { factsIn } from '../uploads/told/factsIn';
import { restMatters } from '../uploads/told/restMatters';
import { moneyRefusal } from './moneyRights';
import { readRecordNames } from './order-frame/recordNames';
import { SHALL_BE_PAID } from './orderTests';

const imports = lazyCode(async () => await import('../imports/receiptImport'));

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

/** The only record of a sort that a text names. */
const named = (facts: Facts, sort: 'account' | 'supplier') =>
  onlyRecord(facts.flatMap((fact) => (fact.is === 'party' && fact.named[sort] ? [fact.named[sort].records] : [])));

/**
 * "Lipa ile baki ya T 575 DRU kutoka operations": what the company still owes a supplier for a truck's trip. It is summed up like the
 * paper of such a payment. Null where nothing of that kind is owed.
 */
export async function payTripDebt(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  // What an order notes down orders nothing: "unda invoice maelezo: lipa kwanza".
  const words = readNote(turn.words).rest;
  // "Tumelipa deni la Rusumo la T 315 DXS" tells what was done, and the books don't have it yet.
  const isOrder =
    (SHALL_BE_PAID.test(words) || namesOldDebt(words)) && !hasQuestionWord(words) && !OF_MONTH.test(words);
  if (
    !isOrder ||
    platesIn(words).length !== 1 ||
    invoiceRefsIn(words).length > 0 ||
    !options.token ||
    moneyRefusal(turn, ['expenses'], { signIn: '', refusal: '' }) !== null
  )
    return null;
  const told = factsIn(words, await readRecordNames(turn), []);
  const { facts } = told;
  // "Lipa nusu ya …", "… ila sio ya Mpaka": nobody pays more than was said.
  if (OF_PART.test(words) || facts.some(({ isDenied }) => isDenied) || restMatters(told, false)) return null;
  const [truck] = facts.flatMap((fact) => (fact.is === 'truck' ? fact.plate : []));
  const kind = facts.flatMap((fact) => (fact.is === 'cost' ? fact.kind : []))[0];
  if (!truck || !(kind || OF_REST.test(words))) return null;
  const sums = facts.flatMap((fact) => (fact.is === 'figure' ? fact.value : []));
  const seller = named(facts, 'supplier');
  const rows = await readCostRows(options.token, { from: addCalendarDays(businessDay(), -LONGEST_OWED_DAYS) });
  const owed = rows.filter(isRouteExpenseSupplierPayable).flatMap((row) => {
    const cost = { ...readExpense(row), unpaid: routeExpenseUnpaidBalanceTzs(row) };
    const isOfKind = !kind || costKindIn(cost.typeName) === kind;
    const isOfSeller = !seller || cost.supplierId === seller.row.id;
    const isMeant = isOfKind && isOfSeller && sums.every((sum) => sum === cost.unpaid);
    return isMeant && truckPlatesMatch(cost.truck, truck) ? cost : [];
  });
  // "Ile baki", below a supplier's list, is theirs.
  const spokenOf = session.spokenOf.find(({ sort }) => sort === 'supplier')?.name ?? '';
  const theirs = owed.filter(({ supplierName }) => spokenOf !== '' && supplierName === spokenOf);
  // "Ya tarehe 21" is that of the cost, where one has it.
  const day = readReplyDate(words);
  const ofDay = owed.filter((each) => each.day === day);
  const meant = [ofDay, theirs, owed].find(({ length }) => length > 0) ?? [];
  const [cost, other] = meant;
  if (!cost) return null;
  const textOf = ({ typeName, day, supplierName, unpaid }: typeof cost) =>
    `${typeName} ya ${truck}, ${day}, ${supplierName}: ${formatMoneyWhole(unpaid)}`;
  if (other)
    return {
      message: ['Sijalipa kitu. Ni deni lipi?', ...meant.map((each) => `• ${textOf(each)}`)].join('\n'),
      session,
      suggestions: meant
        .slice(0, 3)
        .map(({ typeName, supplierName, unpaid }) => `lipa deni la ${unpaid} ${typeName} ya ${truck} ${supplierName}`),
    };
  const account = named(facts, 'account');
  const isFromFunds = !account && (facts.some(({ is }) => is === 'funds') || saysFunds(words));
  const { importSpokenCost } = await imports.load();
  const paid = {
    ...{ rowIndex: 0, expenseDate: (ofDay.length === 0 && day) || businessDay(), routeHint: '', truckHint: truck },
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
