import type { PartyNames } from '@/assistant/money/names/knownNames';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';

/** Where a text has a name, each as long as it stands there. */
export function longestPlacesIn(text: string, names: ReadonlySet<string>): ReturnType<typeof namePlacesIn> {
  const places = namePlacesIn(text, names);
  const isWithin = (one: (typeof places)[number]) =>
    places.some(({ from, to }) => from <= one.from && to >= one.to && to - from > one.to - one.from);
  return places.filter((place) => !isWithin(place));
}

export const namesIn = (text: string, names: ReadonlySet<string>): readonly string[] =>
  longestPlacesIn(text, names).map(({ from, to }) => text.slice(from, to));

/** Names of one word may stand in any text. */
export const isInFull = (name: string) => /\S\s+\S/.test(name);

const wordsOf = (name: string): readonly string[] => name.toLowerCase().match(/[a-z]{3,}/g) ?? [];

/** "Gurudumu Tyres Ltd" is Gurudumu Tyres, and Nuru Isaka isn't Nuru Tunduma. */
export function isSamePayee(one = '', other = ''): boolean {
  const [shorter = [], longer = []] = [wordsOf(one), wordsOf(other)].toSorted((a, b) => a.length - b.length);
  return shorter.length > 0 && shorter.every((word) => longer.includes(word));
}

/** The names in full that the papers have, each once */
export function onPapers(items: readonly SlipBatchItem[], names: ReadonlySet<string>): readonly string[] {
  const found = items
    .flatMap(({ hints }) => namesIn((hints.rawText ?? '').replace(/\s+/g, ' '), names))
    .filter(isInFull);
  return found.filter((name, at) => found.findIndex((other) => isSamePayee(other, name)) === at);
}

/** Whom the slips have paid, each once */
export function payeesOn(items: readonly SlipBatchItem[]): readonly string[] {
  const named = items.flatMap(({ hints }) => hints.beneficiary ?? []);
  return named.filter((payee, at) => named.findIndex((other) => isSamePayee(other, payee)) === at);
}

export const supplierOn = (items: readonly SlipBatchItem[], { supplier }: PartyNames) =>
  payeesOn(items).find((name) => namesIn(name, supplier).some(isInFull));

/** The known supplier whom all of the slips have paid. */
export function supplierPaid(items: readonly SlipBatchItem[], { supplier }: PartyNames): string | undefined {
  const [payee = '', another] = payeesOn(items);
  const [name, other] = namesIn(payee, supplier).filter(isInFull);
  return other || another ? undefined : name;
}

export function isOnPapers(items: readonly SlipBatchItem[], name: string): boolean {
  return items.some(({ hints }) => isSamePayee(name, hints.rawText));
}

/** Does a text name an account, a supplier or an owner whom the slips don't name? */
export function namesOthers({ items }: Pick<SlipBatchDraft, 'items'>, text: string, names: PartyNames): boolean {
  const named = [names.account, names.supplier, names.owner].flatMap((known) => namesIn(text, known));
  return named.some((name) => !isOnPapers(items, name));
}

/** Of several names, those that a text may mean: "nuru isaka" is not Nuru Tunduma. */
export function namesMeant(names: readonly string[], text: string): readonly string[] {
  const said = wordsOf(text);
  const shared = names.map((name) => wordsOf(name).filter((word) => said.includes(word)));
  const isPart = (one: readonly string[]) =>
    shared.some((other) => other.length > one.length && one.every((word) => other.includes(word)));
  return names.filter((_, at) => !isPart(shared[at] ?? []) && (shared[at] ?? []).length > 0);
}

/** "Toa balance ya Bima", "kwa Bima"; "bima ya Mariam" is what was paid, whoever is called so. */
const LEADS_TO_SUPPLIER =
  /\b(?:balance|salio|float|deposit|funds?|kwa|(?:ku|ime|ili)?toka|from|to|at|with|supplier)\s+(?:(?:y?etu|ya|la|za|kwa|of|with|the)\s+)*$/i;

/** "Pesa imetoka petty cash" */
const CAME_FROM =
  /[\s,]+(?:(?:pesa|hela|fedha|money|it)\s+)?(?:(?:(?:i|zi)(?:me|li))?toka|(?:came|paid|is)\s+from)\s+(?:kwa\s+)?/gi;

/** A reply with the names that its slips have in full: "mkuki" is the one of the two that the paper names. */
export function withNamesOfPapers({ items }: SlipBatchDraft, reply: string, { supplier }: PartyNames): string {
  const known = onPapers(items, supplier);
  const said = reply.replace(CAME_FROM, ' kutoka ');
  const short = namesIn(said, supplier);
  return said.replace(/[\p{L}]{3,}/gu, (word, at: number) => {
    if (namesStandingCost(word) && !LEADS_TO_SUPPLIER.test(said.slice(0, at))) return word;
    const [meant, another] = known.filter((name) => wordsOf(name)[0] === word.toLowerCase());
    const isWhole = short.some((name) => isInFull(name) && wordsOf(name)[0] === word.toLowerCase());
    return meant && !another && !isWhole ? meant : word;
  });
}
