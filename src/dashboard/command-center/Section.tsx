import type { PropsWithChildren } from 'react';
import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { SectionStatus } from '@/records/command-center/payload';
import { CardGrid } from './CardGrid';
import { createPremiumStyles } from './commandCenterStyles';

interface SectionProps extends PropsWithChildren {
  readonly title: string;
  readonly count: number;
  readonly collapsed?: boolean;
  /** If missing, the section can't be collapsed. */
  onToggle?(): void;
}

/** Cards below a heading. Hidden if there are none. */
export function Section({ title, count, collapsed = false, onToggle, children }: SectionProps) {
  const styles = useStyles(createPremiumStyles);
  if (count === 0) return null;
  return (
    <View style={styles.block}>
      <SectionHeading title={title} count={count} collapsed={collapsed} onToggle={onToggle} />
      {!collapsed && <CardGrid>{children}</CardGrid>}
    </View>
  );
}

interface StatusSectionProps extends SectionProps {
  readonly status: SectionStatus;
  /** Shown if the check has finished and found nothing. */
  readonly emptyText: string;
}

/** The results of a check, or the reason why there are none. */
export function StatusSection({ status, emptyText, children, ...heading }: StatusSectionProps) {
  const styles = useStyles(createPremiumStyles);
  if (!status) return null;
  if (status === 'restricted' || status === 'unavailable') {
    return (
      <View style={styles.block}>
        <Text role="heading" style={styles.heading}>
          {heading.title}
        </Text>
        {status === 'restricted' ? (
          <Text style={styles.hint}>This check is not included for your role.</Text>
        ) : (
          <Text style={styles.unavailable}>This check did not finish. An empty list is not a clear result.</Text>
        )}
      </View>
    );
  }
  return (
    <View style={styles.block}>
      <SectionHeading {...heading} />
      {!heading.collapsed &&
        (heading.count > 0 ? <CardGrid>{children}</CardGrid> : <Text style={styles.hint}>{emptyText}</Text>)}
    </View>
  );
}

function SectionHeading({ title, count, collapsed = false, onToggle }: Omit<SectionProps, 'children'>) {
  const styles = useStyles(createPremiumStyles);
  const text = `${title} · ${count}`;
  if (!onToggle) {
    return (
      <Text role="heading" style={styles.heading}>
        {text}
      </Text>
    );
  }
  return (
    <Pressable
      role="button"
      aria-label={text}
      aria-expanded={!collapsed}
      onPress={onToggle}
      style={({ pressed }) => [{ minHeight: 44, justifyContent: 'center' }, pressed && styles.pressed]}
    >
      <Text style={styles.heading}>{`${text} · ${collapsed ? 'Show' : 'Hide'}`}</Text>
    </Pressable>
  );
}
