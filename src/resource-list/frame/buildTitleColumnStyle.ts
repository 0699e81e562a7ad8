import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { readCardHeader } from './readCardHeader';

/** Rows of the first page. Later pages don't move the columns. */
const MEASURED_ROWS = 50;
/** Width of a letter in a title, with room for capitals. */
const LETTER_WIDTH = 8.6;

const stylesOf = memoizeByObject((list: OpenList) =>
  memoizeByObject((rows: readonly Row[]) => {
    const titles = rows.slice(0, MEASURED_ROWS).map((row) => readCardHeader(list, row).primary);
    const lengths = titles.map(({ length }) => length).sort((a, b) => a - b);
    // A few very long titles wrap, so that they don't narrow the facts of all rows.
    return { flexBasis: (lengths[Math.floor(lengths.length * 0.9)] ?? 0) * LETTER_WIDTH };
  }),
);

/** Most titles fit on one line, and the facts beside them begin at the same place in every row. */
export function buildTitleColumnStyle(list: OpenList): { readonly flexBasis: number } {
  return stylesOf(list)(list.rows('loaded'));
}
