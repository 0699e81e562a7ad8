import { StyleSheet, Text } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { invoiceUnpaidOverdueDays } from '@/records/invoices/invoiceStatus';
import type { RowViewProps } from '@/resource-list/contract/recordKind';

/** For an invoice that should have been paid long ago. */
export function OverdueLine({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const days = invoiceUnpaidOverdueDays(row);
  return days !== null && <Text style={styles.line}>{`Overdue: unpaid for ${days} days (more than 30 days)`}</Text>;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    line: {
      alignSelf: 'flex-start',
      marginTop: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 2,
      borderRadius: 6,
      fontSize: PREMIUM_TYPE.caption,
      lineHeight: 18,
      fontWeight: '600',
      color: palette.danger,
      backgroundColor: palette.dangerSoft,
      overflow: 'hidden',
    },
  });
