import { TANZANIAN_PLATE } from './fleetPlates';
import { correctOcrDigits, correctOcrLetters } from './ocrGlyphs';
import { DATE_IN_TEXT_PATTERN } from './sheetDates';

/** Labels on receipts. OCR often reads them as two columns: first all labels, then all values. */
const LABELS = {
  terminalId: 'terminal\\s*id',
  merchantId: 'merchant\\s*id',
  transType: 'trans(?:action)?\\s*type',
  reference: 'ref(?:erence)?(?! invoice)\\.?(?:\\s*(?:no\\.?|number|id|#))?',
  number: 'transaction\\s*id|txn\\s*id|control\\s*(?:no|number)|receipt\\s*(?:no|number|#)',
  receiptNo: 'receipt',
  amount: 'amount|kiasi|total(?:\\s*amount)?',
  account: 'acc(?:ount)?(?:\\s*(?:no|number))?|a/c',
  name: '(?:acc(?:ount)?\\s*)?name|jina(?: la akaunti)?',
  charges: 'charges?|commission|fee',
  time: 'time|date|tarehe',
} as const;

export type SlipFieldKey = keyof typeof LABELS;
export type SlipFields = Partial<Readonly<Record<SlipFieldKey, string>>>;

interface LabelForm {
  readonly key: SlipFieldKey;
  readonly alone: RegExp;
  readonly withValue: RegExp;
}

function isFieldKey(key: string): key is SlipFieldKey {
  return key in LABELS;
}

const FORMS: readonly LabelForm[] = Object.keys(LABELS)
  .filter(isFieldKey)
  .map((key) => ({
    key,
    alone: new RegExp(`^(?:${LABELS[key]})\\s*:?$`, 'i'),
    withValue: new RegExp(`^(?:${LABELS[key]})\\s*[:-]?\\s+(\\S.*)$`, 'i'),
  }));
const STATUS = /^(?:transaction|approved|done)$/i;

export function slipFieldKey(line: string): SlipFieldKey | undefined {
  return FORMS.find(({ alone }) => alone.test(line))?.key;
}

function slipSameLine(line: string): { readonly key: SlipFieldKey; readonly value: string } | undefined {
  for (const { key, withValue } of FORMS) {
    const value = withValue.exec(line)?.[1]?.trim();
    if (value) return { key, value };
  }
  return undefined;
}

export function splitNonEmptyLines(text: string): readonly string[] {
  return text.split(/[\r\n\f]+/).flatMap((line) => line.trim() || []);
}

/** If a label occurs twice, the first one counts. */
export function pairSlipFields(lines: readonly string[]): SlipFields {
  const fields: Partial<Record<SlipFieldKey, string>> = {};
  let at = 0;
  while (at < lines.length) {
    const labels = takeWhile(lines.slice(at), slipFieldKey);
    if (labels.length === 0) {
      const pair = slipSameLine(lines[at] ?? '');
      if (pair) fields[pair.key] ??= pair.value;
      at += 1;
      continue;
    }
    at += labels.length;
    const values: string[] = [];
    for (; at < lines.length && values.length < labels.length; at += 1) {
      const line = lines[at] ?? '';
      if (slipFieldKey(line) || slipSameLine(line)) break;
      if (!STATUS.test(line)) values.push(line);
    }
    // If one is missing, we can't tell which value belongs to which label.
    if (values.length === labels.length) {
      for (const [place, key] of labels.entries()) fields[key] ??= values[place];
    }
  }
  return fields;
}

function takeWhile<Found>(lines: readonly string[], read: (line: string) => Found | undefined): readonly Found[] {
  const found: Found[] = [];
  for (const line of lines) {
    const next = read(line);
    if (next === undefined) break;
    found.push(next);
  }
  return found;
}

