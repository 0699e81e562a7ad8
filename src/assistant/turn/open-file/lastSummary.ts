import { importIn } from '@/assistant/imports/importState';
import { lineAt } from '@/assistant/imports/importTypes';
import { isPutIn } from '@/assistant/imports/importWords';
import { withOthersLater } from '@/assistant/imports/payers/payersFirst';
import { buildBulkReviewPlan, rowsAt } from '@/assistant/imports/review/bulkPlan';
import { shownOf } from '@/assistant/imports/unheard/agreesToShown';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLineFix,
  findingKey,
  isReconDraft,
} from '@/assistant/reconciliation/reconciliationTypes';
import { ordersPayments } from '@/assistant/statements/saidOfStatement';
import { numbersThatAre, openStatement } from '@/assistant/statements/statementDraft';
import { isWork, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { POST_ALL, saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { goAheadIn } from '@/assistant/uploads/line-orders/goAhead';
import { figurePlacesIn } from '@/assistant/uploads/told/figurePlaces';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { textDigest } from '@/core/text/textDigest';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { isOfAllLines, linesOpen, namesOpenLine, pointsAtOpenLine } from './linesOpen';

const digestOf = (line: unknown) => textDigest(JSON.stringify(line));

interface Planned {
  /** From 1, as its user names it. */
  readonly line?: number;
  /** What the summary says of it */
  readonly shown: unknown;
}

const NUMBERED = /^\s*(\d+)\. /;
/** What trucks have cost is told line by line, below sums that follow from these. */
const truckCostsIn = (texts: readonly string[] = []): readonly Planned[] =>
  texts.flatMap((shown) => {
    const [, line] = NUMBERED.exec(shown) ?? [];
    return line ? { line: Number(line), shown } : [];
  });

/** What a yes would book of the file that lies open, line by line; none where none of its summaries waits for one. */
function linesPlanned(session: AssistantSession): readonly Planned[] {
  const waiting = waitingIn(session);
  const { bankReconDraft: bank } = session;
  if (waiting === null && isReconDraft(bank) && bank.proposal) {
    const { lines, ...beside } = bank.proposal;
    const ofTrucks = truckCostsIn(beside.truckCosts);
    const isOfTruck = (number?: number) => ofTrucks.some(({ line }) => line === number);
    const planned = bank.findings.filter(
      (finding) => lines.includes(findingKey(finding)) && !isOfTruck(finding.bankLine?.number),
    );
    return [
      { shown: [bank.accountId, beside.others] },
      ...ofTrucks,
      ...planned.map((each) => ({ line: each.bankLine?.number, shown: saidOfFinding(each, bank) })),
    ];
  }
  if (waiting === null || waiting === 'pendingAction' || !isWork(waiting)) return [];
  const costs = waiting === 'expenseImport' ? importIn(session) : null;
  if (costs)
    return costs.awaitingBulkConfirm
      ? buildBulkReviewPlan(costs).ready.flatMap((at) =>
          rowsAt(costs, [at]).map((row) => ({ line: lineAt(costs.rows, at), shown: shownOf(row) })),
        )
      : [];
  const list = waiting === 'customerInvoiceStatementDraft' ? openStatement(session) : null;
  // A yes to the rate that was proposed is another one.
  if (list?.askedRate !== undefined) return [];
  return [{ shown: list ? [list.asks, list.lines, numbersThatAre(list, 'not_posted')] : session[waiting] }];
}

export const plannedIn = (session: AssistantSession) => linesPlanned(session).map(({ shown }) => digestOf(shown));

/** What its user has said of a bank's line: he has read it in the reply to that, and what it moved, the bank knows. */
const toldOf = (key: string, { ref, said, day, amount }: BankReconLineFix) => [key, ref, said, day, amount];

function saidOfFinding(finding: BankReconFinding, { said }: BankReconDraft): unknown {
  const key = findingKey(finding);
  const fix = said[key];
  return fix?.ref ? toldOf(key, fix) : [finding, fix];
}

const toldIn = ({ bankReconDraft: bank }: AssistantSession) =>
  isReconDraft(bank) ? Object.entries(bank.said).map(([key, fix]) => digestOf(toldOf(key, fix))) : [];

/** The lines that were summed up last, also below what was asked or told since; a no ends it. */
export function summedUpAfter(words: string, before: AssistantSession, after: AssistantSession): readonly string[] {
  const planned = after.isSummaryPast ? [] : plannedIn(after);
  if (planned.length > 0) return planned;
  return readAnswer(words) === 'no' ? [] : before.summedUp;
}

const ALL_OF_THEM =
  /^\W*(?:(?:z|y|vy)ote|all(?: of them)?|everything|them all)(?:\s+(?:tu|basi|sasa|please|pls|now))*\W*$/i;

/** "Zote", right below the summary of a file's lines, orders to book them. */
export function withAllOrdered(words: string, session: AssistantSession): string {
  const costs = importIn(session);
  const isAsked =
    (costs?.heldEdit ?? costs?.heldWords) !== undefined || session.unheard !== null || session.isSummaryPast;
  return ALL_OF_THEM.test(words) && !isAsked && plannedIn(session).length > 0 ? POST_ALL : words;
}

/** Does a message order to book the lines, and does it say anything else? */
function orderIn(words: string, session: AssistantSession): 'plain' | 'with more' | null {
  const isOfAll = isOfAllLines(session);
  const costs = importIn(session);
  if (isPutIn(words) || saysPutIn(words, isOfAll) || (costs && withOthersLater(words, costs))) return 'plain';
  const ahead = goAheadIn(words, isOfAll, (clause) => namesOpenLine(clause, session));
  if (ahead) return ahead.rest ? 'with more' : 'plain';
  const list = openStatement(session);
  return list && ordersPayments(words, list) ? 'with more' : null;
}

/** "Parking ni ya T 103 DQC, post zote": has a message itself named a line, and all that is new of it? */
function isAsSaid({ line, shown }: Planned, words: string, before: AssistantSession): boolean {
  const isNamed = linesNamedIn(words, linesOpen(before)).some(({ lines: [only, more] }) => only === line && !more);
  if (line === undefined || !isNamed) return false;
  const plates = platesIn(words);
  const isSaid = (value: unknown) =>
    readNamedAmounts(words).some((amount) => amount.value === value) ||
    plates.some((plate) => truckPlatesMatch(plate, fieldText(value)));
  if (!isJsonRecord(shown)) return platesIn(fieldText(shown)).some(isSaid);
  const was = linesPlanned(before).find((each) => each.line === line)?.shown;
  const isCounted = isJsonRecord(was) && was.qty !== shown.qty;
  // The trip follows from the truck, and what so many cost from their number.
  const isCountSaid = isCounted && figurePlacesIn(words).some(({ value }) => value === shown.qty);
  const follows = ['trip', ...(isCountSaid ? ['qty', 'total'] : [])];
  return (
    isJsonRecord(was) &&
    Object.entries(shown).every(([field, value]) => was[field] === value || follows.includes(field) || isSaid(value))
  );
}

const CLAUSES = /[,;.]\s+/;

/**
 * "Post zilizobaki", whatever was said since the summary: where all that it would book has been shown, it is the yes to that.
 * One that leaves out lines itself is summed up first. A bare yes is for the reply right above it alone.
 */
export function ordersAsSummedUp(words: string, before: AssistantSession, heard: AssistantTurnResult): boolean {
  const isSummary = heard.suggestions?.some((chip) => readAnswer(chip) === 'yes') === true;
  if (!isSummary || before.summedUp.length === 0 || before.unheard !== null || heard.unheard !== undefined)
    return false;
  const order = orderIn(words, before);
  const planned = linesPlanned(heard.session);
  const shown = [...before.summedUp, ...toldIn(before)];
  const changed = planned.filter((each) => !shown.includes(digestOf(each.shown)));
  if (order === 'plain') return planned.length > 0 && changed.length === 0;
  // "Lita 200 ni za T 491 DFG, weka" may mean that line alone, and what is told of a line has to show in it.
  const isOfAll = words.split(CLAUSES).some((clause) => saysPutIn(clause, isOfAllLines(before)));
  const isDone = changed.length > 0 ? isOfAll : !pointsAtOpenLine(words, before);
  return (
    order !== null &&
    planned.length > 0 &&
    planned.length === before.summedUp.length &&
    isDone &&
    changed.every((each) => isAsSaid(each, words, before))
  );
}
