/*
 * Shows a card for each employee of the group, with one amount field per truck. The values come
 * from the `entries` in the view model's store, and each edit goes back through
 * `viewModel.change`, so the component keeps no amounts itself.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { memberTruckAmountKey, memberTruckAmountText } from './costGroupDraft';
import type { CostGroupsViewModel } from './costGroupsViewModel';

const NOBODY = 'Fixed amounts are saved for each employee. Add the employees first, then enter their amounts.';

/** Amounts per employee and truck. An amount typed for the truck itself is the default for all employees. */
export function FixedAmounts({ viewModel }: { readonly viewModel: CostGroupsViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { entries } = useStore(viewModel.store);
  // Each edit copies `amounts` and sets one key, made from the employee and the truck. Without the
  // copy, typing in one field would drop the amounts of all the others.
  const { trucks, employees, amounts } = entries;
  // Amounts are keyed by employee, so there is nothing to fill in before one is added.
  if (employees.length === 0) return <Text style={styles.message}>{NOBODY}</Text>;
  return (
    <ShownInParts
      items={employees}
      renderItem={({ id, label, code }) => {
        const title = `${label} · ${code || 'No code'} fixed amounts`;
        return (
          <View key={id} role="group" aria-label={title} style={styles.card}>
            <Text style={styles.strong}>{title}</Text>
            <View style={styles.fields}>
              {trucks.map((truck) => (
                <FormTextField
                  key={truck.id}
                  label={truck.label}
                  accessibilityLabel={`${truck.label} amount for ${label}`}
                  number="amount"
                  value={memberTruckAmountText(entries, id, truck)}
                  onChangeText={(text) =>
                    viewModel.change({
                      amounts: { ...amounts, [memberTruckAmountKey(id, truck.id)]: formatDecimalAmountTyping(text) },
                    })
                  }
                  containerStyle={AMOUNT}
                />
              ))}
            </View>
          </View>
        );
      }}
    />
  );
}

/**
 * Can stand below the component, because it is read only during rendering, after the module has
 * loaded.
 */
const AMOUNT = { width: 150 };
