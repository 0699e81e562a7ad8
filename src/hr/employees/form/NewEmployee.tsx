import { View } from 'react-native';

import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';

import { useEmployeePanel } from '../EmployeePanelContext';
import { EmployeeFields } from './EmployeeFields';
import type { EmployeeForm } from './employeeForm';

/** Replaces the employee list while it is open. */
export function NewEmployee({ form }: { readonly form: EmployeeForm }) {
  const { profile } = useEmployeePanel();
  // The button is far down a long page, which would otherwise show the end of the form.
  const view = useScrollIntoView(true, () => {});
  return (
    <View ref={view} collapsable={false}>
      <EmployeeFields
        form={form}
        title="Add employee"
        saveLabel="Save"
        onAllocation={form.holdAllocation}
        onCancel={profile.drop}
      />
    </View>
  );
}
