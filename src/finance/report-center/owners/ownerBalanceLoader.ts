import { createStore, type StoreApi } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { createLatestRequestGuard, type RequestPass } from '@/core/actions/latestRequestGuard';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  fetchTruckOwnerListBalanceFromReport,
  type OwnerListBalance,
  readOwnerListBalanceFromRow,
  UNKNOWN_OWNER_BALANCE,
} from '@/records/owners/ownerListBalances';
import {
  defaultTruckOwnerPeriod,
  type TruckOwnerPeriod,
  truckOwnerQueryDates,
} from '@/records/owners/truckOwnerPeriod';

export interface OwnerBalancesState {
  readonly period: TruckOwnerPeriod;
  /** Loaded balances by owner id. */
  readonly read: ReadonlyMap<string, OwnerListBalance>;
  /** Earlier balances of the same period, shown until the reloaded ones arrive. */
  readonly before: ReadonlyMap<string, OwnerListBalance>;
}

/** Loads the balances of the owners on screen, each only once for a period. */
export interface OwnerBalanceLoader {
  readonly store: StoreApi<OwnerBalancesState>;
  show(owners: readonly JsonRecord[], period: TruckOwnerPeriod): void;
  renew(): void;
  stop(): void;
}

/** The balance from the owner list itself, or the loaded one. Undefined until it is loaded for the first time. */
export function getOwnerBalance(state: OwnerBalancesState, owner: JsonRecord): OwnerListBalance | undefined {
  return getReloadedOwnerBalance(state, owner) ?? state.before.get(fieldText(owner.id));
}

/** Like `balanceOf`, but also undefined while the balance is being reloaded. */
export function getReloadedOwnerBalance(
  { period, read }: OwnerBalancesState,
  owner: JsonRecord,
): OwnerListBalance | undefined {
  return readOwnerListBalanceFromRow(owner, period) ?? read.get(fieldText(owner.id));
}

/** First day of the period that the balances are for, or empty. */
export function getBalancesStartDate({ period }: OwnerBalancesState): string {
  return truckOwnerQueryDates(period).from;
}

const AT_ONCE = 2;
const BETWEEN_PAIRS_MS = 280;

export function createOwnerBalanceLoader(token: string): OwnerBalanceLoader {
  const store = createStore<OwnerBalancesState>(() => ({
    period: defaultTruckOwnerPeriod(),
    read: new Map(),
    before: new Map(),
  }));
  const { getState, setState } = store;
  const gate = createLatestRequestGuard();
  let reading: RequestPass | null = null;
  let shown: readonly JsonRecord[] = [];

  const nextPair = () => shown.filter((owner) => !getReloadedOwnerBalance(getState(), owner)).slice(0, AT_ONCE);

  async function readUnread(): Promise<void> {
    if (reading?.current) return;
    const pass = gate.enter();
    reading = pass;
    for (let pair = nextPair(); pair.length > 0; pair = nextPair()) {
      const { period, before } = getState();
      const balances = await Promise.all(
        pair.map(async (owner) => {
          const id = fieldText(owner.id);
          const balance = await fetchTruckOwnerListBalanceFromReport(id, token, period);
          return [id, balance ?? before.get(id) ?? UNKNOWN_OWNER_BALANCE] as const;
        }),
      );
      if (!pass.current) return;
      setState(({ read }) => ({ read: new Map([...read, ...balances]) }));
      await pause(BETWEEN_PAIRS_MS);
      if (!pass.current) return;
    }
    reading = null;
  }

  function readAll(period: TruckOwnerPeriod, before: OwnerBalancesState['before']): void {
    gate.close();
    setState({ period, read: new Map(), before });
    void readUnread();
  }

  return {
    store,
    renew() {
      const { period, read, before } = getState();
      readAll(period, new Map([...before, ...read]));
    },
    stop: gate.close,
    show(owners, period) {
      shown = owners;
      if (isSamePeriod(getState().period, period)) void readUnread();
      else readAll(period, new Map());
    },
  };
}

function isSamePeriod(a: TruckOwnerPeriod, b: TruckOwnerPeriod): boolean {
  const [one, other] = [truckOwnerQueryDates(a), truckOwnerQueryDates(b)];
  return one.from === other.from && one.to === other.to;
}
