import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { readSlipsOfDraft, tellBooked } from '@/assistant/money/slips/slipsOfDraft';
import { openBatch } from '@/assistant/money/slips/which-slips/slipChoice';
import { openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { Turn } from '@/assistant/turn/turn';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { readInvoiceRowCurrency, readInvoiceRowUnpaidNumbers } from '@/records/invoices/invoiceBalance';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';

/** "Tumeshalipa?", "ishaingizwa?", "have we booked it?" */
const ASKS_IF_DONE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:me|li|i)sha\p{L}+|\p{L}*(?:me|li)(?:i|zi)?(?:lip|andik|rekodi|ingi|wek)\p{L}*|
      already|paid|booked|recorded|entered|posted|tayari
    )(?!\p{L})
  `,
  'iu',
);

/** The papers from which the open draft was filled, or which still wait to be told what they were for */
function papersOpenIn(session: AssistantSession): readonly SlipBatchItem[] {
  const batch = openBatch(session);
  const drafts = openDrafts(session).flatMap((slot) => session[slot] ?? []);
  return batch?.items ?? drafts.filter(isJsonRecord).flatMap(({ papers }) => readSlipsOfDraft(papers)?.items ?? []);
}

/** "Ni ya invoice QT-0240 ya Kopa Ridge Mining, inayodaiwa USD 4,600: inaisha yote." */
async function tellInvoicePaid({ hints, invoices = [] }: SlipBatchItem, turn: Turn): Promise<string> {
  const [number, another] = invoices;
  const rows = number && !another ? await unpaidInvoicesFor(turn).catch(() => []) : [];
  const invoice = rows.find((row) => readInvoiceNumber(row) === number);
  if (!invoice) return '';
  const currency = readInvoiceRowCurrency(invoice);
  const money = (amount: number) => formatMoneyWithCents(amount, currency.toUpperCase());
  const owed = readInvoiceRowUnpaidNumbers(invoice)[currency];
  const { amount = 0 } = hints;
  const isSameMoney = (hints.currency ?? 'TZS').toLowerCase() === currency;
  const left = owed - amount;
  const after = left > 0 ? `itabaki ${money(left)}` : left < 0 ? `yamezidi ${money(-left)}` : 'inaisha yote';
  const told = `Ni ya invoice ${number} ya ${readInvoiceParty(invoice)}, inayodaiwa ${money(owed)}`;
  return isSameMoney && amount > 0 ? `${told}: ${after}.` : `${told}.`;
}

/** What is asked of papers that were just read is answered from the books; their summary below it says the rest. */
export async function tellInBooks(asked: string, { session, ...turn }: Turn): Promise<string> {
  const items = papersOpenIn(session);
  const told = await Promise.all(items.map((slip) => tellInvoicePaid(slip, { ...turn, session })));
  const isAsked = items.length > 0 && ASKS_IF_DONE.test(asked);
  const inBooks = isAsked ? (await tellBooked(items, turn.options.token ?? '')) || 'Haimo kwenye vitabu bado.' : '';
  return [inBooks, ...told].filter(Boolean).join('\n');
}
