import { keepWhile } from '@/core/json/keepWhile';
import { sameEntries } from '@/core/json/sameEntries';
import { formatLocalYmd } from '@/core/time/deviceDay';
import type { OpenList, RowStage } from '@/resource-list/contract/openList';
import type { RecordKind, RowStages } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { dateFilterRules, dateTest } from './dateFilter';
import { loadSlice } from './loadSlice';
import { foundRows } from './searchStage';
import { sortRows } from './sortStage';
import { viewSlice } from './viewSlice';

type Rows = readonly Row[];

/** The stages of a kind, with the current values of their inputs. */
export interface KindStages {
  readonly stages: RowStages<object>;
  readonly inputs: object;
}

/**
 * Turns the loaded rows into the visible ones, stage by stage. A stage runs again only when its rows or inputs change,
 * so typing in a form or opening a card doesn't filter or sort anything.
 */
export function createVisibleRows(list: OpenList) {
  const readers = keepWhile((fitting: readonly RecordKind[]) =>
    fitting.flatMap(({ rows }) => (rows ? [stageReader(rows)] : [])),
  );
  // Sort before searching, so that a keystroke only filters and doesn't sort again.
  const ordered = keepWhile(
    (rows: Rows, pageStarts: readonly string[], own: KindStages | undefined, endpoint: string, primaryKey: string) =>
      pagesOf(rows, pageStarts, list.rowId).flatMap(
        (page) => own?.stages.order?.(page, own.inputs) ?? sortRows(page, endpoint, primaryKey),
      ),
  );
  const found = keepWhile(foundRows);
  const dayTest = keepWhile(dateTest);
  const dated = keepWhile((rows: Rows, test: ReturnType<typeof dateTest>) => (test ? rows.filter(test) : rows));
  const filtered = keepWhile((rows: Rows, of: readonly KindStages[]) =>
    of.reduce((left, { stages, inputs }) => stages.filter?.(left, inputs) ?? left, rows),
  );
  const visible = keepWhile((rows: Rows, of: readonly KindStages[]) =>
    of.reduce((left, { stages, inputs }) => stages.present?.(left, inputs) ?? left, rows),
  );
  let of: readonly KindStages[] = [];

  return (stage: RowStage): Rows => {
    const { rows, pageStarts, answered } = list.read(loadSlice);
    if (stage === 'loaded') return rows;
    const opening = list.opening();
    const { props, flags } = opening;
    const { query, listDateFilter } = list.read(viewSlice);
    const now = readers(list.kinds()).map((read) => read(list));
    if (!sameEntries(of, now)) of = now;

    const withOrder = of.find(({ stages }) => stages.order);
    const inOrder = ordered(rows, pageStarts, withOrder, props.endpoint, props.primaryKey ?? 'name');
    const sorted = found(inOrder, of, props.focusId?.trim() ?? '', query.trim(), answered.search ?? '');
    if (stage === 'sorted') return sorted;
    const afterDates = dated(
      sorted,
      dayTest(flags, dateFilterRules(opening), listDateFilter, formatLocalYmd(new Date())),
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
function stageReader(stages: RowStages<object>): (list: OpenList) => KindStages {
  let last: KindStages | undefined;
  return (list) => {
    const inputs = stages.inputs(list);
    if (!last || !sameEntries(last.inputs, inputs)) last = { stages, inputs };
    return last;
  };
}
