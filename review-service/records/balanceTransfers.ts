import type { Seed } from './seed';
import type { Supplier } from './suppliers';

/** Money that moved from one supplier's balance to another's, in whole TZS. */
export interface BalanceTransfer {
  readonly id: string;
  readonly from_supplier_id: string;
  readonly from_supplier_name: string;
  readonly to_supplier_id: string;
  readonly to_supplier_name: string;
  readonly amount: number;
  readonly date: string;
  readonly description: string | null;
  readonly created_at: string;
}

export function seedBalanceTransfers(seed: Seed, suppliers: readonly Supplier[]): BalanceTransfer[] {
  const dice = seed.dice('balance transfer');
  const held = new Map(suppliers.map(({ id, available_amount }) => [id, available_amount]));
  const heldBy = ({ id }: Supplier) => held.get(id) ?? 0;
  return Array.from({ length: 110 }, (_, index) => {
    const one = dice.pick(suppliers);
    const other = dice.pick(suppliers.filter(({ id }) => id !== one.id));
    const wanted = dice.whole(2, 90) * 50_000;
    // Transfers are created backwards from today. The receiver must have held at least the amount right after the
    // transfer.
    const [from, to] = heldBy(other) < wanted ? [other, one] : [one, other];
    const amount = Math.min(wanted, heldBy(to));
    held.set(from.id, heldBy(from) + amount);
    held.set(to.id, heldBy(to) - amount);
    const date = seed.daysAgo(Math.floor(index * 0.8));
    return {
      id: seed.id('balance transfer', index),
      from_supplier_id: from.id,
      from_supplier_name: from.supplier_name,
      to_supplier_id: to.id,
      to_supplier_name: to.supplier_name,
      amount,
      date,
      description: dice.happens(0.3) ? null : `${to.supplier_type} for the week`,
      created_at: seed.moment(date, `${String(dice.whole(6, 14)).padStart(2, '0')}:20`),
    };
  });
}
