import type { PrintFonts } from './printFonts';
import type { TrueTypeFont } from './trueTypeFont';

/** Narrows the widest columns until the table fits. Narrow columns, such as dates and amounts, keep their width. */
export function narrowColumnWidths(widths: readonly number[], available: number): readonly number[] {
  let room = available;
  let limit = Number.POSITIVE_INFINITY;
  const ascending = [...widths].sort((one, other) => one - other);
  for (const [index, width] of ascending.entries()) {
    const share = room / (ascending.length - index);
    if (width > share) {
      limit = share;
      break;
    }
    room -= width;
  }
  return widths.map((width) => Math.min(width, limit));
}

/** Narrows tables that are wider than the page because of long words. These words are then broken. */
export function fitWideTables(body: HTMLElement): void {
  for (const table of body.getElementsByTagName('table')) {
    const available = table.parentElement ? innerWidth(table.parentElement) : 0;
    if (table.style.tableLayout !== 'fixed' && table.offsetWidth > available + 1) {
      setWidths(table, narrowColumnWidths(readWidths(table), available));
    }
  }
}

/**
 * Gives a long table the column widths that the browser would choose for all its rows. Only the rows with the widest
 * texts and words are laid out for this.
 */
export function* fitLongTableColumns(
  table: HTMLTableElement,
  body: HTMLElement,
  fonts: PrintFonts,
): Generator<void, void> {
  const sample = table.ownerDocument.importNode(table, false);
  if (table.tHead) sample.append(table.tHead.cloneNode(true));
  for (const row of yield* decisiveRows(table, fonts.regular)) sample.append(row.cloneNode(true));
  body.replaceChildren(sample);
  setWidths(table, narrowColumnWidths(readWidths(sample), innerWidth(body)));
}

function* decisiveRows(table: HTMLTableElement, font: TrueTypeFont): Generator<void, ReadonlySet<HTMLTableRowElement>> {
  const widest: { text: number; word: number; textRow: HTMLTableRowElement; wordRow: HTMLTableRowElement }[] = [];
  for (const section of table.tBodies) {
    for (const row of section.rows) {
      for (const [column, cell] of [...row.cells].entries()) {
        if (cell.colSpan > 1) continue;
        const { text, word } = measure(cell.textContent ?? '', font, cell.classList.contains('figure'));
        widest[column] ??= { text: -1, word: -1, textRow: row, wordRow: row };
        const known = widest[column];
        if (text > known.text) Object.assign(known, { text, textRow: row });
        if (word > known.word) Object.assign(known, { word, wordRow: row });
      }
      yield;
    }
  }
  return new Set(widest.flatMap(({ textRow, wordRow }) => [textRow, wordRow]));
}

/** Cells with the class "figure" are never broken into lines. */
function measure(content: string, font: TrueTypeFont, isFigure: boolean) {
  let text = 0;
  let widestWord = 0;
  let word = 0;
  for (let index = 0; index < content.length; index += 1) {
    const character = content.charCodeAt(index);
    const width = font.widthOf(font.glyphOf(character));
    text += width;
    word = character === 0x20 && !isFigure ? 0 : word + width;
    widestWord = Math.max(widestWord, word);
  }
  return { text, word: widestWord };
}

function readWidths(table: HTMLTableElement): readonly number[] {
  const widths: number[] = [];
  for (const row of table.rows) {
    if (row.cells.length <= widths.length) continue;
    widths.splice(0, widths.length, ...[...row.cells].map((cell) => cell.getBoundingClientRect().width));
  }
  return widths;
}

function setWidths(table: HTMLTableElement, widths: readonly number[]): void {
  const columns = table.ownerDocument.createElement('colgroup');
  for (const width of widths) {
    const column = table.ownerDocument.createElement('col');
    column.style.width = `${width}px`;
    columns.append(column);
  }
  table.prepend(columns);
  table.style.tableLayout = 'fixed';
  table.style.width = '100%';
}

function innerWidth(element: HTMLElement): number {
  const { paddingLeft, paddingRight } = getComputedStyle(element);
  return element.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight);
}
