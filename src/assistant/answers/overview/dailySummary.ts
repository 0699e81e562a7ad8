/*
 * Writes the daily summary for the head of the company: trips, free trucks, papers, debts, today's
 * costs, and a short numbered list of what needs a decision. All lists load at once; each then
 * feeds its own lines, and a list that is null drops its line or gets a placeholder, so that a
 * failed load doesn't look like a zero. The smart alerts bring their own list of what they
 * couldn't read, which is merged with the names collected here for the warning at the end.
 */
import { businessDay } from '@/core/time/businessTime';
import { pauseForTaps } from '@/platform/pauseForTaps';
import { loadTruckList } from '@/records/trucks/truckList';

import { computeFreeTrucks } from '../fleet/freeTrucks';
import { nearDestinationLines } from '../logistics/nearDestination';
import { borderAndStationaryLines, tripCostWarnings } from '../logistics/tripWatch';
import { COST_HISTORY_DAYS } from '../logistics/zambiaCosts';
import { readUnpaidInvoices } from '../money/unpaidInvoices';
import { readUnpaidAmount, readUnpaidOrders } from '../orders/unpaidOrders';
import { ANSWER_SOURCE_NAMES, createAnswerSources, unreadSourcesWarning } from '../reading/answerSources';
import { moneyPair, sumOf, tzs } from '../reading/answerTexts';
import {
  loadCostsForPeriod,
  loadLive,
  loadOpenRoutes,
  loadRecentExpenses,
  loadUnpaidInvoices,
  loadUnpaidOrders,
} from '../reading/companyLists';
import { isoDaysAgo } from '../reading/days';
import { countTrips, DELAY_DAYS, type RouteFacts, routeAgeDays } from '../reading/routeFacts';
import { computeSmartAlerts, type SmartAlerts } from './smartAlerts';

const MOST_DECISIONS = 6;

/** Sums up the company's day. Leaves out lists that couldn't be loaded and names them at the end. */
export async function answerDailySummary(token: string): Promise<string> {
  const today = businessDay();
  const sources = createAnswerSources();
  // The names on the left follow the order of the calls. The smart alerts have no fallback here:
  // if that call itself rejects, so does the whole summary.
  const [routes, trucks, vehicles, recent, alerts, invoices, orders, spent] = await Promise.all([
    sources.read(ANSWER_SOURCE_NAMES.openRoutes, loadOpenRoutes(token)),
    sources.read(ANSWER_SOURCE_NAMES.trucks, loadTruckList(token)),
    sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token)),
    // If this list fails, the smart alerts already name it.
    loadRecentExpenses(token, isoDaysAgo(today, COST_HISTORY_DAYS)).catch(() => null),
    computeSmartAlerts(token),
    sources.read(ANSWER_SOURCE_NAMES.invoices, loadUnpaidInvoices(token)),
    sources.read(ANSWER_SOURCE_NAMES.orders, loadUnpaidOrders(token)),
    sources.read('gharama za leo', loadCostsForPeriod(token, today)),
  ]);
  await pauseForTaps();
  const near = routes ? nearDestinationLines(routes, vehicles ?? []) : [];
  const { atBorder, standing } = borderAndStationaryLines(vehicles ?? []);
  // Both lists are needed to tell which costs are forgotten or odd. The empty result is a stand-by
  // for the steps below; the line on unusual costs gets null instead of 0 if the expenses are
  // missing.
  const costs = routes && recent ? tripCostWarnings(routes, recent, today) : { forgotten: [], odd: [] };
  // Forgotten costs go first, so an odd one reaches the decisions only if nothing was forgotten.
  const forgotten = [...costs.forgotten, ...costs.odd];
  await pauseForTaps();
  // Null if the trucks or the routes couldn't be loaded. The text below tests for null, because 0
  // free trucks is a real answer.
  const free = trucks && routes && computeFreeTrucks(trucks, routes, vehicles).free.length;
  const debts = invoices && readUnpaidInvoices(invoices);
  const owed = orders && readUnpaidOrders(orders, today);
  const decisions = decisionsOf(alerts, forgotten, near);
  // The alerts and this summary read some of the same lists, so the Set keeps a failed one from
  // being named twice.
  const unread = [...new Set([...alerts.unavailable, ...sources.unread()])];
  // In this array, null means no line and an empty text means a blank one. Blank lines that meet
  // because a part is left out are merged into one at the end.
  return [
    `Summary ya CEO — ${today}`,
    '',
    ...(routes ? [`🚚 Safari wazi: ${countTrips(routes)}`, lateLine(routes, today)] : []),
    free === null
      ? '✅ Lori tayari kwa mzigo: sikuweza kusoma orodha ya lori'
      : `✅ Lori tayari kwa mzigo: ${free} hazina safari wazi${vehicles ? ` · ${near.length} karibu na destination` : ''}`,
    ...(vehicles
      ? [
          withFirst(`🛂 Mpakani: ${atBorder.length}`, atBorder),
          withFirst(`🅿 Wamekaa muda mrefu: ${standing.length}`, standing),
        ]
      : []),
    `📄 Hati zimeisha/zinaisha: ${alerts.unavailable.includes(ANSWER_SOURCE_NAMES.papers) ? '—' : alerts.documents.length}`,
    debts &&
      `💰 Tunaowadai: ${moneyPair(
        sumOf(debts, (debt) => debt.tzs),
        sumOf(debts, (debt) => debt.usd),
      )} · invoice ${debts.length}`,
    owed && `🧾 Tunadaiwa (order za supplier): ${tzs(sumOf(owed, readUnpaidAmount))} · order ${owed.length}`,
    spent && `💸 Gharama zilizoandikwa leo: ${tzs(sumOf(spent, ({ amount }) => amount))}`,
    unusualLine(alerts, recent ? forgotten.length : null),
    '',
    ...(decisions.length > 0
      ? ['Inahitaji uamuzi wako:', ...decisions.map((decision, index) => `${index + 1}. ${decision}`)]
      : []),
    ...(decisions.length === 0 && unread.length === 0
      ? ['Hakuna jambo la dharura linalohitaji uamuzi wako sasa.']
      : []),
    ...(unread.length > 0 ? ['', unreadSourcesWarning(unread)] : []),
    '',
    'Sema "Smart alerts", "Gari gani liko free?", "Nani anatudai?" au "Nipe hali ya T..." kwa undani.',
  ]
    .filter((line) => line !== null)
    .join('\n')
    .replace(/\n{3,}/g, '\n\n');
}

