import { apiPath } from '@/core/http/apiPath';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { businessDay } from '@/core/time/businessTime';
import { keepInvoiceCurrencyAmount } from '@/records/invoices/invoiceMoney';
import { readPaymentRecords } from '@/records/invoices/payments/paymentLines';
import { customerDisplayName, pickBestCustomer, scoreCustomerMatch } from '@/records/matching/customers';

import { oldestDay, readUnpaidInvoices } from '../money/unpaidInvoices';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { moneyPair, sumOf } from '../reading/answerTexts';
import { loadAllRoutes, loadApiRows, loadOpenRoutes } from '../reading/companyLists';
import { daysBetween, isoDaysAgo } from '../reading/days';
import { countTrips, DELAY_DAYS, isCompletedRoute, type RouteFacts, routeAgeDays } from '../reading/routeFacts';

const RECENT_DAYS = 90;
const OLD_DEBT_DAYS = 60;

/** Sums up a customer: cargo on the road, trips, invoices and payments. */
export async function answerCustomerIntel(token: string, query: string): Promise<string> {
  const today = businessDay();
  const customers = await loadApiRows('/customers', token, { timeoutMs: 60_000, priority: true });
  const customer = pickBestCustomer(customers, query);
  if (!customer) return whichCustomer(customers, query);
  const [id, name, location] = [fieldText(customer.id), customerDisplayName(customer), fieldText(customer.location)];
  const status = fieldText(customer.status);
  const isOwn = (route: RouteFacts) =>
    (id !== '' && route.customerId === id) || route.customer.toLowerCase() === name.toLowerCase();

  const sources = createAnswerSources();
  const [openRoutes, allRoutes, invoices] = await Promise.all([
    loadOpenRoutes(token),
    sources.read(ANSWER_SOURCE_NAMES.allRoutes, loadAllRoutes(token)),
    sources.read(
      ANSWER_SOURCE_NAMES.invoices,
      fetchCompleteList(token, apiPath`/invoices/customers/${id}`, { timeoutMs: 90_000, priority: true }),
    ),
  ]);
  const open = openRoutes.filter(isOwn).map((route) => ({ ...route, age: routeAgeDays(route, today) }));
  const late = open.filter(({ age }) => age >= DELAY_DAYS);
  const account = invoices && accountOf(invoices);
  const debtDays = account?.oldest ? daysBetween(account.oldest, today) : 0;
  const advice = [
    late.length > 0 && 'Wasiliana na mteja kuhusu mizigo iliyochelewa.',
    debtDays >= OLD_DEBT_DAYS && `Kuna invoice ya zaidi ya siku ${OLD_DEBT_DAYS} — fuatilia malipo.`,
    late.length === 0 && open.length > 0 && account?.isSettled && 'Mteja huyu yuko safi: hakuna delay wala deni.',
  ].filter(Boolean);
  return [
    `Mteja ${name}${location && ` · ${location}`}`,
    ...(status
      ? [`Hali: ${/^active$/i.test(status) ? 'bado ni mteja (active)' : `si mteja kwa sasa (${status})`}`]
      : []),
    '',
    `Mizigo inayoendelea: ${open.length}`,
    ...open
      .slice(0, 5)
      .map(
        ({ truck, from, to, age }) =>
          `• ${truck || 'Lori'} · ${from || '—'} → ${to || '—'} · siku ${age}${age >= DELAY_DAYS ? ' ⚠' : ''}`,
      ),
    late.length > 0
      ? `Imechelewa (siku ${DELAY_DAYS}+): ${late.length}. Ndefu zaidi siku ${Math.max(...late.map(({ age }) => age))}.`
      : 'Hakuna mzigo uliochelewa kwa sasa.',
    ...(allRoutes ? ['', completedLine(allRoutes.filter(isOwn), today)] : []),
    ...(account ? ['', ...accountLines(account, debtDays)] : []),
    ...(advice.length > 0 ? ['', 'Ushauri:', ...advice.map((line) => `• ${line}`)] : []),
    ...sources.unreadLines(),
  ].join('\n');
}

