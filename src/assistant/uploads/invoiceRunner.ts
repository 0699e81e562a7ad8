import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { invoiceHintsHasAny, parseInvoiceHintsFromText } from '@/records/invoices/invoiceHints';

import { invoiceCreate } from '../money/invoice/invoiceCreate';
import { formatInvoiceScanIntro, isInvoiceScanStart, otherPaperIn } from '../money/invoice/scannedInvoice';
import { createTurn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import type { Upload, UploadResult } from './upload';

const NOTHING_READ = 'Sikupata maandishi kwenye picha — andika namba, kiasi, na tarehe, au jaribu picha nyingine.';
const NO_READER =
  'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au andika mwenyewe namba, kiasi, na tarehe.';

const WHAT_ELSE =
  'Kama imelipwa, ipakie kama "Slip ya malipo". Kama ni invoice ya mteja kweli, andika: "weka invoice …" na namba, lori na kiasi.';

/** Reads a photographed invoice into the draft that is open, or into a new one, which at once asks on or sums up. */
export async function handOverInvoice({ files, words, session: before, options }: Upload): Promise<UploadResult> {
  const [{ name, uri }, ...others] = files;
  const rawText = await recognizeDocumentTextFromAsset(files[0]);
  const hints = parseInvoiceHintsFromText(rawText);
  const said = `Uploaded invoice: ${name}${rawText ? '' : ' (OCR empty)'}`;
  const other = await otherPaperIn(rawText, hints, options.token ?? '');
  if (other) {
    const message = `Hii si invoice yetu kwa mteja, inaonekana ni ${other}. Sijaandaa invoice. ${WHAT_ELSE}`;
    return { message, session: before, said };
  }
  const open = invoiceCreate.openIn(before);
  // Two photographed invoices never make one.
  const isOther = open?.fromScan && hints.invoice_number && hints.invoice_number !== open.invoiceNumber;
  const session = isOther ? { ...before, invoiceCreateDraft: null } : before;
  const turn = createTurn('', session, options);
  const filled = invoiceCreate.takeSlip?.(turn, { rawText }, uri) ?? session;
  const next = await invoiceCreate.answer(createTurn(isInvoiceScanStart(words) ? '' : words, filled, options));

  const nothing = isOcrNativeAvailable() ? NOTHING_READ : NO_READER;
  const left = others.map((file) => file.name).join(', ');
  return {
    ...(next ?? { session: filled }),
    said,
    message: [
      invoiceHintsHasAny(hints) ? formatInvoiceScanIntro(hints, rawText) : nothing,
      left && `Invoice husomwa moja moja. Hizi bado: ${left}.`,
      next?.message,
    ]
      .filter(Boolean)
      .join('\n\n')
      .concat(session.invoiceCreateDraft ? '' : closedDraftNote(closing(createTurn('', before, options)))),
  };
}
