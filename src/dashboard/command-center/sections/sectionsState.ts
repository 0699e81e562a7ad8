import { useState } from 'react';

import type { FleetFilter } from './fleetFilters';

/** State that must survive when the user closes "History and secondary analysis". */
export interface SectionsState {
  /** Key of the only expanded card; empty if there is none. */
  readonly openKey: string;
  toggleCard(key: string): void;
  readonly search: string;
  setSearch(search: string): void;
  readonly filter: FleetFilter;
  setFilter(filter: FleetFilter): void;
}

export function useSectionsState(): SectionsState {
  const [openKey, setOpenKey] = useState('');
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<FleetFilter>('all');
  const toggleCard = (key: string) => setOpenKey(openKey === key ? '' : key);
  return { openKey, toggleCard, search, setSearch, filter, setFilter };
}
