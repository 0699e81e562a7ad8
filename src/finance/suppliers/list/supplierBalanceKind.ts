import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isNotFoundError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { readFirstDualAmount } from '@/records/rowAmounts';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { readReplyRows } from '@/resource-list/engine/listRequests';

const source: ListSource = {
  async fetch({ token, path }) {
    // Older servers send the balances only with the suppliers.
    const reply = await requestFirstKnownAddress([path, '/suppliers'], isNotFoundError, (known) =>
      fetchAuthedResource(known, token, { priority: true }),
    );
    return { rows: readReplyRows(path, reply), extent: 'whole' };
  },
};

export const supplierBalanceKind: RecordKind = {
  source: () => source,
  money: { readAmount: (supplier) => readFirstDualAmount(supplier, 'available_amount', 'available_balance') },
  // Leave out the subtitle, which would only repeat the amount.
  card: { header: () => ({ secondary: '' }) },
};
