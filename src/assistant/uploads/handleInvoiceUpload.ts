import { businessDay } from '@/core/time/businessTime';
import { detectDocumentType } from '@/records/documents/detectDocumentType';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { readReceiptCosts } from '@/records/documents/receiptCosts';
import {
  type InvoiceHints,
  invoiceHintsHasAny,
  parseInvoiceHintsFromText,
} from '@/records/invoices/new-invoices/invoiceHints';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import {
  describeNonInvoiceDocument,
  formatInvoiceScanIntro,
  readBilledTrucks,
  scannedInvoiceMessage,
} from '../money/invoice/scannedInvoice';
import { missingPermissionMessage } from '../money/missingPermissionMessage';
import type { AssistantSession } from '../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import { TODAY_USED_WARNING, type Upload, type UploadResult } from './upload';

const receipts = lazyCode(async () => await import('../imports/receiptImport'));

const NOTHING_READ = 'Sikupata maandishi kwenye picha — andika namba, kiasi, na tarehe, au jaribu picha nyingine.';
const NO_READER =
  'Kwa sasa siwezi kusoma maandishi kwenye picha. Jaribu tena baadaye, au andika mwenyewe namba, kiasi, na tarehe.';

const WHAT_ELSE =
  'Kama imelipwa, ipakie kama "Slip ya malipo". Kama ni invoice ya mteja kweli, andika: "weka invoice …" na namba, lori na kiasi.';

const EACH_TRIP =
  'Kwenye mfumo kila safari ina invoice yake, kwa hiyo sijaandaa invoice hii. Andika moja moja: "weka invoice …" na namba, lori na kiasi chake.';

/**
 * "Tengeneza invoice kwa bei ya kwenye order" (make an invoice with the price in the order) turns an order or delivery
 * note into an invoice.
 */
const MAKES_INVOICE =
  /\b(?:\w*tengenez\w*|\w*andaliwe|andaa|unda|create|make|prepare|raise)\b.*\b(?:invoice|ankara)\b/i;

const TRIP = /\b(?:trip|safari|route)\s*(?:no\.?|namba)?\s*:?\s*(\d{3,6}(?:-\d)?)\b/i;

const moneyOf = ({ amount, invoice_type }: InvoiceHints): InvoiceHints => ({ amount, invoice_type });

/** An order's number and date aren't those of the invoice. */
function withoutNumber(session: AssistantSession, text: string): AssistantSession {
  const { invoiceCreateDraft: draft } = session;
  const own = { invoiceNumber: undefined, scannedCustomerLabel: undefined, invoiceDate: businessDay() };
  const routeNumber = TRIP.exec(text)?.[1];
  const trip = routeNumber ? { routeNumber, truckPlate: undefined } : {};
  return draft ? { ...session, invoiceCreateDraft: { ...draft, ...own, ...trip } } : session;
}

function withWordsBeside(session: AssistantSession, saidBeside: string): AssistantSession {
  const { invoiceCreateDraft: draft } = session;
  return draft ? { ...session, invoiceCreateDraft: { ...draft, saidBeside } } : session;
}

/** Reviews a supplier's bill like a receipt. Null if it has no costs, or if the user may not book any. */
async function asCost(text: string, name: string, turn: Turn): Promise<AssistantTurnResult | null> {
  const costs = readReceiptCosts(text, []);
  const isAllowed = missingPermissionMessage(turn, ['expenses'], { signIn: '', refusal: '' }) === null;
  return costs.length > 0 && isAllowed
    ? (await receipts.load()).importReceipts(name, costs, turn.typedText, turn)
    : null;
}

/** Reads a photographed invoice into a draft, and asks for what is missing. */
export async function handleInvoiceUpload({ files, words, session: before, options }: Upload): Promise<UploadResult> {
  const [{ name, uri }, ...others] = files;
  const rawText = await recognizeDocumentTextFromAsset(files[0]);
  const hints = parseInvoiceHintsFromText(rawText);
  const said = `Uploaded invoice: ${name}${rawText ? '' : ' (OCR empty)'}`;
  const title = detectDocumentType(rawText);
  const isMade = MAKES_INVOICE.test(words) && (title === 'goods' || title === 'offer');
  const other = isMade ? null : await describeNonInvoiceDocument(rawText, hints, options.token ?? '');
  if (other) {
    const isOther = `Hii si invoice yetu kwa mteja, inaonekana ni ${other}.`;
    const cost = other.startsWith('bili') ? await asCost(rawText, name, createTurn(words, before, options)) : null;
    if (cost) return { ...cost, message: `${isOther} Naiweka kama gharama.\n\n${cost.message}`, said };
    return { message: `${isOther} Sijaandaa invoice. ${WHAT_ELSE}`, session: before, said };
  }
  const trucks = readBilledTrucks(rawText);
  if (trucks.length > 1) {
    const message = `Invoice hii ni ya safari za malori ${trucks.length}: ${trucks.join(', ')}. ${EACH_TRIP}`;
    return { message, session: before, said };
  }
  const open = invoiceCreateConversation.openIn(before);
  // A second photographed invoice gets its own draft.
  const isOther = open?.fromScan && hints.invoice_number && hints.invoice_number !== open.invoiceNumber;
  const session = isOther ? { ...before, invoiceCreateDraft: null } : before;
  const turn = createTurn('', session, options);
  const scanned = invoiceCreateConversation.takeSlip?.(turn, { rawText }, uri) ?? session;
  const filled = isMade ? withoutNumber(scanned, rawText) : scanned;
  // A message without figures may still say which trip the invoice is for.
  const isBeside = !/\d/.test(words);
  const next = await invoiceCreateConversation.answer(
    createTurn(isBeside ? '' : words, isBeside ? withWordsBeside(filled, words) : filled, options),
  );

  const nothing = isOcrNativeAvailable() ? NOTHING_READ : NO_READER;
  const isSummedUp = next?.session.invoiceCreateDraft?.awaitingConfirmation === true;
  const read = isMade ? moneyOf(hints) : hints;
  const left = others.map((file) => file.name).join(', ');
  const isOfToday = !isMade && !hints.invoice_date && next?.session.invoiceCreateDraft?.invoiceDate === businessDay();
  return {
    ...(next ?? { session: filled }),
    said,
    message: [
      !invoiceHintsHasAny(hints)
        ? nothing
        : isSummedUp
          ? scannedInvoiceMessage(read)
          : formatInvoiceScanIntro(read, rawText),
      isOfToday && `${TODAY_USED_WARNING}. Kama siyo, andika "tarehe …".`,
      left && `Nimesoma invoice moja tu. Pakia nyingine moja moja: ${left}.`,
      next?.message,
    ]
      .filter(Boolean)
      .join('\n\n')
      .concat(session.invoiceCreateDraft ? '' : closedDraftNote(withClosedDraft(createTurn('', before, options)))),
  };
}