const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;
const AMOUNT = /(?<![\w.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?!\w)/g;
/** A code with digits. It may be in groups, as in "0123 4567 89". */
const CODE = /(?<![a-z\d])(?=[a-z./-]*\d)[a-z\d][\w./-]*(?: \d[\d-]*(?![\w.]))*/i;
const LONGEST_REFERENCE = 22;

/** A date that isn't part of a code such as "OT/26/10/5518". */
const DAY_ALONE = new RegExp(`(?<![a-z\\d]/)(?:${DATE_IN_TEXT_PATTERN.source})(?!\\d|/)`, 'gi');

/** The form of codes such as "CO261017.0918.K33871" shows where OCR has confused letters and digits. */
const CODE_OF_WALLET = /^([a-z\d]{2})(\d{6}\.\d{4}\.[a-z])([a-z\d]{5})$/i;

function asWalletsBuildIt(code: string): string {
  const [, letters, middle, digits] = CODE_OF_WALLET.exec(code) ?? [];
  return letters && middle && digits ? correctOcrLetters(letters, 'I') + middle + correctOcrDigits(digits) : code;
}

/** Signs that OCR returns for an unreadable character, as in "MK/26/0%9". */
const UNREAD = /^[%°©®@&?€£§¢~^]/;

function codeIn(line: string, shortest: number): string | undefined {
  const rest = [DAY_ALONE, TIME, AMOUNT, TANZANIAN_PLATE].reduce((left, other) => left.replace(other, ' ; '), line);
  const { 0: found, index } = CODE.exec(rest) ?? { 0: '', index: 0 };
  if (UNREAD.test(rest.slice(index + found.length))) return undefined;
  const code = asWalletsBuildIt(found).replace(/[^a-z\d]/gi, '');
  return code.length >= shortest && code.length <= LONGEST_REFERENCE ? code : undefined;
}

const SHORTEST_ALONE = 5;
const NUMBER = String.raw`(?:no\b|number\b|namba\b|na\b|id\b|#)`;
/** Matches if a code such as "KSB-FX-10447", "77/3391" or "GH 2207" follows. */
const CODE_NEXT = String.raw`(?=\s*:?\s*(?:(?!(?:for|of|the|on|from|to|a\/?c|acc|date|tel|ya|za|kwa|na|no|tzs|tshs?|usd)\b)[A-Z]{2,4} |(?:[A-Z]+[/-])*[A-Z]*)(?:\d{1,4}[/-])*\d{3})`;
/** Labels before the number of a payment, the best ones first. OCR may read "Ref" as "Ret". */
const REFERENCE_LABELS = [
  String.raw`(?<!\b(?:bill|invoice|order|beneficiary|customer|output|input) )(?:ref(?:erence)?(?! invoice)|rejea|rrn|ret(?=\W+[A-Z]{1,4}\d{5}))\b(?:\s*${NUMBER})?`,
  String.raw`(?:transaction|trans?|txn?|control|receipt|rcpt|slip|ticket|tiketi|voucher|stakabadhi|risiti)(?:\b\.?\s*${NUMBER}|id\b)|r\/no\b|(?:receipt|rcpt|slip|ticket|advice|confirmation|stakabadhi|risiti|re[cç]u)\b(?:\s*n[oa]\b)?${CODE_NEXT}|(?:namba|number) (?:ya|of) (?:risiti|stakabadhi|muamala|receipt)|(?:muamala|kumb(?:ukumbu)?)\b(?:\s*${NUMBER})?(?=\s*[.:#]|\s+(?=[A-Z]*\d)[A-Z\d]{6})`,
  String.raw`(?<!\b(?:your|our) )(?:inv(?:oice)?|ankara|bill|cash sale|(?:credit|debit|delivery) note|job card|(?:purchase|sales|fuel|work) order)\b\s*(?:${NUMBER}|:|${CODE_NEXT})`,
  // A "No." on a line of its own, for example below "PETTY CASH VOUCHER".
  String.raw`(?<=^|\n)(?:n[oa]|namba)\b\.?(?: [a-z]:)?${CODE_NEXT}`,
  // A short "TID" on a card receipt is the number of the terminal, so only a long one counts.
  String.raw`tid\b(?=\W+[\w.]{10})`,
  // Numbers at the end of receipts from bank counters and cash machines.
  String.raw`(?:txn|trx|cwd|cdp|seq|trace)\b(?=\W*[A-Z]{0,4}-?\d{3})`,
].map((label) => new RegExp(String.raw`\b(?:${label})`, 'gi'));
/** Words before a "No." that isn't the number of a payment, such as "TIN" or "phone". */
export const OTHER_NUMBER_LABEL =
  /\b(?:z|tin|vrn|vat|reg|tel|phone|simu|mobile|fax|account|acc|a\/c|akaunti|box|plot|truck|vehicle|gari|lori|trailer|trip|order|lpo|po|cheque|licen[cs]e|serial|seal|admission|member|student|customer|meter)[\s.]*$/i;
/** A number at the end of a line, as in "MPAKA CLEARING AGENTS No. 1847". */
const NUMBER_AT_END = /\bn[oa]\.?\s*:?\s*((?:[a-z]+[/-])*[a-z]*\d{3}[\w/-]*)(?=$|\s+(?:date|tarehe)\b)/i;
/** A number on the line below a title such as "INVOICE". */
const BELOW_TITLE = /\b(?:invoice|note|receipt|risiti|stakabadhi)\s*\n((?=\S*\d{3})[a-z]{1,5}[/-][\w/-]+)\s*$/im;

function numberWithoutLabel(text: string): string | undefined {
  const atEnd = text.split('\n').flatMap((line) => {
    const found = NUMBER_AT_END.exec(line.trim());
    return found?.[1] && !OTHER_NUMBER_LABEL.test(line.trim().slice(0, found.index)) ? found[1] : [];
  })[0];
  return codeIn(atEnd ?? BELOW_TITLE.exec(text)?.[1] ?? '', 1);
}

/** A document number without a label, such as "HL-0383": letters, a dash or slash, and at least three digits. */
const NAMED_SO = /(?<![\w/-])(?=[a-z\d/-]*\d{3})[a-z]{2,5}[/-][a-z\d/-]*\d(?![\w/-])/gi;
const HEAD_LINES = 5;

const OF_OTHERS = /\b(?:(?:your|our)\s[a-z]+\s|(?:details|narration|maelezo|invoice|inv|for|by)\b.*)$/i;
/** The number of a cheque is the first one in its last line. */
const OF_CHEQUE = /\bor (?:order|bearer)\b[\s\S]*^\W*(\d{6})\W+\d[\d\W]{8,}$/im;

/** The only code on the lines with a date, or at the top of a document that isn't about another one. */
export function findNumberNearDate(text: string, isOwnPaper: boolean): string | undefined {
  const lines = text.split('\n');
  const codesIn = (line: string) =>
    [...line.replace(DAY_ALONE, (day) => ' '.repeat(day.length)).matchAll(NAMED_SO)].flatMap(({ 0: code, index }) => {
      const before = line.slice(0, index);
      return OTHER_NUMBER_LABEL.test(before) || OF_OTHERS.test(before) ? [] : code;
    });
  const dated = lines.filter((line) => line.search(DAY_ALONE) >= 0);
  const head = isOwnPaper ? lines.slice(0, HEAD_LINES) : [];
  const found = [dated, head].map((places) => new Set(places.flatMap(codesIn)));
  return [...(found.find(({ size }) => size === 1) ?? [])][0];
}

/** The number of a bank's stamp, which has no label, such as "TISS-KSB-118204". */
const STAMPED = /^\W*(?=(?:[a-z/-]*\d){5})([a-z]{2,5}[/-][a-z\d/-]*\d)(?![\w/-])/im;

/** Messages of mobile wallets begin with the number of the payment. */
export const WALLET_MESSAGE_START =
  /\b(?=[a-z\d]*\d)([a-z\d]{8,12})\s+(?:(?:confirmed|imethibitishwa)\b|confirm[ée](?![a-zé]))/i;

/** The number of a wallet's payment, such as "CI261017.1402.K10021". */
const IN_MESSAGE = /\b[a-z\d]{2}\d{6}\.\d{4}\.[a-z][a-z\d]{5}\b/i;

function referenceAfterLabel(text: string): string | undefined {
  for (const { 0: label, index } of REFERENCE_LABELS.flatMap((each) => [...text.matchAll(each)])) {
    const [line = '', next = ''] = text.slice(index + label.length).split('\n');
    const found = codeIn(line, 1) ?? (/[a-z]/i.test(line) ? undefined : codeIn(next, SHORTEST_ALONE));
    if (found) return found;
  }
  return undefined;
}

/** A code at the top of a payment may belong to what was paid, so it only counts on bills. */
export function extractReference(text: string, fields: SlipFields, isBill: boolean): string | undefined {
  return (
    codeIn(fields.reference ?? '', 1) ??
    WALLET_MESSAGE_START.exec(text)?.[1] ??
    referenceAfterLabel(text) ??
    codeIn(IN_MESSAGE.exec(text)?.[0] ?? '', SHORTEST_ALONE) ??
    codeIn(fields.number ?? '', 1) ??
    codeIn(fields.receiptNo ?? '', SHORTEST_ALONE) ??
    numberWithoutLabel(text) ??
    OF_CHEQUE.exec(text)?.[1] ??
    codeIn(findNumberNearDate(text, isBill) ?? STAMPED.exec(text)?.[1] ?? '', SHORTEST_ALONE)
  );
}
