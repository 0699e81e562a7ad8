import { costPlacesIn } from '../../uploads/told/costPlaces';
import { type ExpenseImportSession, isRowAlreadyPosted, lineAt } from '../importTypes';
import { CALLED } from './partsOfLine';

/** What may stand beside the kind: "hizi ni mizani", "zote za mizani", "all of these are tolls" */
const ONLY_THESE =
  /^(?:\s|(?<!\p{L})(?:hizi|hizo|haya|zote|yote|wote|ni|zilikuwa|za|ya|gharama|malipo|tu|these|those|they|all|of|are|were|is|for|just|only|costs?|expenses?)(?!\p{L}))*$/iu;
const CLAUSES = /[,;.]\s+/;

interface KindTold {
  readonly orders: readonly string[];
  /** What else is said. */
  readonly rest: string;
}

/** "Mizani, petty cash dar", of a list that says of none of its lines what it was for: that is the kind of all. */
export function kindOfAll(words: string, { rows }: ExpenseImportSession): KindTold | null {
  const open = rows.filter((row) => !row.isSkipped && !isRowAlreadyPosted(row));
  if (open.length < 2 || open.some(({ status }) => status !== 'missing_type')) return null;
  const clauses = words.split(CLAUSES);
  for (const [at, clause] of clauses.entries()) {
    const [cost, another] = costPlacesIn(clause);
    const besides = cost ? `${clause.slice(0, cost.from)} ${clause.slice(cost.to)}` : clause;
    if (!cost?.kind || another || !ONLY_THESE.test(besides)) continue;
    const lines = rows.flatMap((row, place) => (open.includes(row) ? lineAt(rows, place) : []));
    return {
      orders: lines.map((line) => `mstari ${line} aina ${CALLED[cost.kind]}`),
      rest: clauses.toSpliced(at, 1).join(', '),
    };
  }
  return null;
}
