import { readPrintedDate } from './readPrintedDate';

/** True for a date that exists, in a plausible year. */
export function realCalendarDate(text: string): boolean {
  const day = readPrintedDate(text);
  return day >= '1990' && day < '2101';
}

const KINDS = ['from', 'issued', 'to', 'rangeFrom', 'rangeTo'] as const;
type DayKind = (typeof KINDS)[number];

const PIECES = new RegExp(
  [
    String.raw`\b(?<from>valid\s*from|start\s*date|date\s*of\s*issue|commenc\w+|inception(?:\s*date)?|tarehe\s+ya\s+kuanza|inaanza(?:\s+kutumika)?|effective(?:\s*(?:date|from))?)\b`,
    String.raw`\b(?<issued>(?:issue|inspection)\s*date|date\s*of\s*(?:inspection|calibration|examination)|(?:date\s*)?(?:examined|inspected)(?:\s*on)?|issued|(?:tarehe\s+ya\s+ku|ime)tolewa)\b`,
    String.raw`\b(?<to>valid\s*(?:to|until|till)|expir(?:y|es|ed|ing)(?:\s*date)?|date\s*of\s*expiry|end\s*date|next\s*(?:due|inspection|calibration|examination)(?:\s*date)?|(?:tarehe\s+ya\s+ku|ina|ita)(?:isha|malizika)|tarehe\s+ya\s+mwisho|mwisho\s+wa\s+matumizi)\b`,
    String.raw`\b(?<rangeFrom>from|du|kuanzia)\b`,
    String.raw`(?<rangeTo>\b(?:to|until|till|au|hadi|mpaka)\b|(?<=\d\s+)[-–](?=\s+\d))`,
    String.raw`(?<day>\b\d{1,2}[/. -](?:\d{1,2}|[a-z0-9]{3,9})[/. -](?:\d{4}|\d\d)\b|\b\d{4}-\d\d-\d\d\b)`,
  ].join('|'),
  'gi',
);
const CODES = /^(?:\s*(?:T ?\d{3} ?[A-Z]{3}\b|(?!\S*20\d\d\b)(?=\S*[A-Z])(?=\S*\d{3})[A-Z\d/-]{5,}(?!\S)))+/gm;
/** Cards may repeat a label in French before the date. */
const BETWEEN = /^[^\d]{0,40}$/;
/** "To" must stand directly before the date. "To: HARBO CARRIERS 20/10/2026" isn't an expiry date. */
const NEXT_TO_RANGE = /^(?:[^\da-z]|\b(?:tarehe|date|the|noon|midnight|of|on)\b)*$/i;

export interface ValidityDates {
  readonly from: readonly string[];
  readonly to: readonly string[];
}

/** The dates are as printed, in their order. */
export function validityDates(text: string): ValidityDates {
  const days: Record<DayKind, string[]> = { from: [], issued: [], to: [], rangeFrom: [], rangeTo: [] };
  /** Labels that don't have a date yet. Two labels may stand above their two dates. */
  let open: readonly DayKind[] = [];
  let unnamed = '';
  let end = 0;
  // Removes the numbers of fields, as in "2. VALID TO".
  const plain = text
    .replace(/(?<![\w./-])\d{1,2}\.(?=\s|[a-z])/gi, '  ')
    // Removes document numbers and plates, which may stand before the dates in a table.
    .replace(CODES, (codes) => ' '.repeat(codes.length));
  for (const { 0: piece, index, groups = {} } of plain.matchAll(PIECES)) {
    const between = open.some((kind) => !kind.startsWith('range')) || open.length === 0 ? BETWEEN : NEXT_TO_RANGE;
    if (!between.test(plain.slice(end, index))) [open, unnamed] = [[], ''];
    end = index + piece.length;
    const label = KINDS.find((kind) => groups[kind]);
    if (label) {
      const isFrench = open.some((kind) => isEnd(kind) === isEnd(label));
      if (!isFrench) open = [...open, label];
      continue;
    }
    const [kind, ...others] = open;
    const day = piece.replaceAll(' ', '-');
    if (!realCalendarDate(day)) continue;
    if (kind) days[kind].push(day);
    if (kind === 'rangeTo' && unnamed) days.rangeFrom.push(unnamed);
    unnamed = kind ? '' : day;
    open = others;
  }
  const firstFound = (...kinds: readonly DayKind[]) =>
    kinds.map((kind) => days[kind]).find(({ length }) => length > 0) ?? [];
  return { from: firstFound('from', 'rangeFrom', 'issued'), to: firstFound('to', 'rangeTo') };
}

function isEnd(kind: DayKind): boolean {
  return kind === 'to' || kind === 'rangeTo';
}
