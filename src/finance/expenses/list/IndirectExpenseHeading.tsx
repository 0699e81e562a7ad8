import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { kindAt } from '@/resource-list/engine/singlePlace';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { monthlyPosting } from '../monthly/monthlyExpenseForm';

const IndirectExpenseForm = lazyPart(async () => (await import('../monthly/IndirectExpenseForm')).IndirectExpenseForm);

export function IndirectExpensePosting() {
  return useListState(monthlyPosting.isOpen) && <IndirectExpenseForm />;
}

export function IndirectExpenseHeading() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const title = useListState((open) => open.opening().props.title);
  const create = useListState((open) => (open.opening().rights.canMutate ? kindAt(open, 'create')?.create : undefined));
  // A frame around the list has the title already.
  const isTitled = useListState((open) => open.opening().props.embedInModuleChrome !== true);
  if (!isTitled && !create) return null;
  return (
    <View role="group" aria-label="Monthly expenses heading" style={styles.row}>
      {isTitled && (
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
      )}
      {create && (
        <ActionButton
          label="+ Add indirect expense"
          accessibilityLabel="Add indirect expense"
          onPress={() => create(list)}
        />
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingTop: PREMIUM_SPACE.sm,
    },
    title: { flexGrow: 1, flexShrink: 1, fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
  });
