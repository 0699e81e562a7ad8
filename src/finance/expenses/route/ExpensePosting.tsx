import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { selectedPayRows } from '@/finance/suppliers/payments/paySelection';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { ExpenseQuickActions } from '../ExpenseQuickActions';
import { expenseQuickActionsForRole } from '../quickPosting';
import {
  canPostExpenses,
  expenseComposerSlice,
  openExpenseComposer,
  openExpenseWorkflow,
  routeExpensePostingForm,
} from './routeExpenseForm';

const RouteExpenseComposer = createLazyComponent(
  async () => (await import('./RouteExpenseComposer')).RouteExpenseComposer,
);

export function ExpenseStart() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { roles } = useListState((open) => open.getSetup().session);
  const canPost = useListState(canPostExpenses);
  const isExport = useListState((open) => open.getSetup().flags.isFinancialExpenseExport);
  // Users who can't post any expense read the reason here.
  const isExplained = !isExport && expenseQuickActionsForRole(roles).length === 0;
  if (!canPost && !isExplained) return null;
  return (
    <View style={styles.start}>
      <ExpenseQuickActions
        roles={roles}
        onOpen={(moduleId, workflow) => void openExpenseWorkflow(list, { moduleId, workflow })}
      />
    </View>
  );
}

export function NewExpenseButton() {
  const list = useOpenList();
  const isPaying = useListState((open) => selectedPayRows(open).length > 0);
  if (!useListState(canPostExpenses)) return null;
  return <CreateButton label="+ Add expense" isQuiet={isPaying} onPress={() => openExpenseComposer(list)} />;
}

export function ExpenseForm() {
  return useListState(routeExpensePostingForm.isOpen) && <RouteExpenseComposer />;
}

/** Stays on screen until the user starts the next expense. */
export function ExpenseSavedNotice() {
  const styles = useStyles(buildStyles);
  const { saved } = useListState((list) => list.read(expenseComposerSlice));
  return (
    saved !== '' && (
      <View style={styles.saved}>
        <Text accessibilityLiveRegion="polite" style={styles.savedText}>
          {saved}
        </Text>
      </View>
    )
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    start: { paddingHorizontal: PREMIUM_SPACE.md, paddingTop: PREMIUM_SPACE.sm },
    saved: {
      marginHorizontal: PREMIUM_SPACE.md,
      marginTop: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.successSoft,
    },
    savedText: { fontSize: 14, fontWeight: '700', color: palette.success },
  });
