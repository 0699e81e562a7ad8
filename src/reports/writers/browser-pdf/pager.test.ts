import type { PageMark } from '@/platform/pageMarks';
import { createPager, type LayoutPart } from './pager';

function line(text: string, top: number, height = 10): PageMark {
  return {
    kind: 'text',
    text,
    left: 0,
    top,
    width: 50,
    height,
    size: 8,
    weight: 400,
    family: '',
    letterSpacing: 0,
    colour: [0, 0, 0],
  };
}

/** The texts on each page with their positions. Pages are 100 pixels high. */
function pagesOf(...stretches: Partial<LayoutPart>[]): string[] {
  const pages: string[] = [];
  const pager = createPager(100, (marks) => {
    pages.push(marks.map((mark) => `${mark.kind === 'text' ? mark.text : 'box'}@${mark.top}`).join(' '));
  });
  for (const stretch of stretches) {
    pager.add({ height: 0, marks: [], wholes: [], leads: [], pageStarts: [], tables: [], ...stretch });
  }
  pager.finish();
  return pages;
}

it('fills a page to its last pixel and turns it for the next', () => {
  expect(pagesOf({ height: 120, marks: [line('a', 0), line('b', 90)] })).toEqual(['a@0 b@90']);
  expect(pagesOf({ height: 120, marks: [line('a', 0), line('b', 91)] })).toEqual(['a@0', 'b@0']);
});

it.each([0, -1])('repeats the head of a table that goes on in a later stretch, with a row at %i', (top) => {
  const head = { height: 10, marks: [line('Head', 0)] };
  const marks = [line('Head', 0), line('1', 10, 40), line('2', 50, 30)];
  const wholes = [
    { top: 10, bottom: 50 },
    { top: 50, bottom: 90 + top },
  ];
  const first = { height: 90, marks, wholes, tables: [{ top: 10, bottom: 90, head }] };
  const further = {
    height: 40,
    marks: [line('3', 0, 40)],
    wholes: [{ top, bottom: 40 }],
    tables: [{ top: 0, bottom: 40, head }],
  };
  expect(pagesOf(first, further, { height: 60, marks: [line('After', 50)] })).toEqual([
    'Head@0 1@10 2@50',
    `Head@0 3@${10 - top}`,
    `After@${-top}`,
  ]);
});

it('ends a table that just fits without a page for its lower edge', () => {
  const head = { height: 10, marks: [line('Head', 0)] };
  const edge: PageMark = {
    kind: 'box',
    left: 0,
    top: 100,
    width: 50,
    height: 1,
    fill: [0, 0, 0],
    outline: null,
    radius: 0,
  };
  const table = { marks: [line('Head', 0), line('1', 10, 90), edge], tables: [{ top: 10, bottom: 101, head }] };
  expect(pagesOf({ height: 120, ...table })).toEqual(['Head@0 1@10']);
  expect(pagesOf({ height: 120, ...table }, { height: 10, marks: [line('After', 0)] })).toEqual([
    'Head@0 1@10',
    'After@20',
  ]);
});

it('takes a heading to the page of what it heads', () => {
  const marks = [line('a', 0), line('Heading', 70), line('Head', 82), line('1', 95)];
  const leads = [
    { top: 70, bottom: 80 },
    { top: 82, bottom: 92 },
  ];
  expect(pagesOf({ height: 105, marks, leads })).toEqual(['a@0', 'Heading@0 Head@12 1@25']);
});

it.each([
  { height: 10, counts: [6, 7] },
  // In Safari, lines may overlap.
  { height: 16, counts: [6, 6, 1] },
])('cuts a row that is higher than a page between its lines of height $height', ({ height, counts }) => {
  const marks = Array.from({ length: 13 }, (_, index) => line(String(index), 5 + 15 * index, height));
  const pages = pagesOf({ height: 200, marks, wholes: [{ top: 0, bottom: 200 }] });
  expect(pages.map((page) => page.split(' ').length)).toEqual(counts);
});

it('begins a page where one is asked for', () => {
  const marks = [line('a', 0), line('b', 30), line('c', 60)];
  expect(pagesOf({ height: 70, marks, pageStarts: [0, 30] })).toEqual(['a@0', 'b@0 c@30']);
});
