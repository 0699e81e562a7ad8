import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { listsCostsOfTrucks } from '@/records/documents/receiptCosts';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { handOverFuelForm } from '../imports/customer-expense/customerExpense';
import { handOverExpenses, handOverSupplierStatement } from '../imports/expenseImport';
import { handOverCustomerStatement } from '../statements/handOverStatement';
import { wordsBeside } from './announcedFile';
import { handOverInvoice } from './invoiceRunner';
import { purposeInFile } from './purposeInFile';
import { withLinesTold } from './saidBeside';
import { handOverSlips, isPaidToUs } from './slipRunner';
import { NoCosts, NoInvoices, type Upload, type UploadIntent, type UploadResult, type UploadRow } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementUpload'));

/** A picture that has no cost on it is told to be what it is, and what a customer has paid for our invoice is none. */
async function handOverCosts(upload: Upload): Promise<UploadResult> {
  if (await isPaidToUs(upload)) return handOverSlips(upload, 'invoice_payment');
  try {
    return await handOverExpenses(upload);
  } catch (error) {
    if (!(error instanceof NoCosts) || upload.files.some(({ kind }) => kind !== 'image')) throw error;
    return handOverSlips(upload, 'truck_cost');
  }
}

/** A petty cash voucher lists what several trucks have cost: whatever it was called, it is no single payment. */
async function handOverPapers(upload: Upload): Promise<UploadResult> {
  const [file, another] = upload.files;
  const isPicture = !another && file.kind === 'image' && !upload.session.slipBatchDraft;
  const text = isPicture ? await recognizeDocumentTextFromAsset(file).catch(() => '') : '';
  if (!listsCostsOfTrucks(text)) return handOverSlips(upload);
  return ofList(handOverCosts).run(upload);
}

/** A customer's list without invoices may be of the fuel that it gave: "Baobab Timber.xlsx". */
async function handOverList(upload: Upload): Promise<UploadResult> {
  try {
    return await handOverCustomerStatement(upload);
  } catch (error) {
    const { files, options } = upload;
    // Of a picture, nothing but its words is read.
    const purpose =
      error instanceof NoInvoices && (await purposeInFile(files[0], options.token ?? '').catch(() => null));
    if (purpose !== 'customer_expense') throw error;
    return handOverFuelForm(upload);
  }
}

const hearing = (run: UploadRow['run']): UploadRow => ({
  run: async (upload) => withLinesTold(await run(upload), upload),
});

/** Lists are often spoken of before they are handed over. */
const ofList = (run: UploadRow['run']): UploadRow => ({
  run: (upload) => hearing(run).run({ ...upload, words: wordsBeside(upload) }),
});

export const uploadTable: Readonly<Record<UploadIntent, UploadRow>> = {
  balance_transfer: { run: (upload) => handOverSlips(upload, 'balance_transfer') },
  personal_expense: { run: (upload) => handOverSlips(upload, 'personal_expense') },
  personal_revenue: { run: (upload) => handOverSlips(upload, 'personal_revenue') },
  invoice: { run: handOverInvoice },
  bank_statement: hearing(async (upload) => (await statements.load()).reconcileUpload(upload)),
  customer_expense: ofList(handOverFuelForm),
  slip: { run: handOverPapers },
  expense: ofList(handOverCosts),
  supplier_statement: ofList(handOverSupplierStatement),
  customer_invoice_statement: ofList(handOverList),
};

function isIntent(name: string): name is UploadIntent {
  return name in uploadTable;
}

/** In the order of their chips. */
export const uploadIntents: readonly UploadIntent[] = Object.keys(uploadTable).filter(isIntent);
