import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { customerDisplayName } from '@/records/matching/customers';
import { textWords } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { loadList } from '../lists/listCache';
import { loadBanks } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import type { UploadedFile, UploadIntent } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementFile'));

/** Shorter account numbers stand in others. */
const SHORTEST_NUMBER = 6;
/** A balance that closes once may do so by chance. */
const LEAST_PROVEN = 2;

const digitsOf = (text: unknown) => fieldText(text).replace(/\D/g, '');
const spaced = (text: string) =>
  ` ${textWords(text)
    .map(({ word }) => word)
    .join(' ')} `;

function isNamedIn(head: string, name: string): boolean {
  const words = spaced(name);
  return words.trim() !== '' && head.includes(words);
}

async function statementIn(file: UploadedFile) {
  const { readBankStatementFromAsset } = await statements.load();
  return readBankStatementFromAsset(file).catch(() => null);
}

/** Lists of costs have no balance behind their lines. */
export async function hasBalances(file: UploadedFile): Promise<boolean> {
  return (await statementIn(file))?.proof.hasBalances === true;
}

/**
 * Whose statement a file is, by its running balance and by who stands above its lines; null for what is none. An
 * account of the company is known by its number alone.
 */
export async function purposeInFile(file: UploadedFile, token: string): Promise<UploadIntent | null> {
  const read = await statementIn(file);
  if (!read) return null;
  const { marks, proof } = read;
  const [accounts, suppliers, customers] = await Promise.all([
    loadBanks(token),
    loadSuppliersForAssistant(token),
    loadList(token, '/customers')(),
  ]);
  const numbers = marks.map(digitsOf);
  const atBanks = accounts.filter(({ account_number }) => digitsOf(account_number).length >= SHORTEST_NUMBER);
  const isOwn = ({ account_number }: JsonRecord) => numbers.some((each) => each.includes(digitsOf(account_number)));
  if (atBanks.some(isOwn)) return 'bank_statement';
  if (!proof.hasBalances || proof.breaks.length > 0 || proof.proven < LEAST_PROVEN) return null;
  const head = spaced(marks.join(' '));
  if (atBanks.some(({ bank_name }) => isNamedIn(head, fieldText(bank_name)))) return 'bank_statement';
  if (suppliers.some((supplier) => isNamedIn(head, supplierDisplayName(supplier)))) return 'supplier_statement';
  if (customers.some((customer) => isNamedIn(head, customerDisplayName(customer)))) return 'customer_invoice_statement';
  return 'bank_statement';
}
