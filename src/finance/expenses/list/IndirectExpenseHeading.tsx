import { StyleSheet, Text } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { findKindForSlot } from '@/resource-list/engine/findKindForSlot';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { monthlyExpensePostingForm } from '../monthly/monthlyExpenseForm';

const IndirectExpenseForm = createLazyComponent(
  async () => (await import('../monthly/IndirectExpenseForm')).IndirectExpenseForm,
);

export function IndirectExpensePosting() {
  return useListState(monthlyExpensePostingForm.isOpen) && <IndirectExpenseForm />;
}

/** Hidden if the module around the list already shows the title. */
export function IndirectExpenseHeading() {
  const styles = useStyles(buildStyles);
  const { title, embedInModuleChrome } = useListState((open) => open.getSetup().props);
  if (embedInModuleChrome) return null;
  return (
    <Text role="heading" numberOfLines={1} style={styles.title}>
      {title}
    </Text>
  );
}

export function NewIndirectExpenseButton() {
  const list = useOpenList();
  const create = useListState((open) =>
    open.getSetup().rights.canMutate ? findKindForSlot(open, 'create')?.create : undefined,
  );
  if (!create) return null;
  return (
    <CreateButton
      label="+ Add indirect expense"
      accessibilityLabel="Add indirect expense"
      onPress={() => create(list)}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    title: {
      padding: PREMIUM_SPACE.md,
      paddingBottom: 0,
      fontSize: PREMIUM_TYPE.title,
      fontWeight: '800',
      color: palette.ink,
    },
  });