function withoutBullet(line: string): string {
  return line.replace(/^•\s*/, '');
}

/**
 * Adds the first entry as an example after the count. With an empty list the text stays as it is.
 */
function withFirst(text: string, [first]: readonly string[]): string {
  return first ? `${text} — ${withoutBullet(first)}` : text;
}

function lateLine(routes: readonly RouteFacts[], today: string): string {
  // A route that has reached the limit exactly is already late.
  const late = routes.filter((route) => routeAgeDays(route, today) >= DELAY_DAYS);
  const customers = new Map<string, number>();
  // Routes without a customer are counted together under one general word.
  for (const { customer } of late) customers.set(customer || 'Mteja', (customers.get(customer || 'Mteja') ?? 0) + 1);
  const most = [...customers].sort(([, a], [, b]) => b - a).slice(0, 3);
  const named = most.map(([customer, count]) => `${customer} (${count})`).join(', ');
  // The dash is added only if there are names to follow it.
  return `⏱ Mizigo iliyochelewa (siku ${DELAY_DAYS}+): ${late.length}${named && ` — ${named}`}`;
}

/** Counts unusual costs. Leaves out those whose list couldn't be loaded. */
function unusualLine(alerts: SmartAlerts, forgotten: number | null): string | null {
  const { tripCosts, fuel, missing, duplicateExpenses, duplicatePayments, unavailable } = alerts;
  // Sources are recognised by how their names begin, so the names that the smart alerts report
  // must keep these first words.
  const isRead = (start: string) => !unavailable.some((name) => name.startsWith(start));
  // Parts whose list wasn't read are false and fall out below, while a count of 0 stays, as in
  // "safari 0". Duplicates need both the expenses and the payments, as one number covers the two.
  const parts = [
    isRead('gharama za safari') && `safari ${tripCosts.length}`,
    isRead('expenses') && `diesel ${fuel.length}`,
    isRead('expenses') && isRead('malipo') && `duplicate ${duplicateExpenses.length + duplicatePayments.length}`,
    forgotten !== null && `zilizosahaulika ${missing.length + forgotten}`,
  ].filter(Boolean);
  return parts.length > 0 ? `⚠ Gharama zisizo za kawaida: ${parts.join(' · ')}` : null;
}

/** The first alert of each kind, the most urgent kind first. */
function decisionsOf(
  alerts: SmartAlerts,
  [forgotten]: readonly string[],
  [near]: readonly string[],
): readonly string[] {
  // The order is the priority. If all eight kinds have an alert, the first six fill the list, and
  // the forgotten cost and the truck near its destination are left out.
  const first: readonly (readonly [string, string | undefined])[] = [
    ['Malipo yaliyorudiwa: ', alerts.duplicatePayments[0]],
    ['Expense mara mbili: ', alerts.duplicateExpenses[0]],
    ['Mzigo umechelewa sana: ', alerts.longDelays[0]],
    ['Hati: ', alerts.documents[0]],
    ['Diesel: ', alerts.fuel[0]],
    ['Gharama ya safari: ', alerts.tripCosts[0]],
    ['', forgotten],
    ['Gawa lori: ', near],
  ];
  // Kinds without an alert give no entry, so later ones move up. The bullet goes because the label
  // comes first and the caller numbers the lines.
  return first.flatMap(([label, line]) => (line ? label + withoutBullet(line) : [])).slice(0, MOST_DECISIONS);
}
