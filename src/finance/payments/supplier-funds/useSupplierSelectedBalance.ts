import { useCallback, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';

import {
  emptySupplierSelectedBalance,
  parseSupplierSelectedBalance,
  type SupplierSelectedBalance,
} from './supplierSelectedBalance';

const READ = { timeoutMs: 12_000, priority: true };

interface SelectedBalance {
  /** Null if no supplier is chosen or nobody is signed in. */
  readonly balance: SupplierSelectedBalance | null;
  refresh(): void;
}

/** Loads the balance of the supplier chosen in a form. Late answers about another supplier are ignored. */
export function useSupplierSelectedBalance(
  token: string | null | undefined,
  supplierId: string,
  name: string,
): SelectedBalance {
  const id = supplierId.trim();
  const [held, setHeld] = useState<SupplierSelectedBalance | null>(null);
  const [gate] = useState(createLatestRequestGuard);
  const known = held?.supplierId === id ? held : null;

  const load = useCallback(async () => {
    if (!token || !id) return;
    const pass = gate.enter();
    setHeld((before) => loading(before?.supplierId === id ? before : emptySupplierSelectedBalance(id)));
    const next = await readBalance(token, id);
    if (pass.current) setHeld((before) => next(before ?? emptySupplierSelectedBalance(id)));
  }, [token, id, gate]);

  useAutoLoad(['/supplier-balances', '/suppliers'], () => void load(), `${token} ${id}`);

  if (!token || !id) return { balance: null, refresh: load };
  const balance = known ?? loading(emptySupplierSelectedBalance(id));
  return { balance: balance.name ? balance : { ...balance, name }, refresh: load };
}

function loading(balance: SupplierSelectedBalance): SupplierSelectedBalance {
  return { ...balance, status: 'loading', unpaidDebtStatus: 'loading', error: undefined };
}

/** Loads the balance, and returns a function that updates the old one. If loading fails, the old figures stay. */
async function readBalance(
  token: string,
  supplierId: string,
): Promise<(before: SupplierSelectedBalance) => SupplierSelectedBalance> {
  const [balance, summary] = await Promise.allSettled([
    fetchAuthedResource(apiPath`/supplier-balances/${supplierId}?lite=1`, token, READ),
    fetchAuthedResource(apiPath`/suppliers/${supplierId}/detail-summary`, token, READ),
  ]);
  if (balance.status === 'rejected') {
    const error = parseApiError(balance.reason, 'Could not load supplier balance.');
    return (before) => ({ ...before, status: 'error', unpaidDebtStatus: 'error', error });
  }
  const hasSummary = summary.status === 'fulfilled';
  const next = parseSupplierSelectedBalance({
    supplierId,
    balanceRaw: balance.value,
    summaryRaw: hasSummary ? summary.value : undefined,
  });
  return () => (hasSummary ? next : { ...next, unpaidDebtStatus: 'error' });
}
