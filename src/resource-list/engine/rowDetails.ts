import type { OpenList } from '@/resource-list/contract/openList';

import { kindAt } from './singlePlace';
import { viewSlice } from './viewSlice';

const UNTIL_DRAWN_MS = 150;

/** Money lists always have more to say of a row; others what their kind says. */
export function hasRowDetails(list: OpenList): boolean {
  return list.opening().flags.isMoneyListEndpoint || kindAt(list, 'details') !== undefined;
}

export function isRowOpen(list: OpenList, rowId: string): boolean {
  return list.read(viewSlice).expandedRows[rowId] ?? false;
}

/** Opens the details of a row for the user, whether the row is already on the list or not. */
export function openRowDetails(list: OpenList, rowId: string): void {
  setRowOpen(list, rowId, true);
}

export function closeRowDetails(list: OpenList, rowId: string): void {
  setRowOpen(list, rowId, false);
}

export function toggleRowDetails(list: OpenList, rowId: string): void {
  if (hasRowDetails(list)) setRowOpen(list, rowId, !isRowOpen(list, rowId));
}

function setRowOpen(list: OpenList, rowId: string, isOpen: boolean): void {
  list.write(viewSlice, ({ expandedRows }) => ({ expandedRows: { ...expandedRows, [rowId]: isOpen } }));
}

/** Brings a row into view once it is drawn. A row that the filters hide stays where it is. */
export function scrollToRowOf(list: OpenList, rowId: string): void {
  list.later('scroll to row', UNTIL_DRAWN_MS, () => {
    const index = list.rows('visible').findIndex((row) => list.rowId(row) === rowId);
    if (index >= 0) list.viewport.scrollToRow(index);
  });
}
