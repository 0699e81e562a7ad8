import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { extractPdfTextLinesFromAsset } from '@/records/documents/documentText';
import { cellText } from '@/records/documents/sheetCells';
import { readWorkbook } from '@/records/documents/workbookRows';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { customerDisplayName } from '@/records/matching/customers';
import { textWords } from '@/records/matching/mentions';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { supplierInTitle } from '../imports/importSession';
import { loadList } from '../lists/listCache';
import { loadBanks } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import { dayPlacesIn, withoutDays } from '../reading/readReplyDate';
import type { UploadedFile, UploadIntent } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementFile'));

/** Whose paper it is stands above its lines. */
const HEAD_LINES = 6;
/** Shorter account numbers stand in others. */
const SHORTEST_NUMBER = 6;
/** A balance that closes once may do so by chance. */
const LEAST_PROVEN = 2;
const STATEMENT = /\b(?:statement|invoices?|ankara|ledger|ag(?:e)?ing|creditors?|vendor|remittance|taarifa)\b/i;
const FUEL = /\b(?:lit(?:re|er)s?|lita|li?trs?|lts?|diesel|fuel|mafuta)\b/i;

const digitsOf = (text: unknown) => fieldText(text).replace(/\D/g, '');
const spaced = (text: string) =>
  ` ${textWords(text)
    .map(({ word }) => word)
    .join(' ')} `;

/** A single word, such as "QIM", may be part of another name. */
function isNamedIn(head: string, name: string): boolean {
  const words = spaced(name);
  return words.trim().includes(' ') && head.includes(words);
}

/** Behind a day stands an amount, a quantity or a number. */
const FIGURE = /\d{3}/;
const LEAST_LINES = 2;

/** A paper about one payment names its parties, too, and is the statement of none of them. */
function isList({ kind }: UploadedFile, lines: readonly string[]): boolean {
  const entries = lines.filter((line) => dayPlacesIn(line).length > 0 && FIGURE.test(withoutDays(line)));
  return kind === 'excel' || entries.length >= LEAST_LINES;
}

async function linesOf(file: UploadedFile): Promise<readonly string[]> {
  if (file.kind === 'pdf') return extractPdfTextLinesFromAsset(file);
  const sheets = await readWorkbook(file);
  return sheets.flatMap(({ rows }) => rows.map((row) => row.map(cellText).filter(Boolean).join(' '))).filter(Boolean);
}

async function balancesOf(file: UploadedFile) {
  const { readBankStatementFromAsset } = await statements.load();
  return (await readBankStatementFromAsset(file).catch(() => null))?.proof;
}

/** Lists of costs have no balance behind their lines. */
export async function hasBalances(file: UploadedFile): Promise<boolean> {
  return (await balancesOf(file))?.hasBalances === true;
}

/** A customer sends lists of invoices, and of the fuel that its trucks were given. */
function purposeOfCustomer(lines: readonly string[]): UploadIntent | null {
  if (lines.some((line) => invoiceNumbersIn(line).length > 0)) return 'customer_invoice_statement';
  if (lines.some((line) => FUEL.test(line))) return 'customer_expense';
  return lines.slice(0, HEAD_LINES).some((line) => STATEMENT.test(line)) ? 'customer_invoice_statement' : null;
}

/**
 * What a list is for, by who stands above its lines, else by its running balance; null where neither tells. An account
 * of the company is known by its number alone.
 */
export async function purposeInFile(file: UploadedFile, token: string): Promise<UploadIntent | null> {
  const [lines, accounts, suppliers, customers] = await Promise.all([
    linesOf(file),
    loadBanks(token),
    loadSuppliersForAssistant(token),
    loadList(token, '/customers')(),
  ]);
  if (!isList(file, lines)) return null;
  const above = lines.slice(0, HEAD_LINES);
  const numbers = above.map(digitsOf);
  const isOwn = ({ account_number }: JsonRecord) =>
    digitsOf(account_number).length >= SHORTEST_NUMBER &&
    numbers.some((number) => number.includes(digitsOf(account_number)));
  const proof = await balancesOf(file);
  // A customer's advice of payment names it, too.
  if (proof && accounts.some(isOwn)) return 'bank_statement';
  if (supplierInTitle(suppliers, above.join(' ')).supplierId) return 'supplier_statement';
  const head = spaced(above.join(' '));
  if (customers.some((customer) => isNamedIn(head, customerDisplayName(customer)))) return purposeOfCustomer(lines);
  return proof?.hasBalances && proof.breaks.length === 0 && proof.proven >= LEAST_PROVEN ? 'bank_statement' : null;
}
