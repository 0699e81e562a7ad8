import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface HistoryCardProps extends PropsWithChildren {
  readonly title: string;
  readonly isShown: boolean;
  onToggle(): void;
}

/** A card whose records are hidden at first. */
export function HistoryCard({ title, isShown, onToggle, children }: HistoryCardProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.card}>
      <View style={layout.head}>
        <Text role="heading" style={[styles.heading, layout.title]}>
          {title}
        </Text>
        <ActionButton
          label={isShown ? 'Hide' : 'Show'}
          accessibilityLabel={`${isShown ? 'Hide' : 'Show'} ${title}`}
          tone="quiet"
          onPress={onToggle}
          style={layout.toggle}
        />
      </View>
      {children}
    </View>
  );
}

const layout = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { flexShrink: 1 },
  toggle: { minHeight: 44, marginVertical: -PREMIUM_SPACE.sm, paddingVertical: 0 },
});
