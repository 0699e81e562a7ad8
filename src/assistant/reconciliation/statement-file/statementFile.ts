import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { extractPdfTextLinesFromAsset, recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { statementOfList } from '@/records/documents/payment-lists/listedPayments';
import { isPdfFile, isPictureFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { dayOfPaper } from '@/records/documents/sheets/paperDay';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { dayInFileName } from '@/records/documents/sheets/sheetDays';
import { readWorkbook, type WorkbookSheet } from '@/records/documents/sheets/workbookRows';
import {
  type BankStatementMetadata,
  extractBankStatementMetadata,
} from '@/records/documents/slips/bankStatementHeader';
import { readUnusualStatement } from '@/records/statements/file-forms/unusualForms';
import { readAccounts } from '@/records/statements/statementAccounts';
import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';
import { readPeriod } from '@/records/statements/tables/lineDays';
import { type AccountInDoubt, type AccountSheet, sheetsByAccount } from './accountColumn';
import { sheetsOfTransfers } from './betweenAccounts';
import { reconLines, type Unnumbered } from './statementRows';

export interface BankStatement {
  /** What stands above its lines, in short. */
  readonly title: string;
  readonly lines: readonly BankReconLine[];
  readonly metadata: BankStatementMetadata;
  /** Texts that may name its account, in whichever words. */
  readonly marks: readonly string[];
  /** How far balances and lines bear each other out. */
  readonly proof: StatementProofs;
  /** Sheets of the file that weren't read. */
  readonly leftOut: readonly string[];
  /** Of the company's accounts, the one that a column of the file names beside each of its lines. */
  readonly accountId?: string;
}

export interface BankFile extends BankStatement {
  readonly others: readonly BankStatement[];
  /** What its column of accounts leaves open. */
  readonly inDoubt: readonly AccountInDoubt[];
}

/** Of all sheets that belong together. */
export interface StatementProofs {
  readonly hasBalances: boolean;
  readonly proven: number;
  /** The lines at which the balance doesn't close. */
  readonly breaks: readonly BankReconLine[];
  readonly lacksLines: boolean;
  /** Those that moved nothing, in the file's own words. */
  readonly left: readonly string[];
  /** Those on a day that the statement says it isn't about. */
  readonly outside: readonly BankReconLine[];
  readonly mayBeMirrored: boolean;
}

interface Part extends ReadStatement {
  readonly name: string;
  readonly accountId: string | undefined;
  readonly account: string | undefined;
}

/** "TZS 01891625371" */
const NUMBER_IN_NAME = /(?<!\d)\d{8,}(?!\d)/;
const LONGEST_TITLE = 40;
const EMPTY = 'Hakuna mistari kwenye statement. Tumia Excel au PDF ya benk.';
const NO_DAYS = 'Sikuweza kusoma tarehe za statement hii. Tumia Excel au PDF ya benk.';

/** Another month of the same account. Days that both have may stand in one as a copy of the other. */
function continues(parts: readonly Part[], { lines, account, accountId }: Part): boolean {
  const days = lines.map(({ day }) => day).sort();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  return parts.every((other) => {
    const isOfAccount = other.accountId === accountId && (!account || !other.account || other.account === account);
    return isOfAccount && other.lines.every(({ day }) => day < first || day > last);
  });
}

/** A wallet names both sides of each payment: what stands in all of them, in and out alike, is the account itself. */
function wordsOfAll(lines: readonly StatementLine[]): readonly string[] {
  const sides = new Set(lines.map(({ movement }) => movement.is === 'moved' && Math.sign(movement.amount)));
  const [first] = lines;
  if (!first || !sides.has(1) || !sides.has(-1)) return [];
  return first.words.split(' ').filter((word) => lines.every(({ words }) => words.includes(word)));
}

const SERIAL = new RegExp(String.raw`^(\d{1,4})\s+(?!(?:${MONTHS})\b)`, 'i');

/** The numbers that the statement prints beside its lines, if any, else their places. */
function placesOf(lines: readonly StatementLine[]): readonly number[] {
  const printed = lines.map(({ words }) => Number(SERIAL.exec(words)?.[1] ?? Number.NaN));
  const steps = printed.slice(1).map((number, at) => number - (printed[at] ?? 0));
  const areSerial = steps.length > 0 && steps.every((step) => Math.abs(step) === 1 && step === steps[0]);
  return areSerial ? printed : lines.map((_, at) => at + 1);
}

function statementOf(parts: readonly Part[], cover: readonly string[], leftOut: readonly string[]): BankStatement {
  const dayOf = ({ lines }: Part, at: number) => lines.at(at)?.day ?? '';
  const isNewestFirst = parts.some(({ proof }) => proof.isNewestFirst);
  const inOrder = parts.toSorted((a, b) => (dayOf(a, 0) < dayOf(b, 0) === isNewestFirst ? 1 : -1));
  const places = placesOf(inOrder.flatMap((part) => part.lines));
  let [place, beside] = [0, Math.max(...places)];
  const numbered = ([line, ...fees]: readonly Unnumbered[]) => [
    ...(line ? [{ ...line, number: places[place++] ?? place }] : []),
    ...fees.map((fee) => ({ ...fee, number: ++beside })),
  ];
  // A fee that stands in the line of its payment is no line of the paper: it is counted after them.
  const read = inOrder.map((part) => ({ ...part, recon: reconLines(part).map(numbered) }));
  const lines = read.flatMap(({ recon }) => recon.flat());
  if (!lines.some(({ debit, credit, unclear }) => debit > 0 || credit > 0 || unclear)) throw new Error(EMPTY);
  if (!lines.every(({ date }) => date)) throw new Error(NO_DAYS);
  const head = [...cover, ...inOrder.flatMap((part) => part.head)];
  const metadata = extractBankStatementMetadata(head);
  const period = readPeriod(metadata.periodFrom, metadata.periodTo);
  return {
    title: (inOrder[0]?.head.find((text) => /[a-z]{3}/i.test(text)) ?? inOrder[0]?.name ?? '').slice(0, LONGEST_TITLE),
    lines,
    // Names of other banks stand in the lines.
    metadata,
    marks: [...head, ...wordsOfAll(inOrder.flatMap((part) => part.lines))],
    proof: {
      hasBalances: parts.some(({ proof }) => proof.hasBalances),
      proven: parts.reduce((sum, { proof }) => sum + proof.proven, 0),
      breaks: read.flatMap(({ proof, recon }) => proof.breaks.flatMap((at) => recon[at] ?? [])),
      lacksLines: parts.some(({ proof }) => proof.lacksLines),
      left: parts.flatMap((part) => part.left),
      outside: period && parts.length === 1 ? lines.filter(({ date }) => date < period.from || date > period.to) : [],
      mayBeMirrored: parts.some(({ proof }) => proof.mayBeMirrored),
    },
    leftOut,
    ...(inOrder[0]?.accountId && { accountId: inOrder[0].accountId }),
  };
}

const TITLE_ROWS = 5;

/** What was paid on one day may have it above the lines, or as the name of their sheet, "28 Dec". */
function readSheet({ name, rows }: WorkbookSheet): readonly ReadStatement[] {
  const read = readAccounts(rows);
  if (read.some(({ lines }) => lines.length > 0)) return read;
  const day = dayInFileName(name) ?? dayOfPaper(rows.slice(0, TITLE_ROWS), []);
  return day ? readAccounts([[day], ...rows]) : read;
}

/** "Net movement of the day 850,000.00 DR" sums up the lines above it, and moves nothing. */
const NET = /^\W*(?:[\d/.-]+\s+)?(?:net (?:movements?|change|flow)|(?:daily|day['’]?s?) (?:net|movement))\b/i;
const statesNet = (row: WorkbookSheet['rows'][number]) => NET.test(row.map(cellText).filter(Boolean).join(' '));

/** A cover may stand before the statement, each month on a sheet of its own, and several accounts in one file. */
function statementsInWorkbook(workbook: readonly AccountSheet[]): Omit<BankFile, 'inDoubt'> {
  const filled = workbook
    // One stray cell may stand a million rows below the others.
    .map(({ name, rows, accountId }) => ({
      name,
      accountId,
      rows: rows.filter((row) => row.some((cell) => cellText(cell)) && !statesNet(row)),
    }))
    .filter(({ rows }) => rows.length > 0);
  const usual = filled.map((sheet) => ({ ...sheet, read: readSheet(sheet) }));
  const isTable = ({ read }: (typeof usual)[number]) => read.some(({ lines }) => lines.length > 0);
  const sheets = usual.some(isTable)
    ? usual
    : filled.map((sheet) => ({ ...sheet, read: [readUnusualStatement(sheet.rows) ?? []].flat() }));
  const cover = sheets
    .filter((sheet) => !isTable(sheet))
    .flatMap(({ rows }) => rows.map((row) => row.map(cellText).filter(Boolean).join(' ')));
  const groups: Part[][] = [];
  const leftOut: string[] = [];
  for (const { name, read, accountId } of sheets) {
    for (const statement of read.filter(({ lines }) => lines.length > 0)) {
      const account = extractBankStatementMetadata(statement.head).accountNumber ?? NUMBER_IN_NAME.exec(name)?.[0];
      const part = { ...statement, head: [...statement.head, name], name, account, accountId };
      const group = groups.find((parts) => continues(parts, part));
      const isCopy = groups.some((parts) =>
        parts.some((other) => other.account === part.account && other.accountId === accountId),
      );
      if (group) group.push(part);
      else if (isCopy && read.length === 1) leftOut.push(name);
      else groups.push([part]);
    }
  }
  const [first, ...others] = groups.map((parts) => statementOf(parts, groups.length > 1 ? [] : cover, leftOut));
  if (!first) throw new Error(EMPTY);
  return { ...first, others };
}

/** Strokes between columns are those of a table. */
function cellsOf(texts: readonly string[]): WorkbookSheet['rows'] {
  const areRuled = texts.filter((text) => text.split('|').length > 3).length * 2 > texts.length;
  return texts.map((text) => (areRuled ? text.split('|').map((cell) => cell.trim()) : [text]));
}

/** The statement of a bank's file, with those of other accounts in it. Fails in words for a file that can't be one. */
export async function readBankStatementFromAsset(
  file: PickedFileAsset & { readonly kind?: string },
  { accounts = [], said = '' }: { readonly accounts?: readonly JsonRecord[]; readonly said?: string } = {},
): Promise<BankFile> {
  const isPicture = isPictureFile(file) || file.kind === 'image';
  const seen = isPicture ? await recognizeDocumentTextFromAsset(file) : '';
  const listed = statementOfList(seen);
  const lines = isPicture ? seen.split('\n') : isPdfFile(file) && (await extractPdfTextLinesFromAsset(file));
  const rows = listed.length > 0 ? listed : lines && cellsOf(lines);
  const workbook = rows ? [{ name: '', rows }] : await readWorkbook(file);
  const byAccount = workbook.map((sheet) => {
    const ofTransfers = sheetsOfTransfers(sheet, accounts);
    return ofTransfers ? { sheets: ofTransfers, inDoubt: [] } : sheetsByAccount(sheet, accounts, said);
  });
  const inDoubt = byAccount.flatMap((each) => each.inDoubt);
  const read = { ...statementsInWorkbook(byAccount.flatMap(({ sheets }) => sheets)), inDoubt };
  // Banks call their exports by the number of the account.
  return read.others.length > 0 ? read : { ...read, marks: [...read.marks, file.name ?? ''] };
}
