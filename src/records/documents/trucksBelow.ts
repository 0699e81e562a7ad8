interface Line {
  /** 0 for none. */
  readonly amount: number;
  readonly namesTruck: boolean;
  readonly saysSum: boolean;
}

/**
 * "13/10 Border clearance 370,000", and below it "fee, truck T 202 DMW": where costs and trucks take turns, each truck is
 * that of the cost above it. Tells for the place of each cost that of its truck; for none where a cost comes last, too, as
 * nobody knows then whose they are; and nothing where trucks stand elsewhere.
 */
export function trucksBelow(lines: readonly Line[]): ReadonlyMap<number, number> | null {
  const turns = lines.flatMap((line, at) => (line.amount !== 0 || line.namesTruck ? { ...line, at } : []));
  const order = turns.map(({ amount, namesTruck }) => (amount === 0 ? 't' : namesTruck ? 'both' : 'c')).join('');
  if (!/^(?:ct){2,}c*$/.test(order)) return null;
  const end = order.lastIndexOf('t') + 1;
  const sum = turns.slice(0, end).reduce((all, { amount }) => all + amount, 0);
  const isTold = turns.slice(end).every(({ amount, saysSum }) => saysSum || Math.abs(amount - sum) < 1);
  const trucks = isTold ? turns.slice(0, end).filter(({ amount }) => amount === 0) : [];
  return new Map(trucks.map(({ at }, place) => [turns[place * 2]?.at ?? at, at]));
}
