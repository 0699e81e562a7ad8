/*
 * Builds the starting state of an account at a payment provider: two fixed balances, no transfers
 * yet, and a statement that covers the last three months. The balances are constants and are not
 * summed from the statement, so a change to the history leaves them as they are. The lines are
 * written from today backwards, and nothing sorts them afterwards, so the order of the calls is
 * what keeps the statement newest first.
 */
import type { Seed } from './seed';

/** The company's account at Selcom in shillings. `available` is the provider's balance, `books` is the company's. */
export interface SelcomAccount {
  available: number;
  books: number;
  /** When the balance was last checked with the provider. */
  checkedAt: string;
  /** Whether the provider has stopped name look-ups. */
  lookupsPaused: boolean;
  /** Transfers to the account, newest first. */
  readonly fundings: SelcomFunding[];
  /** The account's statement, newest first. */
  readonly lines: SelcomLine[];
}

export interface SelcomFunding {
  /** The id of the submission that recorded the transfer. */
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
  // All random values below come from this one sequence, so an added, removed or moved draw
  // changes the values that follow it.
  const dice = seed.dice('selcom line');
  const lines: SelcomLine[] = [];
  // `lines.length` is read before the push, so the first line gets number 0. A line inserted
  // earlier shifts the ids of all later ones.
  const add = (daysAgo: number, line: Omit<SelcomLine, 'id' | 'date' | 'status'>) =>
    lines.push({
      id: seed.id('selcom line', lines.length),
      date: seed.daysAgo(daysAgo),
      status: 'completed',
      ...line,
    });
  for (let day = 0; day < HISTORY_DAYS; day += 1) {
    // True for days 3, 10, 17 and so on up to 87, which gives 13 deposits.
    if (day % 7 === 3) {
      const reference = `SLIP-${dice.whole(10_000, 99_999)}`;
      add(day, { transaction_type: 'deposit', direction: 'in', amount: 20_000_000, recipient: null, reference });
    }
    for (let count = dice.whole(0, 3); count > 0; count -= 1) {
      const reference = `SLC${dice.whole(1e8, 9e8)}`;
      const recipient = dice.pick(PAYEES);
      const amount = dice.whole(40, 1_900) * 1_000;
      // The fee and its payout share a reference, which ties them together. The fee is added first
      // and so stands above the payout.
      add(day, { transaction_type: 'fee', direction: 'out', amount: FEE, recipient: null, reference });
      add(day, { transaction_type: 'payout', direction: 'out', amount, recipient, reference });
    }
  }
  // The loop ends at day 89, so this line from day 90 is the oldest and has to be added last.
  add(HISTORY_DAYS, {
    transaction_type: 'opening_reclass',
    direction: 'in',
    amount: 12_400_000,
    recipient: null,
    reference: 'OPENING',
    description: 'Balance before the first entry',
  });
  return lines;
}
