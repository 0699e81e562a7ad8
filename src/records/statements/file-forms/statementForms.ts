import { gridOfText } from '@/records/documents/sheets/printedColumns';
import { readStatementRows } from '@/records/statements/readStatementRows';
import type { ReadStatement } from '@/records/statements/statementLine';
import type { Row } from '@/records/statements/tableHeadings';
import { rowText } from '@/records/statements/tables/statementTable';
import { findTable } from '@/records/statements/tables/tableColumns';
import { messageRows } from './bankMessages';
import { rowsOfBothPages } from './bothPages';
import { rowsOfBatch } from './paymentBatch';
import { readSignedLines } from './signedLines';
import { rowsOfSwiftMessage } from './swiftMessage';
import { rowsOfSettlement } from './tillSettlement';

/** The lines of a PDF show by the places of their words what stands beside each other. */
function cellsOf(rows: readonly Row[]): readonly Row[] {
  const areTexts = rows.every(({ length }) => length < 2);
  return (areTexts && gridOfText(rows.map(([text]) => String(text ?? '')))) || rows;
}

/** Its balances prove each line, or a plus beside other minuses tells that none of them is a dash. */
function isTold({ lines, proof }: ReadStatement, areWhole: boolean): boolean {
  const amounts = lines.map(({ movement }) => (movement.is === 'moved' ? movement.amount : 0));
  const areSigned = amounts.some((amount) => amount > 0) && amounts.some((amount) => amount < 0);
  return lines.length > 0 && (proof.proven === lines.length || (areWhole && areSigned && !amounts.includes(0)));
}

/** A statement in whichever form it was sent: each becomes a table with balances, which prove what its lines moved. */
export function readStatement(rows: readonly Row[]): ReadStatement {
  const texts = rows.map(rowText);
  const cells = cellsOf(rows);
  const known = rowsOfSwiftMessage(texts) ?? rowsOfBothPages(cells) ?? rowsOfSettlement(cells) ?? rowsOfBatch(cells);
  if (known) return readStatementRows(known);
  if (findTable(rows)) return readStatementRows(rows);
  const messageTable = messageRows(texts);
  const messages = messageTable && readStatementRows(messageTable);
  const signed = readSignedLines(texts);
  const read = signed && readStatementRows(signed.rows);
  const list = read && isTold(read, signed.areWhole) ? read : null;
  // "Paid to Gurudumu Tyres", and below it "- TZS 1,750,000", looks like a message: the balances tell what it is.
  const isList = list && list.proof.proven > (messages?.proof.proven ?? 0);
  return (isList ? list : messages) ?? list ?? readStatementRows(rows);
}
