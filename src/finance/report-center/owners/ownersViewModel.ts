/*
 * Holds the state of the truck owners screen and loads its list, for company users or for a
 * signed-in truck owner. A load first renews balances marked as old, then fetches the owners;
 * company loads may show saved or partial owners before the full answer. Each load enters a shared
 * gate, and only the current one may write its outcome. Balances and excluded owners live in their
 * own stores, created here and exposed beside the list.
 */
import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { offlineOwnersPickerHint } from '@/core/caches/savedDataBanner';
import { loadReportsOwnersSnapshot, saveReportsOwnersSnapshot } from '@/core/caches/screenSnapshots';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { isTruckOwnerRole } from '@/core/roles/roles';
import { type AutoReload, createAutoReload, watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import type { SessionUser } from '@/core/session/sessionUser';
import { fetchReportedOwners, loadAllOwners, type OwnerStatus } from '@/records/owners/loadAllOwners';
import { addCachedOwners, reportableOwners } from '@/records/owners/ownerDirectory';

import { createExcludedOwners, type ExcludedOwners } from './excludedOwners';
import { createOwnerBalanceLoader, type OwnerBalanceLoader } from './ownerBalanceLoader';

type Rows = readonly JsonRecord[];

export interface OwnersState {
  readonly status: OwnerStatus;
  /** Sorted by name. `id` is always the server's id of the owner. */
  readonly owners: Rows;
  /** Stays true while more owners load, even if the first ones are already shown. */
  readonly isLoading: boolean;
  readonly message: string | null;
  /** True if one of the server's owner lists failed to load. */
  readonly mayLackOwners: boolean;
}

export interface OwnersViewModel {
  readonly store: StoreApi<OwnersState>;
  readonly balances: OwnerBalanceLoader;
  readonly excluded: ExcludedOwners;
  readonly followed: AutoReload;
  load(): Promise<void>;
  /** Stops all loading when the user leaves the screen. */
  leave(): void;
  /** Reloads the owners and all balances. */
  refresh(): void;
  chooseStatus(status: OwnerStatus): void;
}

const NOT_LINKED = 'This truck owner account is not linked. Company reports stay hidden.';
const NO_REPORT = 'This truck owner account has no report mapping. Company reports stay hidden.';

export function createOwnersViewModel(token: string, user: SessionUser | null): OwnersViewModel {
  const store = createStore<OwnersState>(() => ({
    status: 'active',
    owners: [],
    isLoading: true,
    message: null,
    mayLackOwners: false,
  }));
  const { getState, setState } = store;
  const gate = createLatestRequestGuard();
  const balances = createOwnerBalanceLoader(token);
  // Time of the latest saved list that this view model has read or written, or 0 if there is none.
  let savedAt = 0;
  // Set by a refresh or by outdated reports, and used up by the next load, which renews the
  // balances.
  let areBalancesOld = false;

  const lists = createAutoReload(
    () => ['/reports/truck-owners', '/trucks/owners/all'],
    () => void viewModel.load(),
  );

  /** Loads the active owners saved on the device, and shows them unless the server has answered already. */
  async function readSaved(isCurrent: () => boolean): Promise<Rows> {
    const saved = await loadReportsOwnersSnapshot();
    // An empty result adds nothing when the caller merges it, so a missing copy and an outdated
    // load need no special case.
    if (!saved || !isCurrent()) return [];
    savedAt = saved.savedAt;
    if (getState().owners.length === 0) setState({ owners: addCachedOwners([], saved.ownerRows) });
    return saved.ownerRows;
  }

  async function loadCompany(status: OwnerStatus, isCurrent: () => boolean): Promise<Partial<OwnersState>> {
    // Not awaited here, so the device and the server are read side by side. The saved list holds
    // active owners only.
    const reading = status === 'active' ? readSaved(isCurrent) : [];
    const { owners, stats, failure } = await loadAllOwners(token, user, status, (first) => {
      if (isCurrent() && getState().owners.length === 0) setState({ owners: first });
    });
    // Waits even if the server was faster. Otherwise a late read could put the older time back
    // into savedAt after it is set below.
    const saved = await reading;
    // Keeps an outdated load from saving its list. The empty result isn't used, as load checks the
    // pass again.
    if (!isCurrent()) return {};
    if (failure === undefined) {
      if (status === 'active') {
        savedAt = Date.now();
        void saveReportsOwnersSnapshot(owners, stats);
      }
      return { owners };
    }
    // On failure, whatever did load is completed with the owners on screen and then with the saved
    // ones, so a failed reload doesn't empty the list.
    const known = addCachedOwners(addCachedOwners(owners, getState().owners), saved);
    // The hint with the time of the saved list needs all three: active owners, a saved list and a
    // failure that looks like a lost connection. Other failures show their own message.
    const isSaved = status === 'active' && savedAt > 0 && isLikelyOfflineError(failure);
    return {
      owners: known,
      mayLackOwners: known.length > 0,
      message: isSaved ? offlineOwnersPickerHint(savedAt) : parseApiError(failure, 'Failed to load truck owners list.'),
    };
  }

  /** For a truck owner who is signed in: loads only this owner. */
  async function loadOwn(status: OwnerStatus): Promise<Partial<OwnersState>> {
    // Ids are compared in lower case on both sides.
    const id = user?.id.toLowerCase();
    // Without an id nothing is requested, so no other owner's data can show up here.
    if (!id) return { owners: [], message: NOT_LINKED };
    try {
      const listed = reportableOwners(await fetchReportedOwners(token, status));
      const owners = listed.filter((owner) => fieldText(owner.id).toLowerCase() === id);
      return { owners, message: owners.length > 0 ? null : NO_REPORT };
    } catch (error) {
      return { owners: [], message: parseApiError(error, 'Failed to load your truck owner report.') };
    }
  }

  const viewModel: OwnersViewModel = {
    store,
    balances,
    excluded: createExcludedOwners(),
    followed: {
      ...lists,
      // Outdated lists lead to a reload, while outdated balances are only marked for the next
      // load. The returned function ends both watches.
      start() {
        const stopLists = lists.start();
        const stopBalances = watchOutdatedAnswers(
          () => ['/reports/truck-owners'],
          () => {
            areBalancesOld = true;
          },
        );
        return () => {
          stopLists();
          stopBalances();
        };
      },
    },
    async load() {
      const pass = gate.enter();
      const { status } = getState();
      lists.markLoadStarted();
      setState({ isLoading: true });
      if (areBalancesOld) {
        // Cleared before the renewal, so that a mark set during this load stays for the next one.
        areBalancesOld = false;
        balances.renew();
      }
      // Without a user there are no roles, which leads to the company list.
      const isOwner = isTruckOwnerRole(user?.role_names ?? []);
      const loaded = await (isOwner ? loadOwn(status) : loadCompany(status, () => pass.current));
      // The defaults come first and the loaded values override them: a success that returns only
      // owners clears an earlier message and warning.
      if (pass.current) setState({ message: null, mayLackOwners: false, ...loaded, isLoading: false });
    },
    leave() {
      // A load still under way then fails its check of the pass and writes nothing more.
      gate.close();
      balances.stop();
    },
    refresh() {
      // Marks the balances and leaves the renewal to load, so that they are renewed once.
      areBalancesOld = true;
      void viewModel.load();
    },
    chooseStatus(status) {
      if (status === getState().status) return;
      // The owners have to go before loading, because a failed load merges those on screen into
      // its result and would show them under the wrong status.
      setState({ status, owners: [], message: null, mayLackOwners: false });
      void viewModel.load();
    },
  };
  return viewModel;
}
