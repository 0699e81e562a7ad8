import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { fieldText } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { SalaryCostGroupPanelProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { PageHead } from '@/ui/pages/PageHead';
import { createCostGroupsViewModel } from './costGroupsViewModel';
import { GroupEditor } from './GroupEditor';
import { GroupList } from './GroupList';
import { GroupView } from './GroupView';
import { RemovalPlan } from './RemovalPlan';

const HELP =
  'Employer cost is the payroll cost allocated to trucks. It is not the employee’s net salary payable. Saving a group does not record a salary payment and does not post the salary again as an expense. Equal allocation divides the group’s total employer cost across the trucks you select. If a group lists nearly the whole fleet, edit it and remove the trucks that do not belong there. Zero employees means Unconfigured — no salary cost allocated. Empty groups stay on this list until you choose Delete / Archive. Nothing is removed because a group is empty or looks like a test.';
const FOR_EMPLOYEE =
  'Saving here creates the group only. It does not add this employee. After save you return to the allocation form, with the new group selected, to confirm membership separately.';

/** Cost groups: several employees whose salary cost is shared by several trucks. */
export function SalaryCostGroupPanel(props: SalaryCostGroupPanelProps) {
  const { token, trucks, intent = 'manage', focusName = '', removalName = '', wish = 0 } = props;
  const styles = useStyles(buildCardPageStyles);
  const isForEmployee = intent === 'return-to-employee';
  const onChanged = useEffectEvent(() => props.onChanged?.());
  const onCreated = useEffectEvent((group: { readonly id: string; readonly name: string }) => props.onCreated?.(group));
  const [viewModel] = useState(() => createCostGroupsViewModel(token, isForEmployee));
  useEffect(
    () => viewModel.follow({ onChanged: () => onChanged(), onCreated: (group) => onCreated(group) }),
    [viewModel],
  );
  useAutoReload(viewModel);
  // The group stays when only the payroll month changes.
  useBeforeClose((isLeaving) => !isLeaving || !viewModel.hasUnsaved() || confirmDiscard('group'));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the host may want the same group again
  useEffect(() => {
    if (focusName) void viewModel.openNamed(focusName, 'edit');
    else if (removalName) void viewModel.openNamed(removalName, 'remove');
  }, [viewModel, focusName, removalName, wish]);

  const { mode, opened, plan, message, filling, isForPeople } = useStore(viewModel.store);
  // Until the group has loaded, the editor would create a new one.
  const isOpening = opened === null && (mode === 'edit' || mode === 'view');
  const isEditing = !isOpening && (isForEmployee || mode === 'edit' || mode === 'create');
  // Scrolls to the top when another page opens, because the pages differ in length.
  const page = `${mode} ${filling}`;
  const [seen, setSeen] = useState(page);
  if (isForPeople && seen !== page) setSeen(page);
  const card = useScrollIntoView(!isOpening && seen !== page, () => setSeen(page));
  const title = isForEmployee ? 'Create new group' : 'Shared Costs';
  return (
    <View ref={card} role="group" aria-label={title} style={styles.card}>
      <PageHead title={title} help={HELP} />
      {!isEditing && <Notice message={message} />}
      {plan && <RemovalPlan key={plan.groupId} viewModel={viewModel} plan={plan} />}
      {isForEmployee && <Text style={styles.hint}>{FOR_EMPLOYEE}</Text>}
      {props.onCancel && (
        <View style={styles.links}>
          <ActionButton tone="quiet" label="Back to employee allocation" onPress={props.onCancel} />
        </View>
      )}
      {isEditing && (
        <GroupEditor
          viewModel={viewModel}
          token={token}
          employees={employeeOptions(props.employees)}
          trucks={trucks}
          onCancel={isForEmployee && props.onCancel ? props.onCancel : viewModel.cancel}
        />
      )}
      {!isEditing && mode === 'view' && opened && (
        <GroupView viewModel={viewModel} token={token} group={opened} trucks={trucks} />
      )}
      {!isEditing && mode === 'list' && <GroupList viewModel={viewModel} />}
    </View>
  );
}

function employeeOptions(employees: SalaryCostGroupPanelProps['employees']) {
  return employees.flatMap((employee) => {
    const id = fieldText(employee.id);
    if (!id || employee.employment_status === 'archived') return [];
    return { id, label: fieldText(employee.full_name) || 'Employee', subtitle: fieldText(employee.employee_code) };
  });
}
