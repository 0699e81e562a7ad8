import { slipFieldKey } from '@/records/documents/slips/slipFields';
import type { OcrGlyph } from './ocrGlyphs';

type Row = readonly OcrGlyph[];

/** Forms repeat their labels in a second language: "Payer / Mlipaji" */
const OF_WHOM = String.raw`(?:\s+(?:account|a\/c|akaunti|customer|supplier|details|name|party))?(?:\s*\/[a-z ]+)?\W*$`;
const SIDES: readonly RegExp[] = [
  'from|kutoka|debit(?:ed)?|payer|paid by|sender|remitter|applicant|ordering|mtumaji|mlipaji',
  'to|kwenda|credit(?:ed)?|payee|paid to|receiver|recipient|beneficiary|mpokeaji|mlipwaji',
].map((side) => new RegExp(String.raw`^\W*(?:${side})${OF_WHOM}`, 'i'));

/** In heights of a line: a column begins where its label does. */
const ASIDE = 2;

const isBelow = (label: OcrGlyph) => (glyph: OcrGlyph) => Math.abs(glyph.left - label.left) < ASIDE * label.height;

/** "From account" and "To account" beside each other, each with its own lines below: one side is read after the other. */
export function sidesApart(rows: readonly Row[]): readonly Row[] {
  const at = rows.findIndex(
    (row) => row.length === SIDES.length && SIDES.every((side) => row.some(({ text }) => side.test(text))),
  );
  const labels = rows[at] ?? [];
  const below = at < 0 ? [] : rows.slice(at + 1);
  const isOfSide = (glyph: OcrGlyph) => labels.some((label) => isBelow(label)(glyph)) && !slipFieldKey(glyph.text);
  const end = below.findIndex((row) => !row.every(isOfSide));
  const values = end < 0 ? below : below.slice(0, end);
  const sides = labels.flatMap((label) => [
    [label],
    ...values.map((row) => row.filter(isBelow(label))).filter((row) => row.length > 0),
  ]);
  return [...rows.slice(0, Math.max(0, at)), ...sides, ...(at < 0 ? rows : below.slice(values.length))];
}
