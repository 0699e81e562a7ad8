import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { inOwnCurrency } from '@/records/invoices/invoiceMoney';

import { readModuleRows } from '../../exports/moduleRows';
import type { AskedRecords } from '../../requests/assistantAction';
import { groupUnpaidInvoicesByParty, readUnpaidInvoices } from '../money/unpaidInvoices';
import { firstLines, moneyPair, sumOf } from '../reading/answerTexts';
import { loadInvoicePayments } from '../reading/companyLists';
import { daysBetween } from '../reading/days';
import { isNamed, isWithin, rowsBehind, scopeOf, type TellRecords } from './recordsAnswer';

const MOST = 8;
const dayOf = (invoice: JsonRecord) => fieldText(invoice.invoice_date).slice(0, 10);

function pairOf(rows: readonly JsonRecord[], field: 'total' | 'paid' | 'unpaid'): string {
  const own = rows.map((row) =>
    inOwnCurrency(row, {
      tzs: readableAmount(row[`${field}_amount`]),
      usd: readableAmount(row[`${field}_amount_usd`]),
    }),
  );
  return moneyPair(
    sumOf(own, ({ tzs }) => tzs),
    sumOf(own, ({ usd }) => usd),
  );
}

async function readInvoices(token: string, asked: AskedRecords): Promise<readonly JsonRecord[]> {
  const invoiceFilter = asked.says.includes('paid') ? 'paid' : isAboutDebt(asked) ? 'unpaid' : 'all';
  const rows = await readModuleRows(token, { moduleId: 'invoices', invoiceFilter });
  return rows.filter(
    (row) =>
      isNamed(asked, 'customer', fieldText(row.customer_name), fieldText(row.customer_id)) &&
      isNamed(asked, 'company', fieldText(row.invoice_name)) &&
      isWithin(dayOf(row), asked),
  );
}

function isAboutDebt({ says }: AskedRecords): boolean {
  return ['unpaid', 'owed', 'debt', 'balance', 'late', 'isOpen'].some((meaning) => says.includes(meaning));
}

/** How many there are, what they come to, and the first of them. */
export const tellInvoices: TellRecords = async (token, asked) => {
  const invoices = await readInvoices(token, asked);
  const scope = scopeOf(asked);
  const isDebt = isAboutDebt(asked);
  const state = isDebt ? ' hazijalipwa' : asked.says.includes('paid') ? ' zilizolipwa' : '';
  const title = `Invoice${state}${scope && ` — ${scope}`}`;
  if (invoices.length === 0) {
    return {
      message: isDebt ? `Hakuna deni: hakuna invoice ambayo haijalipwa${scope && ` (${scope})`}.` : `${title}: hakuna.`,
    };
  }
  const isBiggest = isAboutEach(asked) && asked.says.includes('most');
  const sizeOf = (row: JsonRecord) => readableAmount(isDebt ? row.unpaid_amount : row.total_amount);
  const rows = [...invoices].sort((a, b) =>
    isBiggest ? sizeOf(b) - sizeOf(a) : (isDebt ? 1 : -1) * dayOf(a).localeCompare(dayOf(b)),
  );
  if (!isDebt && asked.says.includes('last')) rows.splice(1);
  const count = `${title}: ${rows.length}`;
  const behind = rowsBehind('invoices', title, rows, '/invoices');
  if (isDebt)
    return { message: [`${count} · ${pairOf(rows, 'unpaid')}`, '', ...debtLines(rows, asked)].join('\n'), ...behind };
  const lines = rows.map((row) => {
    const state = fieldText(row.status).toLowerCase() === 'paid' ? 'imelipwa' : `bado ${pairOf([row], 'unpaid')}`;
    return `• ${fieldText(row.invoice_number)} · ${fieldText(row.customer_name)} · ${dayOf(row)} · ${pairOf([row], 'total')} · ${state}`;
  });
  const paid = `Zimelipwa: ${pairOf(rows, 'paid')} · bado: ${pairOf(rows, 'unpaid')}`;
  return {
    message: [`${count} · ${pairOf(rows, 'total')}`, paid, '', ...firstLines(lines, MOST)].join('\n'),
    ...behind,
  };
};

/** "The biggest invoice", and not who has the most of them. */
function isAboutEach({ says }: AskedRecords): boolean {
  return (
    says.includes('invoices') &&
    ['most', 'late'].some((said) => says.includes(said)) &&
    !says.includes('customers') &&
    !says.includes('who')
  );
}

