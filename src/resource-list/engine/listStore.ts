import { createStore } from 'zustand/vanilla';

import type { ListSlice, OpenListSetup } from '@/resource-list/contract/openList';

interface ListState {
  readonly opening: OpenListSetup;
  readonly slices: Readonly<Record<string, object>>;
}

/**
 * The state of one open list. A slice starts when it is first read and lasts until the list closes, so drafts and
 * filters survive a change of endpoint.
 */
export interface ListStore {
  opening(): OpenListSetup;
  read<S extends object>(slice: ListSlice<S>): S;
  write<S extends object>(slice: ListSlice<S>, change: Partial<S> | ((state: S) => Partial<S>)): void;
  /** Replaces the opening and updates every slice, in one step. */
  open(opening: OpenListSetup): void;
  subscribe(listener: () => void): () => void;
}

export function createListStore(first: OpenListSetup): ListStore {
  const store = createStore<ListState>(() => ({ opening: first, slices: {} }));
  // Not in the store: the first read of a slice may happen while a view is drawn, and must not count as a change.
  const known = new Map<string, { readonly slice: ListSlice<object>; readonly first: object }>();

  function read<S extends object>(slice: ListSlice<S>): S {
    const { slices, opening } = store.getState();
    let state = slices[slice.id] ?? known.get(slice.id)?.first;
    if (!state) {
      state = slice.createInitialState(opening);
      known.set(slice.id, { slice, first: state });
    }
    // Slice ids are unique, so this state has the slice's type.
    return state as S;
  }

  return {
    read,
    opening: () => store.getState().opening,
    write(slice, change) {
      const before = read(slice);
      const changes = typeof change === 'function' ? change(before) : change;
      if (!changesAnything(before, changes)) return;
      store.setState(({ slices }) => ({ slices: { ...slices, [slice.id]: { ...before, ...changes } } }));
    },
    open(opening) {
      const before = store.getState().opening;
      const slices: Record<string, object> = {};
      for (const { slice } of known.values()) {
        const state = read(slice);
        const changes = slice.follow?.(state, opening, before) ?? {};
        slices[slice.id] = changesAnything(state, changes) ? { ...state, ...changes } : state;
      }
      store.setState({ opening, slices });
    },
    subscribe: (listener) => store.subscribe(listener),
  };
}

function changesAnything(state: object, changes: object): boolean {
  const before = new Map<string, unknown>(Object.entries(state));
  return Object.entries(changes).some(([name, value]) => !Object.is(before.get(name), value));
}