function whichCustomer(customers: readonly JsonRecord[], query: string): string {
  const similar = customers
    .map((customer) => ({ name: customerDisplayName(customer), score: scoreCustomerMatch(customer, query) }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, 6);
  if (similar.length === 0) return `Sijapata mteja "${query}" kwenye mfumo.`;
  return [`Wateja kadhaa wanafanana na "${query}". Chagua mmoja:`, ...similar.map(({ name }) => `• ${name}`)].join(
    '\n',
  );
}

function completedLine(routes: readonly RouteFacts[], today: string): string {
  const completed = routes.filter(isCompletedRoute);
  const since = isoDaysAgo(today, RECENT_DAYS);
  const recent = completed.filter(({ ended }) => ended >= since);
  return `Safari zilizokamilika: ${countTrips(completed)} (siku ${RECENT_DAYS}: ${countTrips(recent)})`;
}

interface Payment {
  readonly day: string;
  readonly tzs: number;
  readonly usd: number;
}

/** Some servers send one row for each payment, others one row for each invoice with its payments inside. */
function paymentsOf(rows: readonly JsonRecord[]): readonly Payment[] {
  const payments = new Map<string, Payment>();
  for (const row of rows) {
    const flat = {
      id: row.transaction_id,
      amount_paid: row.transaction_amount_paid,
      amount_paid_usd: row.transaction_amount_paid_usd,
      payment_date: row.transaction_payment_date,
    };
    for (const payment of [flat, ...readPaymentRecords(row.transactions)]) {
      const id = fieldText(payment.id);
      if (!id || payments.has(id)) continue;
      payments.set(id, {
        day: fieldText(payment.payment_date).slice(0, 10),
        ...keepInvoiceCurrencyAmount(row, {
          tzs: amountOrZero(payment.amount_paid),
          usd: amountOrZero(payment.amount_paid_usd),
        }),
      });
    }
  }
  return [...payments.values()];
}

function accountOf(rows: readonly JsonRecord[]) {
  const invoices = new Map<string, JsonRecord>();
  for (const row of rows) {
    const key = fieldText(row.id) || fieldText(row.invoice_number);
    if (isJsonRecord(row) && !invoices.has(key)) invoices.set(key, row);
  }
  const all = [...invoices.values()];
  const unpaid = readUnpaidInvoices(all);
  const billed = all.map((invoice) =>
    keepInvoiceCurrencyAmount(invoice, {
      tzs: amountOrZero(invoice.total_amount),
      usd: amountOrZero(invoice.total_amount_usd),
    }),
  );
  const payments = paymentsOf(rows);
  const owed = { tzs: sumOf(unpaid, ({ tzs }) => tzs), usd: sumOf(unpaid, ({ usd }) => usd) };
  const [first, ...others] = payments;
  return {
    invoices: all.length,
    unpaid: unpaid.length,
    billed: moneyPair(
      sumOf(billed, ({ tzs }) => tzs),
      sumOf(billed, ({ usd }) => usd),
    ),
    received: moneyPair(
      sumOf(payments, ({ tzs }) => tzs),
      sumOf(payments, ({ usd }) => usd),
    ),
    payments: payments.length,
    last: first && others.reduce((latest, payment) => (payment.day > latest.day ? payment : latest), first),
    owed: moneyPair(owed.tzs, owed.usd),
    isSettled: owed.tzs === 0 && owed.usd === 0,
    oldest: unpaid.reduce((oldest, { day }) => oldestDay(oldest, day), ''),
  };
}

function accountLines(account: ReturnType<typeof accountOf>, debtDays: number): readonly string[] {
  const { invoices, unpaid, billed, received, payments, owed, oldest, last } = account;
  const head = `Invoice: ${invoices} · zimelipwa hazijakamilika: ${unpaid}`;
  if (invoices === 0) return [head];
  return [
    head,
    `• Jumla iliyotozwa: ${billed}`,
    `• Malipo yaliyopokelewa: ${received} (${payments} malipo)`,
    `• Deni lililobaki: ${owed}${oldest && ` · la zamani zaidi ${oldest} (siku ${debtDays})`}`,
    ...(last ? [`• Malipo ya mwisho: ${last.day} · ${moneyPair(last.tzs, last.usd)}`] : []),
  ];
}
