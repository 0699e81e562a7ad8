import { type Account, accountWithRole } from './accounts';
import type { Person } from './people';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';

/** The state of a payout that was sent to the provider. */
export interface ProviderPayment {
  state: 'pending' | 'completed' | 'not_sent';
  readonly transaction: string;
  /** The amount without the provider's fee. */
  readonly amount: number;
  /** How many more status checks it takes until the provider confirms the payout. */
  checksLeft: number;
}

/** A request for a payment, approved or still waiting. Amounts are whole numbers. */
export interface PaymentRequest {
  readonly id: string;
  readonly type:
    | 'salary_payment'
    | 'owner_payout'
    | 'staff_expense'
    | 'salary_advance'
    | 'supplier_payment'
    | 'mileage_overstay';
  readonly payee: string;
  readonly requester: { readonly id: string; readonly role: string };
  readonly reference: string;
  readonly purpose: string;
  readonly currency: 'TZS' | 'USD';
  /** Until the request is approved, this is the requested amount. */
  approved_amount: number;
  paid_amount: number;
  readonly created_at: string;
  is_approved: boolean;
  /** Why the request can no longer be approved or paid, for example "rejected". */
  stopped?: string | null;
  readonly supplier_id: string | null;
  /** The id of the expense that this request pays. */
  readonly expense_id?: string;
  /** Who receives the money if it isn't the supplier, for example "requester". */
  readonly recipient_kind?: string | null;
  /** The account that Selcom pays to. Null until somebody has chosen one. */
  destination: { readonly code: string; readonly account: string } | null;
  /** The truck owner wants the money booked in their account with the company, not paid out. */
  readonly stays_on_ledger?: boolean;
  /** Whether the provider has confirmed the recipient's name and the fee. */
  is_quoted: boolean;
  /** How the simulated provider reacts to this payout. */
  readonly provider: 'accepts' | 'takes time' | 'refuses' | 'stays silent';
  /** Whether the payout can only be sent from its own review screen. */
  readonly has_own_review: boolean;
  payment: ProviderPayment | null;
}

type Row = readonly [PaymentRequest['type'], payee: string, purpose: string, amount: number, Partial<PaymentRequest>?];

/** For requests without an account to pay to. */
const UNREACHED = { destination: null, is_quoted: false } as const;
const WAITING = { is_approved: false } as const;

export function seedPaymentRequests(
  seed: Seed,
  {
    accounts,
    owners,
    suppliers,
  }: { accounts: readonly Account[]; owners: readonly Person[]; suppliers: readonly Supplier[] },
): PaymentRequest[] {
  const dice = seed.dice('payment request');
  const driver = accountWithRole(accounts, 'Driver');
  const officer = accountWithRole(accounts, 'Maintenance Officer');
  // The first owner has a test account and sends requests in the app, so these belong to other owners.
  const [, owner, otherOwner] = owners.map(({ first_name, last_name }) => `${first_name} ${last_name}`);
  const [supplier, otherSupplier] = suppliers.filter(({ supplier_type }) => supplier_type === 'Fuel');
  const nameOf = ({ first_name, last_name }: Account | Person) => `${first_name} ${last_name}`;
  const ownWaiting = { ...WAITING, supplier_id: supplier?.id };
  const rows: readonly Row[] = [
    ['staff_expense', nameOf(driver), 'Border parking at Tunduma', 180_000],
    ['salary_advance', nameOf(driver), 'Salary advance', 250_000, { provider: 'takes time' }],
    ['mileage_overstay', nameOf(driver), 'Two nights at Kasumbalesa', 96_000, { is_quoted: false }],
    ['staff_expense', nameOf(officer), 'Tools for the yard', 420_000, { provider: 'refuses' }],
    ['staff_expense', nameOf(officer), 'Welding gas', 135_000, UNREACHED],
    [
      'supplier_payment',
      supplier?.supplier_name ?? 'Supplier',
      'Diesel, first week',
      3_200_000,
      { supplier_id: supplier?.id },
    ],
    [
      'supplier_payment',
      supplier?.supplier_name ?? 'Supplier',
      'Diesel, second week',
      2_750_000,
      { supplier_id: supplier?.id, ...UNREACHED },
    ],
    [
      'supplier_payment',
      otherSupplier?.supplier_name ?? 'Supplier',
      'Diesel abroad',
      1_900,
      { supplier_id: otherSupplier?.id, currency: 'USD' },
    ],
    ['owner_payout', owner ?? 'Owner', 'School fees', 1_500_000],
    ['owner_payout', owner ?? 'Owner', 'House rent', 900_000, { is_approved: false }],
    ['owner_payout', otherOwner ?? 'Owner', 'Withdrawal', 2_400_000, { provider: 'takes time' }],
    ['staff_expense', 'QA TEST payee', 'Training payment', 5_000],
    ['owner_payout', otherOwner ?? 'Owner', 'Hospital bill', 640_000, { has_own_review: true, is_quoted: false }],
    ['owner_payout', owner ?? 'Owner', 'Farm inputs', 1_150_000, { has_own_review: true, provider: 'stays silent' }],
    ['staff_expense', nameOf(officer), 'Spare parts at Makambako', 310_000, { ...UNREACHED, provider: 'stays silent' }],
    [
      'mileage_overstay',
      nameOf(driver),
      'Three nights at Tunduma',
      144_000,
      { ...UNREACHED, provider: 'stays silent' },
    ],
    ['staff_expense', nameOf(driver), 'Tyre repair', 85_000, { ...UNREACHED, provider: 'stays silent' }],
    ['salary_payment', nameOf(officer), 'Salary, month end', 650_000, WAITING],
    ['salary_advance', nameOf(driver), 'School fees', 150_000, WAITING],
    ['mileage_overstay', nameOf(driver), 'One night at Nakonde', 48_000, WAITING],
    ['supplier_payment', supplier?.supplier_name ?? 'Supplier', 'Diesel, third week', 2_100_000, ownWaiting],
    ['supplier_payment', supplier?.supplier_name ?? 'Supplier', 'Diesel, fourth week', 1_800_000, ownWaiting],
    ['owner_payout', otherOwner ?? 'Owner', 'Roof of the house', 780_000, WAITING],
    ['salary_advance', 'QA TEST driver', 'Training advance', 10_000, WAITING],
  ];
  return rows.map(([type, payee, purpose, amount, changes], index) => ({
    id: seed.id('payment request', index),
    type,
    payee,
    requester: {
      id:
        [...owners, ...accounts].find((one) => nameOf(one) === payee)?.id ??
        seed.id(
          'payee',
          rows.findIndex((row) => row[1] === payee),
        ),
      role: type === 'owner_payout' ? 'Truck Owner' : 'Staff',
    },
    reference: `PR-${String(index + 1).padStart(4, '0')}`,
    purpose,
    currency: 'TZS',
    approved_amount: amount,
    paid_amount: 0,
    created_at: seed.moment(seed.daysAgo(Math.max(1, 12 - index)), '07:30'),
    is_approved: true,
    supplier_id: null,
    ...(type === 'supplier_payment' && { expense_id: seed.id('requested expense', index) }),
    destination: { code: index % 2 ? 'NMB' : 'MPESA', account: `255700${dice.whole(100_000, 999_999)}` },
    is_quoted: true,
    provider: 'accepts',
    has_own_review: false,
    payment: null,
    ...changes,
  }));
}
