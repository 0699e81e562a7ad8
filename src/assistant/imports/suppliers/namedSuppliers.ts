import { isTown } from '@/assistant/answers/logistics/places';
import { OF_WORKSHOP } from '@/assistant/imports/cost-kinds/expenseTypes';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { pickBestSupplier, supplierDisplayName } from '@/records/matching/suppliers';

type Rows = readonly JsonRecord[];

export interface NamedSupplier {
  readonly supplierId?: string;
  readonly supplierLabel?: string;
}

export const wordsOf = (name: string) =>
  normalizeAssistantText(name)
    .split(/[^\p{L}\d]+/u)
    .filter((word) => word.length > 1);

/** "Fundi Seif" is a man, and not Fundi Truck Spares: before a name, these say what somebody does. */
export const TRADE = /^(?:fundi|garage|gereji|duka|shop|station|sheli|kituo|mama|baba|mzee|mr|ms)$/;
/** "Truck spares" are what many a shop sells, and nobody's name: of Fundi Truck Spares, the first word tells him from others. */
const isGoods = (word: string) => /^(?:trucks?|auto)$/.test(word) || costKindIn(word) !== null;
export const ownName = ([first = '', ...others]: readonly string[]) =>
  TRADE.test(first) && !others.every(isGoods) ? others : [first, ...others];

/** "Star Oil" isn't Lake Oil: what one of the names begins with has to be in the other, and "fundi tairi" sells no truck spares. */
function isSameSupplier(one: string, other: string): boolean {
  const [a, b] = [one, other].map((name) => ownName(wordsOf(name))) as [string[], string[]];
  // The "TRA" is no transit desk.
  const begins = ([first = '']: readonly string[], words: readonly string[]) =>
    words.some((word) => (first.length > 3 ? word.includes(first) : word === first));
  const [sold, wanted] = [a, b].map(([first = '', ...goods]) =>
    TRADE.test(first) ? costKindIn(goods.join(' ')) : null,
  );
  return (begins(a, b) || begins(b, a)) && (!sold || !wanted || sold === wanted);
}

