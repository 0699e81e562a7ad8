import type { Person } from './people';
import type { Seed } from './seed';
import type { Truck } from './trucks';

interface BillPayment {
  readonly id: string;
  readonly amount: number;
  readonly paidOn: string;
  readonly reference: string;
}

/** A payment by HR that isn't a salary: a monthly cost, a personal expense or rent. */
export interface HrBill {
  readonly id: string;
  readonly kind: 'monthly_expense' | 'personal_expense' | 'rent';
  readonly name: string;
  /** The category of a monthly cost, or what another bill was for. */
  readonly classification: string;
  /** For a monthly cost, only the month counts. */
  readonly date: string;
  readonly amount: number;
  readonly payments: BillPayment[];
  /** Set for a monthly cost that has no bill in Finance, or that is disputed. */
  readonly state?: 'allocation_only' | 'held';
  readonly ownerId?: string;
  readonly truckId?: string;
}

export interface HrBills {
  readonly bills: HrBill[];
  /** The answers to confirmed payments, by idempotency key. */
  readonly answers: Map<string, unknown>;
}

const MONTHLY = [
  ['RENT YARD', 'rent', 2_400_000],
  ['RENT OFFICE', 'rent', 1_800_000],
  ['RENT STAFF HOUSE MBEYA', 'rent', 600_000],
  ['OFFICE INTERNET', 'office', 280_000],
  ['OFFICE CLEANING', 'office', 350_000],
  ['OFFICE STATIONERY', 'office', 190_000],
  ['OFFICE WATER AND POWER', 'office', 420_000],
  ['PAYROLL SYSTEM', 'system', 310_000],
  ['TRACKING SYSTEM', 'system', 1_150_000],
  ['YARD GUARDS', 'yard', 900_000],
  ['YARD LIGHTS', 'yard', 150_000],
  ['WORKSHOP TOOLS', 'workshop', 470_000],
  ['WORKSHOP GAS', 'workshop', 230_000],
  ['STAFF UNIFORMS', 'other_hr', 380_000],
  ['FIRST AID', 'other_hr', 90_000],
] as const;
const PERSONAL = ['School fees', 'House rent', 'Hospital', 'Building materials', 'Family support'] as const;

export function seedHrBills(seed: Seed, owners: readonly Person[], trucks: readonly Truck[]): HrBills {
  const dice = seed.dice('HR bill');
  const today = seed.daysAgo(0);
  const monthly = [-3, -2, -1, 0].flatMap((distance) =>
    MONTHLY.map(([name, classification, amount], at): HrBill => {
      const date = `${monthFrom(today, distance)}-01`;
      const state = at === 10 ? 'allocation_only' : at === 14 ? 'held' : undefined;
      const isPaid = !state && (distance < -1 || at === 3);
      return {
        id: seed.id('HR bill', (distance + 3) * MONTHLY.length + at),
        kind: 'monthly_expense',
        name,
        classification,
        date,
        amount,
        state,
        payments: isPaid ? [{ id: `${name}/${date}`, amount, paidOn: date, reference: `HR-${date.slice(0, 7)}` }] : [],
      };
    }),
  );
  const personal = Array.from({ length: 60 }, (_, at): HrBill => {
    const amount = dice.whole(5, 200) * 10_000;
    const date = seed.daysAgo(at);
    const owner = dice.pick(owners);
    return {
      id: seed.id('HR obligation', at),
      kind: at % 12 === 11 ? 'rent' : 'personal_expense',
      name: owner.full_name,
      classification: dice.pick(PERSONAL),
      date,
      amount,
      ownerId: owner.id,
      truckId: at % 3 === 0 ? dice.pick(trucks).id : undefined,
      payments: at % 4 === 3 ? [{ id: `paid ${at}`, amount, paidOn: date, reference: `PE-${at}` }] : [],
    };
  });
  return { bills: [...monthly, ...personal], answers: new Map() };
}

/** The month that is `distance` months after a day, as YYYY-MM. */
function monthFrom(day: string, distance: number): string {
  const [year = 0, month = 1] = day.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 + distance, 1)).toISOString().slice(0, 7);
}

export function owedOnBill({ amount, payments }: HrBill): number {
  return amount - payments.reduce((sum, payment) => sum + payment.amount, 0);
}
