import { isTown } from '@/assistant/answers/logistics/places';
import type { ExpenseImportRow, ExpenseImportSession, LinePayer, Payer } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { wrapped } from '@/core/text/wrapped';
import { paymentOnPaper } from '@/records/documents/payment-proof/paymentOnPaper';
import { namesCash } from '@/records/funding/fundingSources';

interface Sheet {
  readonly payers: readonly Payer[];
  /** The name of the file, and what was said beside it. */
  readonly title: string;
  /** What stands above its lines. */
  readonly heads: string;
}

const isOpen = ({ paidBy, supplierLabel, file }: ExpenseImportRow) => !paidBy && !supplierLabel && !file.paidFrom;

export const payerOf = ({ words: _, balance: __, ...paidBy }: Payer): LinePayer => paidBy;

export const townsIn = (places: string) =>
  [...new Set<string>(wordsIn(places))].filter((word) => word.length > 2 && isTown(word));

/** Of "MATUMIZI TUNDUMA", the till there; a way from town to town names none. */
function tillIn(places: string, tills: readonly Payer[]): readonly Payer[] {
  const towns = townsIn(places);
  return tills.filter(({ label }) => {
    const own = new Set<string>(wordsIn(label));
    return towns.length > 0 && towns.every((town) => own.has(town));
  });
}

/** "Petty cash ya huko huko", "cash ya ofisi ya pale", "the till at the same place", "kila ofisi petty cash yake" */
const TILL_THERE = new RegExp(
  wrapped`
    (?<!\p{L})(?:petty\s+cash\s+(?:yao|yake)|(?:their|its)(?:\s+own)?(?:\s+from)?\s+petty\s+cash)(?!\p{L})|
    (?<!\p{L})(?:(?:petty(?:\s+cash)?|cash(?:\s+box)?|till|kasha|keshi|float|hela|pesa|ofisi|office)\s+(?:(?:[yzl]a|of|at|in|from|the)\s+)*)+
    (?:(?:(?:huko|hapo|pale|kule|hapa)(?:\s*(?:huko|hapo|pale|kule|hapa))?|there|(?:that|the)?\s*same\s+(?:place|town))(?!\p{L}))
  `,
  'giu',
);

/** Whose list it is, and not where a paper comes from: "Head office: Dar es Salaam" */
const OF_OFFICE = /(?<!\p{L}|head\s)(?:ofisi(?!\s+kuu)|office)(?!\p{L})/iu;

/** What an office lists was paid out of its till, unless its head says that it is owed, or names another payer. */
function isPaidInCash(head: string, isList: boolean): boolean {
  const { paidFrom, isPaid, mayBePaid } = paymentOnPaper(head.replace(/[.;|·]\s+/g, '\n'));
  return paidFrom === 'cash' || (isList && !paidFrom && (isPaid ?? mayBePaid) === true && OF_OFFICE.test(head));
}

/** "Ofisi ya Tunduma", above the lines of each sheet, or "petty cash yao", beside all: of its own till, whatever has paid the others. */
function withTillAbove(rows: readonly ExpenseImportRow[], sheet: Sheet): readonly ExpenseImportRow[] {
  const tills = sheet.payers.filter(({ isCash, isInDollars }) => isCash && !isInDollars);
  const headOf = ({ file }: ExpenseImportRow) => file.letterhead ?? sheet.heads;
  const isOfEach = sheet.title.search(TILL_THERE) >= 0;
  const paidInCash = [...new Set(rows.map(headOf))].filter((head) => isOfEach || isPaidInCash(head, rows.length > 1));
  const tillOf = new Map(paidInCash.map((head) => [head, tillIn(head, tills)]));
  return rows.map((row) => {
    const [till, another] = tillOf.get(headOf(row)) ?? [];
    // "LATRA, Tunduma Office", on a receipt, is no office of ours.
    const isOfSeller = row.file.isOwnPaper === true && !isPaidInCash(headOf(row), false) && !isOfEach;
    return till && !another && !isOfSeller && isOpen(row) ? { ...row, paidBy: payerOf(till) } : row;
  });
}

/**
 * A sheet that takes costs of nobody's off what lay in a till was paid from there: the balance that the books have of it tells which
 * till it is, else the town that is named. A list of several trucks that is called after a town is of its till, as long as that has
 * enough.
 */
