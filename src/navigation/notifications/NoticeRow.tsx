import { Pressable, StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';

import { type NotificationItem, noticeTime } from './notifications';

interface NoticeRowProps {
  readonly item: NotificationItem;
  readonly opening: boolean;
  onPress(item: NotificationItem): void;
}

export function NoticeRow({ item, opening, onPress }: NoticeRowProps) {
  const styles = useStyles(buildStyles);
  const { title, body, status, createdAt, readAt } = item;
  return (
    <Pressable
      role="button"
      aria-busy={opening}
      onPress={() => onPress(item)}
      style={({ pressed }) => [styles.row, !readAt && styles.unread, pressed && styles.pressed]}
    >
      <View style={styles.words}>
        <Text style={[styles.title, !readAt && styles.unreadTitle]}>{readAt ? title : `Unread · ${title}`}</Text>
        {body ? <Text style={styles.body}>{body}</Text> : null}
        <Text style={styles.time}>
          {joinFilled([status && `Current status: ${status}`, noticeTime(createdAt)], ' · ')}
        </Text>
      </View>
      {opening && <Spinner aria-label="Opening…" />}
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.lg,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    unread: { borderColor: accentTextColour(palette) },
    pressed: { opacity: 0.8 },
    words: { flex: 1, gap: PREMIUM_SPACE.xs },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
    unreadTitle: { fontWeight: '800' },
    body: { fontSize: 14, lineHeight: 20, color: palette.ink },
    time: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
