/*
 * Turns a message into changes of the costs that wait behind the one on screen, or into a
 * correction of the cost on screen. Both go through orderInList, which finds the line that is
 * meant and the order for it. The draft itself is never changed: callers get a new list with a
 * reply text, or null where the message fits nothing.
 */
import type { ExpenseDocumentHints } from '@/records/documents/fuelFormHints';
import { isQuestionMessage } from '../../language/questionChecks';
import { replaceOrdinalsByLineNumbers } from '../../uploads/lineOrdinals';
import { findCommandForOneLine, type SpokenLine } from '../../uploads/spokenLine';
import { readLineNumber } from '../importCommands';
import { readCorrectionCommand } from '../lineCorrections';
import type { CustomerExpenseDraft } from './expenseDraft';

interface Changed {
  readonly next: readonly ExpenseDocumentHints[];
  readonly message: string;
}

function withLitres(fill: ExpenseDocumentHints, quantity: number): ExpenseDocumentHints {
  const { unit_price: price, total_amount: total } = fill;
  // With a unit price the total follows from the litres, rounded to cents: 280 litres at 3,100
  // give 868,000. Without one the total stays as it was.
  return { ...fill, quantity, total_amount: price ? Math.round(price * quantity * 100) / 100 : total };
}

interface Order {
  readonly order: string;
  /** Position in `next`, from 0. Negative for the cost on screen. */
  readonly place: number;
}

/** The cost that a message names, and the change that it asks for. */
function orderInList(
  words: string,
  draft: CustomerExpenseDraft,
  orderOf = (rest: string) => readCorrectionCommand(rest),
): Order | null {
  const { next = [], place: own = 1, truckPlate = '', expenseDate, totalAmount = 0 } = draft;
  if (isQuestionMessage(words)) return null;
  const lines: readonly SpokenLine[] = [
    {
      line: own,
      words: `${draft.description ?? ''} ${draft.expenseTypeLabel}`,
      amount: totalAmount,
      truck: truckPlate,
      day: expenseDate,
    },
    ...next.map((fill, at) => {
      const { truck_plate: truck = '', expense_date: day = '', total_amount: amount = 0 } = fill;
      return {
        line: own + at + 1,
        words: `${fill.description ?? ''} ${fill.expense_type_hint ?? ''}`,
        amount,
        truck,
        day,
      };
    }),
  ];
  const numbered = readLineNumber(replaceOrdinalsByLineNumbers(words));
  const ofLine = numbered && orderOf(numbered.rest);
  // A line number with a readable order beside it is used directly; otherwise the line is looked
  // for by what the costs contain. Both ways end in "mstari N order", so one pattern can take them
  // apart.
  const command = ofLine ? `mstari ${numbered.line} ${ofLine}` : findCommandForOneLine(words, lines, orderOf);
  const [, line, order] = /^mstari (\d+) (.+)$/.exec(command ?? '') ?? [];
  // Line numbers count the whole list from 1. With own = 3, "mstari 3" gives -1, the cost on
  // screen, and "mstari 4" gives 0, the first of next.
  return order ? { order, place: Number(line) - own - 1 } : null;
}

/** "Pesa ya dereva 70,000 sio 80,000" (driver's money 70,000, not 80,000) corrects the cost on screen. */
export function readCurrentCostCorrection(words: string, draft: CustomerExpenseDraft): string | null {
  const said = orderInList(words, draft);
  return said && said.place < 0 ? said.order : null;
}

/** "Ya T 742 DZG iache" (leave out T 742 DZG) changes a cost later in the list. Null for other messages. */
function changeFill(words: string, draft: CustomerExpenseDraft): Changed | null {
  const { next = [] } = draft;
  // Without an order place stays -1, and next[-1] is undefined, so no match and a match of the
  // cost on screen both end in null.
  const { order = '', place = -1 } = (next.length > 0 && orderInList(words, draft)) || {};
  const fill = next[place];
  if (!fill) return null;
  const name = [fill.truck_plate, fill.expense_date].filter(Boolean).join(' · ');
  if (order === 'ruka') return { next: next.toSpliced(place, 1), message: `✓ ${name} imetolewa kwenye orodha.` };
  const total = Number(/^jumla ([\d,.]+)$/.exec(order)?.[1]?.replaceAll(',', ''));
  if (total) {
    const { quantity = 1 } = fill;
    // The total that was said is kept and the unit price follows from it: 1,000,000 for 300 litres
    // gives 3,333.33. Without a quantity the price equals the total.
    const changed = { ...fill, total_amount: total, unit_price: Math.round((total / quantity) * 100) / 100 };
    return {
      next: next.with(place, changed),
      message: `✓ ${fill.description ?? name}: ${total.toLocaleString('en-US')}.`,
    };
  }
  const litres = Number(/^(?:lita|idadi) ([\d.]+)$/.exec(order)?.[1]);
  if (!litres) return null;
  return { next: next.with(place, withLitres(fill, litres)), message: `✓ ${name}: lita ${litres}.` };
}

const CLAUSES = /[,;.]\s+|\s+(?:na|and|halafu|kisha|then)\s+/i;
const ONLY = /\b(?:tu|pekee|only|just)\b/gi;
const PUTS = /\b(?:weka|ingiza|post|rekodi|book|put|ile|ya|the|one)\b|[^\p{L}\d]+/giu;

/** "Weka ya 810 tu" (book only 810) leaves out the rest of the list. */
function isOnlyShown(words: string, draft: CustomerExpenseDraft): boolean {
  // On a global pattern search starts from the front each time, while test would remember its
  // position between calls.
  if (words.search(ONLY) < 0) return false;
  // The order counts only if nothing but filler words is left beside what names the line. The "tu"
  // returned here is just a mark for that.
  const said = orderInList(words.replace(ONLY, ' '), draft, (rest) => (rest.replace(PUTS, '') === '' ? 'tu' : null));
  return said !== null && said.place < 0;
}

/** Applies several changes, and ignores the reasons beside them. */
export function changeListedCosts(words: string, draft: CustomerExpenseDraft): Changed | null {
  const whole = changeFill(words, draft);
  if (whole) return whole;
  let { next = [] } = draft;
  const told: string[] = [];
  for (const clause of words.split(CLAUSES)) {
    // Each clause works on the list as the clauses before it left it, so several changes add up.
    const isLast = next.length > 0 && isOnlyShown(clause, { ...draft, next });
    const changed = isLast
      ? { next: [], message: '✓ Zinazofuata zimetolewa kwenye orodha.' }
      : changeFill(clause, { ...draft, next });
    if (!changed) continue;
    next = changed.next;
    told.push(changed.message);
  }
  return told.length > 0 ? { next, message: told.join('\n') } : null;
}
