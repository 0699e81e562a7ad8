import type { LineOrder } from '../uploads/eachClause';

const figureOf = (order: string) => Number(/[\d,]+$/.exec(order)?.[0].replaceAll(',', ''));

/** "Parking ni 35,000. Risiti imeandikwa 35": that is no count, but the same amount once more. */
export const isSaidAgain = ({ line, order }: LineOrder, orders: readonly LineOrder[]) =>
  /^(?:idadi|lita) /.test(order) &&
  orders.some(
    (other) =>
      other.line === line && other.order.startsWith('jumla ') && figureOf(other.order) === figureOf(order) * 1000,
  );
