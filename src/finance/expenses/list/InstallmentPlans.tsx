import { Pressable, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { supplierPickOptions } from '@/finance/treasury/movements/pickOptions';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { expenseTruckOptions } from './expenseTruckOptions';
import { indirectExpenseSlice } from './indirectExpenseSlice';

const PlansPanel = createLazyComponent(
  async () => (await import('../plans/MonthlyExpenseInstallmentPlansPanel')).MonthlyExpenseInstallmentPlansPanel,
);

/** Only shows the plans. New ones are created in the expense form. */
export function InstallmentPlans() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { showsPlans: isOpen } = useListState((open) => open.read(indirectExpenseSlice));
  const toggle = () => {
    if (!isOpen) void loadReferenceLists(list, ['suppliers']);
    list.write(indirectExpenseSlice, { showsPlans: !isOpen });
  };
  return (
    <View style={[styles.plans, isOpen && styles.wholeLine]}>
      <Pressable
        role="button"
        aria-label={isOpen ? 'Hide installment plans' : 'View installment plans'}
        aria-expanded={isOpen}
        onPress={toggle}
        style={({ pressed }) => [styles.toggle, isOpen && styles.open, pressed && styles.pressed]}
      >
        <Text style={styles.title}>{isOpen ? 'Ficha malipo ya kila mwezi' : 'Ona malipo ya kila mwezi'}</Text>
        <Text style={styles.subtitle}>{isOpen ? 'Gusa kuficha mipango' : 'Angalia mipango na jumla ya mwezi huu'}</Text>
      </Pressable>
      {isOpen && <ExpensePlans viewOnly />}
    </View>
  );
}

export function ExpensePlans({ viewOnly = false }: { readonly viewOnly?: boolean }) {
  const list = useOpenList();
  const token = useListState((open) => open.getSetup().session.token);
  const canMutate = useListState((open) => open.getSetup().rights.canMutate);
  const trucks = useListState((open) => readReferenceList(open, 'trucks').rows);
  const suppliers = useListState((open) => readReferenceList(open, 'suppliers').rows);
  return (
    <PlansPanel
      token={token}
      canMutate={canMutate}
      visible
      viewOnly={viewOnly}
      onPosted={() => void list.reload()}
      truckOptions={expenseTruckOptions(trucks)}
      supplierOptions={supplierPickOptions(suppliers)}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    plans: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.xs },
    wholeLine: { width: '100%' },
    toggle: {
      minHeight: 44,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      columnGap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 6,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    open: { borderColor: palette.accent, backgroundColor: palette.accentSoft },
    pressed: { opacity: 0.7 },
    title: { fontSize: 14, fontWeight: '700', color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
