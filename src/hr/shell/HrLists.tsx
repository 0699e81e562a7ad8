import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';

import type { Loaded } from '@/core/actions/loaded';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ViewModel } from '@/core/view-models/viewModel';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useHrShell, useHrState } from './hrShellContext';
import type { HrTab } from './tabRights';

const WITH_TRUCKS: readonly HrTab[] = ['allocation', 'shared', 'mileage', 'approvals'];
const WITH_EMPLOYEES: readonly HrTab[] = ['home', 'documents', 'payroll', 'loans', 'allocation', 'shared'];

/** Loads the lists that the open tab needs. */
export function HrLists() {
  const { employees, trucks, suppliers, rights } = useHrShell();
  const tab = useHrState((state) => state.tab);
  if (!rights.viewsSalaries) return null;
  return (
    <>
      {WITH_EMPLOYEES.includes(tab) && <ListRead key={`employees ${tab}`} viewModel={employees} />}
      {WITH_TRUCKS.includes(tab) && <ListRead key={`trucks ${tab}`} viewModel={trucks} />}
      {WITH_TRUCKS.includes(tab) && <ListRead key={`suppliers ${tab}`} viewModel={suppliers} />}
    </>
  );
}

interface ListReadProps {
  readonly viewModel: Pick<ViewModel<unknown>, 'reads' | 'load'> & {
    readonly store: Pick<StoreApi<{ readonly rows: Loaded<unknown> }>, 'getState' | 'getInitialState' | 'subscribe'>;
  };
}

function ListRead({ viewModel }: ListReadProps) {
  useAutoReload(viewModel);
  return <ReadFailure message={useStore(viewModel.store).rows.message} onRetry={viewModel.load} />;
}
