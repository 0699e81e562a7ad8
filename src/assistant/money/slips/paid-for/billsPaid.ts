/*
 * Pays unpaid invoices from a single incoming slip, according to what the user says of them. The
 * unpaid rows become bills, and the invoices already noted on the slip tell which parties' bills
 * count as the payer's. The user's words are then matched against both lists. One bill found goes
 * on as an ordinary invoice payment, while several, or all that is owed, are split into orders
 * that run one after another. Null means that the words settle nothing here.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { invoicesOfTotal, whatEachGot } from '@/assistant/money/invoice-payment/customerPayment';
import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { partyNames } from '@/assistant/money/names/knownNames';
import { choose, inTurn } from '@/assistant/money/slips/fillChosen';
import { accountNamed } from '@/assistant/money/slips/said-beside/accountTold';
import { offerFee } from '@/assistant/money/slips/said-beside/feeOfPayment';
import { factsToOrder } from '@/assistant/money/slips/said-beside/orderOfSlips';
import { mergeSlipBatchFromText, type SlipBatchDraft, type SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { readInvoiceRowCurrency, readInvoiceRowUnpaidNumbers } from '@/records/invoices/invoiceBalance';
import {
  readInvoiceDate,
  readInvoiceNumber,
  readInvoiceParty,
  readInvoiceTruckNumber,
} from '@/records/invoices/invoiceParties';
import { type Bill, billsSaid } from './billsSaid';

/**
 * `total` and `owed` both hold what is still unpaid, not the sum first invoiced, so a part already
 * paid counts in neither.
 */
function asBill(invoice: JsonRecord): Bill {
  const currency = readInvoiceRowCurrency(invoice);
  const owed = readInvoiceRowUnpaidNumbers(invoice)[currency];
  return {
    number: readInvoiceNumber(invoice),
    party: readInvoiceParty(invoice),
    truck: readInvoiceTruckNumber(invoice),
    day: readInvoiceDate(invoice).slice(0, 10),
    currency: currency === 'usd' ? 'USD' : 'TZS',
    total: owed,
    owed,
  };
}

const ALL = /(?<!\p{L})(?:zote|yote|wote|both|all)(?!\p{L})/iu;

/** "Zote mbili", "madeni yao yote ya shilingi": all that is owed in the money of the slip, where it comes to just that. */
function allOwed(bills: readonly Bill[], { hints }: SlipBatchItem, words: string): readonly Bill[] {
  // Bills in another currency are left out and don't spoil the match: with 300,000 and 200,000
  // owed in TZS and 100 in USD, a TZS slip of 500,000 pays the first two.
  const owed = bills.filter(({ currency }) => currency === (hints.currency ?? 'TZS'));
  const sum = owed.reduce((total, bill) => total + bill.owed, 0);
  return ALL.test(words) && owed.length > 1 && sum === hints.amount ? owed : [];
}

/** One deposit for several invoices: each gets what is said of it, or else all that it owes. */
async function paySeveral(
  drafts: SlipDrafts,
  slip: SlipBatchItem,
  { bills, named }: Pick<ReturnType<typeof billsSaid>, 'bills' | 'named'>,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { amount = 0, charges = 0, currency = 'TZS' } = slip.hints;
  const names = await partyNames(turn);
  const numbers = bills.map(({ number }) => number);
  const sums = readNamedAmounts(named).filter(({ isDoubtful }) => !isDoubtful);
  // A sum that is neither the slip's amount nor what some bill owes means a split of the user's
  // own. With no sums named this holds, and the bills may be paid in full.
  const isAsOwed = sums.every(({ value }) => value === amount || bills.some(({ owed }) => owed === value));
  const owedInAll = bills.reduce((sum, { owed }) => sum + owed, 0);
  // "Instructed 8,500, sender's charges 25, credited 8,475": the bank has kept a part of what was paid.
  const sent = isAsOwed && owedInAll === amount + charges ? owedInAll : amount;
  // Bare invoice numbers stand for paying each in full, so they are used only where the debts come
  // to exactly `sent`; otherwise the user's own words carry the split.
  const said = isAsOwed && owedInAll === sent ? numbers.join(', ') : named;
  const payments = await invoicesOfTotal(`${currency} ${sent}: ${said}`, names, () => unpaidInvoicesFor(turn));
  const { date = '' } = slip.hints;
  // Here `sent` exceeds the amount only by the charges: 8,475 arrived and 25 was kept, so invoices
  // of 8,500 are paid and a fee of 25 is ordered beside them.
  const kept = sent > amount ? [offerFee({ amount: charges, currency, account: slip.into ?? '', date }).order] : [];
  const orders = payments && [...payments.map((payment) => payment + factsToOrder(slip)), ...kept];
  const paid = formatMoneyWithCents(amount, currency);
  // Without orders to run, the user is asked nothing new in the session: it stays as it was, and
  // the message deals with what each invoice got.
  return (await inTurn(drafts, [slip], orders, turn)) ?? { message: whatEachGot(paid, numbers), session: turn.session };
}

/** "Ya 0382", "invoice ya mzigo wa 379 DMG", "zote mbili": what came in pays the invoices of which its user speaks. */
export async function payInvoicesSaid(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const [slip, another] = batch.items;
  if (!slip?.invoices?.length || another || !slip.hints.amount || hasQuestionWord(turn.words)) return null;
  const bills = (await unpaidInvoicesFor(turn)).map(asBill);
  // The slip's invoices serve to find the payer; every unpaid bill of that party then becomes a
  // candidate, not just those noted.
  const payers = bills.flatMap(({ number, party }) => (slip.invoices?.includes(number) ? party : []));
  const theirs = bills.filter(({ party }) => payers.includes(party));
  const words = await withWholePlates(turn.words, turn.options.token);
  const said = billsSaid(words, bills, theirs);
  // Bills that the words single out go before "zote", which is tried only when none was found.
  const all = said.bills.length > 0 ? [] : allOwed(theirs, slip, words);
  if (all.length > 0) return paySeveral(drafts, slip, { bills: all, named: '' }, turn);
  const [bill, other] = said.bills;
  if (!bill) return null;
  // Several bills are paid together only when `isNumbered` is set; otherwise the slip is left for
  // another reading.
  if (other) return said.isNumbered ? paySeveral(drafts, slip, said, turn) : null;
  const account = accountNamed(said.rest, await partyNames(turn));
  const paid = createTurn(`${bill.number}${account && ` benk ${account}`}`, turn.session, turn.options);
  return choose(drafts, mergeSlipBatchFromText(batch, said.rest), 'invoice_payment', paid);
}
