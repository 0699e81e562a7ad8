import type { OwnerRequest } from './ownerRequests';
import type { Person } from './people';
import type { Seed } from './seed';

/** Personal income or a personal expense of a truck owner, outside the company's books. */
export interface PersonalRecord {
  readonly id: string;
  readonly owner_id: string;
  readonly owner_name: string;
  readonly currency: 'TZS' | 'USD';
  readonly amount: number;
  readonly description: string | null;
  /** The supplier involved, if one was named. */
  readonly supplier_id?: string | null;
  readonly account_id?: string | null;
  /** The amount in dollars, if it was paid from a dollar account. */
  readonly account_book_amount?: number | null;
  /** The id of the submitted form, or of the owner's request that this expense paid. */
  readonly client_request_id?: string;
}

export interface PersonalExpense extends PersonalRecord {
  /** Only older expenses have a name as well as a description. */
  readonly expense_name?: string;
  readonly expense_date: string;
  /** The account or supplier that paid, and the amount in that account's currency. */
  readonly paid_from?: { readonly source_id: string; readonly amount: number };
}

export interface PersonalRevenue extends PersonalRecord {
  readonly revenue_date: string;
}

const SPENT_ON = ['School fees', 'House rent', 'Hospital', 'Building materials', 'Family support', 'Farm inputs'];
const EARNED_FROM = ['Shop rent', 'Farm harvest', 'Sale of a plot', 'Share of a hired crane'];

export function seedPersonalExpenses(
  seed: Seed,
  owners: readonly Person[],
  requests: readonly OwnerRequest[],
): PersonalExpense[] {
  const dice = seed.dice('personal expense');
  const spent = Array.from({ length: 120 }, (_, index): PersonalExpense => {
    const owner = dice.pick(owners);
    return {
      id: seed.id('personal expense', index),
      owner_id: owner.id,
      owner_name: owner.full_name,
      currency: 'TZS',
      amount: dice.whole(5, 400) * 10_000,
      description: null,
      expense_name: dice.pick(SPENT_ON),
      expense_date: seed.daysAgo(index),
    };
  });
  const paidOut = requests
    .filter(({ paid_amount }) => paid_amount > 0)
    .map(({ id, owner_id, purpose, paid_amount, created_at }, index): PersonalExpense => {
      return {
        id: seed.id('owner payout', index),
        owner_id,
        owner_name: owners.find((owner) => owner.id === owner_id)?.full_name ?? '',
        currency: 'TZS',
        amount: paid_amount,
        description: purpose,
        expense_date: created_at.slice(0, 10),
        client_request_id: id,
      };
    });
  return [...spent, ...paidOut].sort((a, b) => b.expense_date.localeCompare(a.expense_date));
}

export function seedPersonalRevenues(seed: Seed, owners: readonly Person[]): PersonalRevenue[] {
  const dice = seed.dice('personal revenue');
  return Array.from({ length: 40 }, (_, index) => {
    const owner = dice.pick(owners);
    const inDollars = dice.happens(0.2);
    return {
      id: seed.id('personal revenue', index),
      owner_id: owner.id,
      owner_name: owner.full_name,
      currency: inDollars ? 'USD' : 'TZS',
      amount: inDollars ? dice.whole(2, 60) * 50 : dice.whole(20, 900) * 10_000,
      description: dice.pick(EARNED_FROM),
      revenue_date: seed.daysAgo(index * 3),
    };
  });
}
