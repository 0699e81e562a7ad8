import { supplierOnPaper } from '@/assistant/imports/suppliers/namedSuppliers';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { ownNumbers } from '@/assistant/statements/invoice-search/whoseInvoices';
import type { UploadedFile } from '@/assistant/uploads/upload';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { paymentsInBatch } from '@/records/documents/payment-lists/paymentsInBatch';
import { isStatement, titleLineOf } from '@/records/documents/payment-proof/paperTitle';
import { isList, LEAST_ENTRIES } from '@/records/documents/receipts/listOnPaper';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { slipsInText } from '@/records/documents/slips/slipsInText';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

type IsOwn = Awaited<ReturnType<typeof ownNumbers>>;

const MOST_LINES = 200;
const GIVES_BACK = /\bcredit (?:note|memo)\b/i;

/**
 * A receipt, a bill or a bank's advice is about one payment: it comes to one amount, whatever else has a figure on it, while
 * the lines of a list have days, trucks or invoices of their own.
 */
export function isSinglePaper(text: string, isOwnInvoice: IsOwn = () => false): boolean {
  const isLong = text.split('\n').length > MOST_LINES;
  if (isLong || isStatement(text) || paymentsInBatch(text).length > 0) return false;
  // It also recalls what was sold before.
  if (GIVES_BACK.test(titleLineOf(text) ?? '')) return true;
  const [slip, another] = slipsInText(text).map(parseSlipHintsFromText);
  if (!slip?.amount || slip.amountNeedsReview || another) return false;
  const invoices = new Set(invoiceNumbersIn(text).filter(isOwnInvoice));
  return invoices.size < LEAST_ENTRIES && !isList(text, slip.amount);
}

export const asPhoto = (file: UploadedFile): UploadedFile => ({ ...file, kind: 'image' });

/** Whom a bank has paid with one order: drivers for a trip, or suppliers, as on a statement. */
async function paysSuppliers(names: readonly string[], token: string): Promise<boolean> {
  const suppliers = names.length > 1 ? await loadSuppliersForAssistant(token).catch(() => []) : [];
  return names.filter((name) => supplierOnPaper(suppliers, name).supplierId !== undefined).length > 1;
}

/** A PDF with a single paper, or with what one order to a bank has paid people, is read as a photo is; any other file as what it is. */
export async function asSeen(file: UploadedFile, token: string): Promise<UploadedFile> {
  const text = file.kind === 'pdf' ? await recognizeDocumentTextFromAsset(file).catch(() => '') : '';
  const names = paymentsInBatch(text).map(({ description }) => description);
  if (text === '' || (await paysSuppliers(names, token))) return file;
  return names.length > 0 || isSinglePaper(text, await ownNumbers(token)) ? asPhoto(file) : file;
}
