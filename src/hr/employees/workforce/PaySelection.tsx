/*
 * Offers payment for the ticked employees and hands them over through the workforce store. The
 * ticks are read from `selected` there, and `findPayableEmployees` turns them into the group that
 * can be paid. Pressing the pay button only writes that group to `paying`; no payment is sent from
 * here. Clear replaces the ticks with an empty set, which also makes the bar disappear.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { StaysInSight } from '@/ui/lists/StaysInSight';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import type { WorkforceRowsProps } from './workforceRowProps';
import { findPayableEmployees } from './workforceRules';

interface PaySelectionProps extends Pick<WorkforceRowsProps, 'payById' | 'dueDates'> {
  /** All rows that match the filters, on all pages. Only these employees are paid. */
  readonly visible: WorkforceRowsProps['rows'];
}

/** Pays the ticked employees, on whichever page of the list they are. */
export function PaySelection({ visible, payById, dueDates }: PaySelectionProps) {
  const styles = useStyles(buildStyles);
  const { workforce, canPay, onMessage } = useEmployeePanel();
  const selected = useWorkforceState((state) => state.selected);
  // This return must stay below the hooks, because React needs the same hooks in the same order on
  // every render.
  if (!canPay || selected.size === 0) return null;
  // Can be empty although people are ticked. The label then shows 0, and the button still works,
  // but only explains why.
  const paying = findPayableEmployees(visible, selected, payById, dueDates);

  function pay() {
    // The message is set in both cases, so a hint from an earlier press goes away once a payable
    // group is chosen.
    onMessage(paying ? '' : 'Select people still to pay. Fully paid, zero, and identity-review rows stay unselected.');
    if (paying) workforce.store.setState({ paying });
  }

  return (
    <StaysInSight>
      <View style={styles.bar}>
        <ActionButton label={`Pay selected (${paying?.ids.length ?? 0})`} onPress={pay} />
        <ActionButton tone="quiet" label="Clear" onPress={() => workforce.store.setState({ selected: new Set() })} />
      </View>
    </StaysInSight>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: {
      alignSelf: 'flex-start',
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.lineStrong,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
  });