/** Of one customer each invoice, of many what each owes. */
function debtLines(rows: readonly JsonRecord[], asked: AskedRecords): readonly string[] {
  const { names, says } = asked;
  const today = businessDay();
  const unpaid = readUnpaidInvoices(rows);
  const ageOf = (day: string) => day && ` · siku ${daysBetween(day, today)}`;
  if (names.some(({ kind }) => kind === 'customer') || says.includes('late') || isAboutEach(asked)) {
    const lines = unpaid.map(
      ({ number, day, tzs, usd }) => `• ${number} · ${day} · ${moneyPair(tzs, usd)}${ageOf(day)}`,
    );
    return firstLines(lines, MOST);
  }
  const parties = groupUnpaidInvoicesByParty(unpaid);
  const first = says.includes('longest') ? [...parties].sort((a, b) => a.oldest.localeCompare(b.oldest)) : parties;
  const lines = first.map(
    ({ name, count, oldest, tzs, usd }) =>
      `• ${name}: ${moneyPair(tzs, usd)} · invoice ${count} · ya zamani${ageOf(oldest)}`,
  );
  return firstLines(lines, MOST);
}

/** One invoice: whose it is, and what was paid on it. */
export const tellInvoice: TellRecords = async (token, { number = '' }) => {
  const wanted = number.toLowerCase();
  const rows = await readModuleRows(token, { moduleId: 'invoices' });
  const invoice = rows.find(({ invoice_number }) => fieldText(invoice_number).toLowerCase() === wanted);
  if (!invoice) return { message: `Sijapata invoice ${number} kwenye mfumo.` };
  const payments = (await loadInvoicePayments(token)).filter(({ invoice_id }) => invoice_id === invoice.id);
  const isPaid = fieldText(invoice.status).toLowerCase() === 'paid';
  return {
    message: [
      `Invoice ${fieldText(invoice.invoice_number)} · ${fieldText(invoice.customer_name)} · ${dayOf(invoice)}`,
      `• Jumla: ${pairOf([invoice], 'total')}`,
      isPaid ? '• Imelipwa yote.' : `• Imelipwa: ${pairOf([invoice], 'paid')} · bado: ${pairOf([invoice], 'unpaid')}`,
      ...payments.map((payment) => `• Malipo ${paidOn(payment)}: ${amountOf(payment, invoice)}`),
    ].join('\n'),
  };
};

const paidOn = (payment: JsonRecord) => fieldText(payment.payment_date).slice(0, 10);

function paidIn(payment: JsonRecord, invoice: JsonRecord) {
  return inOwnCurrency(invoice, {
    tzs: readableAmount(payment.amount_paid),
    usd: readableAmount(payment.amount_paid_usd),
  });
}

function amountOf(payment: JsonRecord, invoice: JsonRecord): string {
  const { tzs, usd } = paidIn(payment, invoice);
  return moneyPair(tzs, usd);
}

/** What customers have paid, the last payment first, and what is still open. */
export const tellReceived: TellRecords = async (token, asked) => {
  const [payments, invoices] = await Promise.all([
    loadInvoicePayments(token),
    readInvoices(token, { ...asked, says: [], period: undefined }),
  ]);
  const byId = new Map(invoices.map((invoice) => [fieldText(invoice.id), invoice]));
  const own = payments
    .flatMap((payment) => {
      const invoice = byId.get(fieldText(payment.invoice_id));
      return invoice && isWithin(paidOn(payment), asked) ? { payment, invoice, ...paidIn(payment, invoice) } : [];
    })
    .sort((a, b) => paidOn(b.payment).localeCompare(paidOn(a.payment)));
  const scope = scopeOf(asked);
  const unpaid = invoices.filter((invoice) => fieldText(invoice.status).toLowerCase() !== 'paid');
  const open =
    unpaid.length > 0 ? `Bado hazijalipwa: invoice ${unpaid.length} · ${pairOf(unpaid, 'unpaid')}` : 'Hakuna deni.';
  const sum = moneyPair(
    sumOf(own, ({ tzs }) => tzs),
    sumOf(own, ({ usd }) => usd),
  );
  const lines = own.map(
    ({ payment, invoice, tzs, usd }) =>
      `• ${paidOn(payment)} · ${fieldText(invoice.invoice_number)} · ${fieldText(invoice.customer_name)} · ${moneyPair(tzs, usd)}`,
  );
  const title = `Malipo yaliyopokelewa${scope && ` — ${scope}`}`;
  return {
    message: [
      own.length > 0 ? `${title}: ${own.length} · ${sum}` : `${title}: hakuna.`,
      ...(own.length > 0 ? ['Ya mwisho kwanza:', ...firstLines(lines, 5)] : []),
      '',
      open,
    ].join('\n'),
  };
};
