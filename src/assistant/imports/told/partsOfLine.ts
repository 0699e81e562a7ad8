import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { fieldText } from '@/core/json/jsonRecord';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import type { NamedRecord, Sort } from '../../money/order-frame/recordNames';
import type { Fact } from '../../uploads/told/fact';
import { type ExpenseImportRow, exchangedOf, writtenFigures } from '../importTypes';

/** How commands call the type that is meant for a kind of cost. */
export const CALLED: Readonly<Record<CostKind, string>> = {
  fuel: 'diesel',
  oil: 'oil',
  tyres: 'tyres',
  spares: 'spare parts',
  allowance: 'driver allowance',
  toll: 'road toll',
  parking: 'parking',
  escort: 'escort',
  border: 'border clearance',
  repair: 'repair',
};

const recordsOf = (facts: readonly Fact[], sort: Sort): readonly (readonly NamedRecord[])[] =>
  facts.flatMap((fact) => (fact.is === 'party' && fact.named[sort] ? [fact.named[sort].records] : []));

/** "Benki ya Pwani, inayoishia 6980": the only one that fits all that is said. */
export function onlyRecord(named: readonly (readonly NamedRecord[])[]): NamedRecord | null {
  const [first = [], ...others] = named;
  const fitting = first.filter(({ row }) => others.every((records) => records.some((each) => each.row === row)));
  const [only, another] = fitting;
  return only && !another ? only : null;
}

const THOUSAND = 1000;

const SHORTEST = 100;
/** "Hiyo 180" of 180,000, "hiyo 742" of 742,800 */
export const isAmountOf = (value: number, row: ExpenseImportRow) =>
  [row.file.total, exchangedOf(row)?.total].some(
    (amount) =>
      amount === value ||
      amount === value * THOUSAND ||
      (amount !== undefined && value >= SHORTEST && value < THOUSAND && Math.trunc(amount / THOUSAND) === value),
  );

export const kindOfLine = ({ expenseTypeLabel, file }: ExpenseImportRow) =>
  costKindIn(expenseTypeLabel) ?? costKindIn(file.description);

/** Another day stands in for one that its file lacks. */
export const dayKnown = ({ file }: ExpenseImportRow) =>
  file.isUndated && file.doubt === 'no day' ? '' : file.expenseDate;

/** A line without a truck goes by the driver who stands in it. */
function namesDriver({ file }: ExpenseImportRow, name: unknown): boolean {
  const driver = fieldText(name).toLowerCase();
  const said = `${file.description} ${file.beside ?? ''}`.toLowerCase();
  return driver !== '' && plateOfLine(file) === '' && said.includes(driver);
}

const isNamedIn = ({ file }: ExpenseImportRow, said: string) =>
  ` ${file.description.replace(/[^\p{L}\d]+/gu, ' ')} `.toLowerCase().includes(` ${said.toLowerCase()} `);

/** Does a line have already what a fact says? */
export function isOfLine(fact: Fact, row: ExpenseImportRow, line: number): boolean {
  const { file } = row;
  switch (fact.is) {
    case 'line':
      return fact.line === line;
    case 'truck':
      return truckPlatesMatch(plateOfLine(file), fact.plate);
    case 'cost':
      return (
        [kindOfLine(row), ...[file.description, row.supplierLabel ?? ''].map(costKindIn)].includes(fact.kind) ||
        // "Taa", of "kubadili taa"
        isNamedIn(row, fact.said)
      );
    case 'day':
      return dayKnown(row) === fact.day;
    case 'figure': {
      const { qty, unitPrice } = writtenFigures(row);
      const isNumber = fact.value > THOUSAND && file.documentNumber?.endsWith(String(fact.value)) === true;
      return isAmountOf(fact.value, row) || isNumber || (qty > 1 && fact.value === qty) || fact.value === unitPrice;
    }
    case 'party':
      return Object.values(fact.named).some(({ records }) =>
        records.some(
          ({ sort, row: record }) =>
            (sort === 'supplier' && fieldText(record.id) === row.supplierId) ||
            (sort === 'account' && fieldText(record.id) === row.paidBy?.id) ||
            (sort === 'driver' &&
              (truckPlatesMatch(plateOfLine(file), record.registration_number) ||
                namesDriver(row, record.driver_name))),
        ),
      );
    default:
      return false;
  }
}

/** What is said of one thing: what the line has of it only names the line, and of the others there may be one. */
export function newOf<Value>(values: readonly Value[], isOld: (value: Value) => boolean): Value | undefined | null {
  const [only, another] = new Set(values.filter((value) => !isOld(value)));
  return another === undefined ? only : null;
}

type Party = Extract<Fact, { is: 'party' }>;
const ROLES = ['account', 'supplier', 'driver'] as const;
type Role = (typeof ROLES)[number];

/** A word that is as likely what it says: "fundi", "mpaka" */
const ORDINARY = 2;

/** Whether a name is that of an account, a supplier or a driver; null for anybody else's, such as a customer's. */
export function roleOf({ named }: Party, row: ExpenseImportRow): Role | null {
  const doubtOf = (role: Role) => named[role]?.doubt ?? ORDINARY;
  const sells = named.supplier?.records.some(
    ({ row: record }) => costKindIn(fieldText(record.supplier_type)) === kindOfLine(row),
  );
  // "Tunduma" is a till, and a station; who sells nothing of the kind is named by more than his town.
  const isSeller = sells || doubtOf('supplier') === 0;
  const possible = ROLES.filter((role) => doubtOf(role) < ORDINARY && (role !== 'supplier' || isSeller));
  if (possible.includes('supplier') && !row.supplierId && sells) return 'supplier';
  return possible.toSorted((one, other) => doubtOf(one) - doubtOf(other))[0] ?? null;
}

