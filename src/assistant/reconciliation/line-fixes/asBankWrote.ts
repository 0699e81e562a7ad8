import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import type { AssistantSession } from '@/assistant/turn/session';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

const LEAVES_AS_IS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|u)?(?:ache|acha|baki|rudi|rudishe)|rudisha|iwe|kama (?:i|u)?livyo\p{L}*|leave|keep|back to|as (?:it|before)
    )(?!\p{L})
  `,
  'iu',
);

/**
 * "Basi acha iwe QT-0196 kama ilivyo": a line that was said to pay another invoice pays again the one that its bank has written,
 * so that the payment which was begun for the other one is called off.
 */
export function asBankWrote(
  words: string,
  { bankReconDraft: bank, invoicePaymentDraft: payment }: AssistantSession,
): string {
  const line = isReconDraft(bank) && payment ? bank.uploadedLines.find(({ id }) => id === bank.inHand) : undefined;
  const [number, another] = line ? invoiceNumbersIn(words) : [];
  const isOfLine = number !== undefined && !another && invoiceNumbersIn(line?.narration ?? '').includes(number);
  return isOfLine && fieldText(payment?.invoiceNumber) !== number && LEAVES_AS_IS.test(words) ? 'ghairi' : words;
}
