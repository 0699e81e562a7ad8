import type { IconName } from '@/ui/icons/Icon';
import { isLikelyBankStatementFileName, isLikelyCustomerInvoiceStatementFileName } from './fileNames';
import type { FileHints, UploadedFile, UploadIntent } from './upload';

interface IntentTexts {
  readonly label: string;
  readonly tip: string;
  /** What the user may type instead of pressing the chip. */
  readonly hint: string;
}

/** Texts for each purpose of a file, in the order of their chips. */
export const uploadIntentTexts: Readonly<Record<UploadIntent, IntentTexts>> = {
  balance_transfer: {
    label: 'Balance transfer',
    tip: 'Picha au PDF ya slip · hamisha salio kati ya suppliers',
    hint: 'balance transfer from QIM to cash yard total amount',
  },
  personal_expense: {
    label: 'Personal expense',
    tip: 'Picha au PDF ya slip · gharama ya mmiliki',
    hint: 'personal expense tuvi bin kovaro',
  },
  personal_revenue: {
    label: 'Personal revenue',
    tip: 'Picha au PDF ya slip · mapato ya mmiliki',
    hint: 'revenue tuvi bin kovaro',
  },
  invoice: { label: 'Scan invoice', tip: 'Picha au PDF · faili 1 · skana ankara (OCR)', hint: 'scan invoice' },
  bank_statement: {
    label: 'Bank reconciliation',
    tip: 'Excel au PDF · faili 1 · bank reconciliation na mfumo',
    hint: 'bank reconciliation NMB',
  },
  customer_expense: {
    label: 'Customer expense (invoice)',
    tip: 'PDF au picha ya fomu ya mafuta · faili 1 · expense kutoka invoice ya mteja',
    hint: 'customer expense from invoice',
  },
  slip: { label: 'Payment slip', tip: 'Picha au PDF · slip moja au nyingi · malipo / transfer', hint: 'slip' },
  expense: {
    label: 'Import expense',
    tip: 'Excel au PDF · mistari mingi ya gharama (bulk import)',
    hint: 'diesel expense',
  },
  supplier_statement: {
    label: 'Supplier statement',
    tip: 'Excel, PDF, au picha · faili 1 · taarifa ya msambazaji',
    hint: 'supplier statement QIM',
  },
  customer_invoice_statement: {
    label: 'Customer invoice statement',
    tip: 'Excel, PDF, au picha · faili 1 · statement ya invoice ya mteja (KOPEL, nk.)',
    hint: 'statement ya invoice KOPEL',
  },
};

function isIntent(name: string): name is UploadIntent {
  return name in uploadIntentTexts;
}

export const uploadIntents: readonly UploadIntent[] = Object.keys(uploadIntentTexts).filter(isIntent);

export interface UploadButtonTexts {
  readonly intent: UploadIntent;
  readonly icon: IconName;
  readonly title: string;
  readonly subtitle: string;
  readonly label: string;
  readonly tip: string;
  /** The suggested request that does the same as the button. */
  readonly prompt: string;
}

/** The upload buttons below the chat's text field, from left to right. */
export const uploadButtons: readonly UploadButtonTexts[] = [
  {
    intent: 'supplier_statement',
    icon: 'document-text-outline',
    title: 'Taarifa ya msambazaji',
    subtitle: 'Pakia statement',
    label: 'Pakia taarifa ya msambazaji',
    tip: 'Taarifa ya msambazaji · Excel, PDF, au picha · faili 1',
    prompt: 'Supplier statement',
  },
  {
    intent: 'bank_statement',
    icon: 'business-outline',
    title: 'Taarifa ya benki',
    subtitle: 'Pakia bank statement',
    label: 'Pakia taarifa ya benki',
    tip: 'Bank statement · Excel au PDF · linganisha na mfumo · faili 1',
    prompt: 'Bank reconciliation',
  },
  {
    intent: 'invoice',
    icon: 'scan-outline',
    title: 'Scan ankara',
    subtitle: 'Pakia invoice',
    label: 'Scan ankara',
    tip: 'Scan invoice · picha au PDF · faili 1 · OCR',
    prompt: 'Pakia invoice',
  },
  {
    intent: 'slip',
    icon: 'receipt-outline',
    title: 'Slip ya malipo',
    subtitle: 'Pakia picha ya slip',
    label: 'Pakia slip ya malipo',
    tip: 'Slip malipo · picha au PDF · slip nyingi (bulk)',
    prompt: 'Pakia slip',
  },
  {
    intent: 'expense',
    icon: 'cloud-upload-outline',
    title: 'Ingiza gharama',
    subtitle: 'Pakia faili ya gharama',
    label: 'Ingiza gharama kutoka faili',
    tip: 'Import gharama · Excel au PDF · mistari mingi (bulk)',
    prompt: 'Expense file',
  },
];

/** A customer's statement has no upload button, only this suggested request. */
const CUSTOMER_PROMPT = 'Statement mteja';

/** What a suggested request uploads. Null if it needs no file. */
export function findPromptUploadIntent(label: string): UploadIntent | null {
  if (label === CUSTOMER_PROMPT) return 'customer_invoice_statement';
  return uploadButtons.find(({ prompt }) => prompt === label)?.intent ?? null;
}

export function pendingWebUploadMessage(
  files: readonly Pick<UploadedFile, 'name'>[],
  { isCustomer, holds }: FileHints = {},
): string {
  const came = `Imepokea ${files.length} faili: ${files.map(({ name }) => name).join(', ')}.`;
  if (holds === 'bank_statement' || files.some(({ name }) => isLikelyBankStatementFileName(name))) {
    return `${came} Hii inaonekana **bank statement** — andika **Linganisha benk CRDB** au gusa kitufe **Bank reconciliation**.`;
  }
  if (holds) {
    const { label, hint } = uploadIntentTexts[holds];
    return `${came} Hii inaonekana **${label.toLowerCase()}** — gusa kitufe **${label}** au andika "${hint}".`;
  }
  const [only, another] = files;
  if (!only || another || !isLikelyCustomerInvoiceStatementFileName(only.name, isCustomer)) {
    return `${came} Chagua kitendo hapa chini au andika — mfano "Linganisha benk CRDB", "scan invoice", "slip".`;
  }
  const customer = only.name
    .replace(/\.(?:xlsx?|csv|pdf)$/i, '')
    .replace(/[_-]/g, ' ')
    .trim();
  return (
    `Imepokea ${only.name}. Hii inaonekana **statement ya invoice ya ${customer}** — gusa **Customer invoice statement** ` +
    `au andika "Statement ya invoice ${customer}" / "Post those invoice".`
  );
}
