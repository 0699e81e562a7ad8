/*
 * Writes 500 random expense sheets and checks that the parser gives back each cost with its truck,
 * in the same order, and nothing besides. The seed alone decides the costs, which days and trucks
 * are left blank, and where sums stand, so a sheet that fails can be made again.
 */
import { runToEnd } from '@/core/actions/runInSlices';
import { parseWorkbookExpenseRows } from './expenseSheet';

/** Random numbers that are the same in each run. */
function dice(seed: number) {
  let state = seed * 7919 + 17;
  return (sides: number) => {
    // The product stays below about 1.04e14, which a number holds exactly, so the sequence is the
    // same everywhere.
    state = (state * 48_271) % 2_147_483_647;
    return state % sides;
  };
}

/**
 * Sums can equal a single cost here: twice 50,000 is 100,000.
 */
const AMOUNTS = [10_000, 20_000, 50_000, 50_000, 100_000, 150_000, 300_000];
const ITEMS = ['Diesel', 'Toll', 'Posho', 'Parking', 'Tyre', 'Repair', 'Water'];

test('however an office writes days, trucks and totals, no cost is lost among equal amounts, and no sum becomes one', () => {
  for (let seed = 1; seed <= 500; seed += 1) {
    const roll = dice(seed);
    // For `days` and `trucks`, 0 writes the value on each line and 1 only where it changes; `days`
    // 2 leaves it out altogether. `foot` 1 adds a total at the end, and 2 also one below each
    // truck.
    const [days, trucks, foot] = [roll(3), roll(2), roll(3)];
    let [day, truck] = [1, 100];
    const lines = Array.from({ length: 3 + roll(14) }, () => {
      // Trucks go up by 0 or 1, so the lines of one truck stay together and its sum can follow the
      // last of them.
      [day, truck] = [Math.min(28, day + roll(2)), truck + roll(2)];
      const facts = { item: ITEMS[roll(7)] ?? '', amount: AMOUNTS[roll(7)] ?? 0 };
      return { day: `2026-03-${String(day).padStart(2, '0')}`, truck: `T ${truck} ABC`, ...facts };
    });
    const rows = lines.flatMap((line, at) => {
      const above = lines[at - 1];
      const hasDay = days === 0 || (days === 1 && above?.day !== line.day);
      const hasTruck = trucks === 0 || above?.truck !== line.truck;
      const ofTruck = lines.filter((other) => other.truck === line.truck).reduce((sum, { amount }) => sum + amount, 0);
      const isLast = lines[at + 1]?.truck !== line.truck;
      return [
        [hasDay ? line.day : '', hasTruck ? line.truck : '', line.item, line.amount],
        ...(foot === 2 && isLast ? [['', '', `Total ${line.truck}`, ofTruck]] : []),
      ];
    });
    const total = ['', '', 'Total', lines.reduce((sum, { amount }) => sum + amount, 0)];
    const sheet = [['Date', 'Truck', 'Item', 'Amount'], ...rows, ...(foot > 0 ? [total] : [])];
    const read = runToEnd(parseWorkbookExpenseRows([{ name: 'March', rows: sheet }], 'March.xlsx'));
    const costs = read.map(({ truckHint, description, total: cost }) => `${truckHint} ${description} ${cost}`);
    const written = lines.map((line) => `${line.truck} ${line.item} ${line.amount}`);
    // The seed stands first on both sides so that a failure shows which sheet it was.
    expect([seed, ...costs]).toEqual([seed, ...written]);
  }
});
