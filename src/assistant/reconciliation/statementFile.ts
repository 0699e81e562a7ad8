import { type BankStatementMetadata, extractBankStatementMetadata } from '@/records/documents/bankStatementHeader';
import { extractPdfTextLinesFromAsset, recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { isPdfFile, isPictureFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { cellText } from '@/records/documents/sheetCells';
import { readListWorkbook, type WorkbookSheet } from '@/records/documents/workbookRows';
import { readStatementAccounts } from '@/records/statements/statementAccounts';
import { readStatementDateRange } from '@/records/statements/statementDates';
import type { ParsedStatement, ParsedStatementLine } from '@/records/statements/statementLine';

import type { BankReconLine } from './reconciliationTypes';
import { buildReconciliationLines } from './statementRows';

export interface BankStatement {
  /** A short text from the top of the statement. */
  readonly title: string;
  readonly lines: readonly BankReconLine[];
  readonly metadata: BankStatementMetadata;
  /** Texts that may name the account. */
  readonly marks: readonly string[];
  /** How far the balances confirm the lines. */
  readonly proof: StatementProofs;
  /** Sheets that weren't read. */
  readonly leftOut: readonly string[];
}

export interface BankFile extends BankStatement {
  readonly others: readonly BankStatement[];
}

/** Covers all sheets of the statement. */
export interface StatementProofs {
  readonly hasBalances: boolean;
  readonly proven: number;
  /** Lines after which the balance is wrong. */
  readonly breaks: readonly BankReconLine[];
  /** Lines that moved no money, in the file's own words. */
  readonly left: readonly string[];
  /** Lines outside the period that the statement names. */
  readonly outside: readonly BankReconLine[];
  readonly mayBeMirrored: boolean;
}

interface Part extends ParsedStatement {
  readonly name: string;
  readonly account: string | undefined;
}

/** An account number in the name of a sheet, such as "TZS 01891625371". */
const NUMBER_IN_NAME = /(?<!\d)\d{8,}(?!\d)/;
const LONGEST_TITLE = 40;
const EMPTY = 'Hakuna mistari kwenye statement. Tumia Excel au PDF ya benk.';
const NO_DAYS = 'Sikuweza kusoma tarehe za statement hii. Tumia Excel au PDF ya benk.';

/** True for another month of the same account. If days overlap, one sheet may be a copy of the other. */
function continues(parts: readonly Part[], { lines, account }: Part): boolean {
  const days = lines.map(({ day }) => day).sort();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  return parts.every((other) => {
    const isOfAccount = !account || !other.account || other.account === account;
    return isOfAccount && other.lines.every(({ day }) => day < first || day > last);
  });
}

/**
 * Wallets name both sides of each payment. A word in every line, for money in and out alike, names the account itself.
 */
function wordsOfAll(lines: readonly ParsedStatementLine[]): readonly string[] {
  const sides = new Set(lines.map(({ movement }) => movement.is === 'moved' && Math.sign(movement.amount)));
  const [first] = lines;
  if (!first || !sides.has(1) || !sides.has(-1)) return [];
  return first.text.split(' ').filter((word) => lines.every(({ text }) => text.includes(word)));
}

function statementOf(parts: readonly Part[], cover: readonly string[], leftOut: readonly string[]): BankStatement {
  const dayOf = ({ lines }: Part, at: number) => lines.at(at)?.day ?? '';
  const isNewestFirst = parts.some(({ proof }) => proof.isNewestFirst);
  const inOrder = parts.toSorted((a, b) => (dayOf(a, 0) < dayOf(b, 0) === isNewestFirst ? 1 : -1));
  const read = inOrder.map((part) => ({ ...part, recon: buildReconciliationLines(part) }));
  const lines = read.flatMap(({ recon }) => recon.flat());
  if (!lines.some(({ debit, credit, unclear }) => debit > 0 || credit > 0 || unclear)) throw new Error(EMPTY);
  if (!lines.every(({ date }) => date)) throw new Error(NO_DAYS);
  const head = [...cover, ...inOrder.flatMap((part) => part.headerLines)];
  const metadata = extractBankStatementMetadata(head);
  const period = readStatementDateRange(metadata.periodFrom, metadata.periodTo);
  return {
    title: (inOrder[0]?.headerLines.find((text) => /[a-z]{3}/i.test(text)) ?? inOrder[0]?.name ?? '').slice(
      0,
      LONGEST_TITLE,
    ),
    lines,
    // Not read from the lines, because they name other banks.
    metadata,
    marks: [...head, ...wordsOfAll(inOrder.flatMap((part) => part.lines))],
    proof: {
      hasBalances: parts.some(({ proof }) => proof.hasBalances),
      proven: parts.reduce((sum, { proof }) => sum + proof.proven, 0),
      breaks: read.flatMap(({ proof, recon }) => proof.breaks.flatMap((at) => recon[at] ?? [])),
      left: parts.flatMap((part) => part.ignoredLines),
      outside: period && parts.length === 1 ? lines.filter(({ date }) => date < period.from || date > period.to) : [],
      mayBeMirrored: parts.some(({ proof }) => proof.mayBeMirrored),
    },
    leftOut,
  };
}

/** A workbook may have a cover, a sheet for each month, and several accounts. */
function statementsInWorkbook(workbook: readonly WorkbookSheet[]): BankFile {
  const sheets = workbook
    // A stray cell may be a million rows below the others.
    .map(({ name, rows }) => ({ name, rows: rows.filter((row) => row.some((cell) => cellText(cell))) }))
    .filter(({ rows }) => rows.length > 0)
    .map(({ name, rows }) => ({ name, rows, read: readStatementAccounts(rows) }));
  const isTable = ({ read }: (typeof sheets)[number]) => read.some(({ lines }) => lines.length > 0);
  const cover = sheets
    .filter((sheet) => !isTable(sheet))
    .flatMap(({ rows }) => rows.map((row) => row.map(cellText).filter(Boolean).join(' ')));
  const groups: Part[][] = [];
  const leftOut: string[] = [];
  for (const { name, read } of sheets) {
    for (const statement of read.filter(({ lines }) => lines.length > 0)) {
      const account =
        extractBankStatementMetadata(statement.headerLines).accountNumber ?? NUMBER_IN_NAME.exec(name)?.[0];
      const part = { ...statement, headerLines: [...statement.headerLines, name], name, account };
      const group = groups.find((parts) => continues(parts, part));
      const isCopy = groups.some((parts) => parts.some(({ account }) => account === part.account));
      if (group) group.push(part);
      else if (isCopy && read.length === 1) leftOut.push(name);
      else groups.push([part]);
    }
  }
  const [first, ...others] = groups.map((parts) => statementOf(parts, groups.length > 1 ? [] : cover, leftOut));
  if (!first) throw new Error(EMPTY);
  return { ...first, others };
}

/** Tables may be drawn with "|" between their columns. */
function cellsOf(texts: readonly string[]): WorkbookSheet['rows'] {
  const areRuled = texts.filter((text) => text.split('|').length > 3).length * 2 > texts.length;
  return texts.map((text) => (areRuled ? text.split('|').map((cell) => cell.trim()) : [text]));
}

const MOST_CELLS = 3;

/** Some .csv files are plain texts, with commas only in amounts: "600,000" isn't two cells. */
function wholeLines(rows: WorkbookSheet['rows']): WorkbookSheet['rows'] {
  const isTorn = (row: WorkbookSheet['rows'][number]) =>
    row.some(
      (cell, at) =>
        /\d{1,3}$/.test(cellText(row[at - 1])) && /^\d{3}(?:\.\d\d)?(?:\s+[a-z]+.*)?$/i.test(cellText(cell)),
    );
  const filled = rows.filter((row) => row.some((cell) => cellText(cell)));
  const torn = filled.filter(isTorn).length;
  const areTexts = filled.every((row) => /[a-z]{3}.*\d|\d.*[a-z]{3}/i.test(cellText(row[0])));
  return torn > 0 && areTexts && torn * 2 >= filled.length - MOST_CELLS
    ? rows.map((row) => [row.map(cellText).filter(Boolean).join(',')])
    : rows;
}

/** Reads a bank's file, which may have several accounts. If it has no statement, the error has a text for the user. */
export async function readBankStatementFromAsset(
  file: PickedFileAsset & { readonly kind?: string },
): Promise<BankFile> {
  const isPicture = isPictureFile(file) || file.kind === 'image';
  const lines = isPicture
    ? (await recognizeDocumentTextFromAsset(file)).split('\n')
    : isPdfFile(file) && (await extractPdfTextLinesFromAsset(file));
  const workbook = lines ? [{ name: '', rows: cellsOf(lines) }] : await readListWorkbook(file);
  const read = statementsInWorkbook(workbook.map(({ name, rows }) => ({ name, rows: wholeLines(rows) })));
  // Banks name their exports after the account number.
  return read.others.length > 0 ? read : { ...read, marks: [...read.marks, file.name ?? ''] };
}
