import { hasSameEntries } from '@/core/json/hasSameEntries';
import { memoizeLast } from '@/core/json/memoizeLast';
import { formatLocalYmd } from '@/core/time/deviceDay';
import type { OpenList, RowStage } from '@/resource-list/contract/openList';
import type { RecordKind, RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { createDateFilterTest, findDateFilterRules } from './dateFilter';
import { loadStateSlice } from './loadStateSlice';
import { applySearchAndFocus } from './searchStage';
import { sortRows } from './sortStage';
import { viewStateSlice } from './viewStateSlice';

type Rows = readonly Row[];

/** The stages of a kind, with the current values of their inputs. */
export interface KindRowPipeline {
  readonly stages: RowPipeline<object>;
  readonly inputs: object;
}

/**
 * Turns the loaded rows into the visible ones, stage by stage. A stage runs again only when its rows or inputs change,
 * so typing in a form or opening a card doesn't filter or sort anything.
 */
export function createVisibleRowsReader(list: OpenList) {
  const readers = memoizeLast((fitting: readonly RecordKind[]) =>
    fitting.flatMap(({ rows }) => (rows ? [stageReader(rows)] : [])),
  );
  // Sort before searching, so that a keystroke only filters and doesn't sort again.
  const ordered = memoizeLast(
    (
      rows: Rows,
      pageStarts: readonly string[],
      own: KindRowPipeline | undefined,
      endpoint: string,
      primaryKey: string,
    ) =>
      pagesOf(rows, pageStarts, list.rowId).flatMap(
        (page) => own?.stages.order?.(page, own.inputs) ?? sortRows(page, endpoint, primaryKey),
      ),
  );
  const found = memoizeLast(applySearchAndFocus);
  const dayTest = memoizeLast(createDateFilterTest);
  const dated = memoizeLast((rows: Rows, test: ReturnType<typeof createDateFilterTest>) =>
    test ? rows.filter(test) : rows,
  );
  const filtered = memoizeLast((rows: Rows, of: readonly KindRowPipeline[]) =>
    of.reduce((left, { stages, inputs }) => stages.filter?.(left, inputs) ?? left, rows),
  );
  const visible = memoizeLast((rows: Rows, of: readonly KindRowPipeline[]) =>
    of.reduce((left, { stages, inputs }) => stages.present?.(left, inputs) ?? left, rows),
  );
  let of: readonly KindRowPipeline[] = [];

  return (stage: RowStage): Rows => {
    const { rows, pageStarts, appliedFilters } = list.read(loadStateSlice);
    if (stage === 'loaded') return rows;
    const opening = list.getSetup();
    const { props, flags } = opening;
    const { query, listDateFilter } = list.read(viewStateSlice);
    const now = readers(list.kinds()).map((read) => read(list));
    if (!hasSameEntries(of, now)) of = now;

    const withOrder = of.find(({ stages }) => stages.order);
    const inOrder = ordered(rows, pageStarts, withOrder, props.endpoint, props.primaryKey ?? 'name');
    const sorted = found(inOrder, of, props.focusId?.trim() ?? '', query.trim(), appliedFilters.search ?? '');
    if (stage === 'sorted') return sorted;
    const afterDates = dated(
      sorted,
      dayTest(flags, findDateFilterRules(opening), listDateFilter, formatLocalYmd(new Date())),
    );
    if (stage === 'dated') return afterDates;
    const afterChips = filtered(afterDates, of);
    return stage === 'filtered' ? afterChips : visible(afterChips, of);
  };
}

/** Splits the rows into pages. Each is sorted separately, so that a new page appears below the old rows. */
function pagesOf(rows: Rows, starts: readonly string[], rowId: OpenList['rowId']): readonly Rows[] {
  if (starts.length === 0) return [rows];
  const begins = new Set(starts);
  const pages: Row[][] = [[]];
  for (const row of rows) {
    if (begins.has(rowId(row))) pages.push([]);
    pages.at(-1)?.push(row);
  }
  return pages;
}

/** Reads the inputs of a kind's stages. Returns the same object while their values are the same. */
function stageReader(stages: RowPipeline<object>): (list: OpenList) => KindRowPipeline {
  let last: KindRowPipeline | undefined;
  return (list) => {
    const inputs = stages.getInputs(list);
    if (!last || !hasSameEntries(last.inputs, inputs)) last = { stages, inputs };
    return last;
  };
}
