import { wrapped } from '@/core/text/wrapped';
import { inDigits, inLetters } from '@/records/documents/photo-text/ocrGlyphs';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';

/** Receipts of tills and agents print labels and values, which are often read as two columns: first all labels, then all values. */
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

export function linesOf(text: string): readonly string[] {
  return text.split(/[\r\n\f]+/).flatMap((line) => line.trim() || []);
}

/** Labels with their values; the first of each counts. */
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
    // With one missing, nobody knows whose value each is.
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
/** Also one in groups: "0123 4567 89". Behind "KSB99120477", a lone digit is a speck. */
const CODE = /(?<![a-z\d])(?=[a-z./-]*\d)[a-z\d][\w./-]*(?: (?:\d[\d-]+|(?<=(?<![a-z\d])\d+ )\d)(?!\w|\.\w))*/i;
const LONGEST_REFERENCE = 22;

/** No part of a code: "OT/26/10/5518" */
const DAY_ALONE = new RegExp(`(?<![a-z\\d]/)(?:${DAY_IN_LINE.source})(?!\\d|/)`, 'gi');

/** "CO261017.0918.K33871": how a wallet builds its codes tells a letter from the digit that looks like it. */
const CODE_OF_WALLET = /^([a-z\d]{2})(\d{6}\.\d{4}\.[a-z])([a-z\d]{5})\.?$/i;

function asWalletsBuildIt(code: string): string {
  const [, letters, middle, digits] = CODE_OF_WALLET.exec(code) ?? [];
  // They print capitals: "Cl" is read where "CI" stands.
  return letters && middle && digits ? inLetters(letters.replaceAll('l', 'I'), 'I') + middle + inDigits(digits) : code;
}

/** "MK/26/0%9": a sign that stands for what couldn't be read */
const UNREAD = /^[%°©®@&?€£§¢~^]/;

/** The first code of a line. Days, times, amounts and trucks name no payment, and neither do words. */
function codeIn(line: string, shortest: number): string | undefined {
  const rest = [DAY_ALONE, TIME, AMOUNT, TANZANIAN].reduce((left, other) => left.replace(other, ' ; '), line);
  const { 0: found, index } = CODE.exec(rest) ?? { 0: '', index: 0 };
  if (UNREAD.test(rest.slice(index + found.length))) return undefined;
  const code = asWalletsBuildIt(found).replace(/[^a-z\d]/gi, '');
  return code.length >= shortest && code.length <= LONGEST_REFERENCE ? code : undefined;
}

