import { isNotFoundError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { readFirstDualAmount } from '@/records/rowAmounts';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { fetchPlainList } from '@/resource-list/engine/listRequests';

const source: ListSource = {
  // Older servers send the balances only with the suppliers.
  fetch: (request) =>
    requestFirstKnownAddress([request.path, '/suppliers'], isNotFoundError, (path) =>
      fetchPlainList({ ...request, path }),
    ),
};

export const supplierBalanceKind: RecordKind = {
  source: () => source,
  money: { readAmount: (supplier) => readFirstDualAmount(supplier, 'available_amount', 'available_balance') },
  // Leave out the subtitle, which would only repeat the amount.
  card: { header: () => ({ secondary: '' }) },
};
