import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { SalaryCostGroupRemovalPlan } from './costGroups';
import { COST_GROUP_BUSY_KEY } from './costGroupsState';
import type { CostGroupsViewModel } from './costGroupsViewModel';

const TITLES = {
  delete: (name: string) => `Delete ${name}?`,
  archive: (name: string) => `Archive ${name}?`,
  blocked: (name: string) => `${name} cannot be removed yet`,
} as const;
const ACTIONS = { delete: 'Delete', archive: 'Archive' } as const;

interface RemovalPlanProps {
  readonly viewModel: CostGroupsViewModel;
  readonly plan: SalaryCostGroupRemovalPlan;
}

/** Explains whether a group will be deleted or archived, and asks for confirmation. */
export function RemovalPlan({ viewModel, plan }: RemovalPlanProps) {
  const styles = useStyles(buildCardPageStyles);
  const { busy } = useStore(viewModel.store);
  // The user may have pressed the button far down the list, so the card scrolls into view.
  const [isSeen, setSeen] = useState(false);
  const card = useScrollIntoView(!isSeen, () => setSeen(true));
  const { action, name, reasons, activeMembers } = plan;
  const title = TITLES[action](name);
  return (
    <View ref={card} role="group" aria-label={title} style={[styles.card, styles.taken]}>
      <Text role="heading" style={styles.strong}>
        {title}
      </Text>
      {reasons.map((reason) => (
        <Text key={reason} style={styles.text}>
          {reason}
        </Text>
      ))}
      <View style={styles.row}>
        {action !== 'blocked' && (
          <ActionButton
            tone="danger"
            label={`${ACTIONS[action]} ${name}`}
            busy={busy.get(COST_GROUP_BUSY_KEY) === 'remove'}
            disabled={busy.has(COST_GROUP_BUSY_KEY)}
            onPress={() => void viewModel.remove()}
          />
        )}
        <ActionButton tone="plain" label="Cancel" onPress={() => viewModel.store.setState({ plan: null })} />
      </View>
      <View>
        <ShownInParts
          items={activeMembers}
          renderItem={({ employeeId, employeeName, employeeCode, effectiveFrom }) => (
            <Text key={employeeId} style={styles.text}>
              {`${employeeName} · ${employeeCode} · from ${effectiveFrom}`}
            </Text>
          )}
        />
      </View>
    </View>
  );
}
