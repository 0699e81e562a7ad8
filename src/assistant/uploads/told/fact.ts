import type { CostKind } from '@/records/expenses/costKind';

import type { NamePlace } from '../../money/order-frame/recordNames';

export interface Place {
  readonly from: number;
  readonly to: number;
}

/** What a figure is, where words beside it say so. "30 days" counts time. */
export type Measure = 'litres' | 'price' | 'total' | 'rate' | 'time';

/** Something that the records or an open list know. */
export type Known =
  | { readonly is: 'line'; readonly line: number }
  | { readonly is: 'truck'; readonly plate: string }
  /** An account, a supplier, a driver: whatever is called so. */
  | { readonly is: 'party'; readonly named: NamePlace['named'] }
  /** "Weka kwenye parking": `isGiven` is the kind that a line shall have, and names none. */
  | { readonly is: 'cost'; readonly kind: CostKind; readonly said: string; readonly isGiven?: true }
  | { readonly is: 'day'; readonly day: string }
  | { readonly is: 'figure'; readonly value: number; readonly measure?: Measure }
  /** "Imelipwa", "bado tunadaiwa" */
  | { readonly is: 'paid' | 'owed' }
  /** What the company has with the supplier has paid it. */
  | { readonly is: 'funds' }
  /** The company's wallet for payouts, which is none of its accounts. */
  | { readonly is: 'wallet' }
  /** It shall not be booked. "Toa" may also say where money comes from. */
  | { readonly is: 'out'; readonly mayPay?: true }
  /** It was left out, and shall be booked after all. */
  | { readonly is: 'back' };

/** One thing that a sentence says, or denies: "sio T 748 DUG". */
export type Fact = Known & Place & { readonly isDenied: boolean };

export interface Told {
  readonly facts: readonly Fact[];
  /** The sentence without them: as long as it was, with a dot for each letter that is taken. */
  readonly rest: string;
}
