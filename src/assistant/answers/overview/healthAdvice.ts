/*
 * Loads nine lists at once, turns them into pieces of advice and writes these as one numbered
 * Swahili message. A list that can't be read becomes null, and the reason is kept aside: a refused
 * role removes a subject from the reply, while other failures are named in a warning. What was
 * found and what went unread then decide between advice, an error, an all-clear reply and an empty
 * text.
 */
import { hasErrorStatus } from '@/core/http/errorTests';
import { businessDay } from '@/core/time/businessTime';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import { logisticsAdviceItems } from '../logistics/logisticsAdvice';
import { COST_HISTORY_DAYS } from '../logistics/zambiaCosts';
import { loadInstallments } from '../orders/installments';
import { loadSupplierBalances } from '../orders/payFit';
import { readUnpaidOrders } from '../orders/unpaidOrders';
import { ANSWER_SOURCE_NAMES, unreadSourcesWarning } from '../reading/answerSources';
import {
  loadAllTruckDocuments,
  loadLive,
  loadOpenRoutes,
  loadRecentExpenses,
  loadUnpaidInvoices,
  loadUnpaidOrders,
} from '../reading/companyLists';
import { isoDaysAgo } from '../reading/days';
import {
  type AdviceItem,
  dueInstallmentsAdvice,
  insufficientBalancesAdvice,
  longDueOrdersAdvice,
  negativeBalancesAdvice,
  offlineTrucksAdvice,
  staleOrdersAdvice,
  unbilledRoutesAdvice,
  unpaidInvoices,
} from './adviceItems';

/**
 * Default limit in whole shillings; a balance equal to it still counts as enough.
 */
const LOW_BALANCE_TZS = 2_000_000;
/**
 * Limits only the numbered list. With 10 items the introduction still says 10, and 8 are shown.
 */
const MOST_ITEMS = 8;

/** What the reply "everything is fine" can mention: invoices, orders, installments, trucks and documents. */
type Subject = 'invoice' | 'order' | 'installment' | 'lori' | 'hati';
/**
 * The order here is the order in the all-clear sentence.
 */
const SUBJECTS: readonly Subject[] = ['invoice', 'order', 'installment', 'lori', 'hati'];

/** Tells what needs attention today. Returns an empty text if the user's role may see none of the data. */
export async function buildProactiveAlertsMessage(token: string, lowBalance = LOW_BALANCE_TZS): Promise<string> {
  // Taken once, so that all the age and due-date checks below use the same day.
  const today = businessDay();
  const refused = new Set<Subject>();
  const unread: string[] = [];
  let failure: unknown;

  /** Skips lists that the user's role may not see. After any other failure, we can't say that everything is fine. */
  async function read<Rows>(subject: Subject, name: string, reading: Promise<Rows>): Promise<Rows | null> {
    try {
      return await reading;
    } catch (error) {
      // One refused list drops its whole subject. If the orders are refused but the supplier
      // balances are readable, "order" still leaves the sentence, because only half of it was
      // checked.
      if (hasErrorStatus(error, 403)) refused.add(subject);
      else {
        unread.push(name);
        // Keeps the first failure, which is thrown later if there is no advice to give.
        failure ??= error;
      }
      // Null means not read, which differs from an empty list that was read.
      return null;
    }
  }

  // Since `read` catches rejections, one failed list doesn't make the others' results unusable.
  // The names on the left must keep the order of the calls.
  const [invoices, unbilled, balances, vehicles, orders, plans, routes, papers, costs] = await Promise.all([
    read('invoice', ANSWER_SOURCE_NAMES.invoices, loadUnpaidInvoices(token)),
    read('invoice', 'routes bila invoice', fetchRoutesGoingReturnWithoutInvoice(token, { includeAllStatuses: true })),
    read('order', 'salio la supplier', loadSupplierBalances(token)),
    read('lori', ANSWER_SOURCE_NAMES.gps, loadLive(token)),
    read('order', ANSWER_SOURCE_NAMES.orders, loadUnpaidOrders(token)),
    read('installment', 'installment', loadInstallments(token, today)),
    read('lori', ANSWER_SOURCE_NAMES.openRoutes, loadOpenRoutes(token)),
    read('hati', ANSWER_SOURCE_NAMES.papers, loadAllTruckDocuments(token)),
    read('lori', ANSWER_SOURCE_NAMES.expenses, loadRecentExpenses(token, isoDaysAgo(today, COST_HISTORY_DAYS))),
  ]);
  const owed = readUnpaidOrders(orders ?? [], today);
  // The order here is the order in the message, and the introduction quotes the advice of the
  // first item. Checks without a finding give null and are filtered out.
  const items = [
    ...logisticsAdviceItems({ routes, vehicles, papers, costs }, today),
    staleOrdersAdvice(owed),
    negativeBalancesAdvice(balances ?? []),
    unpaidInvoices(invoices ?? [], today),
    longDueOrdersAdvice(owed),
    // Without the orders, we don't know whether a balance covers them.
    orders && insufficientBalancesAdvice(balances ?? [], owed, lowBalance),
    dueInstallmentsAdvice(plans ?? []),
    unbilledRoutesAdvice(unbilled ?? []),
    offlineTrucksAdvice(vehicles ?? []),
  ].filter((item) => item !== null);
  // Advice goes out even if some lists failed, with their names in a warning. Without advice a
  // failure has to throw before the all-clear reply is considered, as the unread list might have
  // held a problem.
  if (items.length > 0) return adviceText(items, unread);
  if (unread.length > 0) throw failure;
  const seen = SUBJECTS.filter((subject) => !refused.has(subject));
  return seen.length > 0 ? allClear(seen) : '';
}

function allClear(seen: readonly Subject[]): string {
  // Set apart so that "na" can precede it: invoice, installment and lori become "invoice,
  // installment, na lori". A single subject stands without "na".
  const last = seen.at(-1);
  const named = seen.length > 1 ? `${seen.slice(0, -1).join(', ')}, na ${last}` : last;
  return [
    'Habari. Nimekukagua mfumo leo, kwa upole.',
    `Sijaona kitu kisicho kawaida: ${named} ziko sawa.`,
    'Ukitaka nikague tena, sema "Nipe ushauri".',
  ].join('\n');
}

/**
 * Expects at least one item, because the introduction quotes the first one.
 */
function adviceText(items: readonly AdviceItem[], unread: readonly string[]): string {
  return [
    'Habari. Nimekagua mfumo kwa niaba yako.',
    `Kuna mambo ${items.length} nisichotaka uyakose. Ya kwanza: ${items[0]?.advice}`,
    '',
    ...items
      .slice(0, MOST_ITEMS)
      .flatMap(({ title, detail, advice }, index) => [`${index + 1}. ${title}`, detail, `Ushauri: ${advice}`, '']),
    ...(unread.length > 0 ? [unreadSourcesWarning(unread), ''] : []),
    'Sema "Nipe ushauri" wakati wowote nikague tena.',
  ].join('\n');
}
