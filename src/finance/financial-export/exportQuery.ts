import { buildListQuery } from '@/core/server-calls/listCalls';

export interface FinancialExpenseExportQuery {
  readonly from?: string;
  readonly to?: string;
  readonly registrations?: readonly string[];
  readonly truckIds?: readonly string[];
  /** A different number for each request, so that the server never answers from a cache. */
  readonly reloadNonce?: number;
}

const LIST_ENDPOINT = '/reports/expenses?mode=expense_type_export';

export function buildFinancialExpenseExportUrl(query: FinancialExpenseExportQuery = {}): string {
  const { from, to, registrations = [], truckIds = [], reloadNonce = 0 } = query;
  const filters = buildListQuery({
    from,
    to,
    registrations: joined(registrations),
    truck_ids: joined(truckIds),
    _: reloadNonce > 0 ? reloadNonce : null,
  });
  return filters ? `${LIST_ENDPOINT}&${filters}` : LIST_ENDPOINT;
}

function joined(texts: readonly string[]): string {
  return texts
    .map((text) => text.trim())
    .filter(Boolean)
    .join(',');
}
