import { orders } from './orders';
import type { TellRecords } from './recordsAnswer';
import { tellExpenses } from './tellExpenses';
import { tellPaid } from './tellPaid';

const GOODS: readonly string[] = ['tyres', 'spares'];

/**
 * What was ordered. Where a supplier got no order for tyres or parts, their other orders are told, and what went straight
 * to a truck.
 */
export const tellOrders: TellRecords = async (token, asked) => {
  const tell = tellPaid(orders);
  const ordered = await tell(token, asked);
  const isOfSupplier = asked.names.length > 0 && asked.names.every(({ kind }) => kind === 'supplier');
  if (ordered.behind || !isOfSupplier || !asked.says.some((said) => GOODS.includes(said))) return ordered;
  const others = await tell(token, { ...asked, says: asked.says.filter((said) => !GOODS.includes(said)) });
  const spent = await tellExpenses(token, { ...asked, says: asked.says.filter((said) => said !== 'orders') });
  const told = [others, spent].filter(({ behind }) => behind);
  const message = [ordered, ...told].map((answer) => answer.message).join('\n\n');
  return told.length > 0 ? { ...told[0], message } : ordered;
};
