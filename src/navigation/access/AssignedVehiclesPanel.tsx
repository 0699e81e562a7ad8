import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { loadTruckList } from '@/records/trucks/truckList';
import { AssignmentMultiSelect } from '@/ui/inputs/AssignmentMultiSelect';

import { ScopePanel, type ScopePanelConfig } from './ScopePanel';
import { mergeAssignmentsWithLatest, readVehicleScope, type VehicleScope } from './userScopes';

function loadAssigned(token: string, userId: string): Promise<unknown> {
  return fetchAuthedResource(apiPath`/users/${userId}/assigned-vehicles`, token);
}

const VEHICLES: ScopePanelConfig<VehicleScope> = {
  title: 'Assigned vehicles (maintenance)',
  help: 'Search by truck or trailer registration. Selected vehicles appear as chips. This is an access restriction, not a job role.',
  saveLabel: 'Save assigned vehicles',
  loadFailed: 'Could not load assigned vehicles.',
  saveFailed: 'Could not save assigned vehicles.',
  async load(token, userId) {
    const [trucks, trailers, assigned] = await Promise.all([
      loadTruckList(token),
      fetchAuthedResource('/trailers', token),
      loadAssigned(token, userId),
    ]);
    return readVehicleScope(trucks, trailers, assigned);
  },
  async save(token, userId, { opened, typed }) {
    const latest = readVehicleScope([], [], await requireLatestRecord(loadAssigned(token, userId)));
    const trucks = mergeAssignmentsWithLatest(opened.trucks, typed.trucks, latest.trucks);
    const trailers = mergeAssignmentsWithLatest(opened.trailers, typed.trailers, latest.trailers);
    await mutateAuthedResource('PUT', apiPath`/users/${userId}/assigned-vehicles`, token, {
      truck_ids: trucks.selectedIds,
      trailer_ids: trailers.selectedIds,
    });
    return {
      scope: { trucks, trailers },
      message: 'Saved assigned trucks and trailers. Empty lists mean the officer is not restricted yet.',
    };
  },
};

interface AssignedVehiclesPanelProps {
  readonly token: string | null;
  readonly userId: string;
}

/** The trucks and trailers that a maintenance officer is restricted to. */
export function AssignedVehiclesPanel(props: AssignedVehiclesPanelProps) {
  return (
    <ScopePanel {...props} kind={VEHICLES}>
      {({ trucks, trailers }, change) => (
        <>
          <AssignmentMultiSelect
            label="Search trucks"
            placeholder="Type a truck registration"
            noun="truck"
            options={trucks.options}
            selectedIds={trucks.selectedIds}
            onChange={(selectedIds) => change({ trucks: { ...trucks, selectedIds }, trailers })}
          />
          <AssignmentMultiSelect
            label="Search trailers"
            placeholder="Type a trailer registration"
            noun="trailer"
            options={trailers.options}
            selectedIds={trailers.selectedIds}
            onChange={(selectedIds) => change({ trucks, trailers: { ...trailers, selectedIds } })}
          />
        </>
      )}
    </ScopePanel>
  );
}
