import type { OpenList } from '@/resource-list/contract/openList';

import { findKindForSlot } from './findKindForSlot';
import { viewStateSlice } from './viewStateSlice';

const UNTIL_DRAWN_MS = 150;

/** Money lists always have details. Other lists have them if their kind defines some. */
export function canOpenRowDetails(list: OpenList): boolean {
  return list.getSetup().flags.isMoneyListEndpoint || findKindForSlot(list, 'details') !== undefined;
}

export function isRowOpen(list: OpenList, rowId: string): boolean {
  return list.read(viewStateSlice).expandedRows[rowId] ?? false;
}

/** Also works for a row that isn't in the list yet. */
export function openRowDetails(list: OpenList, rowId: string): void {
  setRowOpen(list, rowId, true);
}

export function closeRowDetails(list: OpenList, rowId: string): void {
  setRowOpen(list, rowId, false);
}

export function toggleRowDetails(list: OpenList, rowId: string): void {
  if (canOpenRowDetails(list)) setRowOpen(list, rowId, !isRowOpen(list, rowId));
}

function setRowOpen(list: OpenList, rowId: string, isOpen: boolean): void {
  list.write(viewStateSlice, ({ expandedRows }) => ({ expandedRows: { ...expandedRows, [rowId]: isOpen } }));
}

/** Scrolls to a row once it is drawn. Does nothing if the filters hide the row. */
export function scrollToRowId(list: OpenList, rowId: string): void {
  list.runLater('scroll to row', UNTIL_DRAWN_MS, () => {
    const index = list.rows('visible').findIndex((row) => list.rowId(row) === rowId);
    if (index >= 0) list.viewport.scrollToRow(index);
  });
}
