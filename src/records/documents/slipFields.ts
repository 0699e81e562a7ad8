/** Receipts of tills and agents print labels and values, which are often read as two columns: first all labels, then all values. */
const LABELS = {
  terminalId: 'terminal\\s*id',
  merchantId: 'merchant\\s*id',
  transType: 'trans(?:action)?\\s*type',
  reference:
    'ref(?:erence)?\\.?(?:\\s*(?:no\\.?|number|#))?|transaction\\s*id|txn\\s*id|control\\s*(?:no|number)|receipt\\s*(?:no|number|#)',
  receiptNo: 'receipt',
  amount: 'amount|kiasi|total(?:\\s*amount)?',
  account: 'account|a/c',
  name: 'name',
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
    alone: new RegExp(`^(?:${LABELS[key]})$`, 'i'),
    withValue: new RegExp(`^(?:${LABELS[key]})\\s*[:-]?\\s+(\\S.*)$`, 'i'),
  }));
const STATUS = /^(?:transaction|approved|done)$/i;

function slipFieldKey(line: string): SlipFieldKey | undefined {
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

const LABEL_WORDS = new Set(
  (
    'receipt transaction approved payment amount cash deposit time name account terminal merchant transfer selcom ref ' +
    'reference done type no number id #'
  ).split(' '),
);

function usableReference(text: string | undefined): string | undefined {
  const written = text?.trim() ?? '';
  for (const token of written.split(/[\s,;|]+/)) {
    const word = token.toLowerCase();
    if (word === 'date') break;
    const code = token.replace(/[^a-z\d]/gi, '');
    const isLabel = LABEL_WORDS.has(word) || LABEL_WORDS.has(code.toLowerCase());
    if (!isLabel && /^[a-z\d]{5,22}$/i.test(code)) return code;
  }
  return /\d(?:[\s-]?\d){5,21}/.exec(written)?.[0].replace(/[\s-]/g, '');
}

const REFERENCE_LABEL =
  /\b(?:ref(?:erence)?\b(?:\s*(?:no\b\.?|number\b|#))?|transaction\s+id\b|txn\s+id\b|control\s+(?:no|number)\b|receipt\s+(?:no\b|number\b|#))/gi;
/** Messages of mobile money begin with theirs. */
const MESSAGE_REFERENCE =
  /\b(?=[a-z\d]*\d)([a-z\d]{8,12})\s+(?:confirmed|imethibitishwa)\b|\bkumbukumbu\s*(?:no|na|namba)?\.?\s*[:#]?\s*(?=[a-z\d]*\d)([a-z\d]{6,16})\b/i;
const TERMINAL_REFERENCE = /\bTID\s*[:#]?\s*(\d{6,22})\b/i;
const LONGEST_REFERENCE = 60;

function referenceAfterLabel(text: string): string | undefined {
  for (const { 0: label, index } of text.matchAll(REFERENCE_LABEL)) {
    const from = index + label.length;
    const found = usableReference(text.slice(from, from + LONGEST_REFERENCE));
    if (found) return found;
  }
  return undefined;
}

export function extractReference(text: string, fields: SlipFields): string | undefined {
  const [, first, later] = MESSAGE_REFERENCE.exec(text) ?? [];
  return (
    usableReference(fields.reference) ??
    referenceAfterLabel(text) ??
    first ??
    later ??
    usableReference(fields.receiptNo) ??
    TERMINAL_REFERENCE.exec(text)?.[1]
  );
}
