import type { PageMark } from '@/platform/pageMarks';

export interface VerticalRange {
  readonly top: number;
  readonly bottom: number;
}

/** A part of a document, already laid out. Positions are measured from the top of this part. */
export interface LayoutPart {
  readonly height: number;
  readonly marks: readonly PageMark[];
  /** Areas that a page break must not cut, such as table rows. */
  readonly wholes: readonly VerticalRange[];
  /** Areas that must not come last on a page, such as headings. */
  readonly leads: readonly VerticalRange[];
  /** Positions where a new page has to start. */
  readonly pageStarts: readonly number[];
  readonly tables: readonly TableBody[];
}

/** The rows of a table, with the header that is repeated on each further page. */
export interface TableBody extends VerticalRange {
  readonly head: TableHead;
}

export interface TableHead {
  readonly height: number;
  readonly marks: readonly PageMark[];
}

/** Tolerance, because browsers calculate in fractions of a pixel. */
const SLACK = 0.5;
const LINE = 1;

/** Splits a document into pages while it is still being laid out, so that only one or two pages are in memory. */
export function createPager(pageHeight: number, drawPage: (marks: readonly PageMark[]) => void) {
  let marks: PageMark[] = [];
  let wholes: VerticalRange[] = [];
  let leads: VerticalRange[] = [];
  let pageStarts: number[] = [];
  let tables: TableBody[] = [];
  let pageTop = 0;
  let end = 0;

  function turnPage(): void {
    // A row and the one before it share a border. In Safari, the row begins above this border.
    const table = tables.find(({ top, bottom }) => top <= pageTop + LINE && bottom > pageTop + LINE);
    const head = table && table.head.height < pageHeight / 2 ? table.head : null;
    const headHeight = head?.height ?? 0;
    const pageEnd = findPageEnd(pageTop + pageHeight - headHeight);
    const shown = marks.flatMap((mark) => markBetween(mark, pageTop, pageEnd, headHeight));
    drawPage([...(head?.marks ?? []), ...shown]);

    const isAhead = ({ bottom }: VerticalRange) => bottom > pageEnd + SLACK;
    marks = marks.filter((mark) => isAhead(spanOf(mark)));
    wholes = wholes.filter(isAhead);
    leads = leads.filter(isAhead);
    tables = tables.filter(isAhead);
    pageStarts = pageStarts.filter((top) => top > pageEnd + SLACK);
    pageTop = pageEnd;
  }

  function findPageEnd(limit: number): number {
    const start = pageStarts.find((top) => top > pageTop + SLACK && top <= limit);
    if (start !== undefined) return start;
    if (end <= limit) return end;
    const lines = marks.filter(({ kind }) => kind !== 'box').map(spanOf);
    const unbroken = [...wholes, ...lines].filter(({ top }) => top > pageTop + SLACK);
    for (let pageEnd = limit; ; ) {
      // In Safari, a line of text may reach a pixel into the next one, which begins the next page.
      const overlap = pageEnd < limit ? LINE : 0;
      const cut = unbroken.find(({ top, bottom }) => top < pageEnd - SLACK && bottom > pageEnd + overlap + SLACK);
      const last = cut ?? leadBefore(pageEnd, lines);
      if (!last) return pageEnd;
      pageEnd = last.top;
    }
  }

  function leadBefore(pageEnd: number, lines: readonly VerticalRange[]): VerticalRange | undefined {
    const lastLine = lines.findLast(({ bottom }) => bottom <= pageEnd + SLACK);
    return (
      lastLine && leads.find(({ top, bottom }) => top > pageTop + SLACK && top <= lastLine.top && bottom > lastLine.top)
    );
  }

  return {
    add(stretch: LayoutPart): void {
      const offset = end;
      const move = <T extends VerticalRange>(span: T): T => ({
        ...span,
        top: span.top + offset,
        bottom: span.bottom + offset,
      });
      for (const mark of stretch.marks) marks.push({ ...mark, top: mark.top + offset });
      wholes.push(...stretch.wholes.map(move));
      leads.push(...stretch.leads.map(move));
      tables.push(...stretch.tables.map(move));
      pageStarts.push(...stretch.pageStarts.map((top) => top + offset));
      end += stretch.height;
      while (end - pageTop > pageHeight) turnPage();
    },
    finish(): void {
      // Neither the space below the last line nor the bottom border of a table may add another page.
      end = Math.max(0, ...marks.map((mark) => spanOf(mark).bottom));
      while (end - pageTop > LINE) turnPage();
    },
  };
}

function spanOf({ top, height }: PageMark): VerticalRange {
  return { top, bottom: top + height };
}

/** The mark on the page between `pageTop` and `pageEnd`. Boxes are cut at page breaks, texts and pictures never. */
function markBetween(mark: PageMark, pageTop: number, pageEnd: number, offset: number): PageMark[] {
  const { top, bottom } = spanOf(mark);
  if (mark.kind !== 'box') {
    return top > pageTop - SLACK && top < pageEnd - SLACK ? [{ ...mark, top: top - pageTop + offset }] : [];
  }
  // A thin line right at the edge of the page isn't cut.
  const shownTop = top < pageTop - LINE ? pageTop : top;
  const shownBottom = bottom > pageEnd + LINE ? pageEnd : bottom;
  const isShown = bottom > pageTop + LINE && top < pageEnd - LINE;
  return isShown ? [{ ...mark, top: shownTop - pageTop + offset, height: shownBottom - shownTop }] : [];
}
