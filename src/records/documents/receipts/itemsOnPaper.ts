import { isVatOf } from '@/records/documents/amounts/figureProofs';
import type { FigureRole } from '@/records/documents/amounts/figureRoles';
import { figuresIn, moneyPartOf } from '@/records/documents/amounts/printedFigures';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { thingIn } from './thingOnLine';

/** One of several things that a receipt lists, and what it came to. */
export interface BoughtItem {
  readonly name: string;
  readonly total: number;
}

const LEAST_ITEMS = 2;

/** "DIESEL 80.00 L x 3,120 249,600"; "2 pcs" name nothing. */
function nameIn(line = ''): string {
  const thing = thingIn(moneyPartOf(line));
  return /\p{L}{3}/u.test(thing) ? thing : '';
}

/** "TOTAL EXCL OF TAX 159,322.03", above the total with it */
const OF_VAT: readonly (FigureRole | undefined)[] = ['net', 'tax'];

/** The things above a receipt's total, where they come to just that, or do once each has its share of the tax below them; none of a single one. */
export function itemsOnPaper(text: string, total: number): readonly BoughtItem[] {
  const figures = figuresIn(text);
  const items = itemsComingTo(total, { text, figures, total });
  const tax = figures.find(({ role }) => role === 'tax')?.amount ?? 0;
  const net = total - tax;
  if (items.length > 0 || tax === 0 || !isVatOf(tax, net)) return items;
  const taxed = itemsComingTo(net, { text, figures, total }).map((item) => ({
    ...item,
    total: Math.round((item.total * total) / net),
  }));
  return taxed.reduce((sum, item) => sum + item.total, 0) === total ? taxed : [];
}

interface PrintedTotal {
  readonly text: string;
  readonly figures: ReturnType<typeof figuresIn>;
  readonly total: number;
}

function itemsComingTo(sum: number, { text, figures, total }: PrintedTotal): readonly BoughtItem[] {
  const end = figures.find(({ amount, role }) => role === 'total' && amount === total)?.line ?? 0;
  const lines = text.split(/[\n\f]/);
  const priced = lines.flatMap((line, at): readonly BoughtItem[] => {
    const last = figures.findLast((figure) => figure.line === at + 1);
    const isItem = last && at + 1 < end && !OF_VAT.includes(last.role);
    // "BRAKE LINING SET" may stand above "1 X 140,000 140,000.00 A".
    return isItem ? [{ name: nameIn(line) || nameIn(lines[at - 1]), total: last.amount }] : [];
  });
  const items: BoughtItem[] = [];
  let left = sum;
  for (const item of priced.toReversed()) {
    // The head of the paper has figures, too.
    if (left === 0) break;
    left -= item.total;
    items.unshift(item);
  }
  const areNamed = items.every(({ name }) => name !== '');
  return left === 0 && areNamed && items.length >= LEAST_ITEMS ? items : [];
}

/** What names a bill of several things: the dearest of the kind that most of the money went to, though nobody knows that kind. */
export function mostlyBought(items: readonly BoughtItem[]): string {
  // Whoever fits parts sells them with his work.
  const hasWork = items.some(({ name }) => costKindIn(name) === 'repair');
  const spent = new Map<CostKind | null, number>();
  for (const { name, total } of items) {
    const own = costKindIn(name);
    const kind = own === 'spares' && hasWork ? 'repair' : own;
    spent.set(kind, (spent.get(kind) ?? 0) + total);
  }
  const [[most] = [null]] = [...spent].toSorted(([, one], [, other]) => other - one);
  const ofKind = items.filter(({ name }) => costKindIn(name) === most);
  return ofKind.toSorted((one, other) => other.total - one.total)[0]?.name ?? '';
}