const BY = /^\s+(?:na|by|kupitia|through)\s[^,;.]*$/iu;

export function truckIn(facts: readonly Fact[], words: string, row: ExpenseImportRow): string | undefined | null {
  // "Zimelipwa na simu ya Juma" tells who has paid, and not whose truck it is.
  const hasPaid = ({ from }: Fact) => facts.some(({ is, to }) => is === 'paid' && BY.test(words.slice(to, from)));
  const drivers = facts.filter(
    (fact): fact is Party => fact.is === 'party' && roleOf(fact, row) === 'driver' && !hasPaid(fact),
  );
  const driver = onlyRecord(recordsOf(drivers, 'driver'));
  const plates = facts.flatMap((fact) => (fact.is === 'truck' ? [fact.plate] : []));
  // "T 103", of several trucks, doesn't tell which.
  if (plates.some((plate) => !/[a-z]{2,}$/i.test(plate))) return null;
  const said = plates.length > 0 || !driver ? plates : [fieldText(driver.row.registration_number)];
  return newOf(said, (plate) => truckPlatesMatch(plate, plateOfLine(row.file)));
}

export function recordIn(facts: readonly Fact[], row: ExpenseImportRow, role: Role): NamedRecord | undefined | null {
  const own = facts.filter((fact): fact is Party => fact.is === 'party' && roleOf(fact, row) === role);
  const named = recordsOf(own, role);
  // "Nuru", on a receipt of Nuru Tunduma, is nobody else.
  const isSeller = role === 'supplier' && named.every((each) => each.some(({ row: { id } }) => id === row.supplierId));
  return own.length === 0 || isSeller ? undefined : onlyRecord(named);
}

/** Beside other facts, a kind of cost is that of the line only where it is said to be: "ni …", "kama …", "iandike …". */
export const IS_KIND =
  /(?:(?<!\p{L})(?:ni|iwe|ilikuwa|zilikuwa|pia|also|was|were|kama|as|aina|type|category|kind|wek[ae]|(?:i|zi)(?!\p{L}*ngine)\p{L}{3,}e|for|is|be|under|chini|kundi)|[:=])\s*(?:(?:[wyzl]a|ile|a|the|ada|hela|gharama|yote|zote|hii|hiyo|all|it|this|drivers?|road)\s+)*$/iu;

/** "Waiting for customs" */
const WAITS_FOR = /(?<!\p{L})for\s+$/iu;

/** "Posho ya dereva, anasubiri kuvuka": where a sentence names what a line is, another kind in it only tells a story. */
export function withoutKindsInPassing(facts: readonly Fact[], words: string, row: ExpenseImportRow): readonly Fact[] {
  const own = kindOfLine(row);
  const isNamed = facts.some((fact) => fact.is === 'cost' && !fact.isDenied && fact.kind === own);
  const isMeant = (fact: Fact) => {
    const before = words.slice(0, fact.from);
    const isSaid = IS_KIND.test(before) && !WAITS_FOR.test(before);
    return fact.is !== 'cost' || fact.isDenied || fact.isGiven || fact.kind === own || isSaid;
  };
  return isNamed ? facts.filter(isMeant) : facts;
}

/** "Road toll, petty cash Dar": a clause that names nothing but a kind */
const isClause = ({ from, to }: Fact, words: string) =>
  /(?:^|[,;.]\s)\s*(?:\p{L}+\s+)?$/u.test(words.slice(0, from)) && /^\s*(?:[,;.]|$)/.test(words.slice(to));

/** "Escort siku hizi ni gharama" only speaks of a kind, and gives it to no line. */
export const givesKind = (fact: Fact, words: string) =>
  IS_KIND.test(words.slice(0, fact.from)) || isClause(fact, words);

/** The kind that a line shall have, whatever else is told of it */
export const kindDecided = (facts: readonly Fact[]): CostKind | undefined =>
  facts.flatMap((fact) => (fact.is === 'cost' && !fact.isDenied && fact.isGiven ? fact.kind : []))[0];

/** "T 379 DMG, bearing", on a garage's bill for changing one: what was worked on makes no spare parts of it. */
const isWorkedOn = ({ said }: { readonly said: string }, row: ExpenseImportRow) =>
  kindOfLine(row) === 'repair' && isNamedIn(row, said);

export function kindIn(facts: readonly Fact[], words: string, row: ExpenseImportRow): CostKind | undefined | null {
  const own = kindOfLine(row);
  const decided = kindDecided(facts);
  if (decided) return decided === own ? undefined : decided;
  const others = facts.some((fact) => !['cost', 'back'].includes(fact.is) && !isOfLine(fact, row, -1));
  const costs = facts.flatMap((fact) => {
    const isMeant = !others || own === null || givesKind(fact, words);
    return fact.is === 'cost' && fact.kind !== own && isMeant && !isWorkedOn(fact, row) ? [fact] : [];
  });
  // "Parking at the border" is parking.
  return costs.length > 1 ? costKindIn(costs.map(({ kind }) => CALLED[kind]).join(' ')) : costs[0]?.kind;
}
