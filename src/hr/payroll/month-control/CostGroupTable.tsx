/*
 * Lists the groups of a month summary as cards, with at most one card expanded to show where its
 * amount comes from. The test filter and the expanded card are local state, while the figures come
 * straight from the summary passed in. Editing and removing are handed to the parent by group
 * name, and their buttons are there only if the parent gives the callbacks. Expanding a card
 * mounts GroupAmountDetail, which gets the token and builds its own view model.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { OctoberControlPanelProps } from '@/hr/shell/hrPanelProps';
import type { MonthControlGroup, MonthControlSummary } from '@/records/payroll/monthControl';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { GroupAmountDetail } from './GroupAmountDetail';

interface CostGroupTableProps extends Pick<OctoberControlPanelProps, 'onEditGroup' | 'onRemoveGroup'> {
  readonly token: string;
  readonly summary: MonthControlSummary;
}

export function CostGroupTable({ token, summary, onEditGroup, onRemoveGroup }: CostGroupTableProps) {
  const styles = useStyles(buildCardPageStyles);
  const [withTests, setWithTests] = useState(false);
  // The name of the expanded group, or '' when all are closed. A single string means that opening
  // one card closes the one before. Names also serve as React keys, so they must be unique within
  // the summary.
  const [opened, setOpened] = useState('');
  // Hiding the test groups leaves `opened` alone, so a test group that was expanded comes back
  // expanded.
  const groups = summary.groups.filter(({ test }) => withTests || !test);
  return (
    <View style={styles.section}>
      <View style={styles.row}>
        <Text role="heading" style={styles.heading}>
          Groups
        </Text>
        <FilterChip
          label={withTests ? 'Hide test groups' : 'Show test groups'}
          selected={withTests}
          onPress={() => setWithTests(!withTests)}
        />
      </View>
      {groups.map((group) => {
        // Components and costs are added up for the hint: 1 component and 1 cost read "2 costs".
        const { name, employees, components, costs, trucks } = group;
        const isOpen = opened === name;
        // The detail is keyed by id and method because it builds its view model just once per
        // mount. A changed method therefore starts a fresh one, while a changed amount keeps the
        // mounted one with its drafts.
        return (
          <View key={name} role="group" aria-label={name} style={styles.card}>
            <View style={styles.row}>
              <View style={layout.name}>
                <Text style={styles.strong}>{name}</Text>
                <Text style={styles.hint}>
                  {`${employees} employees · ${components + costs} costs · ${trucks} trucks · ${groupStatus(group)}`}
                </Text>
              </View>
              <Text style={[styles.strong, layout.amount]}>{formatMoneyWhole(group.allocated)}</Text>
              <ActionButton
                tone="quiet"
                label={isOpen ? 'Hide' : 'View'}
                accessibilityLabel={`${isOpen ? 'Hide' : 'View'} amount sources for ${name}`}
                onPress={() => setOpened(isOpen ? '' : name)}
              />
              {onEditGroup && (
                <ActionButton
                  tone="quiet"
                  label="Edit"
                  accessibilityLabel={`Edit ${name}`}
                  onPress={() => onEditGroup(name)}
                />
              )}
            </View>
            {isOpen && (
              <>
                <GroupAmountDetail key={`${group.id} ${group.method}`} token={token} group={group} />
                {onRemoveGroup && (
                  <View style={styles.row}>
                    <ActionButton
                      tone="danger"
                      label="Delete / Archive"
                      accessibilityLabel={`Delete / Archive ${name}`}
                      onPress={() => onRemoveGroup(name)}
                    />
                  </View>
                )}
              </>
            )}
          </View>
        );
      })}
      <Text style={styles.hint}>
        {`Direct truck allocations: ${summary.directAllocations}. They stay on the employee, separate from these groups.`}
      </Text>
    </View>
  );
}

/**
 * The test flag wins over the counts. Otherwise one employee or one truck is enough for "Open",
 * and costs don't count: 0 employees, 0 trucks and 3 costs give "Empty".
 */
function groupStatus({ test, employees, trucks }: MonthControlGroup): string {
  if (test) return 'Test';
  return employees > 0 || trucks > 0 ? 'Open' : 'Empty';
}

/**
 * The name takes the spare width. Amounts are right-aligned with digits of equal width, so that
 * they can be compared from card to card.
 */
const layout = StyleSheet.create({
  name: { flexGrow: 1, flexBasis: 200, maxWidth: '100%' },
  amount: { minWidth: 120, textAlign: 'right', fontVariant: ['tabular-nums'] },
});
