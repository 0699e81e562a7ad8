import { formatWithCents } from '@/core/money/moneyText';

/** A line of a file that lies open, as far as questions ask for it. */
export interface FileEntry {
  /** The number of an invoice, or what the line says. */
  readonly name: string;
  readonly isNumber?: boolean;
  /** The number by which people know it. */
  readonly line?: number;
  /** All that stands in it. */
  readonly words?: string;
  /** What kind of cost it is booked as. */
  readonly kind?: string;
  readonly day?: string;
  readonly truck?: string;
  /** The file has this in place of its truck. */
  readonly trailer?: string;
  /** What is left to be paid of it, where the file tells that. */
  readonly owed?: number;
  /** Below 0 for money that went out. */
  readonly amount?: number;
  readonly currency: string;
  /** What an amount in another currency is booked as. */
  readonly shillings?: number;
  /** Of fuel. */
  readonly litres?: number;
  /** Its user doesn't want it in the books. */
  readonly isLeftOut?: boolean;
  /** Undefined where nobody has looked. */
  readonly isInBooks?: boolean;
  /** It came back, or undoes another line. */
  readonly isUndone?: boolean;
  /** Without its truck or day, nobody can tell whether the books have it. */
  readonly isIncomplete?: true;
  /** What has paid it, as replies say it. */
  readonly paidFrom?: string;
  /** What the books have in its place. */
  readonly inBooks?: string;
}

const LISTED = 10;

function sumText(entries: readonly FileEntry[]): string {
  const sums = new Map<string, number>();
  for (const { amount = 0, currency } of entries) sums.set(currency, (sums.get(currency) ?? 0) + Math.abs(amount));
  const text = [...sums].map(([currency, sum]) => `${currency} ${formatWithCents(sum)}`).join(' + ');
  const areWorth = entries.every(({ currency, shillings }) => currency === 'TZS' || shillings !== undefined);
  const worth = entries.reduce((sum, { amount = 0, shillings = amount }) => sum + Math.abs(shillings), 0);
  return areWorth && [...sums.keys()].some((currency) => currency !== 'TZS')
    ? `${text} (TZS ${formatWithCents(worth)})`
    : text;
}

/** What came in and what went out are no single sum. */
function sidesText(entries: readonly FileEntry[]): string {
  const cameIn = sumText(entries.filter(({ amount = 0 }) => amount >= 0));
  const wentOut = sumText(entries.filter(({ amount = 0 }) => amount < 0));
  return cameIn && wentOut ? `${cameIn}, zilizotoka ${wentOut}` : cameIn || wentOut || '0';
}

export function entryText({
  name,
  day,
  truck,
  trailer,
  amount,
  currency,
  shillings,
  litres,
  isLeftOut,
  isInBooks,
  isUndone,
  inBooks,
}: FileEntry): string {
  const worth = shillings ? ` (TZS ${formatWithCents(shillings)})` : '';
  const money = amount === undefined ? '' : `${currency} ${formatWithCents(Math.abs(amount))}${worth}`;
  const side = amount !== undefined && amount < 0 ? 'imetoka' : '';
  const isThere = isInBooks ? 'ipo kwenye mfumo' : 'haipo kwenye mfumo';
  const inFile = (isLeftOut && 'imeachwa nje') || (isUndone && 'ilirudi');
  const state = inFile || (inBooks ?? (isInBooks === undefined ? '' : isThere));
  const ofFuel = litres ? `${formatWithCents(litres)} L` : '';
  const trucks = trailer ? `${truck} (trela lake ni ${trailer})` : truck;
  return [name.slice(0, 60), ofFuel, money, side, trucks, day, state].filter(Boolean).join(' · ');
}

/** Lines that a question is about; what several of them come to stands below. */
export function listed(head: string, entries: readonly FileEntry[]): string {
  const sum = entries.length > 1 ? [`Jumla: ${sumText(entries)}.`] : [];
  return [head, ...entries.map((entry) => `• ${entryText(entry)}`), ...sum].join('\n');
}

/** How many they are, what they come to, and the first of them. What was left out counts only where nothing else is asked for. */
export function summedUp(where: string, all: readonly FileEntry[], what = ''): string {
  const kept = all.filter(({ isLeftOut }) => !isLeftOut);
  const entries = kept.length > 0 ? kept : all;
  const litres = entries.reduce((sum, entry) => sum + (entry.litres ?? 0), 0);
  const ofFuel = litres > 0 ? `, lita ${formatWithCents(litres)}` : '';
  const sum = entries.some(({ amount }) => amount) ? `jumla ${sidesText(entries)}` : 'bila kiasi';
  return [
    `${where}: mistari ${entries.length}${what && ` ${what}`}${ofFuel}, ${sum}.`,
    ...entries.slice(0, LISTED).map((entry) => `• ${entryText(entry)}`),
    ...(entries.length > LISTED ? [`… na mingine ${entries.length - LISTED}.`] : []),
    ...(entries.length < all.length ? [`Bila mistari ${all.length - entries.length} iliyoachwa nje.`] : []),
  ].join('\n');
}
