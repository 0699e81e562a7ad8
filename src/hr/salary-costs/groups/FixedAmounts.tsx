import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { ChosenEmployee } from '../selection/employeeSelection';
import { amountKey } from './groupEntries';
import type { GroupsDesk } from './groupsDesk';

interface FixedAmountsProps {
  readonly desk: GroupsDesk;
  /** Those who come into the group: members keep their amounts. */
  readonly employees: readonly ChosenEmployee[];
}

/** What each truck bears of each employee. An empty field has the truck's own amount. */
export function FixedAmounts({ desk, employees }: FixedAmountsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { trucks, amounts } = useStore(desk.store).entries;
  return (
    <ShownInParts
      items={employees}
      renderItem={({ id, label, code }) => {
        const title = `${label} · ${code || 'No code'} fixed amounts`;
        return (
          <View key={id} role="group" aria-label={title} style={styles.card}>
            <Text style={styles.strong}>{title}</Text>
            <View style={styles.fields}>
              {trucks.map((truck) => {
                const key = amountKey(id, truck.id);
                return (
                  <FormTextField
                    key={truck.id}
                    label={truck.label}
                    accessibilityLabel={`${truck.label} amount for ${label}`}
                    placeholder={amounts[key] === undefined ? truck.share : ''}
                    number="whole"
                    value={amounts[key] ?? ''}
                    onChangeText={(text) =>
                      desk.change({ amounts: { ...amounts, [key]: formatWholeAmountTyping(text) } })
                    }
                    containerStyle={AMOUNT}
                  />
                );
              })}
            </View>
          </View>
        );
      }}
    />
  );
}

const AMOUNT = { width: 150 };
