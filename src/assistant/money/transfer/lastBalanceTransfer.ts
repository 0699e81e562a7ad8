/*
 * Keeps a booked transfer at hand, so that it can be described and its files made after the
 * conversation is over. The record is built from the booked row and the confirmed draft, and can
 * be read back from stored JSON. Its plain fields feed the messages, while `voucherRow` goes to
 * the code that writes the files, so both are filled from the same values. Two text helpers decide
 * whether a message asks for a file and in which format.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { formatWhole } from '@/core/money/moneyText';
import { readIsoDay } from '@/core/time/readIsoDay';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readAmount } from '@/records/rowAmounts';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';
import { readBalanceTransferSupplierId } from '@/records/treasury/balanceTransfers';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { createPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import type { BalanceTransferDraft } from './transferDraft';

/** The last booked transfer. Users can ask for its voucher until another conversation begins. */
export type LastBalanceTransferRecord = {
  /**
   * The booked row with the settled values written over it. It also holds the id that the success
   * message shows.
   */
  readonly voucherRow: JsonRecord;
  readonly fromSupplierId: string;
  readonly toSupplierId: string;
  readonly fromLabel: string;
  readonly toLabel: string;
  readonly amount: number;
  readonly date: string;
};

const DAY = fieldList('date', 'transfer_date');
const ID = fieldList('id', 'transfer_id');

/** Amount and date come from the books, which may have an earlier attempt. What they don't say comes from the draft. */
export function buildLastBalanceTransferRecord(
  createdRow: unknown,
  draft: BalanceTransferDraft,
): LastBalanceTransferRecord {
  // A reply that isn't a JSON record counts as an empty one, so the whole record then comes from
  // the draft.
  const created = isJsonRecord(createdRow) ? createdRow : {};
  const held = {
    fromId: readBalanceTransferSupplierId(created, 'from'),
    toId: readBalanceTransferSupplierId(created, 'to'),
  };
  // The typed label may be used only if the id is the typed one. If the draft says "a", QIM, but
  // the books hold the id "c", QIM would be the wrong name, so the row's own name is used, or the
  // id if it has none. A row without an id keeps the typed id and label.
  const sideOf = (side: 'from' | 'to') => {
    const [typedId, typedLabel] = [draft[`${side}SupplierId`] ?? '', draft[`${side}SupplierLabel`] ?? ''];
    const id = held[`${side}Id`] || typedId;
    const name =
      fieldText(created[`${side}_supplier_name`]) || fieldText(nestedRecord(created, `${side}_supplier`)?.name);
    return { id, label: (id === typedId ? typedLabel : name) || name || id };
  };
  const [from, to] = [sideOf('from'), sideOf('to')];
  // `??` keeps an amount of 0 from the books and turns to the draft only if there's none.
  // "500000.00" becomes 500000.
  const amount = Math.round(readAmount(created) ?? draft.amount ?? 0);
  // Only the day is kept, so "2026-03-05T00:00:00Z" becomes "2026-03-05". If no day can be read,
  // the draft's date stands.
  const date = readIsoDay(firstFilledText(created, DAY)) || draft.date;
  // The same values go under each name a transfer row may use for them, flat and nested. Whichever
  // one a reader picks, it finds the same date and suppliers.
  const fields = {
    date,
    transfer_date: date,
    amount,
    description: draft.description?.trim() || 'Via Assistant',
    from_supplier_id: from.id,
    to_supplier_id: to.id,
    from_supplier_name: from.label,
    to_supplier_name: to.label,
    from_supplier: { id: from.id, supplier_name: from.label },
    to_supplier: { id: to.id, supplier_name: to.label },
  };
  // `fields` must come after `created`, so that the settled values replace the row's own. Other
  // fields of the row, such as its id, are kept.
  return {
    voucherRow: { ...created, ...fields },
    fromSupplierId: from.id,
    toSupplierId: to.id,
    fromLabel: from.label,
    toLabel: to.label,
    amount,
    date,
  };
}

export function readLastBalanceTransfer(stored: JsonRecord): LastBalanceTransferRecord {
  // Stored values may be absent or of another type. The texts are read through fieldText, and an
  // amount that isn't a number becomes 0, so reading an odd record doesn't fail.
  const text = (field: string) => fieldText(stored[field]);
  return {
    voucherRow: isJsonRecord(stored.voucherRow) ? stored.voucherRow : {},
    fromSupplierId: text('fromSupplierId'),
    toSupplierId: text('toSupplierId'),
    fromLabel: text('fromLabel'),
    toLabel: text('toLabel'),
    amount: Number(stored.amount) || 0,
    date: text('date'),
  };
}