const SHORTEST_ALONE = 5;
const NUMBER = String.raw`(?:no\b|n[°º]|number\b|namba\b|na\b|id\b|#)`;
/** With single strokes between them. Each text fits in one way only: a smudged line of letters would take minutes otherwise. */
const LETTERS = '(?:[A-Z](?:[/-]?[A-Z])*[/-]?)?';
/** "KSB-FX-10447", "77/3391", "GH 2207" */
const CODE_NEXT = wrapped`
  (?=
    [\s:|]*(?:
      (?!(?:for|of|the|on|from|to|a\/?c|acc|date|tel|ya|za|kwa|na|no|tzs|tshs?|usd)\b)[A-Z]{2,4} |
      ${LETTERS}
    )(?:\d{1,4}[/-])*\d{3}
  )
`;
/** What is called a reference goes before other numbers of the payment. Photos see "Ret" for "Ref". */
const REFERENCE_LABELS = [
  wrapped`
    (?<!\b(?:bill|invoice|order|beneficiary|customer|output|input) )
    (?:ref(?:erence)?(?! invoice)|rejea|rrn(?=\W*\d[\d ]{5})|ret(?=\W+[A-Z]{1,4}\d{5}))\b(?:\s*${NUMBER})?
  `,
  wrapped`
    (?:transaction|trans?|txn?|control|receipt|rcpt|slip|copy|deal|ticket|tiketi|voucher|stakabadhi|risiti|re[cç]u|quittance)
    (?:\b\.?\s*${NUMBER}|id\b)|r\/no\b|
    (?:receipt|rcpt|slip|t(?:ic)?ke?t|voucher|advice|confirmation|stakabadhi|risiti|re[cç]u)\b(?:\s*n[oa]\b)?
    ${CODE_NEXT}|(?:namba|number) (?:ya|of) (?:risiti|stakabadhi|muamala|receipt)|
    (?:muamala|kumb(?:ukumbu)?)\b(?!\W+[yz]a malipo)(?:\s*${NUMBER})?(?=\s*[.:#]|\s+(?=[A-Z]*\d)[A-Z\d]{6}|(?:\s\d{3,4}){3}(?![\d,.]\d))
  `,
  wrapped`
    (?<!\b(?:your|our) )
    (?:inv(?:oice)?|ankara|facture|bill|cash sale|(?:credit|debit|delivery) note|(?:purchase|sales|fuel|work) order)\b\s*
    (?:${NUMBER}|:|${CODE_NEXT})
  `,
  // "PETTY CASH VOUCHER", and its number below. Photos see a letter in the lines of a form.
  String.raw`(?<=^|\n)(?:n[oa]|namba)\b\.?(?: [a-z]:)?${CODE_NEXT}`,
  // Of a card's receipt, the short one is the terminal's.
  String.raw`tid\b(?=\W+[\w.]{10})`,
  // What a teller's machine or a cashpoint prints below, after which number it was of the day
  String.raw`(?:(?:seq|trace)\W+\d{1,6}\W+(?=[A-Z]{2}\d{6})|txn|trx|trn|cwd|cdp|seq|trace)\b(?=\W*[A-Z]{0,4}-?\d{3})`,
].map((label) => new RegExp(String.raw`\b(?:${label})`, 'gi'));
/** A garage's bill has a number of its own beside that of the job. */
const OF_JOB = new RegExp(String.raw`\bjob card\b\s*(?:${NUMBER}|:|${CODE_NEXT})`, 'gi');
/** Before "No. 123": then it is the number of something else. */
export const OF_SOMETHING_ELSE = new RegExp(
  wrapped`
    \b(?:
      z|tin|vrn|vat|reg|tel|phone|simu|mobile|fax|account|acc|a\/c|akaunti|box|plot|truck|vehicle|gari|lori|trailer|
      trip|order|lpo|po|cheque|licen[cs]e|serial|seal|admission|member|student|customer|meter|wakala|agent
    )[\s.]*$
  `,
  'i',
);
/** "MPAKA CLEARING AGENTS No. 1847" */
const NUMBER_AT_END = new RegExp(String.raw`\bn[oa]\.?\s*:?\s*(${LETTERS}\d{3}[\w/-]*)(?=$|\s+(?:date|tarehe)\b)`, 'i');
/** "INVOICE" and its number below */
const BELOW_TITLE = /\b(?:invoice|note|receipt|risiti|stakabadhi)\s*\n((?=\S*\d{3})[a-z]{1,5}[/-][\w/-]+)\s*$/im;

function numberWithoutLabel(text: string): string | undefined {
  const atEnd = text.split('\n').flatMap((line) => {
    const found = NUMBER_AT_END.exec(line.trim());
    return found?.[1] && !OF_SOMETHING_ELSE.test(line.trim().slice(0, found.index)) ? found[1] : [];
  })[0];
  return codeIn(atEnd ?? BELOW_TITLE.exec(text)?.[1] ?? '', 1);
}

/** "Kariakoo, HL-0383 19 October 2026": letters, a stroke, and more than a few digits */
const NAMED_SO = /(?<![\w/-])(?=[a-z\d/-]*\d{3})[a-z]{2,5}[/-][a-z\d/-]*\d(?![\w/-])/gi;
const HEAD_LINES = 5;

const OF_OTHERS = /\b(?:(?:your|our)\s[a-z]+\s|(?:details|narration|maelezo|invoice|inv|for|by)\b.*)$/i;
/** On a cheque, the first number of its last line */
const OF_CHEQUE = /\bor (?:order|bearer)\b[\s\S]*^\W*(\d{6})\W+\d[\d\W]{8,}$/im;
/** On a card's slip, which has no other: "APPR 604418" */
const OF_CARD = /\bappr(?:oval)?(?: (?:code|no))?\W{1,3}(\d{6})\b/i;

