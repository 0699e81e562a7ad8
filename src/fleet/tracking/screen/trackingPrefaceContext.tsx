import { createContext, type ReactNode, use, useEffect } from 'react';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';

import { getAllRoutesPath } from '../list/trackingRows';
import { buildTrackingReportPath, getRouteCustomers } from './trackingScreenRules';

interface Preface {
  /** Shown above everything else in the list. */
  readonly filters: ReactNode;
  /** On wide screens, this is beside the search field. */
  readonly picker?: ReactNode;
  /** Called when the list has loaded the open routes of all customers. */
  onOpenRoutes?(customers: readonly ListChoice[]): void;
}

/** What the tracking screen shows inside its list. Thanks to the context, the list doesn't render again. */
export const TrackingPrefaceContext = createContext<Preface | null>(null);

export function ListPreface() {
  const preface = use(TrackingPrefaceContext);
  const customers = useListState(customersOfWholeList);
  const report = preface?.onOpenRoutes;
  useEffect(() => {
    if (customers) report?.(customers);
  }, [customers, report]);
  return preface?.filters;
}

/** Null while the list is loading or shows something else. */
function customersOfWholeList(list: OpenList): readonly ListChoice[] | null {
  const { loading, loadError, rows } = list.read(loadStateSlice);
  const isWhole =
    list.getSetup().props.endpoint === buildTrackingReportPath('open_routes', '') && !getAllRoutesPath(list);
  return isWhole && loading === null && loadError === null ? getRouteCustomers(rows) : null;
}

export function PickerBesideSearch() {
  const { isWide } = useLayoutBreakpoint();
  const preface = use(TrackingPrefaceContext);
  return isWide && preface?.picker;
}
