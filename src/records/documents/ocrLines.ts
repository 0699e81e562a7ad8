/*
 * Rebuilds the reading order of a photo from the places of its pieces of text. Sorted from the
 * top, stray letters first take the height of their plate, because rows join only pieces of
 * similar height. Letters still alone after that go to a neighbouring row, and then amounts go to
 * their labels. At the end, each row is put in order from left to right and wide gaps become
 * breaks. Each step needs the result of the one before.
 */
import type { RecognisedText } from '@/platform/textRecognition';

import {
  compactGlyph,
  glyphsIn,
  horizontalGap,
  isPlateFragment,
  median,
  mergeFrames,
  type OcrGlyph,
  verticalCenter,
} from './ocrGlyphs';

/** Separates two documents in the text of one photo. */
export const OCR_DOCUMENT_BREAK = '\f';

type Row = readonly OcrGlyph[];

const IS_LABELLED = /\b(?:premium|prime|levy|total|insurer|assureur|policy|registration|signature)\b/i;
/**
 * This and `AMOUNT` are global, so they are used with `replace` and `match`; `test` would keep its
 * position between calls.
 */
const CURRENCY = /\b(?:TZS|TSH|USD)\b/gi;
/**
 * "1 200 000" is one amount, but "90,000 16,200" are two, since a group after the first needs
 * three digits.
 */
const AMOUNT = /\d{1,3}(?:[\s.,]+\d{3})+|\d{3,}/g;
const COVER_LABELS: readonly RegExp[] = [
  /\b(?:premium|prime)\b/i,
  /\blevy\b|\btax\s*&\s*lev\b|tax&levy/i,
  /\btotal\b/i,
];

/**
 * Turns what OCR saw into text, with a break between documents. OCR often separates the last letter from a plate, and
 * amounts from their labels. Both are put back.
 */
export function linearizeOcrBlocks(blocks: RecognisedText['blocks'] = [], fallbackText = ''): string {
  const glyphs = [...glyphsIn(blocks)].sort((a, b) => a.top - b.top || a.left - b.left);
  const rows = snapMoneyOntoLabels(absorbAdjacentGlyphs(rowsOf(snapTrailingGlyphs(glyphs))));
  return documentsIn(rows).trim() || fallbackText.trim();
}

/** Moves the last letter of a plate to the height of the plate. */
function snapTrailingGlyphs(glyphs: Row): Row {
  // Only the tops of single characters change in here. A plate has at least four, so its own top
  // stays as it was read.
  const tops = glyphs.map(({ top }) => top);
  const at = (index: number, glyph: OcrGlyph) => ({ ...glyph, top: tops[index] ?? glyph.top });
  glyphs.forEach((glyph, index) => {
    if (compactGlyph(glyph).length !== 1) return;
    const near = glyphs.flatMap((each, place) => {
      const plate = at(place, each);
      const scale = Math.max(plate.height, glyph.height);
      const gap = horizontalGap(plate, glyph);
      // The letter may overlap the plate by its own width, or stand up to 2.2 heights to the
      // right: 44 pixels at a height of 20.
      const isBeside = gap >= -glyph.width && gap <= 2.2 * scale;
      const isLevel = Math.abs(verticalCenter(plate) - verticalCenter(glyph)) <= 1.6 * scale;
      return place !== index && isPlateFragment(plate) && isBeside && isLevel ? { gap, top: plate.top } : [];
    });
    const nearest = near.sort((a, b) => a.gap - b.gap)[0];
    if (nearest) tops[index] = nearest.top;
  });
  return glyphs.map((glyph, index) => at(index, glyph));
}

/**
 * Needs pieces sorted by their top, since each is compared with the latest row only. The first
 * piece of a row is the measure, so that a row can't drift down piece by piece. Two pieces 20
 * pixels high may differ by 18.
 */
function rowsOf(glyphs: Row): readonly Row[] {
  const rows: OcrGlyph[][] = [];
  for (const glyph of glyphs) {
    const row = rows.at(-1);
    const first = row?.[0];
    const reach = Math.max(10, ((first?.height ?? 0) + glyph.height) * 0.45);
    if (row && first && Math.abs(glyph.top - first.top) <= reach) row.push(glyph);
    else rows.push([glyph]);
  }
  return rows;
}

function loneGlyph(row: Row | undefined): OcrGlyph | undefined {
  const [only, another] = row ?? [];
  return only && !another && compactGlyph(only).length === 1 ? only : undefined;
}

