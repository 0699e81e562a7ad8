/*
 * Takes a shared payment document from upload to posting in the books. The upload stores a review
 * with what the file's name reveals, a confirmation attaches the checked payment, and posting
 * writes it to the bank book, supplier funds and expenses. The payment stays on the review between
 * the last two steps, so posting needs an earlier confirmation. Both steps also warn about similar
 * payments unless the user says that this one is different. Once posted, a review is closed to
 * further changes.
 */
import { randomUUID } from 'node:crypto';

import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, reply } from '../call';
import {
  amount,
  currency,
  day,
  file,
  flag,
  oneOf,
  optional,
  readFields,
  record,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { changeFunds, spendFunds } from '../funds';
import { changeBook } from '../records/bankBook';
import { type DocumentReview, REVIEW_ACTIONS, type ReviewedPayment } from '../records/documentReviews';
import { bookExpensePayment } from '../records/expensePayments';
import { bookCost } from './costBooking';
import { shareOf } from './monthlyExpenses';

export const documentReviewEndpoints = endpoints()
  .get('/document-reviews/directory', (call) => {
    const { suppliers, owners, bankAccounts, trucks, expenseTypes } = call.var.side.records;
    return reply(call, {
      suppliers: suppliers.map(({ id, supplier_name: label }) => ({ id, label })),
      people: owners.map(({ id, full_name: label }) => ({ id, label })),
      banks: bankAccounts
        .filter(({ status }) => status === 'active')
        .map(({ id, account_name, currency: held }) => ({ id, label: `${account_name} · ${held}` })),
      trucks: trucks.map(({ id, registration_number: label }) => ({ id, label })),
      expense_types: expenseTypes.map(({ id, type_name: label }) => ({ id, label })),
    });
  })
  .get('/document-reviews/trucks/:id/open-routes', (call) => {
    const { trucks, routes } = call.var.side.records;
    const truck = recordAt(call, trucks, 'truck');
    // A route expense can be booked from this list only while the route is open.
    const open = routes.filter(({ truck_id, status }) => truck_id === truck.id && status === 'open');
    return reply(call, {
      owner_id: truck.owner_id,
      plate: truck.registration_number,
      routes: open.map(({ id, route_number }) => ({ route_id: id, route_number })),
    });
  })
  .post('/document-reviews', async (call) => {
    const { file: uploaded } = await readFields(call, { file });
    if (!/\.(pdf|jpe?g|png)$/i.test(uploaded.name)) throw wrongField('file', 'Choose a PDF, JPG or PNG file.');
    // The amount is read from the file's name, such as "NMB 250000 TX-91.pdf".
    const [amountRead] = /\b\d{4,9}\b/.exec(uploaded.name) ?? [];
    // For the name in the example above, the amount is 250000 and the reference is `TX-91`. A name
    // without a fitting number gives null, which `describe` reports as needing review. The date is
    // the day of the upload, not one read from the document.
    const review: DocumentReview = {
      id: randomUUID(),
      fileName: uploaded.name,
      amount: amountRead ? Number(amountRead) : null,
      reference: /\b[A-Z]+-\d+\b/.exec(uploaded.name)?.[0] ?? '',
      date: businessDay(),
      payment: null,
      postedAs: null,
    };
    call.var.side.records.documentReviews.push(review);
    return reply(call, describe(call, review));
  })
  .patch('/document-reviews/:id', async (call) => {
    const review = openReview(call);
    if (review instanceof Response) return review;
    // An edit is only checked here. The payment is stored by the confirm step, which is sent all
    // of its fields again.
    await readPayment(call, 'edited');
    return reply(call, null);
  })
  .post('/document-reviews/:id/confirm', async (call) => {
    const review = openReview(call);
    if (review instanceof Response) return review;
    const payment = await readPayment(call, 'confirmed');
    const { acknowledge_soft_duplicate: isDifferent } = await readFields(call, { acknowledge_soft_duplicate: flag });
    // With the flag set, the search for similar payments is skipped altogether.
    const refusal = isDifferent ? null : refuseSimilar(call, payment);
    if (refusal) return refusal;
    // Until the document is posted, confirming again replaces the earlier payment.
    review.payment = payment;
    return reply(call, describe(call, review));
  })
  .post('/document-reviews/:id/post', async (call) => {
    const review = openReview(call);
    if (review instanceof Response) return review;
    const { payment } = review;
    if (!payment) throw wrongField('id', 'Review the amounts first.');
    const { acknowledge_soft_duplicate: isDifferent } = await readFields(call, { acknowledge_soft_duplicate: flag });
    // The search runs again because a similar document may have been posted since this one was
    // confirmed.
    const refusal = isDifferent ? null : refuseSimilar(call, payment);
    if (refusal) return refusal;
    const transactionId = randomUUID();
    book(call, payment, transactionId);
    // Set after the booking, so a document counts as posted only once `book` has returned. From
    // then on `openReview` answers with an error that carries this id.
    review.postedAs = transactionId;
    return reply(call, describe(call, review), 'Posted.');
  });

/**
 * The `code` inside the details tells the client which conflict it is: an already posted document
 * can't continue, while a similar one can be acknowledged.
 */
function refuseWith(call: Call, message: string, details: object) {
  return call.json({ success: false, message, details }, 409);
}

/** The document with the path's id. If it was already posted, the result is an error response. */
function openReview(call: Call): DocumentReview | Response {
  const review = recordAt(call, call.var.side.records.documentReviews, 'document');
  if (!review.postedAs) return review;
  const details = { code: 'already_posted', transaction_id: review.postedAs };
  return refuseWith(call, 'This document was already posted.', details);
}

/**
 * Two payments are similar if their shilling amount and date are equal. The reference is not
 * compared, only shown. Just posted documents count, so the document being checked can't match
 * itself.
 */
function refuseSimilar(call: Call, { amount: paid, date, reference }: ReviewedPayment) {
  const matches = call.var.side.records.documentReviews.flatMap(({ payment, postedAs }) =>
    postedAs && payment?.amount === paid && payment.date === date
      ? [{ transaction_id: postedAs, amount: paid, date, reference: payment.reference }]
      : [],
  );
  if (matches.length === 0) return null;
  return refuseWith(call, `A payment like ${reference || 'this'} exists.`, { code: 'soft_duplicate', matches });
}

/** The fields that each kind of posting requires. */
const NEEDS: Readonly<Record<ReviewedPayment['action'], readonly (keyof ReviewedPayment)[]>> = {
  supplier_topup: ['bank', 'toSupplier'],
  balance_transfer: ['fromSupplier', 'toSupplier'],
  personal_expense: ['owner'],
  route_expense: ['truck', 'route', 'expenseType'],
  monthly_expense: ['truck'],
};
/**
 * Only fields listed in `NEEDS` can be reported as missing, so the other fields have no name here.
 */
const FIELD_NAMES: Partial<Record<keyof ReviewedPayment, string>> = {
  bank: 'company bank',
  fromSupplier: 'supplier the money leaves',
  toSupplier: 'supplier receiving the money',
  owner: 'person or truck owner',
  truck: 'truck',
  route: 'open route',
  expenseType: 'expense type',
};

/**
 * Reads and checks the payment that the client sends under the key `edited` or `confirmed`. Ids
 * become the records they point to, and an absent optional field becomes null. Single fields are
 * checked first, then the currencies, and last what the chosen action requires.
 */
async function readPayment(call: Call, name: 'edited' | 'confirmed'): Promise<ReviewedPayment> {
  const { suppliers, owners, bankAccounts, trucks, routes, expenseTypes } = call.var.side.records;
  const form = {
    amount,
    date: day,
    reference: optional(text),
    currency,
    bank_currency: currency,
    from_account_id: optional(recordIn(bankAccounts)),
    from_supplier_id: optional(recordIn(suppliers)),
    to_supplier_id: optional(recordIn(suppliers)),
    to_owner_id: optional(recordIn(owners)),
    truck_id: optional(recordIn(trucks)),
    route_id: optional(recordIn(routes)),
    expense_type_id: optional(recordIn(expenseTypes)),
    paid_from: oneOf('bank', 'supplier', 'none'),
    usd_amount: optional(amount),
    tzs_amount: optional(amount),
    exchange_rate: optional(amount),
  };
  // The action is at the top level of the body, beside the payment and not inside it.
  const { action_type: action } = await readFields(call, { action_type: oneOf(...REVIEW_ACTIONS) });
  const sent = await readFields(call, { [name]: record(form) });
  const edit = sent[name];
  if (!edit) throw wrongField(name, 'The payment is required.');
  const isInDollars = edit.currency === 'USD';
  // The books are kept in shillings, so a dollar payment needs its shilling value as well as the
  // dollars and the rate.
  if (isInDollars && !(edit.usd_amount && edit.exchange_rate && edit.tzs_amount)) {
    throw wrongField('usd_amount', 'Enter the USD amount, the exchange rate and the TZS equivalent.');
  }
  const bank = edit.from_account_id;
  // The client states which currency it took the account to hold. A mismatch means that the amount
  // was entered for the wrong currency.
  if (bank && bank.currency !== edit.bank_currency) {
    throw wrongField('from_account_id', `${bank.account_name} holds ${bank.currency}.`);
  }
  // `amount` is in shillings whichever currency was sent. For 100 USD at 2,600 with 260,000 TZS
  // entered, `amount` is 260,000 and `usdAmount` is 100.
  const payment: ReviewedPayment = {
    action,
    amount: isInDollars ? (edit.tzs_amount ?? 0) : edit.amount,
    usdAmount: edit.usd_amount,
    rate: edit.exchange_rate,
    date: edit.date,
    reference: edit.reference ?? '',
    bank,
    fromSupplier: edit.from_supplier_id,
    toSupplier: edit.to_supplier_id,
    owner: edit.to_owner_id,
    truck: edit.truck_id,
    route: edit.route_id,
    expenseType: edit.expense_type_id,
  };
  // Only the first missing field is reported, in the order of `NEEDS`. A balance transfer without
  // either supplier asks for the one the money leaves.
  const missing = NEEDS[action].find((field) => payment[field] === null);
  if (missing) throw wrongField(missing, `Choose the ${FIELD_NAMES[missing]}.`);
  return payment;
}

/**
 * Writes one payment to each book it touches. The money leaving comes first, then the receiving
 * supplier's funds, then the cost for the three expense actions. The given id is the bank line's
 * reference and also the id of the expense, so the entries can be traced to each other.
 */
function book(call: Call, payment: ReviewedPayment, id: string): void {
  const { records } = call.var.side;
  const { action, bank, fromSupplier, toSupplier, owner, truck, route, expenseType, amount: total, date } = payment;
  // The bank is the payer if both are given. With neither, a cost is still booked, but as unpaid.
  const payer = bank ?? fromSupplier;
  const description = payment.reference || null;
  const created_at = new Date().toISOString();
  // The line is in the account's own money: the dollar amount if there is one, otherwise the
  // shilling total.
  if (bank) {
    changeBook(records, (lines) =>
      lines.push({
        id: randomUUID(),
        account_id: bank.id,
        reference: id,
        date,
        created_at,
        direction: 'debit',
        amount: payment.usdAmount ?? total,
        running_balance: 0,
        posted: true,
        status: 'completed',
        category: action,
        recipient: toSupplier?.supplier_name ?? owner?.full_name ?? truck?.registration_number ?? '',
        description,
        supplier_id: toSupplier?.id ?? null,
        links: {},
      }),
    );
  }
  const change = { date, purpose: description ?? 'Shared document', amount: total };
  // A supplier's funds are spent only if no bank paid. Otherwise the same payment would be taken
  // from two places.
  if (fromSupplier && !bank) spendFunds(records, [{ ...change, supplier_id: fromSupplier.id }]);
  // In the other actions the receiving supplier is only named on the cost and gets no funds.
  if (toSupplier && ['supplier_topup', 'balance_transfer'].includes(action)) {
    changeFunds(records, [{ ...change, supplier_id: toSupplier.id }]);
  }
  if (action === 'personal_expense' && owner) {
    const { id: owner_id, full_name: owner_name } = owner;
    // `amount` is in shillings, while `paid_from` holds what left the payer: dollars for a bank
    // payment made in dollars, shillings for a supplier. Without a payer `paid_from` is undefined.
    records.personalExpenses.unshift({
      id,
      owner_id,
      owner_name,
      currency: 'TZS',
      amount: total,
      account_book_amount: payment.usdAmount,
      description,
      expense_date: date,
      paid_from: payer ? { source_id: payer.id, amount: (bank && payment.usdAmount) ?? total } : undefined,
    });
  }
  // The supplier that paid is named on the cost. The receiving one is used only if there is no
  // paying supplier.
  const supplier = fromSupplier ?? toSupplier;
  // The id in these facts replaces the random one that `bookCost` would give the expense.
  const facts = { id, expense_name: 'Shared document', expense_date: date, description };
  if (action === 'route_expense' && route) {
    const expense = bookCost(
      call,
      { ...facts, item_number: 1, item_price: total, total_amount: total },
      { type: expenseType, supplier, account: bank, route },
    );
    // `bookCost` leaves the expense unpaid, so the payment is added here, and only if somebody
    // paid.
    if (payer) bookExpensePayment(records, expense, { amount_paid: total, payment_date: date, description });
  }
  if (action === 'monthly_expense' && truck) {
    // The month is cut from the date: "2025-03-14" gives 3. The last argument of `shareOf` is the
    // paid part, which is the full total or zero.
    records.monthlyExpenses.unshift({
      ...facts,
      month: Number(date.slice(5, 7)),
      supplier_id: supplier?.id ?? '',
      supplier_name: supplier?.supplier_name ?? '',
      account_id: bank?.id,
      created_at,
      ...shareOf(truck, total, payer ? total : 0),
    });
  }
}

/**
 * Shapes a review for the client. `extracted` keeps what was read at upload, even after the user
 * has confirmed other values, and `money` is null until a payment is confirmed.
 */
function describe(call: Call, review: DocumentReview) {
  const { bankAccounts, suppliers } = call.var.side.records;
  const { payment, postedAs } = review;
  // Dollars, if there are any, are used for the label and the bank amount, while the amount for
  // the books stays in shillings. Without dollars the shilling equivalent is null.
  const inDollars = payment?.usdAmount ?? null;
  return {
    id: review.id,
    status: postedAs ? 'posted' : 'open',
    read_only: postedAs !== null,
    original_filename: review.fileName,
    extracted: {
      amount: review.amount,
      date: review.date,
      reference: review.reference,
      currency: 'TZS',
      suggestions: {
        needs_review: review.amount === null,
        banks: bankAccounts.slice(0, 1).map(({ account_name: label }) => ({ label })),
        suppliers: suppliers
          .filter(({ supplier_name }) => review.fileName.includes(supplier_name))
          .map(({ supplier_name: label }) => ({ label })),
        trucks: [],
        people: [],
      },
    },
    money: payment && {
      accounting_action: payment.action.replaceAll('_', ' '),
      money_leaving: payment.bank?.account_name ?? payment.fromSupplier?.supplier_name ?? 'Nobody',
      money_going_to:
        payment.toSupplier?.supplier_name ?? payment.owner?.full_name ?? payment.truck?.registration_number ?? 'Nobody',
      amount_label: inDollars ? formatMoneyWhole(inDollars, 'USD') : formatMoneyWhole(payment.amount),
      reference: payment.reference,
      usd_amount: inDollars,
      exchange_rate: payment.rate,
      tzs_equivalent: inDollars && payment.amount,
      bank_amount: payment.bank && formatWhole(inDollars ?? payment.amount),
      bank_currency: payment.bank?.currency,
      books_amount: formatWhole(payment.amount),
      books_target: payment.toSupplier?.supplier_name ?? 'The cost',
      books_currency: 'TZS',
    },
  };
}
