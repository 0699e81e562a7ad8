/*
 * Provides the window title, the search and the export table for rows that are already built.
 * Search and export are separate steps: callers filter first and pass the result on, so the table
 * holds exactly the rows it is given.
 */
import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { ReportRow } from '@/reports/writers/reportModel';

import type { DashboardOpenRouteRow } from './openRouteRows';
import type { OpenRouteType } from './openRouteStatus';

const TITLES: Readonly<Record<OpenRouteType, string>> = {
  going: 'Going — open routes',
  return: 'Return — open routes',
  service: 'Service — open routes',
};
const HEADER = ['Truck', 'Type', 'Customer', 'Invoice', 'Route details', 'Posted position (user)'];

export function openRoutesSheetTitle(type: OpenRouteType): string {
  return TITLES[type];
}

export function openRoutesSearchNorm(text: string): string {
  // Applied to both the query and the row texts, so case and extra blanks never decide a match.
  return text.replace(/\s+/g, ' ').trim().toLowerCase();
}

interface SearchedTexts {
  readonly texts: readonly string[];
  /** Without blanks, because users also search for "T123ABC". */
  readonly plate: string;
}

/**
 * Cached by row object, so another search over the same rows doesn't prepare their texts again.
 */
const searchedTexts = memoizeByObject(
  ({ customer, line, invoice, truck }: DashboardOpenRouteRow): SearchedTexts => ({
    texts: [customer, line, invoice, truck].map(openRoutesSearchNorm),
    plate: withoutBlanks(openRoutesSearchNorm(truck)),
  }),
);

export function searchOpenRoutes(
  rows: readonly DashboardOpenRouteRow[],
  search: string,
): readonly DashboardOpenRouteRow[] {
  const query = openRoutesSearchNorm(search);
  if (!query) return rows;
  // "T 200B" becomes "t200b", which is part of "t200bbb".
  const plate = withoutBlanks(query);
  return rows.filter((row) => {
    const searched = searchedTexts(row);
    return searched.texts.some((text) => text.includes(query)) || searched.plate.includes(plate);
  });
}

function withoutBlanks(text: string): string {
  return text.replaceAll(' ', '');
}

export function openRoutesExportTable(
  rows: readonly DashboardOpenRouteRow[],
  lastHeader = 'Live location',
): readonly ReportRow[] {
  // The six fixed headings and the last one match the seven cells below by position, so change
  // both together.
  return [[...HEADER, lastHeader], ...rows.map(exportedCells)];
}

function exportedCells(row: DashboardOpenRouteRow): readonly string[] {
  const { truck, routeType, customer, invoice, line, posted, liveLines } = row;
  return [
    truck,
    routeType,
    customer || '—',
    invoice || '—',
    line.replaceAll('\t', ' '),
    posted || '—',
    liveLines.join(' | ') || '—',
  ];
}
