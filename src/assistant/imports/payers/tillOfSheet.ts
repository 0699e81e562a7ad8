import { isTown } from '@/assistant/answers/logistics/places';
import type { ExpenseImportRow, LinePayer, Payer } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { paymentOnPaper } from '@/records/documents/own-accounts/paidOnPaper';

interface Sheet {
  readonly payers: readonly Payer[];
  /** The name of the file, and what was said beside it. */
  readonly title: string;
}

const isOpen = ({ paidBy, supplierLabel, file }: ExpenseImportRow) => !paidBy && !supplierLabel && !file.paidFrom;

const payerOf = ({ words: _, balance: __, ...paidBy }: Payer): LinePayer => paidBy;

/** Of "MATUMIZI TUNDUMA", the till there; a way from town to town names none. */
function tillIn(places: string, tills: readonly Payer[]): readonly Payer[] {
  const towns = [...new Set<string>(wordsIn(places))].filter((word) => word.length > 2 && isTown(word));
  return tills.filter(({ label }) => {
    const own = new Set<string>(wordsIn(label));
    return towns.length > 0 && towns.every((town) => own.has(town));
  });
}

/** "Ofisi ya Tunduma, imelipwa cash", above the lines of each sheet: of its own till, whatever has paid the others. */
function withTillAbove(rows: readonly ExpenseImportRow[], payers: readonly Payer[]): readonly ExpenseImportRow[] {
  const tills = payers.filter(({ isCash, isInDollars }) => isCash && !isInDollars);
  const heads = [...new Set(rows.flatMap(({ file }) => file.letterhead ?? []))];
  const paidInCash = heads.filter((head) => paymentOnPaper(head.replace(/[.;|·]\s+/g, '\n')).paidFrom === 'cash');
  const tillOf = new Map(paidInCash.map((head) => [head, tillIn(head, tills)]));
  return rows.map((row) => {
    const [till, another] = tillOf.get(row.file.letterhead ?? '') ?? [];
    return till && !another && isOpen(row) ? { ...row, paidBy: payerOf(till) } : row;
  });
}

/**
 * A sheet that takes costs of nobody's off what lay in a till was paid from there: that balance tells which till it is, else the
 * town that is named. A list of several trucks that is called after a town is of its till, as long as that has enough.
 */
export function paidFromTillOfSheet(
  printed: readonly ExpenseImportRow[],
  { payers, title }: Sheet,
): readonly ExpenseImportRow[] {
  const rows = withTillAbove(printed, payers);
  const [first] = rows;
  if (!first || !rows.every(isOpen)) return rows;
  const sum = rows.reduce((all, { file }) => all + file.total, 0);
  const tills = payers.filter(({ isCash, isInDollars, balance = 0 }) => isCash && !isInDollars && balance >= sum);
  const { isTakenOff, balances = [], letterhead = '' } = first.file;
  const hasTrucks = new Set(rows.map(({ file }) => plateOfLine(file)).filter(Boolean)).size > 1;
  const counted = isTakenOff ? tills.filter(({ balance = 0 }) => balances.includes(balance)) : [];
  const places = isTakenOff ? `${title} ${letterhead}` : hasTrucks ? title : '';
  const [till, another] = counted.length > 0 ? counted : tillIn(places, tills);
  if (!till || another) return rows;
  return rows.map((row) => ({ ...row, paidBy: payerOf(till) }));
}
