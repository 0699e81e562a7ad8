import { isElementNode, readPageMarks } from '@/platform/pageMarks';
import { fitLongTableColumns, fitWideTables } from './columns';
import type { LayoutPart, TableBody, TableHead, VerticalRange } from './pager';
import type { PrintFonts } from './printFonts';
import type { PrintFrame } from './printFrame';

/** Rows laid out at once. Must be even, because rows often have alternating colours. */
const ROWS_AT_ONCE = 20;
const ELEMENTS_AT_ONCE = 400;

/**
 * Lays out a document in the frame part by part, and passes each part to `take`. Run it with `runInSlices`, because the
 * browser would need seconds for a long document at once.
 */
export function* layOutInParts(
  { body, content }: PrintFrame,
  fonts: PrintFonts,
  take: (stretch: LayoutPart) => void,
): Generator<void, void> {
  let waiting: ChildNode[] = [];
  let elements = 0;
  const layOut = (nodes: readonly ChildNode[], repeatedHead?: TableHead): LayoutPart => {
    body.replaceChildren(...nodes);
    fitWideTables(body);
    const stretch = readStretch(body, repeatedHead);
    take(stretch);
    return stretch;
  };

  for (const node of content) {
    const table = asLongTable(node);
    const size = isElementNode(node) ? node.getElementsByTagName('*').length : 0;
    if (waiting.length > 0 && (table || elements + size > ELEMENTS_AT_ONCE)) {
      layOut(waiting);
      yield;
      waiting = [];
      elements = 0;
    }
    if (table) {
      yield* fitLongTableColumns(table, body, fonts);
      let head: TableHead | undefined;
      for (const part of tableParts(table)) {
        const { tables } = layOut([part], head);
        head ??= tables[0]?.head;
        yield;
      }
    } else {
      waiting.push(node);
      elements += size;
    }
  }
  layOut(waiting);
  body.replaceChildren();
}

function asLongTable(node: Node): HTMLTableElement | null {
  if (!isElementNode(node) || !isTable(node)) return null;
  return node.rows.length > 3 * ROWS_AT_ONCE ? node : null;
}

function isTable(element: Element): element is HTMLTableElement {
  return element.tagName === 'TABLE';
}

/** Splits a table into short ones that follow each other without a gap. Only the first one has the header. */
function* tableParts(table: HTMLTableElement): Generator<HTMLTableElement> {
  const rows = [...table.tBodies].flatMap((section) => [...section.rows]);
  for (let start = 0; start < rows.length; start += ROWS_AT_ONCE) {
    const part = table.ownerDocument.importNode(table, false);
    const isLast = start + ROWS_AT_ONCE >= rows.length;
    // Two neighbouring parts share one border, as table rows do.
    if (start > 0) part.style.marginTop = '-1px';
    if (!isLast) part.style.marginBottom = '0';
    const section = table.ownerDocument.createElement('tbody');
    section.append(...rows.slice(start, start + ROWS_AT_ONCE));
    part.append(...[...table.getElementsByTagName('colgroup')].map((columns) => columns.cloneNode(true)));
    if (start === 0 && table.tHead) part.append(table.tHead);
    part.append(section);
    if (isLast && table.tFoot) part.append(table.tFoot);
    yield part;
  }
}

function readStretch(body: HTMLElement, repeatedHead?: TableHead): LayoutPart {
  const marks = readPageMarks(body);
  const origin = body.getBoundingClientRect();
  const spanOf = (element: Element): VerticalRange => {
    const { top, bottom } = element.getBoundingClientRect();
    return { top: top - origin.top, bottom: bottom - origin.top };
  };

  const wholes: VerticalRange[] = [];
  const leads: VerticalRange[] = [];
  const pageStarts: number[] = [];
  for (const element of body.querySelectorAll(':not(td, th, td *, th *)')) {
    const { breakBefore, breakInside, breakAfter } = getComputedStyle(element);
    if (breakBefore === 'page') pageStarts.push(spanOf(element).top);
    if (element.tagName === 'TR' || breakInside.startsWith('avoid')) wholes.push(spanOf(element));
    if (breakAfter.startsWith('avoid') || element.tagName === 'THEAD') leads.push(spanOf(element));
  }

  const tables: TableBody[] = repeatedHead ? [{ top: 0, bottom: origin.height, head: repeatedHead }] : [];
  for (const table of body.getElementsByTagName('table')) {
    if (!table.tHead) continue;
    const head = spanOf(table.tHead);
    const { left, right } = table.getBoundingClientRect();
    const headMarks = marks.filter((mark) => {
      const middle = { x: mark.left + mark.width / 2 + origin.left, y: mark.top + mark.height / 2 };
      return middle.x > left && middle.x < right && middle.y > head.top && middle.y < head.bottom;
    });
    tables.push({
      top: head.bottom,
      bottom: spanOf(table).bottom,
      head: {
        height: head.bottom - head.top,
        marks: headMarks.map((mark) => ({ ...mark, top: mark.top - head.top })),
      },
    });
  }
  return { height: origin.height, marks, wholes, leads, pageStarts, tables };
}
