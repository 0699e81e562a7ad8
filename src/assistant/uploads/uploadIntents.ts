import { createExactPhraseRegex, createPhraseRegex, phrasePattern } from '../language/phrases';
import { mentionsSlipPurpose, parseSlipBatchAction } from '../money/slips/slipFlows';
import { isTruckCost } from '../money/slips/truckCostRequests';
import { mentionsIncomingPayment } from '../reading/moneyVerbs';
import { isBankReconDedupeCommand } from '../reconciliation/reconciliationCommands';
import { isPostCustomerInvoiceCommand } from '../statements/statementCommands';
import {
  type FileInfoList,
  isImageOrPdf,
  isLikelyBankStatementFileName,
  isLikelyCustomerInvoiceStatementFileName,
} from './fileNames';
import type { UploadIntent } from './upload';

const STATEMENT_PHRASES =
  'customer statement, statement ya mteja, statement ya invoice, taarifa ya mteja, taarifa ya invoice, invoice statement, ' +
  'mteja statement';
const NAMES_STATEMENT = createPhraseRegex(STATEMENT_PHRASES);
const ABOUT_INVOICES = createPhraseRegex(
  'invoice, ankara, statement, post, weka, check, kagua, those, hizi, zote, these',
);
const RECONCILES = new RegExp(
  `\\b(?:bank reconcil\\w*|${phrasePattern('reconcile bank, linganisha benk, benk statement, taarifa ya benk')}\\b)`,
  'i',
);
const NO_BANK = createPhraseRegex(
  'slip, scan invoice, pakia slip, invoice, ankara, expense, gharama, supplier statement, msambazaji, personal expense, ' +
    'balance transfer, hamisha salio',
);
const ONLY_REVENUE = createExactPhraseRegex('revenue, revenues');

/** Recognises a bank statement: "miamala ya leo benki ya Pwani" (today's transactions, Pwani bank). */
const OF_BANK =
  /\b(?:miamala|transactions?|statement|taarifa|advices?)\b.*\b(?:benki?|bank)\b|\b(?:internet|online|mobile) banking\b/i;

export function isBankSheetUpload(words: string, files: FileInfoList): boolean {
  const areSheets = files.length > 0 && files.every(({ kind }) => kind === 'excel');
  return areSheets && OF_BANK.test(words) && !NO_BANK.test(words);
}

const OWN = /\bbinafsi\b/i;
const EARNED = /\b(?:mapato|revenues?|kauza|ameuza|kapokea|amepokea)\b/i;

/** "Cheque ya invoice HL-0376 imeshaingia" (the cheque for invoice HL-0376 has arrived) is about a payment. */
const PAYS_INVOICE =
  /\b(?:slip|che(?:que|ck|ki)|chaki|hundi|deposit|swift|transfer|(?:ime|zime|ili|zili)(?:sha)?ingia|\w*(?:me|na|li)lipa|paid)\b/i;
const THIS_INVOICE = createPhraseRegex('invoice hii, hii invoice, ankara hii, hii ankara, this invoice');

/** The first match decides. */
const PHRASES: readonly (readonly [UploadIntent, RegExp])[] = [
  [
    'balance_transfer',
    createPhraseRegex('balance transfer, hamisha salio, hamisha pesa, tuma pesa, transfer kutoka, fanya transfer'),
  ],
  ['invoice', createPhraseRegex('invoice, ankara, scan invoice, pakia invoice, skana invoice, unda invoice')],
  ['slip', createPhraseRegex('slip, cheque, chaki')],
  ['expense', /(?<!\bpersonal\s)\b(?:expenses?|gharama|matumizi|excel)\b/i],
  ['supplier_statement', createPhraseRegex('supplier, msambazaji')],
  ['bank_statement', createPhraseRegex('bank statement')],
];
const BEFORE_ALL: readonly (readonly [UploadIntent, RegExp])[] = [
  [
    'personal_expense',
    createPhraseRegex('personal expense, personal expenses, personal gharama, gharama ya mmiliki, toa kutoka supplier'),
  ],
  ['personal_revenue', createPhraseRegex('personal revenue, personal revenues, mapato ya mmiliki, personal mapato')],
  [
    'customer_expense',
    createPhraseRegex(
      'customer expense, expense kwa mteja, expense kutoka invoice, pakia fomu ya mafuta, fuel form, malipo kutoka invoice',
    ),
  ],
  ['customer_invoice_statement', NAMES_STATEMENT],
];

/** What the files are for, according to the message beside them. */
export function inferWebUploadIntent(
  text: string,
  files: FileInfoList,
  isCustomer?: (name: string) => boolean,
): UploadIntent | null {
  const said = text.trim();
  const isNamed = (test: (name: string) => boolean) => files.some(({ name }) => test(name));
  const isStatement = isNamed((name) => isLikelyCustomerInvoiceStatementFileName(name, isCustomer));
  const reconciles = RECONCILES.test(said) || isBankReconDedupeCommand(said);
  if (files.length > 0 && reconciles) return 'bank_statement';
  if (isNamed(isLikelyBankStatementFileName) && !NO_BANK.test(said)) return 'bank_statement';
  if (isBankSheetUpload(said, files)) return 'bank_statement';
  const first = BEFORE_ALL.find(([, phrases]) => phrases.test(said))?.[0];
  if (first) return first;
  // "Binafsi" (personal) means the owner's own expense or revenue.
  if (OWN.test(said) && files.some(isImageOrPdf)) return EARNED.test(said) ? 'personal_revenue' : 'personal_expense';
  if (ONLY_REVENUE.test(said)) return 'personal_revenue';

  const isReadable = files.some(({ kind }) => kind !== 'other');
  // "Weka invoice hii" (add this invoice) isn't about a customer's list of invoices.
  const isThisOne = THIS_INVOICE.test(said) && files.every(({ kind }) => kind === 'image');
  const postsInvoices = !isThisOne && isPostCustomerInvoiceCommand(said);
  if (isReadable && (postsInvoices || (isStatement && (!said || ABOUT_INVOICES.test(said))))) {
    return 'customer_invoice_statement';
  }
  const isNoPicture = files.some(({ kind }) => kind === 'excel') || postsInvoices || isStatement;
  const named = PHRASES.find(([intent, phrases]) => phrases.test(said) && !(intent === 'invoice' && isNoPicture))?.[0];
  // "Parking ya 103 DQC imelipwa" (parking of 103 DQC was paid) makes a photo an expense.
  if ((!named || named === 'slip') && files.length > 0 && files.every(isImageOrPdf) && isTruckCost(said))
    return 'expense';
  const isOther = named === 'expense' || named === 'supplier_statement' || (named === 'invoice' && !isThisOne);
  // "Kopa Ridge wamelipa invoice QT-0378" (Kopa Ridge have paid invoice QT-0378) is about a payment.
  const isPayment =
    mentionsSlipPurpose(said) || (named === 'invoice' && (mentionsIncomingPayment(said) || PAYS_INVOICE.test(said)));
  if (isOther && files.length > 0 && files.every(isImageOrPdf) && isPayment) return 'slip';
  if (named) return named;
  const flow = files.some(isImageOrPdf) && said ? parseSlipBatchAction(said) : null;
  if (flow === 'balance_transfer' || flow === 'personal_expense' || flow === 'personal_revenue') return flow;
  const [only, another] = files;
  if (!only || another) return null;
  if (isStatement) return 'customer_invoice_statement';
  return only.kind === 'excel' ? 'expense' : null;
}
