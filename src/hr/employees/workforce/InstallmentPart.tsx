import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { type InstallmentCell, installmentCellCopy, payrollCardAction } from '@/records/payroll/installmentCells';
import { CheckPressable } from '@/ui/buttons/CheckPressable';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { RowLink } from './RowLink';
import type { WorkforceRowProps } from './workforceRowProps';

interface InstallmentPartProps extends Pick<WorkforceRowProps, 'row' | 'fact' | 'isPayRead'> {
  readonly cell: InstallmentCell;
  /** Adds the installment's name to the amount, for cards without column headings. */
  readonly isNamed?: boolean;
}

/** One installment of an employee, with its balance and a button to pay it or to open the receipt. */
export function InstallmentPart({ row, fact, isPayRead, cell, isNamed = false }: InstallmentPartProps) {
  const styles = useStyles(buildStyles);
  const { workforce, canPay, onMessage } = useEmployeePanel();
  const isSelected = useWorkforceState(({ selected }) => selected.has(row.id));
  const copy = installmentCellCopy(cell);
  const amount = isNamed ? `${cell.label} ${copy.amount}` : copy.amount;
  if (!isPayRead) {
    return (
      <View style={isNamed ? styles.named : styles.part}>
        <Text style={styles.amount}>{amount}</Text>
      </View>
    );
  }

  const action = payrollCardAction(canPay, fact, cell);
  const isHeld = action.kind === 'blocked' && action.label === 'Identity review';

  function press() {
    onMessage(action.kind === 'blocked' && !isHeld ? action.next : '');
    if (action.kind === 'pay') {
      workforce.store.setState({ paying: { ids: [row.id], installment: action.installment } });
    } else if (action.kind === 'receipt') void workforce.openReceipt(row.id, action.installment);
    else if (isHeld) workforce.store.setState({ heldId: row.id });
  }

  return (
    <View style={isNamed ? styles.named : styles.part}>
      {action.kind === 'pay' ? (
        <CheckPressable
          checked={isSelected}
          aria-label={`${row.fullName}, ${cell.label} ${copy.amount}`}
          onPress={() => workforce.toggle(row.id)}
          style={isNamed && styles.touched}
        >
          <Text style={styles.amount}>{`${isSelected ? '☑' : '☐'} ${amount}`}</Text>
        </CheckPressable>
      ) : (
        <Text style={styles.amount}>{amount}</Text>
      )}
      {cell.status !== 'zero' && (
        <View style={styles.line}>
          <Text style={styles.detail}>{copy.detail}</Text>
          <RowLink
            label={isHeld ? 'Hold' : action.label}
            spoken={spokenAction(action.kind, isHeld ? 'Hold' : action.label, cell.label, row.fullName)}
            isMuted={action.kind === 'blocked' && !isHeld}
            onPress={press}
          />
        </View>
      )}
    </View>
  );
}

function spokenAction(kind: 'pay' | 'receipt' | 'blocked', label: string, installment: string, name: string): string {
  if (kind === 'pay') return `Pay ${installment}, ${name}`;
  return kind === 'receipt' ? `View ${installment} receipt, ${name}` : `${label}, ${name}`;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    part: { gap: 2, alignItems: 'flex-end' },
    named: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
    touched: { minHeight: 44, justifyContent: 'center' },
    line: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'flex-end',
      columnGap: PREMIUM_SPACE.sm,
    },
    amount: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.ink, fontVariant: ['tabular-nums'] },
    detail: { fontSize: PREMIUM_TYPE.caption, color: palette.muted, fontVariant: ['tabular-nums'] },
  });
