import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { createPremiumStyles } from '../screen/tripsStyles';

interface FactProps {
  /** With its colon and blank. */
  readonly label: string;
  readonly value: ReactNode;
  readonly tone?: 'warning' | 'good';
  readonly strong?: boolean;
}

/** One fact of a record. In a row of facts, a phone gives each its own line. */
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
