/*
 * Answers a message that asks again for the file of the last booked transfer. The session must
 * hold such a transfer, and the message must sound like an export request and contain no foreign
 * words; otherwise the result is null. The stored record is then read back, exported in the format
 * the words ask for, and described in the reply.
 */
import { formatWhole } from '@/core/money/moneyText';

import { createPhraseRegex } from '../../language/phrases';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import {
  balanceTransferExportFormatFromText,
  exportBalanceTransferRecord,
  isBalanceTransferExportRequest,
  readLastBalanceTransfer,
} from './lastBalanceTransfer';

/** All words that a request for the last transfer's file may contain. */
const THIS_FILE = createPhraseRegex(
  'export, toa, nipatie, nipe, share, print, pakua, download, voucher, balance transfer, transfer, balance, pdf, excel, ' +
    'xlsx, spreadsheet, picha, picture, detail, details, maelezo, full, kamili, ya, la, ile, hiyo, hii, tena, kama, kwa, as, ' +
    'the, tafadhali, please',
  'gi',
);

function namesOnlyThis(words: string): boolean {
  // "Export voucher PDF" leaves nothing after the known words and the punctuation are removed,
  // while "Export trucks PDF" leaves "trucks" and is refused. The "g" flag is needed, as without
  // it only the first known word would go.
  return words.replace(THIS_FILE, '').replace(/[\s.,!?()]+/g, '') === '';
}

/** Exports the voucher of the last transfer. Null if the message asks for anything else. */
export async function handleLastBalanceTransferExport({
  typedText,
  session,
  options,
}: Turn): Promise<AssistantTurnResult | null> {
  if (!session.lastBalanceTransfer || !isBalanceTransferExportRequest(typedText) || !namesOnlyThis(typedText))
    return null;
  // Asked only once the request is clear, so a user without a token still gets null for other
  // messages.
  if (!options.token) return { message: 'Tafadhali ingia tena ili ku-export.', session };
  const record = readLastBalanceTransfer(session.lastBalanceTransfer);
  const file = await exportBalanceTransferRecord(options.token, record, balanceTransferExportFormatFromText(typedText));
  // The session is returned as it was, so the user can ask for the file again after a failure.
  if (!file.ok) return { message: file.message, session };
  const message = [
    `Voucher imetayarishwa (${file.label}).`,
    '',
    `${record.fromLabel} → ${record.toLabel}`,
    `Kiasi: TZS ${formatWhole(record.amount)}`,
    `Tarehe: ${record.date}`,
  ].join('\n');
  return {
    message,
    session,
    exported: true,
    suggestions: ['Export voucher PDF', 'Export Excel', 'Fungua balance transfers'],
  };
}
