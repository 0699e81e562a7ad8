import { draftIn as fuelIn } from '@/assistant/imports/customer-expense/expenseDraft';
import { spokenLines as linesOfFuel } from '@/assistant/imports/customer-expense/laterFills';
import { importIn } from '@/assistant/imports/importState';
import { spokenLines as linesOfCosts } from '@/assistant/imports/line-orders/lineCommand';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { saysNothing, tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import { type BankReconLine, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { spoken } from '@/assistant/reconciliation/which-line/lineWords';
import { spokenLines as linesOfStatement } from '@/assistant/statements/listed-lines/listedLines';
import { paymentsLacking } from '@/assistant/statements/payments/paidByCustomer';
import { openStatement } from '@/assistant/statements/statementDraft';
import type { AssistantSession } from '@/assistant/turn/session';
import { leavesOutNone } from '@/assistant/uploads/line-orders/namesNoLine';
import { withNumbersSaid } from '@/assistant/uploads/which-line/numbersSaid';
import { withPlaceAmongNamed } from '@/assistant/uploads/which-line/placeAmongNamed';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { lineToldAgain } from '@/assistant/uploads/which-line/toldAgain';
import { withTrucksLeftOut } from '@/assistant/uploads/which-line/trucksByPart';
import { fieldText } from '@/core/json/jsonRecord';

/** What a driver got is known by his truck, too. */
function withDriversTruck(line: BankReconLine): SpokenLine {
  const own = spoken(line);
  return { ...own, truck: own.truck || (line.driven ?? '') };
}

/** The lines of the files that lie open, as replies name them. */
export function linesOpen(session: AssistantSession): readonly SpokenLine[] {
  const [costs, fuel, statement] = [importIn(session), fuelIn(session), openStatement(session)];
  const { bankReconDraft: bank } = session;
  return [
    ...(costs ? linesOfCosts(costs) : []),
    ...(fuel ? linesOfFuel(fuel) : []),
    ...(statement ? linesOfStatement(statement) : []),
    ...(isReconDraft(bank)
      ? bank.findings.flatMap(({ bankLine }) => (bankLine ? withDriversTruck(bankLine) : []))
      : []),
  ];
}

/** Has any of the open lines a word, a truck, a day or an amount that was said? */
export const namesOpenLine = (said: string, session: AssistantSession) =>
  linesNamedIn(said, linesOpen(session)).length > 0;

/** What the open lines come to, in each currency that they have. */
export function amountsOpen(session: AssistantSession): readonly number[] {
  const statement = openStatement(session);
  return [
    ...linesOpen(session).flatMap(({ amount, dollars }) => [amount, dollars ?? amount].map(Math.abs)),
    // Of an invoice, only half may have been paid.
    ...(statement ? paymentsLacking(statement).map(({ amount }) => amount) : []),
  ];
}

/** "Tumelipa 400,000 ya Iringa garage", where that is what their lines come to */
export function comesToOpenLines(said: string, session: AssistantSession): boolean {
  const lines = linesOpen(session);
  const amounts = readNamedAmounts(said).map(({ value }) => value);
  const sumOf = (named: readonly number[]) =>
    lines.reduce((sum, { line, amount }) => (named.includes(line) ? sum + Math.abs(amount) : sum), 0);
  return linesNamedIn(said, lines).some(({ lines: named }) => named.length > 1 && amounts.includes(sumOf(named)));
}

/** By its place, truck, day or amount, and not by words alone */
export const pointsAtOpenLine = (said: string, session: AssistantSession) =>
  linesNamedIn(said, linesOpen(session)).some(({ isPointed }) => isPointed);

/** Whose file lies open, and which account's. */
function ownersOf({ expenseImport, customerInvoiceStatementDraft: statement, bankReconDraft: bank }: AssistantSession) {
  return [expenseImport?.supplierLabel, statement?.customerLabel, bank?.accountLabel].map(fieldText).join(' ');
}

const TRUCKS = /^(?:magari|malori|trucks|vehicles)$/;

/**
 * Does a word tell no line from the others? "Salaries" of those that all say so, "operations" of that account's, "magari" of costs of
 * which none is the office's.
 */
export function isOfAllLines(session: AssistantSession): (word: string) => boolean {
  const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  const owner = wordsOf(ownersOf(session));
  const lines = linesOpen(session).map(({ words }) => wordsOf(words));
  const telling = lines.filter((words) => !words.includes('charges'));
  const title = wordsOf([session.expenseImport?.heads, session.expenseImport?.fileName].map(fieldText).join(' '));
  const isOfTitle = (word: string) => title.includes(word) && !lines.some((words) => words.includes(word));
  const costs = importIn(session);
  const areOfTrucks = costs !== null && !costs.rows.some(({ isOfOffice, isSkipped }) => isOfOffice && !isSkipped);
  return (said) => {
    // "Agnes's ones", where she stands over the table
    const word = said.replace(/'s$/, '');
    const isOfEach = telling.length > 1 && telling.every((words) => words.includes(word));
    const isOfTrucks = areOfTrucks && TRUCKS.test(word) && !lines.some((words) => words.includes(word));
    return word.length > 2 && (owner.includes(word) || isOfTitle(word) || isOfEach || isOfTrucks);
  };
}

/** Has what is said a word that neither one line nor the whole file has? "Visitor from Lubumbashi", beside a customer in Lubumbashi */
export function saysOtherThanLines(said: string, session: AssistantSession): boolean {
  const isOfAll = isOfAllLines(session);
  const tellsMore = (text: string) =>
    (text.match(/[\p{L}\d']{3,}/gu) ?? []).some(
      (word) => !saysNothing(word) && !tellsDeed(word) && !isOfAll(word.toLowerCase()),
    );
  return (
    tellsMore(said) &&
    linesNamedIn(said, linesOpen(session)).every(({ rest, isPointed }) => !isPointed && tellsMore(rest))
  );
}

/** "Ile payment ya 3,000,000 iache", where the list has no such line: a supplier's statement has payments, too, which are no costs. */
export function leavesOutNoOpenLine(said: string, session: AssistantSession): boolean {
  const lines = linesOpen(session);
  return lines.length > 0 && leavesOutNone(said, lines);
}

/** The open line of which a message says only what stands in it, by its own name. */
export function openLineToldAgain(said: string, session: AssistantSession): string | null {
  const line = lineToldAgain(said, linesOpen(session));
  return line ? [line.number, line.truck, line.day].filter(Boolean).join(' · ') : null;
}

/** "S/N 5", "no 5" as "mstari 5", where a line that is open has this number, and so the first of those that a sentence names. */
export function withOpenLinesNumbered(said: string, session: AssistantSession): string {
  const { bankReconDraft: bank } = session;
  const lines = linesOpen(session);
  // Of a bank's statement, also those that the books have.
  const listed = isReconDraft(bank) ? bank.uploadedLines.map(spoken) : lines;
  return withNumbersSaid(
    withTrucksLeftOut(withPlaceAmongNamed(said, listed), listed),
    lines.map(({ line }) => line),
  );
}
