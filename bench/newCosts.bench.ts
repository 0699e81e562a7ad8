import type { Submission } from '@/core/http/submissionMemory';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { FormSubmission } from '@/resource-list/forms/submitBookingForm';

import type { Records } from '../review-service/records/records';
import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const OF_EACH = 500;
const SPEED = 100;

interface Kind {
  submission(name: string, amount: number): Submission & Pick<FormSubmission, 'correctable'>;
  /** The amounts of all booked records with this name. */
  booked(name: string): readonly unknown[];
}

/**
 * After a lost answer, half of the clerks type the cost again in a new form. The others change its amount in the open
 * form, so that the app has to correct the first record.
 */
const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { submitOnce } = await import('@/core/http/submissionMemory');
  const { buildEarlierRecord } = await import('@/ui/submissions/earlierRecord');
  const token = headers.Authorization.replace('Bearer ', '');
  const kinds = await listKinds(token, service.live.records);
  const dice = createSeed('live').dice('clerk');
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  const clerks = await withFastClock(SPEED, () =>
    runInParallel(OF_EACH * kinds.length, 10, async (index) => {
      const kind = kinds[index % kinds.length];
      if (!kind) throw new Error('There is no such kind.');
      const name = `Cost ${index}`;
      const opensAnew = dice.happens(0.5);
      let amount = 10_000 + 2 * index;
      for (let tries = 0; tries < 50; tries += 1) {
        const submission = kind.submission(name, amount);
        const outcome = await submitOnce(token, { ...submission, form: opensAnew ? `${name} ${tries}` : name });
        if (outcome.status === 'booked') return { kind, name, amount, isReported: true };
        if (outcome.status === 'booked before') {
          const { correct } = buildEarlierRecord(outcome, submission.content, submission.correctable);
          // The app offers the correction until it succeeds. Meanwhile, the clerk sends no new cost.
          for (let corrections = 0; correct && corrections < 50; corrections += 1) {
            const isCorrected = await correct(token).then(
              () => true,
              () => false,
            );
            if (isCorrected) return { kind, name, amount, isReported: true };
          }
          if (correct) return { kind, name, amount, isReported: false };
        }
        if (!opensAnew) amount += 2;
      }
      return { kind, name, amount, isReported: false };
    }),
  );
  await service.close();

  const results = clerks.map(({ kind, name, ...clerk }) => ({ ...clerk, booked: kind.booked(name).map(Number) }));
  const count = (test: (one: (typeof results)[number]) => boolean) => String(results.filter(test).length);
  return {
    title: `New costs: ${OF_EACH} of each of ${kinds.length} kinds over a bad connection, resent until they are reported as booked`,
    lines: [
      [
        'booked once, with the amount that was sent last',
        count(({ amount, booked }) => String(booked) === String(amount)),
      ],
      ['booked twice or more', count(({ booked }) => booked.length > 1)],
      [
        'reported as booked, but missing or with another amount',
        count((one) => one.isReported && !one.booked.includes(one.amount)),
      ],
      ['in the books, but not reported', count((one) => !one.isReported && one.booked.length > 0)],
    ],
  };
};

async function listKinds(token: string, records: Records): Promise<readonly Kind[]> {
  const { buildRouteExpenseSubmission } = await import('@/finance/expenses/route/buildRouteExpenseSubmission');
  const { buildCorrectableMonthlySubmission } = await import(
    '@/finance/expenses/monthly/buildCorrectableMonthlySubmission'
  );
  const { buildCorrectablePersonalSubmission } = await import(
    '@/finance/personal/submission/buildCorrectablePersonalSubmission'
  );
  const { buildCorrectableOrderSubmission } = await import('@/finance/orders/form/buildCorrectableOrderSubmission');
  const { newSubmissionId } = await import('@/core/http/submissionKey');

  const idOf = ([first]: readonly { readonly id: string }[]) => first?.id ?? '';
  const route_id = idOf(records.routes.filter(({ status }) => status === 'open'));
  const [supplier_id, expense_type_id] = [idOf(records.suppliers), idOf(records.expenseTypes)];
  const day = '2026-03-05';
  const amountsOf = (rows: readonly object[], field: string, amount: string) => (name: string) =>
    rows.flatMap((row) => {
      const record: JsonRecord = { ...row };
      return record[field] === name ? [record[amount]] : [];
    });

  return [
    {
      submission(description, total_amount) {
        const cost = { route_id, supplier_id, expense_type_id, expense_date: day, expense_currency: 'tzs' };
        const body = { ...cost, description, total_amount, item_number: 1, item_price: total_amount };
        return buildRouteExpenseSubmission(token, { key: newSubmissionId(), amount: total_amount, body });
      },
      booked: (name) => amountsOf(records.expenses, 'description', 'total_amount')(name),
    },
    {
      submission(expense_name, amount) {
        const body = { truck_id: idOf(records.trucks), month: 3, expense_date: day, expense_name, amount };
        return buildCorrectableMonthlySubmission(token, { path: '/monthly-expenses', body }, newSubmissionId(), false);
      },
      booked: (name) => amountsOf(records.monthlyExpenses, 'expense_name', 'amount')(name),
    },
    {
      submission(description, amount) {
        const body = { owner_id: idOf(records.owners), expense_date: day, description, amount };
        return buildCorrectablePersonalSubmission(token, {
          kind: 'expenses',
          id: newSubmissionId(),
          body,
          wasSent: false,
        });
      },
      booked: (name) => amountsOf(records.personalExpenses, 'description', 'amount')(name),
    },
    {
      submission: (description, amount) =>
        buildCorrectableOrderSubmission(token, {
          supplier_id,
          order_person: idOf(records.pickLists.registrationNames),
          order_type: 'stock',
          order_date: day,
          total_order_price: amount,
          description,
          ordered_items: [{ id: expense_type_id, quantity: 1, price: amount, total_price: amount }],
        }),
      booked: (name) => amountsOf(records.stockOrders, 'description', 'total_order_price')(name),
    },
  ];
}

export default bench;
