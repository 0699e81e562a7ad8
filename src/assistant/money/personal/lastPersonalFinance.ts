/*
 * Turns a follow-up such as "nipatie pdf" into the voucher of the personal expense or revenue that
 * was saved last. The record joins the server's row with the confirmed draft, and is read back
 * from the session as loose JSON once a message asks for it. Such a message has to pass two tests:
 * it asks for a file, and it holds no word that could point to anything else. The voucher is then
 * shared as a picture or a PDF, and the reply repeats the record's main facts.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { createPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import type { AssistantTurnResult, Turn } from '../../turn/turn';

import type { PersonalFinanceDraft } from './personalDraft';
import { isPersonalFinanceExportRequest, type PersonalFinanceKind } from './personalStart';
import { takeVoucherPicture } from './voucherPictures';

export const PERSONAL_RECORD_SUGGESTIONS = [
  'Export personal expenses PDF',
  'Personal expense kutoka supplier',
  'Personal revenue',
];

/** The last saved record. The user can ask for its voucher until another conversation begins. */
export type LastPersonalFinanceRecord = {
  readonly kind: PersonalFinanceKind;
  readonly voucherRow: JsonRecord;
  readonly ownerLabel: string;
  readonly amount: number;
  readonly date: string;
};

/** Combines the server's answer with the names that the user has confirmed. */
export function buildLastPersonalFinanceRecord(
  createdRow: unknown,
  draft: PersonalFinanceDraft,
): LastPersonalFinanceRecord {
  const { kind, ownerId, ownerLabel = '', supplierId, supplierLabel, accountId, accountLabel, date } = draft;
  // Whole units only: 1500.5 becomes 1501, and a draft without an amount counts as 0.
  const amount = Math.round(draft.amount ?? 0);
  // The order matters: the server's row is spread first, so the confirmed values below replace its
  // fields of the same name. A reply that isn't a record adds nothing, and the voucher then rests
  // on the draft alone. Supplier and account become objects only where they have an id.
  const voucherRow = {
    ...(isJsonRecord(createdRow) && createdRow),
    amount,
    description: draft.description?.trim() || 'Via Assistant',
    [kind === 'revenue' ? 'revenue_date' : 'expense_date']: date,
    owner_id: ownerId,
    supplier_id: supplierId,
    account_id: accountId,
    owner: { id: ownerId, name: ownerLabel, full_name: ownerLabel },
    supplier: supplierId && { id: supplierId, supplier_name: supplierLabel },
    account: accountId && { id: accountId, account_name: accountLabel, name: accountLabel },
  };
  return { kind, voucherRow, ownerLabel, amount, date };
}

/**
 * The session's copy has no guaranteed shape, so each field has a fallback: a kind other than
 * "revenue" reads as an expense, and an amount that isn't a number as 0.
 */
function readLastPersonalFinance(stored: JsonRecord): LastPersonalFinanceRecord {
  return {
    kind: stored.kind === 'revenue' ? 'revenue' : 'expense',
    voucherRow: isJsonRecord(stored.voucherRow) ? stored.voucherRow : {},
    ownerLabel: fieldText(stored.ownerLabel),
    amount: Number(stored.amount) || 0,
    date: fieldText(stored.date),
  };
}

const WHOLE_LIST = createPhraseRegex('list, all, zote, kamili, ripoti, report');
const PERSONAL = createPhraseRegex(
  'personal expense, personal expenses, personal revenue, personal revenues, personal finance',
);
const EXPORT_FIRST = createStartPhraseRegex('export, toa, nipatie, share, print');
const FILE = createPhraseRegex('voucher, pdf, picture, picha, photo, png');
/** Words that only mean the last record and its file. */
const THIS_FILE = createPhraseRegex(
  'export, toa, nipatie, nipe, share, print, pakua, download, voucher, personal, expense, expenses, revenue, revenues, ' +
    'finance, pdf, picture, picha, photo, image, png, ya, la, ile, hiyo, hii, tena, kama, kwa, as, the, tafadhali, please',
  'gi',
);

/**
 * Needs a word for the whole list as well as a personal phrase: "ripoti" alone could be a report
 * on something else.
 */
