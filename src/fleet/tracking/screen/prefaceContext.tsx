import { createContext, type ReactNode, use, useEffect } from 'react';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState } from '@/resource-list/engine/useOpenList';

import { allRoutesPath } from '../list/trackingRows';
import { customersOfRoutes, trackingEndpoint } from './trackingScreenRules';

interface Preface {
  /** Above everything else in the list. */
  readonly filters: ReactNode;
  /** Beside the list's search, where there is room. */
  readonly picker?: ReactNode;
  /** The open routes of all customers have arrived with the list. */
  onOpenRoutes?(customers: readonly ListChoice[]): void;
}

/** What the tracking screen puts into its list: the list itself isn't drawn anew when it changes. */
export const PrefaceContext = createContext<Preface | null>(null);

export function ListPreface() {
  const preface = use(PrefaceContext);
  const customers = useListState(customersOfWholeList);
  const report = preface?.onOpenRoutes;
  useEffect(() => {
    if (customers) report?.(customers);
  }, [customers, report]);
  return preface?.filters;
}

/** Null while the list shows something else, or is on its way. */
function customersOfWholeList(list: OpenList): readonly ListChoice[] | null {
  const { loading, loadError, rows } = list.read(loadSlice);
  const isWhole = list.opening().props.endpoint === trackingEndpoint('open_routes', '') && !allRoutesPath(list);
  return isWhole && loading === null && loadError === null ? customersOfRoutes(rows) : null;
}

export function PickerBesideSearch() {
  const { isWide } = useLayoutBreakpoint();
  const preface = use(PrefaceContext);
  return isWide && preface?.picker;
}
