import type { Seed } from './seed';

/** The company's account at Selcom, as the provider and the books see it, in TZS. */
export interface SelcomAccount {
  available: number;
  books: number;
  /** When the provider was last asked. */
  checkedAt: string;
  /** The provider names nobody at the moment. */
  lookupsPaused: boolean;
  /** Transfers into the account that were recorded, newest first. */
  readonly fundings: SelcomFunding[];
  /** What moved the books, newest first. */
  readonly lines: SelcomLine[];
}

export interface SelcomFunding {
  /** The submission that recorded it. */
  readonly id: string;
  readonly source_kind: string;
  readonly source_id: string;
  readonly destination_account_id: string;
  readonly amount: number;
  readonly currency: string;
  readonly transfer_date: string;
  readonly reference: string;
  readonly proof_name: string | null;
  status: 'pending' | 'confirmed';
  books_posted: boolean;
}

export interface SelcomLine {
  readonly id: string;
  readonly date: string;
  readonly transaction_type: 'opening_reclass' | 'deposit' | 'payout' | 'fee' | 'reversal';
  readonly status: string;
  readonly direction: 'in' | 'out';
  readonly amount: number;
  readonly recipient: string | null;
  readonly reference: string | null;
  readonly description?: string;
}

const PAYEES = ['Mkuki Energies Chalinze', 'Gurudumu Tyres', 'Mpaka Clearing Agents', 'Fundi Truck Spares'];
const HISTORY_DAYS = 90;
const FEE = 1_500;

export function seedSelcomAccount(seed: Seed): SelcomAccount {
  return {
    available: 38_450_000,
    books: 38_600_000,
    checkedAt: seed.moment(seed.daysAgo(1), '06:10'),
    lookupsPaused: false,
    fundings: [],
    lines: seedLines(seed),
  };
}

function seedLines(seed: Seed): SelcomLine[] {
  const dice = seed.dice('selcom line');
  const lines: SelcomLine[] = [];
  const add = (daysAgo: number, line: Omit<SelcomLine, 'id' | 'date' | 'status'>) =>
    lines.push({
      id: seed.id('selcom line', lines.length),
      date: seed.daysAgo(daysAgo),
      status: 'completed',
      ...line,
    });
  for (let day = 0; day < HISTORY_DAYS; day += 1) {
    if (day % 7 === 3) {
      const reference = `SLIP-${dice.whole(10_000, 99_999)}`;
      add(day, { transaction_type: 'deposit', direction: 'in', amount: 20_000_000, recipient: null, reference });
    }
    for (let count = dice.whole(0, 3); count > 0; count -= 1) {
      const reference = `SLC${dice.whole(1e8, 9e8)}`;
      const recipient = dice.pick(PAYEES);
      const amount = dice.whole(40, 1_900) * 1_000;
      add(day, { transaction_type: 'fee', direction: 'out', amount: FEE, recipient: null, reference });
      add(day, { transaction_type: 'payout', direction: 'out', amount, recipient, reference });
    }
  }
  add(HISTORY_DAYS, {
    transaction_type: 'opening_reclass',
    direction: 'in',
    amount: 12_400_000,
    recipient: null,
    reference: 'OPENING',
    description: 'Balance of the account when the books took it over.',
  });
  return lines;
}