export function paidFromTillOfSheet(printed: readonly ExpenseImportRow[], sheet: Sheet): readonly ExpenseImportRow[] {
  const { payers, title, heads } = sheet;
  const rows = withTillAbove(printed, sheet);
  if (rows.length === 0 || !rows.every(isOpen)) return rows;
  const tills = payers.filter(({ isCash, isInDollars }) => isCash && !isInDollars);
  const hasTrucks = new Set(rows.map(({ file }) => plateOfLine(file)).filter(Boolean)).size > 1;
  const [till, another] = rows.every(({ file }) => file.isTakenOff) ? tillCounted() : tillOfList();
  if (!till || another) return rows;
  return rows.map((row) => ({ ...row, paidBy: payerOf(till) }));

  function tillCounted(): readonly Payer[] {
    const balances = new Set(rows.flatMap(({ file }) => file.balances ?? []));
    const counted = tills.filter(({ balance = 0 }) => balance > 0 && balances.has(balance));
    // What one truck's driver has got for his trip came from anywhere.
    return counted.length > 0 ? counted : tillIn(hasTrucks ? `${title} ${heads}` : title, tills);
  }

  function tillOfList(): readonly Payer[] {
    const sum = rows.reduce((all, { file }) => all + file.total, 0);
    const haveEnough = tills.filter(({ balance = 0 }) => balance >= sum);
    return hasTrucks ? tillIn(title, haveEnough) : [];
  }
}

/** "The wiring was petty cash too", "nishamlipa cash" */
const BARE_TILL =
  /(?<!\p{L})(?:petty(?:\s+cash)?|(?<=(?:lip\p{L}+|paid)\s+(?:\p{L}+\s+)?)(?:cash|keshi|taslimu))(?!\p{L})/giu;

/** The only till that has paid any of the open costs is the one that "petty cash" means, unless a town is named with it. */
function withTillOfOthers(words: string, { rows, payers = [] }: ExpenseImportSession): string {
  if (words.search(BARE_TILL) < 0) return words;
  const tills = payers.filter(({ isCash }) => isCash);
  const said = new Set(wordsIn(words.replace(BARE_TILL, ' ')));
  const isNamed = tills.some(({ label }) => wordsIn(label).some((word) => !namesCash(word) && said.has(word)));
  const [till, another] = tills.filter(({ id }) => rows.some(({ paidBy }) => paidBy?.id === id));
  return till && !another && !isNamed ? words.replace(BARE_TILL, till.label) : words;
}

/** What tells where costs arose */
const placesOf = ({ rows }: ExpenseImportSession): ReadonlySet<string> =>
  new Set(
    rows
      .filter(({ isSkipped }) => !isSkipped)
      .flatMap(({ file, supplierLabel = '' }) =>
        wordsIn([file.description, file.beside, file.letterhead, file.supplierName, supplierLabel].join(' ')),
      ),
  );

/**
 * Whose till it is that a message only points at: the only one in a town that it names itself ("simu ya Tunduma, petty cash ya
 * huko"), else in one that the open costs or their file name.
 */
export function withTillOfPlace(words: string, open: ExpenseImportSession): string {
  if (words.search(TILL_THERE) < 0) return withTillOfOthers(words, open);
  const tills = (open.payers ?? []).filter(({ isCash }) => isCash);
  const isIn = (places: ReadonlySet<string>) =>
    tills.filter(({ label }) => wordsIn(label).some((word) => word.length > 2 && !namesCash(word) && places.has(word)));
  const [till, another] =
    [new Set(wordsIn(words.replace(TILL_THERE, ' '))), placesOf(open), new Set(wordsIn(open.fileName ?? ''))]
      .map(isIn)
      .find(({ length }) => length > 0) ?? [];
  return till && !another ? words.replace(TILL_THERE, till.label) : words;
}

/** "Kila ofisi petty cash yake", of sheets of which each has a till in its town: what else was said, and the list with these. */
export function withTillOfEach(words: string, open: ExpenseImportSession) {
  const title = words.search(TILL_THERE) < 0 ? '' : words;
  const rows = title ? withTillAbove(open.rows, { payers: open.payers ?? [], title, heads: '' }) : open.rows;
  const areKnown = rows.some((row, at) => row !== open.rows[at]) && !rows.some(isOpen);
  const others = words.split(/(?<=[,;.])\s+/).filter((clause) => clause.search(TILL_THERE) < 0);
  return areKnown ? { open: { ...open, rows }, rest: others.join(' ').replace(/[,;.]$/, '') } : null;
}
