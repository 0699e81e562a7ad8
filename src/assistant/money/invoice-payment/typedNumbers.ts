import { IS_LEFT_OUT, LEAVES_OUT } from '@/assistant/reading/left-out/leavesOut';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { compactPlate } from '@/records/documents/truck-papers/fleetPlates';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { hasQuestionWord } from '../../language/questionTests';

/** "hl382", "HL 382" */
const IN_HASTE = /\b(?!(?:sio|siyo|si|not|ref|lpo|tzs|tsh|usd|na|ni|ya|wa|la|za)\b)[a-z]{2,4}[ -]?\d{2,6}\b/gi;

/** "Invoice 383" */
const ONLY_DIGITS =
  /\b(?:invoice|ankara)\s+(?:(?:no|namba|number|ya)\b\.?\s*)?(\d{2,5})\b(?![.,]\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd)\b)/gi;

/** "Sio 0370 ni 0321": no amount begins so. */
const WITH_ZERO =
  /(?<![\d.,:/+-]|(?:ishia|ending|ends|akaunti|account|a\/c|acc|simu|phone)\b[^\d,.;]{0,12})\b0\d{2,4}\b(?![.,:/-]?\d|\s\d{3}\b)/gi;

/** "Inv 370 and 321" */
const LISTED = new RegExp(
  wrapped`
    (?<=\b(?:invoices?|inv|ankara)\s+(?:(?:nos?|namba|numbers?|za|ya)\b\.?\s*)*)\d{2,5}
    (?:(?:\s*[,&]\s*|\s+(?:na|and)\s+)\d{2,5}(?![\d.,]*\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd|dola)\b))+
  `,
  'iu',
);

/** Without what people leave out. */
function keyOf(number: string): string {
  return number
    .toLowerCase()
    .replace(/[\s/-]/g, '')
    .replace(/^([a-z]+)0+/, '$1');
}

export function invoicesWrittenAs(invoices: readonly JsonRecord[], typed: string): readonly JsonRecord[] {
  return invoices.filter((invoice) => keyOf(readInvoiceNumber(invoice)) === keyOf(typed));
}

type ReadInvoices = () => Promise<readonly JsonRecord[]>;

/** The only invoice that goes by these digits. */
function numberOf(digits: string, invoices: readonly JsonRecord[]): string | undefined {
  const isSame = (number: string) => Number(/\d+$/.exec(number)?.[0]) === Number(digits);
  const [number, another] = invoices.map(readInvoiceNumber).filter(isSame);
  return another ? undefined : number;
}

/** Those that go by their digits, as the invoices have them; as typed where one of a list isn't known. */
export async function withListedNumbers(words: string, readInvoices: ReadInvoices): Promise<string> {
  const [listed = ''] = LISTED.exec(words) ?? [];
  // Questions may be about paid ones.
  const hasZero = words.search(WITH_ZERO) >= 0 && !hasQuestionWord(words);
  const invoices = listed || hasZero ? await readInvoices().catch(() => []) : [];
  const numbers = (listed.match(/\d+/g) ?? []).map((digits) => numberOf(digits, invoices));
  const named = listed && numbers.every(Boolean) ? words.replace(listed, numbers.join(' na ')) : words;
  return hasZero ? named.replace(WITH_ZERO, (typed) => numberOf(typed, invoices) ?? typed) : named;
}

const WITHOUT_UNIT = new RegExp(
  wrapped`
    (?<![\p{L}\d.,:/-]|(?:usd|dola|dollars?|\$|tar|tarehe|date|mil\p{L}*\.?|laki|elfu)\s?)\d{1,2}\.\d{1,3}
    (?=[\s,;!]|\.?$)(?!\s*(?:k|m|mil\p{L}*|elfu|laki|usd|dola|dollars?)(?!\p{L}))
  `,
  'giu',
);

const MAY_BE_DAY = /\.(?:0[1-9]|1[0-2])$/;

/** "HC-0209 3.9", "HL-0372 1.2 tu": beside an invoice of millions, as many of them. */
function withMillionsOwed(words: string, invoices: readonly JsonRecord[]): string {
  const owed = invoices
    .filter((invoice) => words.includes(readInvoiceNumber(invoice)) && !parseMoneyDigitsOnly(invoice.unpaid_amount_usd))
    .map(({ unpaid_amount }) => parseMoneyDigitsOnly(unpaid_amount));
  return words.replace(WITHOUT_UNIT, (typed) => {
    const value = Math.round(Number(typed) * 1_000_000);
    const isPart = value >= 1_000_000 && value < Math.max(0, ...owed) && !MAY_BE_DAY.test(typed);
    return isPart || owed.includes(value) ? `${typed}m` : typed;
  });
}

/** "Lipa hl382" with the number as the invoice has it: "lipa HL-0382". The list is read only where a word may be one. */
export async function withNumbersAsWritten(words: string, readInvoices: ReadInvoices): Promise<string> {
  if (words.search(IN_HASTE) < 0 && words.search(ONLY_DIGITS) < 0) return words;
  const invoices = await readInvoices().catch(() => []);
  // "Invoice ya 315 DXS" is that of the truck.
  const isTruck = (text: string) =>
    invoices.some((invoice) => {
      const plate = compactPlate(readTruckFromInvoiceRow(invoice));
      return plate !== '' && compactPlate(text).startsWith(plate.slice(1));
    });
  const whole = words.replace(ONLY_DIGITS, (typed, digits: string, at: number) => {
    const number = isTruck(words.slice(at + typed.length - digits.length)) ? undefined : numberOf(digits, invoices);
    return number ? `invoice ${number}` : typed;
  });
  const named = whole.replace(IN_HASTE, (typed) => {
    const [invoice, another] = invoicesWrittenAs(invoices, typed);
    return invoice && !another ? readInvoiceNumber(invoice) : typed;
  });
  return withMillionsOwed(named, invoices);
}

const DIGITS =
  /(?<![\p{L}\d.,/-]|\b(?:t|tzs|usd|kiasi|amount)\s+)\d{3,5}(?![.,]?\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd|dola)\b)/giu;
const IS_OUT = new RegExp(`^[\\s,]+${IS_LEFT_OUT}(?!\\p{L})`, 'iu');
const OUT_BEFORE = new RegExp(`(?<!\\p{L})${LEAVES_OUT}\\s+(?:(?:ya|hiyo|ile|the)\\s+)?$`, 'iu');

/**
 * "0382 itoe", of the invoices that a talk is about: with its whole number. Of those that are only `listed` somewhere, "300 iache"
 * may be an amount.
 */
export function withNumbersOfTalk(words: string, numbers: readonly string[], listed: readonly string[] = []): string {
  return words.replace(DIGITS, (digits, at: number) => {
    const known = digits.startsWith('0') ? [...numbers, ...listed] : numbers;
    const [number, another] = new Set(known.filter((each) => Number(/\d+$/.exec(each)?.[0]) === Number(digits)));
    const isWhole =
      number &&
      words
        .slice(0, at)
        .toLowerCase()
        .trimEnd()
        .endsWith(number.replace(/\W?\d+$/, '').toLowerCase());
    const isOut = IS_OUT.test(words.slice(at + digits.length)) || OUT_BEFORE.test(words.slice(0, at));
    return number && !another && !isWhole && (digits.startsWith('0') || isOut) ? number : digits;
  });
}
