import type { RecordsAnswer, TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { orders } from './orders';
import { tellExpenses } from './tellExpenses';
import { tellPaid } from './tellPaid';

const GOODS: readonly string[] = ['tyres', 'spares'];

const tell = tellPaid(orders);

/** To many, tyres are spare parts, too: whoever asks for a supplier's parts hears what else there is of tyres. */
async function withTyresNamed(parts: RecordsAnswer, token: string, asked: AskedRecords): Promise<RecordsAnswer> {
  const others = asked.says.filter((said) => said !== 'spares');
  if (others.includes('tyres') || others.length === asked.says.length) return parts;
  const tyres = await tell(token, { ...asked, says: [...others, 'tyres'] });
  const [sum = ''] = tyres.message.split('\n', 1);
  return tyres.behind && !sum.endsWith(':')
    ? { ...parts, message: `${parts.message}\n\nMbali na hizo: ${sum}` }
    : parts;
}

/**
 * What was ordered. Where a supplier got no order for tyres or parts, their other orders are told, and what went straight
 * to a truck.
 */
export const tellOrders: TellRecords = async (token, asked) => {
  const ordered = await tell(token, asked);
  const isOfSupplier = asked.names.length > 0 && asked.names.every(({ kind }) => kind === 'supplier');
  if (!isOfSupplier) return ordered;
  const isOfGoods = asked.says.some((said) => GOODS.includes(said));
  if (ordered.behind) return isOfGoods ? withTyresNamed(ordered, token, asked) : ordered;
  const spent = await tellExpenses(token, { ...asked, says: asked.says.filter((said) => said !== 'orders') });
  // "Nuru Isaka tumenunua ya kiasi gani?": nobody orders diesel for the store.
  if (!isOfGoods) return spent.behind ? { ...spent, message: `${spent.message}\n\n${ordered.message}` } : ordered;
  const others = await tell(token, { ...asked, says: asked.says.filter((said) => !GOODS.includes(said)) });
  const told = [others, spent].filter(({ behind }) => behind);
  const message = [ordered, ...told].map((answer) => answer.message).join('\n\n');
  return told.length > 0 ? { ...told[0], message } : ordered;
};
