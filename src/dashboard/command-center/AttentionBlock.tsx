import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import type { AttentionCategory, AttentionItem } from './attention';
import { createPremiumStyles } from './commandCenterStyles';
import { LinkButton } from './LinkButton';

interface AttentionBlockProps {
  readonly items: readonly AttentionItem[];
  readonly readIds: readonly string[];
  onOpen(item: AttentionItem): void;
  onMarkAll(): void;
  /** How many more alerts there are. */
  readonly moreCount?: number;
  onSeeAll?(): void;
}

const CATEGORIES: Readonly<Record<AttentionCategory, string>> = {
  critical: 'Critical',
  action: 'Action needed',
  information: 'Information',
};

/** Alerts for managers, the most serious ones first. */
export function AttentionBlock({ items, readIds, onOpen, onMarkAll, moreCount = 0, onSeeAll }: AttentionBlockProps) {
  const styles = useStyles(createPremiumStyles);
  const of = moreCount > 0 ? ` of ${items.length + moreCount}` : '';
  return (
    <View style={styles.block}>
      <View style={styles.head}>
        <Text role="heading" style={styles.heading}>{`My attention · ${items.length}${of}`}</Text>
        {items.length > 0 && <LinkButton label="Mark all as read" onPress={onMarkAll} />}
      </View>
      {items.length === 0 && <Text style={styles.hint}>No operational exception was returned.</Text>}
      {items.map((item) => {
        const isUnread = !readIds.includes(item.id);
        return (
          <Pressable
            key={item.id}
            role="button"
            onPress={() => onOpen(item)}
            style={({ pressed }) => [styles.cell, { flexBasis: 'auto' }, pressed && styles.pressed]}
          >
            <Text style={[styles.hint, item.category === 'critical' && styles.overspeed]}>
              {`${isUnread ? 'Unread · ' : ''}${CATEGORIES[item.category]}`}
            </Text>
            <Text style={isUnread ? styles.strong : styles.text}>{item.title}</Text>
            <Text style={styles.text}>{item.detail}</Text>
          </Pressable>
        );
      })}
      {moreCount > 0 && onSeeAll && <LinkButton label={`See all alerts (${moreCount} more)`} onPress={onSeeAll} />}
    </View>
  );
}
