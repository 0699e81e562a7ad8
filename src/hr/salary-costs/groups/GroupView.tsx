import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { formatBaseSalary } from '../selection/EmployeeCostGroupPicker';
import { formatSplitMethod, type SalaryCostGroup } from './costGroups';
import type { CostGroupsViewModel } from './costGroupsViewModel';
import { useSalaryLabels } from './useSalaryLabels';

interface GroupViewProps {
  readonly viewModel: CostGroupsViewModel;
  readonly token: string;
  readonly group: SalaryCostGroup;
  /** Needed for the owners' names, which a group doesn't contain. */
  readonly trucks: readonly TypeaheadOption[];
}

/** A saved group, read-only. */
export function GroupView({ viewModel, token, group, trucks }: GroupViewProps) {
  const styles = useStyles(buildCardPageStyles);
  const { effectiveOn } = useStore(viewModel.store).entries;
  const { salaries, salaryOn } = useSalaryLabels(token, effectiveOn);
  const { id, name, method, effectiveFrom, active, members } = group;
  const owners = new Map(trucks.map((truck) => [String(truck.id), truck.detail]));
  return (
    <View role="group" aria-label={`Viewing ${name}`} style={styles.section}>
      <Text role="heading" style={styles.heading}>{`Viewing ${name}`}</Text>
      <Text style={styles.text}>
        {`${formatSplitMethod(method ?? '')} · effective ${effectiveFrom || 'not stored'} · ${active ? 'Active' : 'Inactive'}`}
      </Text>
      <View style={styles.row}>
        <ActionButton label="Edit" accessibilityLabel="Edit this group" onPress={() => viewModel.edit(false)} />
        <ActionButton tone="plain" label="Add employees" onPress={() => viewModel.edit(true)} />
        <ActionButton tone="plain" label="Back" accessibilityLabel="Back to groups" onPress={viewModel.cancel} />
        <ActionButton
          tone="quiet"
          label="Delete / Archive"
          accessibilityLabel={`Delete / Archive ${name}`}
          onPress={() => void viewModel.planRemoval(id)}
        />
      </View>
      <View style={styles.halves}>
        <View style={styles.half}>
          <Text style={styles.strong}>Trucks</Text>
          {group.trucks.length === 0 && <Text style={styles.hint}>No trucks yet. Edit this group to add trucks.</Text>}
          <View>
            <ShownInParts
              items={group.trucks}
              renderItem={({ truckId, registration }) => (
                <Text key={truckId} style={styles.text}>
                  {`${registration || truckId} · ${owners.get(truckId) || 'Owner not recorded'}`}
                </Text>
              )}
            />
          </View>
        </View>
        <View style={styles.half}>
          <Text style={styles.strong}>Employees</Text>
          {members.length === 0 && (
            <Text style={styles.hint}>No employees yet. You can save a group before adding employees.</Text>
          )}
          <View>
            <ShownInParts
              items={members}
              renderItem={({ employeeId, employeeName, employeeCode, employeePercent }) => (
                <View key={employeeId}>
                  <Text style={styles.text}>
                    {`${employeeName} · ${employeeCode}${employeePercent === null ? '' : ` · ${employeePercent}%`}`}
                  </Text>
                  <Text style={styles.hint}>{formatBaseSalary(salaries, employeeId, salaryOn)}</Text>
                </View>
              )}
            />
          </View>
        </View>
      </View>
    </View>
  );
}