/** The only code beside the day of a paper as it is printed, or that in the head of one which isn't about another. */
export function numberBesideDay(text: string, isOwnPaper: boolean): string | undefined {
  const lines = text.split('\n');
  const codesIn = (line: string) =>
    [...line.replace(DAY_ALONE, (day) => ' '.repeat(day.length)).matchAll(NAMED_SO)].flatMap(({ 0: code, index }) => {
      const before = line.slice(0, index);
      return OF_SOMETHING_ELSE.test(before) || OF_OTHERS.test(before) ? [] : code;
    });
  const dated = lines.filter((line) => line.search(DAY_ALONE) >= 0);
  const head = isOwnPaper ? lines.slice(0, HEAD_LINES) : [];
  const found = [dated, head].map((places) => new Set(places.flatMap(codesIn)));
  return [...(found.find(({ size }) => size === 1) ?? [])][0];
}

/** "TISS-KSB-118204", "FCY-014-0337 CR USD 1,700.00": banks stamp their number without a word. */
const STAMPED = /^\W*(?=(?:[a-z/-]*\d){5})([a-z]{2,5}[/-][a-z\d/-]*\d)(?![\w/-])/im;

/** "FT26358KRK0291 23DEC2026 12:41 TLR07", printed by the teller: two letters, the year and its day come first. */
const OF_TELLER = /(?<![A-Z\d])[A-Z]{2}\d\d[0-3]\d\d[A-Z\d]{3,10}(?![A-Z\d])/;

/** Messages of mobile money begin with theirs. */
export const OF_MESSAGE = /\b(?=[a-z\d]*\d)([a-z\d]{8,12})\s+(?:(?:confirmed|imethibitishwa)\b|confirm[ée](?![a-zé]))/i;

/** Theirs may have no digit at all: "DJHOGAJKYR Confirmed" */
const IN_CAPITALS = /\b([A-Z\d]{10})\s+(?:Confirmed|Imethibitishwa)\b/;

/** "CI261017.1402.K10021 Confirmed" */
const IN_MESSAGE = /\b[a-z\d]{2}\d{6}\.\d{4}\.[a-z][a-z\d]{5}\b/i;

/** "Branch Date Teller Txn ref", above "TUNDUMA 29/12/2026 T004 CW26363-00871": the last heading has the last value. */
function codeBelow(heading: string, values: string): string | undefined {
  const isLastOfSeveral = /[a-z]+\W+[a-z]+\W*$/i.test(heading);
  const [last = ''] = /\S+$/.exec(values) ?? [];
  return (isLastOfSeveral ? codeIn(last, SHORTEST_ALONE) : undefined) ?? codeIn(values, SHORTEST_ALONE);
}

function referenceAfterLabel(text: string, labels: readonly RegExp[]): string | undefined {
  for (const { 0: label, index } of labels.flatMap((each) => [...text.matchAll(each)])) {
    const [line = '', next = ''] = text.slice(index + label.length).split('\n');
    const [heading = ''] = text.slice(0, index).split('\n').slice(-1);
    const found = codeIn(line, 1) ?? (/[a-z]/i.test(line) ? undefined : codeBelow(heading, next.trim()));
    if (found) return found;
  }
  return undefined;
}

/** "FISCAL RECEIPT", above the number under which its shop pays taxes */
const OF_TAXPAYER = /\b(?:tin|vrn|uin)\b\W{0,3}\d[\d-]*/gi;

/** A bill has a number of its own; a payment may only name what it was for. */
export function extractReference(printed: string, fields: SlipFields, isBill: boolean): string | undefined {
  const text = printed.replace(OF_TAXPAYER, ' ; ');
  return (
    codeIn(fields.reference ?? '', 1) ??
    (OF_MESSAGE.exec(text) ?? IN_CAPITALS.exec(text))?.[1] ??
    // Beside it, a wallet names the bill that was paid.
    codeIn(IN_MESSAGE.exec(text)?.[0] ?? '', SHORTEST_ALONE) ??
    referenceAfterLabel(text, REFERENCE_LABELS) ??
    codeIn(fields.number ?? '', 1) ??
    codeIn(fields.receiptNo ?? '', SHORTEST_ALONE) ??
    numberWithoutLabel(text) ??
    referenceAfterLabel(text, [OF_JOB]) ??
    OF_CHEQUE.exec(text)?.[1] ??
    OF_CARD.exec(text)?.[1] ??
    codeIn(numberBesideDay(text, isBill) ?? STAMPED.exec(text)?.[1] ?? OF_TELLER.exec(text)?.[0] ?? '', SHORTEST_ALONE)
  );
}
