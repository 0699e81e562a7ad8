import { partyNames } from '@/assistant/money/names/knownNames';
import { isForStore } from '@/assistant/money/slips/led-elsewhere/orderForStore';
import { withAccountCalled } from '@/assistant/money/slips/paid-for/slipCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { purposeInFile } from '@/assistant/uploads/file-kinds/purposeInFile';
import { shownOnPictures } from '@/assistant/uploads/file-kinds/shownOnPictures';
import { wordsBeside } from '@/assistant/uploads/said-beside/announcedFile';
import { withLinesTold, withPlan } from '@/assistant/uploads/said-beside/saidBeside';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { handOverFuelForm } from '../imports/customer-expense/customerExpense';
import { handOverExpenses, handOverSupplierStatement } from '../imports/expenseImport';
import { handOverCustomerStatement } from '../statements/handOverStatement';
import { createTurn } from '../turn/turn';
import { handOverInvoice } from './invoiceRunner';
import { handOverSlips } from './slipRunner';
import { NoCosts, NoInvoices, type Upload, type UploadIntent, type UploadResult, type UploadRow } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementUpload'));

/** A picture that has no cost on it is told to be what it is, and so is one of what was bought for the store. */
async function handOverCosts(upload: Upload): Promise<UploadResult> {
  const arePictures = upload.files.every(({ kind }) => kind === 'image');
  const isOrder = isForStore(upload.words) && platesIn(upload.words).length === 0;
  if (arePictures && upload.files.length === 1 && isOrder) return handOverSlips(upload, 'truck_cost');
  try {
    return await handOverExpenses(upload);
  } catch (error) {
    if (!(error instanceof NoCosts) || !arePictures) throw error;
    return handOverSlips(upload, 'truck_cost');
  }
}

/** What pictures prove to be goes its own way, whatever the words beside them resemble; anything else as they say. */
const unlessShown =
  (run: UploadRow['run'], isOfLists = false): UploadRow['run'] =>
  async (upload) => {
    const shown = await shownOnPictures(upload);
    if (!shown || (isOfLists && shown === 'list of costs')) return run(upload);
    if (shown === 'account') return uploadTable.bank_statement.run(upload);
    if (shown === 'cost' || shown === 'list of costs') {
      const names = await partyNames(createTurn(upload.words, upload.session, upload.options));
      return ofList(handOverCosts).run({ ...upload, words: withAccountCalled(upload.words, names) });
    }
    if (run === handOverSlips) return run(upload);
    return handOverSlips(upload, shown === 'income' ? 'invoice_payment' : undefined);
  };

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

const readStatement = hearing(async (upload) => (await statements.load()).reconcileUpload(upload));

/** Lists are often spoken of before they are handed over. */
const ofList = (run: UploadRow['run']): UploadRow => ({
  run: (upload) => hearing(run).run({ ...upload, words: wordsBeside(upload) }),
});

export const uploadTable: Readonly<Record<UploadIntent, UploadRow>> = {
  balance_transfer: { run: (upload) => handOverSlips(upload, 'balance_transfer') },
  personal_expense: { run: (upload) => handOverSlips(upload, 'personal_expense') },
  personal_revenue: { run: (upload) => handOverSlips(upload, 'personal_revenue') },
  invoice: { run: unlessShown(handOverInvoice) },
  bank_statement: { run: async (upload) => withPlan(await readStatement.run(upload), upload) },
  customer_expense: ofList(handOverFuelForm),
  slip: { run: unlessShown(handOverSlips) },
  expense: { run: unlessShown(ofList(handOverCosts).run) },
  supplier_statement: { run: unlessShown(ofList(handOverSupplierStatement).run, true) },
  customer_invoice_statement: { run: unlessShown(ofList(handOverList).run, true) },
};

function isIntent(name: string): name is UploadIntent {
  return name in uploadTable;
}

/** In the order of their chips. */
export const uploadIntents: readonly UploadIntent[] = Object.keys(uploadTable).filter(isIntent);