/** The one known supplier whose whole name stands in a title. The company itself has a name there, too. */
export function supplierInTitle(suppliers: Rows, title: string): NamedSupplier {
  const words = ` ${wordsOf(title).join(' ')} `;
  const [found, another] = suppliers.filter((supplier) => {
    const name = wordsOf(supplierDisplayName(supplier));
    return name.length > 1 && words.includes(` ${name.join(' ')} `);
  });
  return found && !another ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

/** "Mpaka agents" are people, and no kind of cost. */
const IS_SOMEBODY = /^agents$/;

/**
 * "Za kasumbalesa transit": of most of its words; "gharama za mpaka" may be of any border, and "mizani, weighbridge" says
 * twice what was paid for.
 */
export function supplierInWords(suppliers: Rows, words: string): NamedSupplier {
  const said = wordsOf(words);
  const shared = (supplier: JsonRecord) => wordsOf(supplierDisplayName(supplier)).filter((word) => said.includes(word));
  const most = Math.max(0, ...suppliers.map((supplier) => shared(supplier).length));
  const [found, another] = suppliers.filter((supplier) => shared(supplier).length === most);
  const isOwnName = (supplier: JsonRecord) =>
    most === wordsOf(supplierDisplayName(supplier)).length ||
    shared(supplier).some((word) => costKindIn(word) === null || IS_SOMEBODY.test(word));
  const isNamed = most > 1 && found && !another && isOwnName(found);
  return isNamed ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

/** "Rusumo border, October" on a paper says where its costs arose: there the border is no part of a supplier's name. */
export function supplierOnPaper(suppliers: Rows, text: string): NamedSupplier {
  const found = supplierInWords(suppliers, text.replace(/\b(?:border|boarder)\b/gi, ' '));
  const said = wordsOf(text);
  const name = wordsOf(found.supplierLabel ?? '');
  const places = name.flatMap((word) => (said.includes(word) ? said.indexOf(word) : []));
  // "INSPECTION CENTRE, Kibaha" is no Kibaha Tyre Centre, and a "Transit Permit Desk" isn't that of Kasumbalesa.
  const isOther = places.some((place, at) => place < (places[at - 1] ?? 0)) || !said.includes(ownName(name)[0] ?? '');
  return isOther ? {} : found;
}

/** "NURU PETROLEUM ISAKA" may stand above the lines of each supplier, or "ISAKA" alone, below the name of all its stations. */
export function supplierAbove(
  suppliers: Rows,
  { section = '', letterhead = '' }: Pick<ExpenseFileRow, 'section' | 'letterhead'>,
): NamedSupplier {
  const whole = supplierInTitle(suppliers, section);
  if (whole.supplierId || !section) return whole;
  const found = supplierOnPaper(suppliers, `${letterhead} ${section}`);
  const said = wordsOf(section);
  return wordsOf(found.supplierLabel ?? '').some((word) => said.includes(word)) ? found : {};
}

/** Below a title that names no known supplier, where others do: "Gereji ya Mzee Juma" has sold it, and "Parking" nobody. */
export function unknownSeller(section: string): NamedSupplier {
  const isName = costKindIn(section) === null || section.split(' ').length > 2;
  return isName ? { supplierLabel: section } : {};
}

/** Each table of a file may be of another supplier. */
export function suppliersInHeads(
  suppliers: Rows,
  found: readonly ExpenseFileRow[],
): ReadonlyMap<string, NamedSupplier> {
  const heads = new Set(found.flatMap(({ letterhead }) => letterhead ?? []));
  const supplierIn = (head: string) => {
    const whole = supplierInTitle(suppliers, head);
    return whole.supplierId ? whole : supplierOnPaper(suppliers, head);
  };
  return new Map([...heads].map((head) => [head, supplierIn(head)]));
}

/** "Moro" for Morogoro, and "tyres" for a tyre centre */
const isShortFor = (said = '', word = '') =>
  said !== '' && (said === word || (said.length > 3 && word.startsWith(said.replace(/s$/, ''))));

/** "Tdm" for Tunduma */
const hasConsonants = (said: string, word: string) =>
  /^[b-df-hj-np-tv-z]{3}$/.test(said) && new RegExp(`^${[...said].join('[a-z]*')}`).test(word);

/** "Kibaha tyres", "Nuru tdm": of only one supplier, each word is a part of the name. */
function supplierInShort(suppliers: Rows, label: string): JsonRecord | undefined {
  const said = wordsOf(label);
  const [found, another] = suppliers.filter((supplier) => {
    const name = wordsOf(supplierDisplayName(supplier));
    return (
      said.length > 1 && said.every((word) => name.some((each) => isShortFor(word, each) || hasConsonants(word, each)))
    );
  });
  return another ? undefined : found;
}

/** A supplier by name. One whom the system doesn't hold keeps the name, without an id. */
export function supplierNamed(suppliers: Rows, name: string): NamedSupplier {
  const label = name.trim();
  const best = label ? pickBestSupplier(suppliers, label) : null;
  const found = best && isSameSupplier(label, supplierDisplayName(best)) ? best : supplierInShort(suppliers, label);
  if (!found) return label ? { supplierLabel: label } : {};
  return { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) || label };
}

const sellsFuel = ({ supplier_type }: JsonRecord) => costKindIn(fieldText(supplier_type)) === 'fuel';

/** "Wenda Iringa" is a weighbridge near a town, and not whoever has his name from there. */
function sharesOnlyTown(name: string, { supplierLabel = '' }: NamedSupplier): boolean {
  const own = wordsOf(supplierLabel);
  const shared = wordsOf(name).filter((word) => own.some((each) => isShortFor(word, each)));
  return shared.length > 0 && shared.length < wordsOf(name).length && shared.every(isTown);
}

/** "Morogoro", beside repairs on credit: the only one there who sells such things is owed for them. */
function sellerThere(suppliers: Rows, town: string, kind: CostKind | null): NamedSupplier {
  const [said = ''] = wordsOf(town);
  const [found, another] = suppliers.filter((supplier) => {
    const sells = costKindIn(fieldText(supplier.supplier_type));
    const isOfKind =
      sells !== null && (!kind || sells === kind || [sells, kind].every((each) => OF_WORKSHOP.has(each)));
    return isOfKind && wordsOf(supplierDisplayName(supplier)).includes(said);
  });
  return found && !another ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

/** "Kibaha" on a list of fuel is where it was bought, and no tyre centre: part of a name means who sells such things. */
export function sellerNamed(suppliers: Rows, name: string, kind: CostKind | null, isOwed = false): NamedSupplier {
  // "Kituo: Morogoro" says where: only fuel is sold by whoever has his station there, and a debt is owed to somebody.
  if (isTown(name) && kind !== 'fuel') return isOwed ? sellerThere(suppliers, name, kind) : {};
  const found = supplierNamed(suppliers, name);
  const seller = suppliers.find(({ id }) => fieldText(id) === found.supplierId);
  const isWhole = normalizeAssistantText(name) === normalizeAssistantText(found.supplierLabel ?? '');
  const sells = costKindIn(fieldText(seller?.supplier_type));
  if (kind !== 'fuel' && (kind === null || sells !== kind) && sharesOnlyTown(name, found)) {
    return { supplierLabel: name.trim() };
  }
  if (!seller || isWhole || !kind || kind === 'oil' || !fieldText(seller.supplier_type)) return found;
  const isFuel = kind === 'fuel';
  // "Parking Rusumo" is paid where an agent of the border has his name from.
  const isOther = sells !== null && sells !== kind && !(OF_WORKSHOP.has(sells) && OF_WORKSHOP.has(kind));
  if (isOther && !isFuel && !sellsFuel(seller) && wordsOf(name).length < 2) return { supplierLabel: name.trim() };
  if (sellsFuel(seller) === isFuel) return found;
  return supplierNamed(
    suppliers.filter((supplier) => sellsFuel(supplier) === isFuel),
    name,
  );
}

const TO_DRIVERS = 'allowance';

/** Who sells what a line tells: "Garage Moro Diesel Clinic" has the beginning of their name, "Mizani" beside a toll is nothing else. */
export function sellerInWords(suppliers: Rows, text: string, kind: CostKind | null): NamedSupplier {
  const said = wordsOf(text);
  const called = suppliers.filter((supplier) => {
    const [first, second, ...others] = wordsOf(supplierDisplayName(supplier));
    const isBegun = said.some((word, at) => isShortFor(word, first) && second && isShortFor(said[at + 1], second));
    const isPart =
      said.length > 0 &&
      isShortFor(said[0], first) &&
      said.every((word) => [first, second, ...others].some((each) => isShortFor(word, each)));
    const sells = costKindIn(fieldText(supplier.supplier_type));
    return isBegun || (isPart && kind !== null && kind !== TO_DRIVERS && sells === kind);
  });
  // Two stations of a company are told apart by the end of their names.
  const whole = called.filter((supplier) =>
    wordsOf(supplierDisplayName(supplier)).every((word) => said.some((each) => isShortFor(each, word))),
  );
  const [found, another] = whole.length > 0 ? whole : called;
  return found && !another ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}
