import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, type Loaded, ready } from '@/core/actions/loaded';
import { waitUntilIdle } from '@/platform/appState';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

import { fetchSuppliersModuleExpenseRollup, fetchSuppliersPerSupplierExpenseRollup } from './supplierRollupCalls';
import { supplierRollupSlice } from './supplierRollupSlice';

const NOT_LOADED = 'Imeshindwa kupakia muhtasari wa gharama za suppliers wote.';

const gates = new WeakMap<OpenList, ReturnType<typeof createLatestRequestGuard>>();

/** Loads the expense totals of all suppliers. A late answer never replaces a newer one. */
export async function loadSupplierRollups(list: OpenList): Promise<void> {
  const gate = gates.get(list) ?? createLatestRequestGuard();
  gates.set(list, gate);
  const pass = gate.enter();
  await waitUntilIdle();
  const { token } = list.getSetup().session;
  if (!token || !pass.current) return;
  const before = list.read(supplierRollupSlice);
  const [supplierModuleRollup, supplierExpenseRollups] = await Promise.all([
    settle(fetchSuppliersModuleExpenseRollup(token), before.supplierModuleRollup),
    settle(fetchSuppliersPerSupplierExpenseRollup(token), before.supplierExpenseRollups),
  ]);
  if (pass.current) list.write(supplierRollupSlice, { supplierModuleRollup, supplierExpenseRollups });
}

/** Reloads the expense totals after each load of the suppliers. */
export function watchSupplierRollups(list: OpenList): () => void {
  let loadedFor: number | null = null;

  const follow = () => {
    const { loading, answerCount, rows } = list.read(loadStateSlice);
    if (loading || (rows.length === 0 && answerCount === 0) || answerCount === loadedFor) return;
    loadedFor = answerCount;
    void loadSupplierRollups(list);
  };

  follow();
  const stop = list.subscribe(follow);
  return () => {
    stop();
    gates.get(list)?.close();
  };
}

function settle<T>(answer: Promise<T>, before: Loaded<T>): Promise<Loaded<T>> {
  return answer.then(ready, () => failed(before, NOT_LOADED));
}
