import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isNotFoundError } from '@/core/http/errorTests';
import { firstKnownRoute } from '@/core/http/firstKnownRoute';
import { statedAmount } from '@/records/rowAmounts';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { rowsOfReply } from '@/resource-list/engine/listRequests';

const source: ListSource = {
  async fetch({ token, path }) {
    // Older servers have the balances only in the suppliers themselves.
    const reply = await firstKnownRoute([path, '/suppliers'], isNotFoundError, (known) =>
      fetchAuthedResource(known, token, { priority: true }),
    );
    return { rows: rowsOfReply(path, reply), extent: 'whole' };
  },
};

export const supplierBalanceKind: RecordKind = {
  source: () => source,
  money: { amount: (supplier) => statedAmount(supplier, 'available_amount') },
  // The module's subtitle is the amount in shillings only.
  card: { header: () => ({ secondary: '' }) },
};
