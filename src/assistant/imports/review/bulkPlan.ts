/*
 * Sorts the lines of an import into five groups, by what becomes of them when their user says yes,
 * and turns such groups back into rows, counts and shortened lists. A line is passed on as its
 * zero-based position in rows, so a plan holds just for the rows it was built from and has to be
 * built again when they change.
 */
import { isStoreOrder } from '@/assistant/imports/cost-kinds/storeGoods';
import { leavesTill } from '@/assistant/imports/cost-kinds/tillCharges';
import { lacksPayer } from '@/assistant/imports/payers/paymentKnown';
import { isOfUnknownTruck } from '@/assistant/imports/trucks/othersTrucks';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { STATUS_LABELS } from '../importTexts';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from '../importTypes';

export type Positions = readonly number[];

/** The lines by what becomes of them. */
export interface BulkReviewPlan {
  readonly alreadyPosted: Positions;
  readonly ready: Positions;
  /** Equal to a line above them: they aren't sent, and not booked. */
  readonly repeated: Positions;
  /** Their user doesn't want them booked. */
  readonly skipped: Positions;
  readonly issues: Positions;
}

/**
 * The first match wins: a skipped line that also equals another counts as skipped. Each row gets
 * exactly one place, so the groups never overlap and together cover all rows.
 */
function placeOf(row: ExpenseImportRow): keyof BulkReviewPlan {
  if (isRowAlreadyPosted(row)) return 'alreadyPosted';
  if (row.isSkipped) return 'skipped';
  if (row.sameAs !== undefined) return 'repeated';
  // What was said of it and not understood holds a line back, even if its trip, type and payer are
  // known.
  if (row.unheard !== undefined) return 'issues';
  // One of these is enough to know where the cost belongs. The ?? passes on just null and
  // undefined, so a paysOwed of false would end the chain there.
  const hasPlace =
    row.paysOwed ?? row.monthly ?? ((row.routeId && row.expenseTypeId) || leavesTill(row) || isStoreOrder(row));
  return row.status === 'not_posted' && hasPlace && !lacksPayer(row) ? 'ready' : 'issues';
}

export function buildBulkReviewPlan({ rows }: Pick<ExpenseImportSession, 'rows'>): BulkReviewPlan {
  const places = rows.map(placeOf);
  // Keeps the order of the rows: places of ready, issues, ready give [0, 2] for ready.
  const at = (place: keyof BulkReviewPlan) => places.flatMap((each, position) => (each === place ? position : []));
  return {
    alreadyPosted: at('alreadyPosted'),
    ready: at('ready'),
    repeated: at('repeated'),
    skipped: at('skipped'),
    issues: at('issues'),
  };
}

/**
 * A position without a row is dropped, so the result can be shorter than positions.
 */
export function rowsAt({ rows }: ExpenseImportSession, positions: Positions): readonly ExpenseImportRow[] {
  return positions.flatMap((position) => rows[position] ?? []);
}

export function countIssuesByStatus(open: ExpenseImportSession, positions: Positions): string {
  const counts = new Map<string, number>();
  for (const row of rowsAt(open, positions)) counts.set(issueOf(row), (counts.get(issueOf(row)) ?? 0) + 1);
  return [...counts].map(([issue, count]) => `${count} ${issue}`).join(', ');
}

/** Its truck is known, and not on which of its trips it was. */
export const lacksTrip = (row: ExpenseImportRow) =>
  row.status === 'pick_route' ||
  (row.status === 'missing_route' && plateOfLine(row.file) !== '' && !isOfUnknownTruck(row));

/** Its figures agree: something else is asked about it. */
export const isAsked = ({ file }: ExpenseImportRow) => file.currency !== undefined || file.doubt !== undefined;

function issueOf(row: ExpenseImportRow): string {
  if (row.unheard !== undefined || lacksPayer(row)) return 'inahitaji jibu lako';
  if (row.status === 'missing_route' && isOfUnknownTruck(row)) return 'lori halijulikani';
  return row.status === 'file_math_error' && isAsked(row) ? 'inahitaji jibu lako' : STATUS_LABELS[row.status];
}

/** The first lines, and how many more there are. */
export function firstLines(lines: readonly string[], most: number): readonly string[] {
  // Of 18 lines with most at 15, the first 15 stay and a sixteenth entry tells of the other 3.
  const more = lines.length > most ? [`  … na ${lines.length - most} zingine`] : [];
  return [...lines.slice(0, most), ...more];
}