export function isPersonalFinanceListExportRequest(text: string): boolean {
  return WHOLE_LIST.test(text) && PERSONAL.test(text);
}

/** Whether a text asks for the voucher of the last record. A format such as "PDF" is enough. */
export function isLastPersonalFinanceExportFollowUp(text: string): boolean {
  const said = normalizeAssistantText(text);
  // Has to come before the tests below: "export personal expenses report" begins with "export" and
  // would otherwise pass for the last record.
  if (isPersonalFinanceListExportRequest(said)) return false;
  if (isPersonalFinanceExportRequest(said) || EXPORT_FIRST.test(said) || FILE.test(said)) return true;
  // Catches "export" further inside a sentence, provided that what is exported comes after it.
  return /\bexport\b.*\b(?:personal|voucher|expense|revenue)\b/.test(said);
}

export type PersonalFinanceExportFormat = 'picture' | 'voucher_pdf';

export function personalFinanceExportFormatFromText(text: string): PersonalFinanceExportFormat {
  // PDF is the default, so "nipe voucher" gives a PDF and "nipe picha" a picture.
  return /picture|picha|photo|png|image/i.test(text) ? 'picture' : 'voucher_pdf';
}

/**
 * The code for vouchers and documents is loaded when a file is first made, not together with the
 * chat.
 */
const vouchers = lazyCode(async () => await import('@/reports/personal/personalFinanceVoucher'));
const documents = lazyCode(async () => await import('@/reports/documents/documentPdfs'));
const TITLE = 'description';

/** Creates the voucher and opens the share sheet. Never throws: the result contains the error message. */
export async function exportPersonalFinanceRecord(
  { voucherRow, kind }: LastPersonalFinanceRecord,
  format: PersonalFinanceExportFormat,
): Promise<{ readonly ok: true; readonly label: string } | { readonly ok: false; readonly message: string }> {
  // Loading the code stands inside the try as well, so a failed download ends in a message like a
  // failed export.
  try {
    if (format === 'picture') {
      const { getPersonalFinanceVoucherModel } = await vouchers.load();
      await takeVoucherPicture(getPersonalFinanceVoucherModel(voucherRow, TITLE, kind));
      return { ok: true, label: 'picture' };
    }
    const { sharePersonalFinanceVoucherPdf } = await documents.load();
    await sharePersonalFinanceVoucherPdf(voucherRow, TITLE, kind);
    return { ok: true, label: 'PDF' };
  } catch (error) {
    return { ok: false, message: parseApiError(error, 'Imeshindikana ku-export voucher.') };
  }
}

/** Shares the voucher of the last saved record. Null if the text is about anything else. */
export async function handleLastPersonalFinanceExport({
  typedText,
  session,
  options,
}: Turn): Promise<AssistantTurnResult | null> {
  if (!session.lastPersonalFinance || !isLastPersonalFinanceExportFollowUp(typedText)) return null;
  // Nothing may be left once the known words, spaces and punctuation are taken out. "Nipatie picha
  // ya voucher, tafadhali" leaves nothing and goes on; "export voucher ya Asha" leaves "Asha" and
  // is left to others.
  if (typedText.replace(THIS_FILE, '').replace(/[\s.,!?()]+/g, '') !== '') return null;
  // Asked only after the wording has passed, so that unrelated messages don't get a request to
  // sign in.
  if (!options.token) return { message: 'Tafadhali ingia tena ili ku-export.', session };
  const record = readLastPersonalFinance(session.lastPersonalFinance);
  const file = await exportPersonalFinanceRecord(record, personalFinanceExportFormatFromText(typedText));
  // The session is handed back as it was, here and after a success, so the same record can be
  // asked for again, for instance in the other format.
  if (!file.ok) return { message: file.message, session };
  const message = [
    `Voucher imetayarishwa (${file.label}).`,
    record.kind === 'revenue' ? 'Personal revenue' : 'Personal expense',
    ...(record.ownerLabel ? [`Mmiliki: ${record.ownerLabel}`] : []),
    `Kiasi: ${formatMoneyWhole(record.amount)}`,
    `Tarehe: ${record.date}`,
  ].join('\n');
  return { message, session, exported: true, suggestions: PERSONAL_RECORD_SUGGESTIONS };
}