/** Moves a single character on a row of its own to the plate above or below it. */
function absorbAdjacentGlyphs(rows: readonly Row[]): readonly Row[] {
  const left = [...rows];
  // Goes upwards, so that removing a row shifts only those already dealt with.
  for (let index = left.length - 1; index >= 0; index--) {
    const glyph = loneGlyph(left[index]);
    if (!glyph) continue;
    // The row above is tried first.
    const home = [index - 1, index + 1].find((place) => {
      const row = left[place];
      return row && !loneGlyph(row) && row.some(isPlateFragment) && glyphBelongsToRow(glyph, row);
    });
    const row = home === undefined ? undefined : left[home];
    if (home === undefined || !row) continue;
    // This must come before the removal, which would shift a home that lies below.
    left[home] = [...row, glyph];
    left.splice(index, 1);
  }
  return left;
}

/**
 * The character may stand on either side of the row. With a row 20 pixels high, the centres may be
 * 23 apart.
 */
function glyphBelongsToRow(glyph: OcrGlyph, row: Row): boolean {
  const frame = mergeFrames(row);
  const scale = Math.max(frame.height, glyph.height, 16);
  if (Math.abs(verticalCenter(glyph) - verticalCenter(frame)) > 1.15 * scale) return false;
  return [horizontalGap(frame, glyph), horizontalGap(glyph, frame)].some(
    (gap) => gap >= -glyph.width && gap <= 2.2 * scale,
  );
}

function rowText(row: Row): string {
  return row.map(({ text }) => text).join(' ');
}

/**
 * Apart from a currency, no letter may be in it. "TZS 106,200" passes with its six digits.
 */
function isMoneyCell(text: string): boolean {
  const digits = text.replace(/\D/g, '').length;
  return !IS_LABELLED.test(text) && !/[A-Z]/i.test(text.replace(CURRENCY, '')) && digits >= 3 && digits <= 27;
}

/**
 * Each kind of label counts once, so "Premium Tax & Levy" scores 2.
 */
function coverLabelScore(text: string): number {
  return COVER_LABELS.filter((label) => label.test(text)).length;
}

/** Moves amounts on their own row to the nearest label. Several amounts go to the row with the most labels. */
function snapMoneyOntoLabels(rows: readonly Row[]): readonly Row[] {
  const left = [...rows];
  // From the bottom up, for the same reason as with single characters.
  for (let index = left.length - 1; index >= 0; index--) {
    const money = left[index];
    const text = money ? rowText(money) : '';
    if (!money || !isMoneyCell(text)) continue;
    // Measured between centres: 44 pixels for amounts 20 high.
    const reach = 2.2 * Math.max(12, ...money.map(({ height }) => height));
    const isSeveral = (text.match(AMOUNT) ?? []).length > 1;
    const near = left.flatMap((row, place) => {
      const label = rowText(row);
      // "Levy TZS 600. Your balance is" already has its amount.
      const score = coverLabelScore(label) - (label.match(AMOUNT) ?? []).length;
      const distance = Math.abs(verticalCenter(mergeFrames(money)) - verticalCenter(mergeFrames(row)));
      return place !== index && score > 0 && distance <= reach ? { place, row, score, distance } : [];
    });
    // For a single amount, only the distance counts. For several, it decides between rows with
    // equal scores.
    const [best] = near.sort((a, b) => (isSeveral ? b.score - a.score : 0) || a.distance - b.distance);
    if (!best) continue;
    left[best.place] = [...best.row, ...money];
    left.splice(index, 1);
  }
  return left;
}

/** A wide gap between two rows starts a new document. */
function documentsIn(rows: readonly Row[]): string {
  const frames = rows.map(mergeFrames);
  // Without any rows the median is 0, and 16 takes its place.
  const rowHeight = median(rows.map((row) => Math.max(...row.map(({ height }) => height)))) || 16;
  const gaps = frames.slice(1).map(({ top }, index) => top - (frames[index]?.top ?? 0) - (frames[index]?.height ?? 0));
  // Wide gaps are left out here, or the breaks themselves would raise the limit that finds them.
  const typicalGap = median(gaps.filter((gap) => gap <= 1.6 * rowHeight)) || 0.4 * rowHeight;
  // For rows 20 pixels high with gaps of 16, a break needs more than 64; with gaps of 5, more than
  // 56.
  const breakGap = Math.max(4 * typicalGap, 2.8 * rowHeight);
  return rows
    .map((row, index) => {
      const between = (gaps[index - 1] ?? 0) > breakGap ? OCR_DOCUMENT_BREAK : '\n';
      // Letters and amounts that were moved stand at the end of their row, so it is sorted by
      // place only now.
      return (index > 0 ? between : '') + rowText([...row].sort((a, b) => a.left - b.left));
    })
    .join('');
}
