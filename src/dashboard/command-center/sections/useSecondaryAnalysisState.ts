import { useState } from 'react';

import type { FleetSearchFilter } from './fleetFilters';

/** State that must survive when the user closes "History and secondary analysis". */
export interface SecondaryAnalysisState {
  /** Key of the only expanded card; empty if there is none. */
  readonly openKey: string;
  toggleCard(key: string): void;
  readonly search: string;
  setSearch(search: string): void;
  readonly filter: FleetSearchFilter;
  setFilter(filter: FleetSearchFilter): void;
}

export function useSecondaryAnalysisState(): SecondaryAnalysisState {
  const [openKey, setOpenKey] = useState('');
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<FleetSearchFilter>('all');
  const toggleCard = (key: string) => setOpenKey(openKey === key ? '' : key);
  return { openKey, toggleCard, search, setSearch, filter, setFilter };
}
