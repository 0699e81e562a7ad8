import { useEmployeePanel } from '../EmployeePanelContext';
import { EmployeeFields } from './EmployeeFields';
import type { EmployeeForm } from './employeeForm';

/** Replaces the employee list while it is open. */
export function NewEmployee({ form }: { readonly form: EmployeeForm }) {
  const { profile } = useEmployeePanel();
  return (
    <EmployeeFields
      form={form}
      title="Add employee"
      saveLabel="Save"
      onAllocation={form.holdAllocation}
      onCancel={profile.drop}
    />
  );
}