function shortIdOf({ voucherRow }: LastBalanceTransferRecord): string {
  const id = firstFilledText(voucherRow, ID);
  // Without an id this is empty, and the success message leaves out its line.
  return id && `${id.slice(0, 8)}…${id.slice(-4)}`;
}

/** The suppliers, the amount and the date, each on its own line. */
export function transferFacts(record: LastBalanceTransferRecord): readonly string[] {
  const { fromLabel, toLabel, amount, date } = record;
  return [`Kutoka: ${fromLabel}`, `Kwenda: ${toLabel}`, `Kiasi: TZS ${formatWhole(amount)}`, `Tarehe: ${date}`];
}

const CHOOSE_EXPORT = 'Chagua export hapa chini — Voucher PDF, Excel, au fungua Balance Transfers.';

export function formatBalanceTransferSuccessMessage(record: LastBalanceTransferRecord, note = ''): string {
  const id = shortIdOf(record);
  return [
    'Imefanikiwa — balance transfer imekamilika.',
    '',
    ...transferFacts(record),
    ...(id ? [`Transfer ID: ${id}`] : []),
    '',
    note.trim() || CHOOSE_EXPORT,
  ].join('\n');
}

const EXPORT_FIRST = createStartPhraseRegex('export, toa, nipatie, share, print');
const FILE = createPhraseRegex('voucher, pdf, excel, picha, picture');

/** After a transfer, a word such as "PDF" is enough to ask for its file. */
export function isBalanceTransferExportRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  // This test is wide on purpose: "toa kutoka supplier" passes because of its first word. The
  // caller must also check that the message contains nothing foreign, as
  // handleLastBalanceTransferExport does.
  return EXPORT_FIRST.test(said) || FILE.test(said) || /\bexport\b.*\b(?:transfer|voucher|balance)\b/.test(said);
}

export type BalanceTransferExportFormat = 'excel' | 'detail_pdf' | 'voucher_pdf';

export function balanceTransferExportFormatFromText(text: string): BalanceTransferExportFormat {
  const said = normalizeAssistantText(text);
  // Excel is tested first, so it wins if a message also says "pdf". The detailed PDF needs both
  // words, as in "export pdf kamili". Anything else, such as "picha" or "share", gets the voucher.
  if (/excel|xlsx|spreadsheet/.test(said)) return 'excel';
  return /detail|maelezo|full|kamili/.test(said) && said.includes('pdf') ? 'detail_pdf' : 'voucher_pdf';
}

const LABELS: Readonly<Record<BalanceTransferExportFormat, string>> = {
  excel: 'Excel',
  detail_pdf: 'PDF (detail)',
  voucher_pdf: 'Voucher PDF',
};

export type ExportOutcome =
  { readonly ok: true; readonly label: string } | { readonly ok: false; readonly message: string };

/**
 * The code that writes the files is imported when an export calls `load`, not when the chat
 * starts.
 */
const files = lazyCode(async () => await import('@/reports/transfers/voucherFiles'));

/** Creates and shares the transfer's file. The suppliers' funds are left out if they can't be loaded. Never throws. */
export async function exportBalanceTransferRecord(
  token: string,
  { voucherRow, fromSupplierId, toSupplierId }: LastBalanceTransferRecord,
  format: BalanceTransferExportFormat,
): Promise<ExportOutcome> {
  // A side without an id gets null without a request, the same value as after a failed one.
  const fundsOf = async (id: string) => (id ? fetchSupplierFunds(token, id).catch(() => null) : null);
  try {
    // The three loads run side by side. A failed funds request has already become null and doesn't
    // stop the export, but if the file writers can't be loaded, the catch below turns that into a
    // message.
    const [writers, from, to] = await Promise.all([files.load(), fundsOf(fromSupplierId), fundsOf(toSupplierId)]);
    if (format === 'excel') await writers.shareTransferWorkbook(voucherRow, from, to);
    else if (format === 'detail_pdf') await writers.shareTransferDetailsPdf(voucherRow, from, to);
    else await writers.shareBalanceTransferVoucherPdf(voucherRow, from, to);
    return { ok: true, label: LABELS[format] };
  } catch (error) {
    return { ok: false, message: parseApiError(error, 'Imeshindikana ku-export voucher.') };
  }
}
