import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatWhole } from '@/core/money/moneyText';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { readExpenseDay } from '@/records/expenses/expense';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow, ReportSheet, ReportWorkbookFile } from '@/reports/writers/reportModel';

import {
  exportedCostCells,
  FINANCIAL_ZIP_DETAIL_HEADERS,
  readExportAmount,
  readFinancialExportExpenseTypeName,
} from './workbookCells';

export interface RegistrationWorkbookData {
  readonly registrationName: string;
  /** The costs of this registration name, without duplicates. */
  readonly rows: readonly JsonRecord[];
  readonly categoryOrder: readonly string[];
  readonly ledgerResolver: (typeName: string) => string;
  readonly dateFrom: string;
  readonly dateTo: string;
  readonly moduleTitle: string;
}

interface Line {
  readonly typeName: string;
  readonly date: string;
  readonly amount: number;
  readonly cells: ReportRow;
}

interface Category {
  readonly name: string;
  readonly lines: readonly Line[];
  readonly total: number;
}

/** The workbook of one registration name: a summary, then a sheet for each ledger category that has costs. */
export function* buildFinancialExportRegistrationWorkbook(
  costs: RegistrationWorkbookData,
): Generator<void, ReportWorkbookFile> {
  const groups = new Map<string, Line[]>();
  for (const row of costs.rows) {
    const typeName = readFinancialExportExpenseTypeName(row);
    const date = readExpenseDay(row);
    const line = { typeName, date, amount: readExportAmount(row) ?? 0, cells: exportedCostCells(row, typeName, date) };
    const category = costs.ledgerResolver(typeName);
    const group = groups.get(category);
    if (group) group.push(line);
    else groups.set(category, [line]);
    yield;
  }
  const categories: Category[] = [];
  for (const name of uniqueCategoryOrder(costs.categoryOrder, [...groups.keys()])) {
    const lines = (groups.get(name) ?? []).sort(
      (a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0) || compareIgnoringCase(a.typeName, b.typeName),
    );
    categories.push({ name, lines, total: sumOf(lines) });
    yield;
  }
  const { registrationName } = costs;
  return {
    name: registrationName,
    sheets: [
      summarySheet(costs, categories),
      ...categories.map((category) => categorySheet(registrationName, category)),
    ],
  };
}

/** Sorts the used categories as in the editor. Categories that the editor doesn't list come last. */
function uniqueCategoryOrder(order: readonly string[], used: readonly string[]): readonly string[] {
  const places = new Map([...order].reverse().map((name, index) => [name.toLowerCase(), order.length - index]));
  const placeOf = (name: string) => places.get(name.toLowerCase()) ?? order.length + 1;
  return [...used].sort((a, b) => placeOf(a) - placeOf(b));
}

function sumOf(lines: readonly Line[]): number {
  return lines.reduce((sum, { amount }) => sum + amount, 0);
}

function summarySheet(costs: RegistrationWorkbookData, categories: readonly Category[]): ReportSheet {
  const count = costs.rows.length;
  const total = categories.reduce((sum, category) => sum + category.total, 0);
  return {
    name: 'Summary',
    rows: [
      ['Financial export summary'],
      [],
      ['Registration', costs.registrationName],
      ['Generated', formatExportGeneratedDate()],
      ['Module', costs.moduleTitle],
      ['Date range', rangeText(costs)],
      ['Total expense lines', count],
      ['Grand total (TZS)', total],
      [],
      ['Category', 'Lines', 'Total (TZS)'],
      ...categories.map((category) => [category.name, category.lines.length, category.total]),
      [],
      ['GRAND TOTAL', count, total],
    ],
  };
}

function rangeText({ dateFrom, dateTo }: RegistrationWorkbookData): string {
  return dateFrom || dateTo ? `${dateFrom || '…'} → ${dateTo || '…'}` : 'All dates';
}

function categorySheet(registrationName: string, { name, lines, total }: Category): ReportSheet {
  return {
    name,
    rows: [
      [`Category: ${name}`],
      [`Registration: ${registrationName}`],
      [`Lines: ${lines.length}`, `Total: ${formatWhole(total)}`],
      [],
      FINANCIAL_ZIP_DETAIL_HEADERS,
      ...lines.map(({ cells }) => cells),
      [],
      ['Category total', total],
    ],
  };
}
