import { useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { Spinner } from '@/ui/icons/Spinner';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { NoticeRow } from './NoticeRow';
import { NotificationSettings } from './NotificationSettings';
import { type NotificationFilter, noticeBadge, visibleNotices } from './notifications';
import { useNotifications } from './useNotifications';

/**
 * Rows drawn at first, and added whenever the user scrolls near the end. Drawing years of notifications at once would
 * be slow.
 */
const ROWS_AT_ONCE = 40;

interface NotificationCenterProps {
  readonly token: string | null;
  /** Administrators can choose here who gets which notifications. */
  readonly canConfigure: boolean;
  /** Opens the record that a notification is about. */
  onOpen(screen: string, recordId: string, eventType: string, employeeId?: string, category?: string): void;
  /** Tells the parent that all notifications were marked as read. */
  onAllRead(): void;
  onClose(): void;
}

/** The signed-in user's notifications. The parent opens and closes this panel. */
export function NotificationCenter(props: NotificationCenterProps) {
  // The key resets the panel for each session.
  return <NoticePanel key={props.token} {...props} />;
}

function NoticePanel({ token, canConfigure, onOpen, onAllRead, onClose }: NotificationCenterProps) {
  const styles = useStyles(buildStyles);
  const [filter, setFilter] = useState<NotificationFilter>('all');
  const [drawn, setDrawn] = useState(ROWS_AT_ONCE);
  const [settingsOpen, setSettingsOpen] = useState(false);
  const { list, message, setMessage, openingId, markAllRead, open } = useNotifications(
    token,
    ({ screen, recordId, eventType, employeeId, category }) =>
      onOpen(screen, recordId, eventType, employeeId, category),
    onAllRead,
  );
  const items = list.value ?? [];
  const unread = noticeBadge(items);
  const visible = visibleNotices(items, filter);

  const drawMore = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentSize, contentOffset, layoutMeasurement } = nativeEvent;
    const pagesLeft = (contentSize.height - contentOffset.y) / layoutMeasurement.height - 1;
    if (pagesLeft < 2 && drawn < visible.length) setDrawn(drawn + ROWS_AT_ONCE);
  };

  return (
    // If the parent scrolls, the panel can grow to its full height.
    <View style={styles.panel}>
      <View style={[styles.column, styles.head]}>
        <View style={styles.titleRow}>
          <Text role="heading" style={styles.title}>
            {unread > 0 ? `Notifications (${unread})` : 'Notifications'}
          </Text>
          <ActionButton tone="quiet" label="Close" onPress={onClose} style={styles.close} />
        </View>
        {/* Above the list, so that users see the message even if they have scrolled down. */}
        {message !== '' && (
          <Text accessibilityLiveRegion="polite" style={styles.message}>
            {message}
          </Text>
        )}
      </View>
      <FormScrollView nestedScrollEnabled contentContainerStyle={[styles.column, styles.content]} onScroll={drawMore}>
        <View style={styles.chips}>
          <ChoiceChip label="All" selected={filter === 'all'} onPress={() => setFilter('all')} />
          <ChoiceChip label="Unread" selected={filter === 'unread'} onPress={() => setFilter('unread')} />
          <ChoiceChip label="Mark all as read" onPress={markAllRead} />
          {canConfigure && (
            <ChoiceChip
              label="Notification Settings"
              selected={settingsOpen}
              aria-expanded={settingsOpen}
              onPress={() => setSettingsOpen(!settingsOpen)}
            />
          )}
        </View>
        {canConfigure && <NotificationSettings token={token} open={settingsOpen} onMessage={setMessage} />}
        {visible.slice(0, drawn).map((item) => (
          <NoticeRow key={item.id} item={item} opening={item.id === openingId} onPress={open} />
        ))}
        {list.status === 'loading' && <Spinner style={styles.none} />}
        {/* Say that there are none only after the list has loaded. */}
        {list.value && visible.length === 0 && <Text style={[styles.none, styles.noneText]}>No notifications.</Text>}
      </FormScrollView>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { flexGrow: 1, flexShrink: 1, backgroundColor: palette.canvas },
    column: { width: '100%', maxWidth: 760, alignSelf: 'center', paddingHorizontal: PREMIUM_SPACE.lg },
    head: { paddingVertical: PREMIUM_SPACE.sm },
    titleRow: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.md,
    },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    close: { marginRight: -PREMIUM_SPACE.lg },
    content: { paddingBottom: PREMIUM_SPACE.lg, gap: PREMIUM_SPACE.md },
    message: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    none: { padding: PREMIUM_SPACE.xl },
    noneText: { fontSize: PREMIUM_TYPE.body, textAlign: 'center', color: palette.muted },
  });
