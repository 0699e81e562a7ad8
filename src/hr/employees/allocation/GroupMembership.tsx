import { useEffect, useState } from 'react';

import { parseApiError } from '@/core/http/errorSentences';
import { fetchAllocationTrucks } from '@/hr/salary-costs/assignment/saveAllocation';
import type { SalaryCostGroupAssignProps } from '@/hr/shell/hrPanelProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';

type GroupMembershipProps = Pick<SalaryCostGroupAssignProps, 'employeeId' | 'isInForm' | 'onPending' | 'onSaved'>;

/** Adds the employee to a cost group. The user can create a group on the way without losing their draft. */
export function GroupMembership(props: GroupMembershipProps) {
  const { token, panels, onMessage } = useEmployeePanel();
  const { SalaryCostGroupAssign, SalaryCostGroupPanel } = panels;
  const [isCreating, setCreating] = useState(false);
  const [groupId, setGroupId] = useState('');
  const [draft, setDraft] = useState({ share: '', effectiveOn: '' });
  const people = useWorkforceState((state) => state.workspace.value?.rows);
  const trucks = useTrucks(isCreating);
  if (isCreating) {
    return (
      <SalaryCostGroupPanel
        token={token}
        intent="return-to-employee"
        employees={(people ?? []).map(({ id, fullName, employeeCode }) => ({
          id,
          full_name: fullName,
          employee_code: employeeCode,
        }))}
        trucks={trucks}
        onCancel={() => setCreating(false)}
        onCreated={({ id, name }) => {
          setGroupId(id);
          setCreating(false);
          onMessage(
            `${name} was saved and selected. ${
              props.isInForm
                ? 'Save the employee to add them to this group.'
                : 'Confirm this employee’s membership separately.'
            } Creating the group did not assign anyone.`,
            'ok',
          );
        }}
      />
    );
  }
  return (
    <SalaryCostGroupAssign
      {...props}
      token={token}
      onMessage={onMessage}
      onCreateGroup={() => setCreating(true)}
      selectGroupId={groupId}
      initialShare={draft.share}
      initialEffectiveOn={draft.effectiveOn}
      onDraftChange={setDraft}
    />
  );
}

function useTrucks(isWanted: boolean): readonly TypeaheadOption[] {
  const { token, onMessage } = useEmployeePanel();
  const [trucks, setTrucks] = useState<readonly TypeaheadOption[]>([]);
  useEffect(() => {
    if (!isWanted) return;
    fetchAllocationTrucks(token).then(setTrucks, (error: unknown) =>
      onMessage(parseApiError(error, "Couldn't load the trucks.")),
    );
  }, [isWanted, token, onMessage]);
  return trucks;
}
