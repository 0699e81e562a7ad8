import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';

import type { Loaded } from '@/core/actions/loaded';
import type { Desk } from '@/core/desks/desk';
import { useDesk } from '@/core/desks/useDesk';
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
      {WITH_EMPLOYEES.includes(tab) && <ListRead key={`employees ${tab}`} desk={employees} />}
      {WITH_TRUCKS.includes(tab) && <ListRead key={`trucks ${tab}`} desk={trucks} />}
      {WITH_TRUCKS.includes(tab) && <ListRead key={`suppliers ${tab}`} desk={suppliers} />}
    </>
  );
}

interface ListReadProps {
  readonly desk: Pick<Desk<unknown>, 'reads' | 'load'> & {
    readonly store: Pick<StoreApi<{ readonly rows: Loaded<unknown> }>, 'getState' | 'getInitialState' | 'subscribe'>;
  };
}

function ListRead({ desk }: ListReadProps) {
  useDesk(desk);
  return <ReadFailure message={useStore(desk.store).rows.message} onRetry={desk.load} />;
}
