import { type BankStatementMetadata, extractBankStatementMetadata } from '@/records/documents/bankStatementHeader';
import { extractPdfTextLinesFromAsset } from '@/records/documents/documentText';
import { isPdfFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { readWorkbook } from '@/records/documents/workbookRows';

import { statementRowsFromPdf } from './pdfStatement';
import type { BankReconLine } from './reconciliationTypes';
import { statementInWorkbook } from './statementWorkbook';

export interface BankStatement {
  readonly lines: readonly BankReconLine[];
  readonly metadata: BankStatementMetadata;
  /** Sheets of the file that weren't read. */
  readonly leftOut: readonly string[];
}

const EMPTY = 'Hakuna mistari kwenye statement. Tumia Excel au PDF ya benk.';
const NO_DAYS = 'Sikuweza kusoma tarehe za statement hii. Tumia Excel au PDF ya benk.';

/** Lines and head of a bank's statement. Fails in words for a file that can't be one. */
export async function readBankStatementFromAsset(file: PickedFileAsset): Promise<BankStatement> {
  const { lines, head, leftOut } = isPdfFile(file)
    ? { ...statementRowsFromPdf(await extractPdfTextLinesFromAsset(file)), leftOut: [] }
    : statementInWorkbook(await readWorkbook(file));
  if (!lines.some(({ debit, credit }) => debit > 0 || credit > 0)) throw new Error(EMPTY);
  if (!lines.every(({ date }) => date)) throw new Error(NO_DAYS);
  // Names of other banks stand in the lines.
  return { lines, metadata: extractBankStatementMetadata(head), leftOut };
}
