import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { createPremiumStyles } from '../screen/tripsStyles';

interface FactProps {
  /** Ends with a colon and a space. */
  readonly label: string;
  readonly value: ReactNode;
  readonly tone?: 'warning' | 'good';
  readonly strong?: boolean;
}

/** One fact of a record, such as its date. On phones, each fact has a line of its own. */
export function Fact({ label, value, tone, strong = false }: FactProps) {
  const styles = useStyles(createPremiumStyles);
  const { isCompact } = useLayoutBreakpoint();
  return (
    <Text style={[styles.text, styles.figure, isCompact && layout.wholeLine, tone && styles[tone]]}>
      <Text style={!tone && styles.muted}>{label}</Text>
      <Text style={strong && styles.strong}>{value}</Text>
    </Text>
  );
}

const layout = StyleSheet.create({ wholeLine: { width: '100%' } });
