import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isWordOf, saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { linesLeft, sortedLines } from '@/assistant/uploads/line-orders/sortedLines';
import { tellWaiting } from '@/assistant/uploads/line-orders/unheard';
import { tellOfFile } from '@/assistant/uploads/questions/fileQuestions';
import { asksOfLines, hearOrders } from '@/assistant/uploads/which-line/eachClause';
import { linesPointedAt, linesTouched, readerOfLines } from '@/assistant/uploads/which-line/readerOfLines';
import { withSameLeftOut } from '@/assistant/uploads/which-line/sameLine';
import { orderForSome, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { isSameData } from '@/core/json/isSameData';
import { costKindIn } from '@/records/expenses/costKind';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { hasQuestionWord } from '../../language/questionTests';
import type { AssistantSession } from '../../turn/session';
import type { Turn } from '../../turn/turn';
import { isPutIn } from '../importWords';
import {
  type CustomerExpenseDraft,
  draftIn,
  type ListedFill,
  mergeCustomerInvoiceExpenseFromText,
  startDraft,
} from './expenseDraft';
import { pricesSaid } from './pricesSaid';
import { clearedUp, saidOfSeveral, withUnheard } from './unheardOfFills';

export interface SaidOfList {
  /** Those whose turn has yet to come. */
  readonly next: readonly ListedFill[];
  readonly told: readonly string[];
  /** What shall become of the one on view. */
  readonly ofShown: readonly string[];
  /** What may matter, and why it isn't done. */
  readonly unread: readonly string[];
  /** What nobody has understood of the one on view. */
  readonly unheard?: string;
}

export function spokenLines(draft: CustomerExpenseDraft): readonly SpokenLine[] {
  const { next = [], place = 1, truckPlate = '', expenseDate, totalAmount = 0 } = draft;
  const dollarsOf = (currency: string | undefined, amount: number) => (currency === 'usd' ? amount : undefined);
  return [
    {
      line: place,
      words: `${draft.description ?? ''} ${draft.expenseTypeLabel} ${draft.beside ?? ''}`,
      amount: totalAmount,
      dollars: dollarsOf(draft.expenseCurrency, totalAmount),
      litres: draft.quantity,
      truck: truckPlate,
      day: expenseDate,
      number: draft.documentNumber,
    },
    ...next.map((fill, at) => ({
      line: fill.place ?? place + at + 1,
      words: `${fill.description ?? ''} ${fill.expense_type_hint ?? ''} ${fill.beside ?? ''}`,
      amount: fill.total_amount ?? 0,
      dollars: dollarsOf(fill.currency, fill.total_amount ?? 0),
      litres: fill.quantity,
      truck: fill.truck_plate ?? '',
      day: fill.expense_date ?? '',
      number: fill.document_number,
    })),
  ];
}

/** "Jumla ya T 816 DQV ni ngapi hapo?" */
export function tellOfList({ words, session }: Turn, draft: CustomerExpenseDraft): string | null {
  const { customerLabel = 'mteja' } = draft;
  const entries = spokenLines(draft).map(({ line, words: name, amount, dollars, truck, day, litres }) => ({
    ...{ name: name.trim(), line, amount, truck, day, litres },
    words: customerLabel,
    currency: dollars === undefined ? 'TZS' : 'USD',
  }));
  const isSpokenOf = session.conversationMemory.lastAsked === undefined;
  return tellOfFile(words, { title: `orodha ya ${customerLabel}`, isSpokenOf, entries });
}

const WILL_STAY = /\b(?:i|zi|wa|a)ta(?:baki|salia|daiwa)\w*|\b(?:will|would)\b.*\b(?:left|remain|owe)\b/i;
/** "HL-0382 imebaki kiasi gani kabla ya kukata mafuta?": both are told, what is left before and after. */
const BESIDE_LIST =
  /\b(?:kabla ya|baada ya|before|after)\s+(?:the\s+|ku(?:kat|to|wek)\p{L}*\s+)?(?:mafuta|diesel|dizeli|fuel|orodha|list|kukat\p{L}*|deduct\p{L}*|taking)(?!\p{L})/iu;
const OF_DEBT = /\b(?:invoices?|ankara|deni|salio|kiasi|dola|shilingi|balance|how much|owe)\b/i;
/** "Invoice itabaki na deni kiasi gani?"; a truck may stay somewhere, too. */
export const asksWhatStaysOwed = (words: string) =>
  hasQuestionWord(words) &&
  (WILL_STAY.test(words) || BESIDE_LIST.test(words)) &&
  (OF_DEBT.test(words) || invoiceNumbersIn(words).length > 0);

const CHANGES = /^(?:ruka|rudisha|lita|bei|jumla|tarehe|lori|aina|maelezo)\b/;

/** As a reply to the one on view says it. */
const orderOf = (lines: readonly SpokenLine[]) => (rest: string, line?: number) => {
  const own = lines.find((each) => each.line === line);
  const order = asksOfLines(rest) ? null : orderIn(rest, own && { qty: own.litres, total: own.amount });
  const said = order?.replace(/^idadi\b/, 'lita');
  return said && CHANGES.test(said) ? said : null;
};

/** A fill that comes later is corrected like the one on view. */
function changed({ unheard: _, ...fill }: ListedFill, order: string): ListedFill {
  const before = startDraft(fill, '');
  const now = mergeCustomerInvoiceExpenseFromText(before, order);
  if (isSameData(now, before)) return fill;
  return {
    ...fill,
    truck_plate: now.truckPlate,
    expense_date: now.expenseDate,
    is_undated: now.isUndated,
    quantity: now.quantity,
    unit_price: now.unitPrice,
    total_amount: now.totalAmount,
    currency: now.expenseCurrency,
    other_currency: now.otherCurrency,
    expense_type_hint: now.expenseTypeLabel,
    description: now.description,
  };
}

const nameOf = ({ truck_plate, expense_date }: ListedFill) => [truck_plate, expense_date].filter(Boolean).join(' · ');

const OF_LIST =
  /^(?:makato|deductions?|advances?|lists?|orodha|customers?|mteja|wateja|yao|zao|yake|zake|their|from|kutoka)$/;
/** "Punguza kwenye invoice zao": that is what putting them in does, and "punguza lita" isn't it. */
const DEDUCT =
  /\b(?:(?:i|zi|ya)?(?:punguz|kat)(?:a|e|w[ae])|(?:deduct|take off)(?: (?:it|them))?)\b(?=.*\b(?:invoices?|ankara)\b)/gi;
/** All that the list has, as far as nothing is asked about. */
function ordersAll(words: string, customer: string | undefined): boolean {
  const isOfCustomer = isWordOf(customer);
  const isHeld = (word: string) => OF_LIST.test(word) || costKindIn(word) !== null || isOfCustomer(word);
  return saysPutIn(words.replace(DEDUCT, 'weka'), isHeld) || isPutIn(words);
}
/** "Basi ndio, ingiza" */
export const isForAll = (words: string, { customerLabel }: CustomerExpenseDraft) =>
  ordersAll(words, customerLabel) || ordersAll(readOpening(words).rest, customerLabel);

/** "Weka ya 810 tu", "zote isipokuwa ya 742" */
function sortedIn(words: string, lines: readonly SpokenLine[], draft: CustomerExpenseDraft) {
  const reader = readerOfLines(lines, orderOf(lines));
  return sortedLines(words, {
    lines,
    meansAll: (clause) => isForAll(clause, draft),
    commandFor: (clause) => (reader.orderOfLine(clause) ? clause : null),
  });
}

const OF_EACH =
  /\b(?:(?:zote|yote|all|both)\b(?:\s+(?:mbili|tatu|of them))?(?:\s+(?:ni|are))?(?:\s+(?:za|ya|of|from|on)\b)?)/i;

/** "Zote ni za tarehe 12/10", "mafuta yote kwa 3,200": the day of each, or what its litres cost. */
function saidOfEach(words: string, lines: readonly SpokenLine[], draft: CustomerExpenseDraft) {
  const prices = pricesSaid(words, draft);
  if (prices.length > 0) return prices.map(({ line, price }) => ({ line, order: `bei ${price}` }));
  const order = OF_EACH.test(words) ? orderOf(lines)(words.replace(OF_EACH, ' ').trim()) : null;
  return order?.startsWith('tarehe ') ? lines.map(({ line }) => ({ line, order })) : [];
}

/** "Ya T 742 DZG iache", "mstari 4, T 160 DXJ ni lita 180": what is said of the costs of a list; null for anything else. */
export function saidOfList(typed: string, draft: CustomerExpenseDraft): SaidOfList | null {
  const { next = [], place = 1, unheard } = draft;
  const lines = spokenLines(draft);
  const words = withSameLeftOut(typed, lines);
  const ofAll = saidOfEach(words, lines, draft);
  const sorted = ofAll.length > 0 ? null : sortedIn(words, lines, draft);
  if (sorted?.unknown.length) {
    return { next, told: [], ofShown: [], unread: [`Sikuelewa "${words}": sijabadilisha kitu.`], unheard };
  }
  const others = sorted ? linesLeft(sorted, lines) : [];
  const heard =
    ofAll.length > 0 ? null : hearOrders(sorted ? sorted.told.join(', ') : words, readerOfLines(lines, orderOf(lines)));
  const orders = [...ofAll, ...(heard?.orders ?? []), ...others.map((line) => ({ line, order: 'ruka' }))];
  if (orders.length === 0) {
    const { lines: meant } = orderForSome(words, lines, orderOf(lines)) ?? {};
    if (!meant) return null;
    const { next: waiting = [], unheard: ofShown } = withUnheard(words, meant, draft);
    const unread = [whichOf(meant)];
    return { next: waiting, told: [], ofShown: [], unread, unheard: ofShown };
  }
  const ofShown = orders.flatMap(({ line, order }) => (line === place ? order : []));
  const told = ofShown.includes('ruka')
    ? [`✓ ${draft.truckPlate} · ${draft.expenseDate} imetolewa kwenye orodha.`]
    : [];
  const cleared = clearedUp(orders, draft);
  const left = (cleared.next ?? []).flatMap((fill, at): ListedFill | readonly ListedFill[] => {
    const isOwn = ({ line }: { readonly line?: number }) => line === lines[at + 1]?.line;
    const own = orders.filter(isOwn).map(({ order }) => order);
    const unheard = heard?.unread.find(isOwn)?.clause;
    if (own.length === 0) return unheard ? { ...fill, unheard } : fill;
    const isLeftOut = own.includes('ruka');
    told.push(isLeftOut ? `✓ ${nameOf(fill)} imetolewa kwenye orodha.` : `✓ ${nameOf(fill)}: ${own.join(', ')}.`);
    return isLeftOut ? [] : { ...own.reduce(changed, fill), ...(unheard && { unheard }) };
  });
  const unread = (heard?.unread ?? []).map(({ clause }) => `Sikuelewa "${clause}": sijabadilisha kitu kwa hilo.`);
  const ofPlace = heard?.unread.find(({ line }) => line === place)?.clause;
  return { next: left, told, ofShown, unread, unheard: ofPlace ?? cleared.unheard };
}

const NOT_CHANGED = (words: string) =>
  `Sijabadilisha kitu: sikuelewa "${words}" ni ya mstari gani. Mfano: "mstari 2 ni lita 80", "mstari 2 iache". Kuona orodha tena, sema ndio.`;
const whichOf = (lines: readonly number[]) => `Ni mstari ${lines.join(' au ')}? Taja namba yake.`;

/** What nobody has understood changes nothing, and each line that it names waits. */
export function notHeard(words: string, draft: CustomerExpenseDraft) {
  const lines = linesPointedAt(words, spokenLines(draft));
  const message = lines.length > 1 ? `Sijabadilisha kitu kwa "${words}". ${whichOf(lines)}` : NOT_CHANGED(words);
  return { message, draft: { ...withUnheard(words, lines, draft), awaitingConfirmation: false } };
}

/** The same, where others were asked first, and didn't know it either; null where it names no line. */
export function holdFillsOf(said: string, session: AssistantSession) {
  const draft = draftIn(session);
  const lines = draft ? linesTouched(said, spokenLines(draft)) : [];
  if (!draft || lines.length === 0) return null;
  const held = { ...withUnheard(said, lines, draft), awaitingConfirmation: false };
  return { ...tellWaiting(said, lines), session: { ...session, customerInvoiceExpenseDraft: held } };
}

/** "Mstari 5", once it was asked which of several was meant: what was said is said of that one. */
export function withLineMeant(words: string, draft: CustomerExpenseDraft): string {
  const named = readerOfLines(spokenLines(draft), () => null).linesNamed(words);
  const [only, another] = named?.isBare ? named.lines : [];
  const said = only && !another ? saidOfSeveral(only, draft) : undefined;
  return said ? `mstari ${only} ${said}` : words;
}
