/*
 * Makes one statement out of a workbook whose content may be spread over several sheets. Sheets
 * with recognizable columns are read into lines, those that continue the same account on other
 * days are joined in date order, and text from the remaining sheets goes into the head. Sheets
 * with amounts that don't fit are reported by name.
 */
import { extractBankStatementMetadata } from '@/records/documents/bankStatementHeader';
import { cellText } from '@/records/documents/sheetCells';
import type { WorkbookSheet } from '@/records/documents/workbookRows';

import type { StatementSheet } from './statementCells';
import { findColumns } from './statementColumns';
import { statementRowsFromRows } from './statementRows';

interface NamedSheet extends StatementSheet {
  readonly name: string;
}

export interface StatementWorkbook extends StatementSheet {
  /** Sheets with other lines, which may be the same once more. */
  readonly leftOut: readonly string[];
}

/** Another month of the same account. Days that both have may stand in one as a copy of the other. */
function continues(sheets: readonly NamedSheet[], { lines, head }: NamedSheet): boolean {
  const accountOf = (texts: readonly string[]) => extractBankStatementMetadata(texts).accountNumber;
  // Dates are sorted and compared as text, so they need a form in which text order is date order.
  const days = lines.map(({ date }) => date).sort();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const account = accountOf(head);
  return sheets.every((other) => {
    const isOfAccount = !account || [undefined, account].includes(accountOf(other.head));
    // One shared day is enough to refuse a sheet: after 1 to 31 January, one that starts on 31
    // January is left out. With nothing taken yet, every() is true, so the first sheet gets in.
    return isOfAccount && other.lines.every(({ date }) => date < first || date > last);
  });
}

/** A cover may stand before the statement, and each month on a sheet of its own. */
export function statementInWorkbook(workbook: readonly WorkbookSheet[]): StatementWorkbook {
  const filled = workbook.filter(({ rows }) => rows.some((row) => row.some((cell) => cellText(cell))));
  const tables = filled.filter(({ rows }) => findColumns(rows));
  // Without any recognizable table, only the first filled sheet is tried. A sheet without a
  // positive amount drops out here and isn't listed in leftOut either.
  const read = (tables.length > 0 ? tables : filled.slice(0, 1))
    .map(({ name, rows }) => ({ name, ...statementRowsFromRows(rows) }))
    .filter(({ lines }) => lines.some(({ debit, credit }) => debit > 0 || credit > 0));
  const taken: NamedSheet[] = [];
  for (const sheet of read) if (continues(taken, sheet)) taken.push(sheet);
  const cover = tables.length > 0 ? filled.filter((sheet) => !tables.includes(sheet)) : [];
  const dayOf = ({ lines }: StatementSheet, at: number) => lines.at(at)?.date ?? '';
  const isNewestFirst = taken.some((sheet) => dayOf(sheet, 0) > dayOf(sheet, -1));
  // Sheets follow the direction of their lines. If January and February each run from the last day
  // to the first, February goes first, and the joined lines run backwards without a jump.
  const inOrder = taken.toSorted((a, b) => (dayOf(a, 0) < dayOf(b, 0) === isNewestFirst ? 1 : -1));
  return {
    lines: inOrder.flatMap(({ lines }) => lines),
    head: [
      ...cover.flatMap(({ rows }) => rows.map((row) => row.map(cellText).filter(Boolean).join(' '))),
      ...inOrder.flatMap(({ head }) => head),
    ],
    leftOut: read.flatMap((sheet) => (taken.includes(sheet) ? [] : sheet.name)),
  };
}
