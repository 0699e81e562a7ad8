import type { LineOrder } from '@/assistant/uploads/which-line/eachClause';

const figureOf = (order: string) => Number(/[\d,]+$/.exec(order)?.[0].replaceAll(',', ''));

/** "Parking ni 35,000. Risiti imeandikwa 35": that is no count, but the same amount once more. */
export function isSaidAgain(said: LineOrder, orders: readonly LineOrder[]): boolean {
  const isTotal = ({ order }: LineOrder) => order.startsWith('jumla ');
  const isOf = (amount: number) => (other: LineOrder) =>
    other.line === said.line && isTotal(other) && figureOf(other.order) === amount;
  const amount = figureOf(said.order);
  if (isTotal(said)) return orders.slice(0, orders.indexOf(said)).some(isOf(amount));
  return /^(?:idadi|lita) /.test(said.order) && orders.some(isOf(amount * 1000));
}
