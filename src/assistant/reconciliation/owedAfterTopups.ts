import { formatMoneyWhole } from '@/core/money/moneyText';
import { normTruckPlate } from '@/records/trucks/plates';

import { type OwedCost, owedCosts } from '../money/monthly-expense/owedCosts';
import { readMonthlyExpenses } from '../money/monthly-expense/resolveMonthly';
import { monthsIn } from '../reading/months';
import { platesIn } from '../reading/readReplyPlate';
import type { Turn } from '../turn/turn';
import type { PostedLine } from './postLines';

/** "Truck insurance October T 744 DBK": what the line has topped up its supplier for. */
function costPaidBy({ posting, outcome }: PostedLine, owed: readonly OwedCost[]): OwedCost | undefined {
  const { supplier, amount, finding } = posting;
  const narration = finding.bankLine?.narration ?? '';
  const plates = platesIn(narration).map(normTruckPlate);
  const months = monthsIn(narration);
  if (outcome !== 'booked' || !supplier || supplier.order) return undefined;
  return owed.find(
    ({ unpaid, supplierId, plate, month }) =>
      unpaid === amount &&
      supplierId === supplier.id &&
      plates.includes(normTruckPlate(plate)) &&
      (months.length === 0 || months.includes(month)),
  );
}

/** A truck's monthly cost is paid from the supplier's funds: once they have the money, it still has to be. */
export async function tellOwedAfterTopups(lines: readonly PostedLine[], turn: Turn): Promise<string> {
  if (!lines.some(({ posting }) => posting.supplier)) return '';
  const owed = owedCosts(await readMonthlyExpenses(turn).catch(() => []));
  const costs = lines.flatMap((line) => costPaidBy(line, owed) ?? []);
  const texts = costs.map(
    ({ name, plate, month, unpaid }) =>
      `⚠️ ${name} ya ${plate}, mwezi ${month}, bado inadaiwa ${formatMoneyWhole(unpaid)}: sema "lipa ${name} ya ${plate}, mwezi ${month}".`,
  );
  return texts.length > 0 ? `\n\n${texts.join('\n')}` : '';
}
