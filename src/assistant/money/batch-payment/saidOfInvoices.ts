/*
 * Turns a reply about single invoices of a batch payment into a new draft or a question, or null
 * where it changes nothing. The reply loses its note first, then its invoice numbers decide the
 * path. Without a number, an amount can only belong to a draft of one payment, and otherwise the
 * user is asked. With numbers, invoices are taken out or joined first, then amounts are read, and
 * accounts last. Drafts are copied with the change rather than altered in place, so a step that
 * gives up leaves the caller's draft as it was.
 */
import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { comesBesides } from '@/assistant/money/draft-changes/additions';
import { amountOfOne } from '@/assistant/money/draft-changes/shareOfAmount';
import { knownNames } from '@/assistant/money/names/knownNames';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { wholeIn } from '@/assistant/reading/amounts-days/wholeBalance';
import { exceptionsFirst, IS_LEFT_OUT, LEAVES_OUT, leavesOneOut } from '@/assistant/reading/left-out/leavesOut';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { type LeftWords, namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import type { Currency } from '@/core/money/namedCurrency';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { tidy } from '../../language/phrases';
import { hasQuestionWord } from '../../language/questionTests';
import type { Turn } from '../../turn/turn';
import type { InvoicePaymentDraft } from '../invoice-payment/paymentDraft';
import { paidInvoiceId } from '../invoice-payment/paymentResolution';
import { invoicesWrittenAs } from '../invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import type { OwnReply } from '../moneyKind';
import { readOrderInPieces } from '../order-frame/readOrder';
import { accountsByInvoice } from './accountsNamedIn';
import type { BatchPaymentDraft } from './batchDraft';
import { speaksOfOne } from './calledInShort';

/**
 * One to six letters, an optional hyphen and at least two digits, so "HC-0287" and "hc0287" both
 * fit. It lists small letters alone, so a pattern built from it needs the i flag.
 */
const NUMBER = String.raw`[a-z]{1,6}-?\d{2,}`;
/**
 * A list joined by commas, "na" or "and" is one clause, so a word after "HC-0287, HL-0370 na
 * QT-0355" applies to all three.
 */
const NUMBERS = String.raw`${NUMBER}(?:(?:\s*,\s*|\s+(?:na|and)\s+)${NUMBER})*`;
/** "HC-0287 iache kwanza", "acha HC-0287", "leave HC-0287 out" */
const OUT = new RegExp(
  String.raw`\b${NUMBERS}[\s,]+${IS_LEFT_OUT}\b|\b${LEAVES_OUT}\s+(?:(?:hiyo|ile|ya|the|invoice)\s+)*${NUMBERS}`,
  'gi',
);
/** "HC-0282 only 1.2m" leaves out none. */
const NO_SUM_NEXT = String.raw`(?!\s+(?:(?:tzs|tsh|usd|dola)\s*)?(?:\d|laki|elfu|milioni|nusu|half))`;
/** "QT-0378 peke yake kwa leo", "only HL-0380": all others are left out. */
const ONLY = new RegExp(
  String.raw`\b${NUMBERS}\s+(?:tu|pekee|peke yake|peke yao|only|alone)\b${NO_SUM_NEXT}|\b(?:only|just)\s+${NUMBERS}`,
  'i',
);
/**
 * Group 1 holds the whole list, so "HL-0370 na HC-0282 tu" keeps both numbers when the last word
 * is replaced.
 */
const WITH_ONLY = new RegExp(String.raw`\b(${NUMBERS})\s+(?:tu|just|only)\b${NO_SUM_NEXT}`, 'gi');
/** "HL-0376 full, HC-0282 1.2m" */
const NEXT_NUMBER = new RegExp(String.raw`[\s,;]+(?:(?:na|and)\s+)?(?=${NUMBER}\b)`, 'i');

/** "HL-0370 tu" in words that no reader passes over */
export const sayingOnly = (words: string) => words.replace(WITH_ONLY, '$1 peke yake');

/** "HC-0287 hela haijaonekana, iache" */
const withReasonsOut = exceptionsFirst(NUMBER);
/** "…, bado hawajailipa": why it is left out */
const ONLY_WHY =
  /^(?:bado|kwanza|lipa|tulipe|weka|pay)?\W*$|^(?:(?:bado|maana|kwa sababu|because|kwani)\s+)*(?:ha(?:wa|i|ja|tu|ku|ya)\p{L}+|(?:they|he|she|it|we)\s)[^\d]*$/iu;
/** "HL-0370 sio, ni HC-0346", "HC-0346 badala ya HL-0370" */
const REPLACES = /(?<!\p{L})(?:sio|siyo|si|not|badala ya|instead of)(?!\p{L})/iu;
/**
 * Has to open the reply, at most after a yes: "ndio, ongeza HC-0236" adds an invoice, but "HC-0346
 * ongeza 500k" is about an amount.
 */
const ADDS = /^(?:(?:ndio|sawa|ok)[\s,]+)?(?:ongeza|iongeze|weka|add|include|jumuisha)(?!\p{L})/iu;

/**
 * Says that no invoice would remain, and that "ghairi" drops the whole payment.
 */
const LEFT_NONE = 'Hakuna invoice itakayobaki. Kuacha malipo haya yote, andika ghairi.';
/**
 * Asks which invoice to leave out, with the first payment's number as the example.
 */
const whichOut = ([first]: readonly InvoicePaymentDraft[]) =>
  `Ipi iachwe? Andika namba yake, mfano "toa ${first?.invoiceNumber}". Andika ndio kuona muhtasari tena.`;
/**
 * Asks which invoice is meant when one is described without its number.
 */
const whichOne = ([first]: readonly InvoicePaymentDraft[]) =>
  `Hiyo ni invoice ipi? Andika namba yake, mfano "${first?.invoiceNumber} iende …". Andika ndio kuona muhtasari tena.`;
/**
 * Asks which invoice an amount belongs to.
 */
const whichInvoice = ([first]: readonly InvoicePaymentDraft[]) =>
  `Kiasi hicho ni cha invoice ipi? Andika na namba yake, mfano "${first?.invoiceNumber} iwe 500000". Andika ndio kuona muhtasari tena.`;

/** "HC-0346 ni juzi": it would be said of all. */
const notOfOne = (numbers: readonly string[]) =>
  `Ya ${numbers.join(', ')} peke yake naweza kubadilisha kiasi au akaunti, au kuitoa. Tarehe na maelezo ni ya zote. Andika ndio kuona muhtasari tena.`;

type Said = OwnReply<BatchPaymentDraft>;

/**
 * Compares without regard to case. An empty list matches no payment.
 */
const isOf =
  (numbers: readonly string[]) =>
  ({ invoiceNumber = '' }: InvoicePaymentDraft) =>
    numbers.some((number) => number.toLowerCase() === invoiceNumber.toLowerCase());

interface Fewer extends Said {
  /** What is said besides. */
  readonly rest?: string;
}

/**
 * Null if no payment of the draft goes, the unchanged draft with a message if all would go,
 * otherwise the shorter draft with a note. With HC-0287, HL-0370 and QT-0355 in the draft,
 * "QT-0355 tu" takes out the first two.
 */
function withoutSome(draft: BatchPaymentDraft, words: string): Fewer | null {
  const { payments } = draft;
  const [leaving, staying] = [
    (words.match(OUT) ?? []).flatMap(invoiceRefsIn),
    invoiceRefsIn(ONLY.exec(words)?.[0] ?? ''),
  ];
  // "Only" counts just when it names a payment of this draft. Otherwise "only" with a number from
  // elsewhere would take out every payment.
  const isOut = (payment: InvoicePaymentDraft) =>
    isOf(leaving)(payment) || (staying.length > 0 && payments.some(isOf(staying)) && !isOf(staying)(payment));
  const out = payments.filter(isOut);
  if (out.length === 0) return null;
  if (out.length === payments.length) return { draft, message: LEFT_NONE };
  // What remains once the clauses are cut: "QT-0378 peke yake kwa leo" leaves "kwa leo", which the
  // last pattern strips, so nothing is left to explain.
  const rest = tidy(
    words
      .replace(OUT, ' ')
      .replace(ONLY, ' ')
      .replace(/^[\s,.]*(?:kwanza|for now|out|(?:kwa )?leo|today)?[\s,.]*/i, ''),
  );
  return {
    draft: { ...draft, payments: payments.filter((payment) => !isOut(payment)) },
    note: `${out.map(({ invoiceNumber }) => invoiceNumber).join(', ')}: haitalipwa sasa.`,
    rest: ONLY_WHY.test(rest) ? '' : rest,
  };
}

/**
 * Spread over a payment, the undefined keys overwrite the old amounts, so no earlier figure stays
 * beside the typed one. Without an amount it clears the typed one too, which is how "full" undoes
 * a part payment.
 */
const withAmount = (typedAmount: number | undefined, currency: Currency | null = null) => ({
  typedAmount,
  typedCurrency: currency === 'USD' ? ('usd' as const) : currency === 'TZS' ? ('tzs' as const) : undefined,
  amount: undefined,
  amountUsd: undefined,
});

/**
 * Invoice numbers are blanked out first, or the digits of "HC-0282" could be read as an amount.
 */
const namedAmountsIn = (words: string) =>
  readNamedAmounts(invoiceRefsIn(words).reduce((left, number) => left.replace(number, ' ; '), words)).filter(
    ({ isDoubtful }) => !isDoubtful,
  );

/** "HL-0376 full, HC-0282 only 1.2m": of each invoice is paid what stands beside it. */
function withOwnAmounts(draft: BatchPaymentDraft, words: string): Said | null {
  let { payments } = draft;
  // A lone number isn't split off: "weka 500k HC-0282" would fall into an amount without an
  // invoice and an invoice without an amount, and be rejected.
  const parts = invoiceRefsIn(words).length > 1 ? words.split(NEXT_NUMBER) : [words];
  for (const part of parts) {
    const [number] = invoiceRefsIn(part);
    const payment = number && payments.find(isOf([number]));
    // "HC-0346 ongeza 500k"
    const amount = payment ? amountOfOne(payment, number, part) : namedAmountsIn(part)[0];
    // Words for the whole balance count only if the part has no amount of its own.
    const isSaid = Boolean(amount?.value) || (namedAmountsIn(part).length === 0 && wholeIn(part) !== null);
    // One part that doesn't fit rejects the whole reply, so amounts are never applied to just some
    // of the invoices named.
    if (number ? !payment || !isSaid : amount) return null;
    const own = withAmount(amount?.value ?? undefined, amount?.currency);
    if (number) payments = payments.map((payment) => (isOf([number])(payment) ? { ...payment, ...own } : payment));
  }
  return { draft: { ...draft, payments } };
}

/** "QT-0355 iende QIM dollars, HC-0368 iende HARBO dollars" */
async function withOwnSources(draft: BatchPaymentDraft, numbers: readonly string[], turn: Turn): Promise<Said | null> {
  const order = await readOrderInPieces(turn, turn.words);
  const accounts = order.pieces.flatMap((piece) => (piece.is === 'name' ? (piece.named.account?.records ?? []) : []));
  const [number, another] = numbers;
  // One number and one matching account belong together wherever they stand. The key is in lower
  // case because the lookup below is.
  const ofOne =
    number && !another && accounts.length === 1 ? { [number.toLowerCase()]: accounts[0]?.label } : undefined;
  const accountOf = accountsByInvoice(order, numbers) ?? ofOne;
  if (!accountOf) return null;
  const own = draft.payments.flatMap(({ invoiceNumber = '' }) => {
    const accountLabel = accountOf[invoiceNumber.toLowerCase()];
    return accountLabel ? [[invoiceNumber, { paymentType: 'bank', accountLabel }] as const] : [];
  });
  // Accounts named now replace earlier ones of the same invoices, and those of other invoices
  // stay.
  return own.length > 0 ? { draft: { ...draft, sourceOf: { ...draft.sourceOf, ...Object.fromEntries(own) } } } : null;
}

/** "Toa HC-0236", "ongeza HC-0236", but "toa HC-0236 pdf" is a file. */
export function changesInvoices(draft: BatchPaymentDraft, words: string): boolean {
  // Here withoutSome serves as a test alone. A reply that would take out every invoice counts too,
  // since its message is not null.
  const isNamed = invoiceRefsIn(words).length > 0 && !namesFileFormat(words) && !hasQuestionWord(words);
  return isNamed && (ADDS.test(words) || withoutSome(draft, words) !== null);
}

/**
 * What a reply says of single invoices of those that are paid together: "toa HC-0236", "ongeza HC-0236", "HC-0236 iwe
 * 1m". Null where it speaks of none, or only names them again.
 */
export async function saidOfInvoices(draft: BatchPaymentDraft, turn: Turn): Promise<Said | null> {
  const { payments } = draft;
  const { rest } = readNote(turn.words);
  const words = withReasonsOut(rest);
  const numbers = invoiceRefsIn(words);
  const [amount, another] = namedAmountsIn(words);
  if (numbers.length === 0) {
    const [payment, more] = payments;
    // With a single payment, an amount needs no number. Two amounts leave it open which one is
    // meant.
    const only =
      payment && !more && amount?.value && !another
        ? amountOfOne(payment, payment.invoiceNumber ?? '', words)
        : undefined;
    if (payment && only?.value) {
      return { draft: { ...draft, payments: [{ ...payment, ...withAmount(only.value, only.currency) }] } };
    }
    if (leavesOneOut(words)) return { draft, message: whichOut(payments) };
    if (speaksOfOne(words, payments)) return { draft, message: whichOne(payments) };
    // Repeating a figure of the draft changes nothing. With payments of 500000 and 700000,
    // "1200000" or "500000" gives null, while "600000" brings the question.
    const shown = [totalOf(payments), ...payments.flatMap((payment) => [payment.amount, payment.amountUsd])];
    return amount?.value && !shown.includes(amount.value) ? { draft, message: whichInvoice(payments) } : null;
  }
  // Meant for an invoice that joins, as in "ongeza HC-0236 500k". With several numbers it would be
  // unclear whose amount it is.
  const only =
    amount?.value && !another && numbers.length === 1 ? withAmount(amount.value, amount.currency) : undefined;
  const fewer = withoutSome(draft, words);
  // Numbers the draft doesn't hold. They join after the others are taken out, so a replacement
  // lands in the shorter draft.
  const others = numbers.filter((number) => !payments.some(isOf([number])));
  // "HL-0370 sio, ni HC-0346"
  if (others.length > 0 && !fewer?.message) return withOthers(fewer?.draft ?? draft, others, { ...turn, words }, only);
  // Takes the draft from before the removal, so that the numbers of removed invoices are also cut
  // from the remaining words.
  if (fewer) return { ...fewer, left: await leftBeside(fewer.rest ?? '', draft, turn) };
  // If every invoice is named as "full" and no amount is given, this result is passed over, and
  // the reply counts as naming them again unless it names accounts.
  const each = withOwnAmounts(draft, words);
  if (each && (amount || !payments.every(isOf(numbers)))) return each;
  // An amount is there but couldn't be tied to the invoices, so it is asked about rather than
  // dropped.
  if (amount) return { draft, message: whichInvoice(payments) };
  const own = await withOwnSources(draft, numbers, { ...turn, words });
  return own ?? (payments.every(isOf(numbers)) ? null : { draft, message: notOfOne(numbers) });
}

/** What is said besides: why it is so, or a figure or a name that is asked about. */
async function leftBeside(text: string, { payments }: BatchPaymentDraft, turn: Turn): Promise<readonly LeftWords[]> {
  if (!text) return [];
  // Without this, the digits of an invoice number would make any remark weighty.
  const besides = payments.reduce((rest, { invoiceNumber = '' }) => rest.replace(invoiceNumber, ''), text);
  const isWeighty = /\d/.test(besides) || namePlacesIn(text, await knownNames(turn)).length > 0;
  return [{ text, isWeighty, isPlain: false }];
}

/**
 * The dollar amount stands in for the other where there is one, so a payment isn't counted twice.
 * One with neither counts as 0.
 */
const totalOf = (payments: readonly InvoicePaymentDraft[]) =>
  payments.reduce((sum, { amount = 0, amountUsd }) => sum + (amountUsd ?? amount), 0);

/** "Post the 4,300", where that is what they come to, only names them. */
export const withoutTotal = (words: string, { payments }: BatchPaymentDraft): string =>
  readNamedAmounts(words)
    .filter(({ value }) => value === totalOf(payments))
    .reduceRight((left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`, words);

async function withOthers(
  draft: BatchPaymentDraft,
  numbers: readonly string[],
  turn: Turn,
  amount: Partial<InvoicePaymentDraft> = {},
): Promise<Said> {
  const named = numbers.join(', ');
  // Naming an unknown invoice isn't enough to pay it. The reply must ask to add it, put it beside
  // the others or swap it in; otherwise the message tells how to add it.
  if (!ADDS.test(turn.words) && !comesBesides(turn.words) && !REPLACES.test(turn.words)) {
    return { draft, message: `${named}: haimo kwenye malipo haya. Kuiongeza, andika "ongeza ${named}".` };
  }
  const invoices = await unpaidInvoicesFor(turn);
  const found = numbers.map((number) => invoicesWrittenAs(invoices, number));
  // Each number must fit exactly one unpaid invoice. If one fits none or several, nothing joins.
  if (found.some(({ length }) => length !== 1)) {
    return { draft, message: `Sikupata ${named} kati ya invoice zinazodaiwa. Andika ndio kuona muhtasari tena.` };
  }
  // The new payments take the date of the batch, since one date holds for all. The typed amount,
  // if there is one, comes last.
  const joining = found.flat().map((invoice) => {
    const number = readInvoiceNumber(invoice);
    return {
      invoiceId: paidInvoiceId(invoice),
      invoiceQuery: number,
      invoiceNumber: number,
      paymentDate: draft.paymentDate,
      ...amount,
    };
  });
  return { draft: { ...draft, payments: [...draft.payments, ...joining] } };
}
