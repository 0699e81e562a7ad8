import { isCostNamed } from '@/assistant/reading/costs/standingCosts';
import { fieldText } from '@/core/json/jsonRecord';
import type { Turn } from '../../turn/turn';
import { readOrderInPieces } from '../order-frame/readOrder';
import { hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { readMonthlyExpenses } from './resolveMonthly';

/** "Weighbridge T 403 DGH 85,000 Mizani": do the books have monthly costs of that name and amount from whoever sells it? */
export async function isBilledMonthly(turn: Turn): Promise<boolean> {
  const { words } = turn;
  const { pieces } = await readOrderInPieces(turn, words);
  const amounts = pieces.flatMap((piece) => (piece.is === 'amount' ? piece.value : []));
  const sellers = pieces.flatMap((piece) =>
    piece.is === 'name' && piece.named.supplier
      ? {
          ids: piece.named.supplier.records.map(({ row }) => fieldText(row.id)),
          // A supplier who is called by the cost doesn't name it, too.
          besides: `${words.slice(0, piece.from)} ${words.slice(piece.to)}`,
        }
      : [],
  );
  if (sellers.length === 0) return false;
  const costs = (await readMonthlyExpenses(turn)).map(hydrateMonthlyExpenseFromRow);
  return costs.some(
    ({ name, amount, supplierId }) =>
      amounts.includes(amount) &&
      sellers.some(({ ids, besides }) => ids.includes(supplierId) && isCostNamed(name, besides)),
  );
}
