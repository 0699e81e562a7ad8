import { withFundsNamed } from '@/assistant/reading/costs/supplierFunds';
import { fieldText } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';
import { hasQuestionWord } from '../../language/questionTests';
import type { NamedRecord } from '../../money/order-frame/recordNames';
import type { Fact } from '../../uploads/told/fact';
import { factsIn } from '../../uploads/told/factsIn';
import { restMatters } from '../../uploads/told/restMatters';
import type { ExpenseImportSession } from '../importTypes';
import { type Lines, mayName, thoseThatSay } from './line';
import { linesOf } from './linesTold';
import { isOfLine, kindOfLine, onlyRecord, roleOf } from './partsOfLine';

/** Whose costs a whole list has, and what else is said with that. */
interface SellerTold {
  readonly seller: string;
  readonly rest: string;
}

const CLAUSES = /(?<=[,;.!?])\s+/;
/** "Agent wetu Mpaka Clearing": beside a name, it says who they are, and no kind of cost. */
const WHO_THEY_ARE = /^(?:agents?|wakala|mawakala|garage|gereji|fundi|station|sheli|kituo|duka|shop)$/i;
const TELLS_PAYMENT: readonly Fact['is'][] = ['paid', 'owed', 'funds'];

const isAccount = (fact: Fact, lines: Lines) =>
  fact.is === 'party' && lines.some(({ row }) => roleOf(fact, row) === 'account');

/** Nobody else sells fuel, or pays drivers. */
const OF_OWN_TRADE: readonly unknown[] = ['fuel', 'allowance'];
const maySellAll = ({ row }: NamedRecord, lines: Lines) =>
  lines.every((line) => {
    const kind = kindOfLine(line.row);
    return !OF_OWN_TRADE.includes(kind) || kind === costKindIn(fieldText(row.supplier_type));
  });

/** The seller of whom a clause speaks that names no line; `tells` says that there is more in it than the name. */
function sellerIn(clause: string, records: readonly NamedRecord[], lines: Lines) {
  if (clause.includes('?') || hasQuestionWord(clause)) return null;
  const numbers = lines.map(({ line }) => line);
  const told = factsIn(clause, records, numbers);
  const isSeller = (fact: Fact) =>
    fact.is === 'party' &&
    (fact.named.supplier?.doubt ?? 1) < 1 &&
    lines.some(({ row }) => roleOf(fact, row) === 'supplier');
  const sellers = told.facts.filter(isSeller);
  const seller = onlyRecord(
    sellers.flatMap((fact) => (fact.is === 'party' && !fact.isDenied ? [fact.named.supplier?.records ?? []] : [])),
  );
  const others = told.facts.filter(
    (fact) => !sellers.includes(fact) && !(fact.is === 'cost' && WHO_THEY_ARE.test(fact.said)),
  );
  const isOfAll = (fact: Fact) =>
    TELLS_PAYMENT.includes(fact.is) ||
    isAccount(fact, lines) ||
    (fact.is !== 'figure' && mayName(fact, lines) && lines.every(({ row, line }) => isOfLine(fact, row, line)));
  const besides = sellers.reduce(
    (left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to),
    clause,
  );
  const isFunds = seller !== null && withFundsNamed(clause, seller.label, '') !== clause;
  const isOfList = isFunds || (others.every(isOfAll) && thoseThatSay(besides, lines).length === 0);
  if (!seller || !isOfList || !maySellAll(seller, lines) || restMatters(told, true)) return null;
  return { seller, tells: isFunds || others.some(({ is }) => is !== 'cost') };
}

/**
 * "Mpaka Clearing wametuma bili yao, toa kwenye balance yetu", of a list that names nobody: whoever is named in a clause that speaks
 * of no single line has sold all of it, whatever else is said.
 */
export function sellerTold(
  words: string,
  records: readonly NamedRecord[],
  open: ExpenseImportSession,
): SellerTold | null {
  const lines = linesOf([], open);
  if (lines.length < 2 || lines.some(({ row }) => row.supplierId)) return null;
  const clauses = words.split(CLAUSES).map((clause) => ({ clause, named: sellerIn(clause, records, lines) }));
  const [seller, another] = new Set(clauses.flatMap(({ named }) => named?.seller ?? []));
  if (!seller || another) return null;
  const rest = clauses.flatMap(({ clause, named }) => (named && !named.tells ? [] : clause)).join(' ');
  return { seller: seller.label, rest };
}
