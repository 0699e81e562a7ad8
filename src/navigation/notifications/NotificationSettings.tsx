import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { buildNotificationRecipient, NOTIFICATION_EVENTS } from './notificationRouting';
import { useNotificationRouting } from './useNotificationRouting';
import { MIN_USER_QUERY_LENGTH, useUserSearch } from './useUserSearch';

interface NotificationSettingsProps {
  readonly token: string | null;
  /** While closed, the settings remember the chosen event and the typed text. */
  readonly open: boolean;
  onMessage(message: string): void;
}

/** Lets administrators choose who is notified of each kind of event. */
export function NotificationSettings({ token, open, onMessage }: NotificationSettingsProps) {
  const styles = useStyles(buildStyles);
  const [search, setSearch] = useState('');
  const users = useUserSearch(token, search);
  const { event, chooseEvent, routing, add, togglePush, toggleInApp, canSave, saving, save } = useNotificationRouting(
    token,
    open,
    onMessage,
  );
  if (!open) return null;

  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.title}>
        Notification Settings
      </Text>
      <View style={styles.chips}>
        {NOTIFICATION_EVENTS.map(({ id, label }) => (
          <ChoiceChip key={id} label={label} selected={id === event} onPress={() => chooseEvent(id)} />
        ))}
      </View>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        label="Recipients"
        placeholder="Search an active user"
        value={search}
        onChangeText={setSearch}
        options={users.options}
        filtered
        minQueryLength={MIN_USER_QUERY_LENGTH}
        emptyOptionsHint={users.hint}
        onSelect={(option) => add(buildNotificationRecipient(option))}
      />
      {routing.recipients.length > 0 && (
        <View style={styles.recipients}>
          {routing.recipients.map(({ id, label }) => (
            <Text key={id} style={styles.recipient}>
              {label}
            </Text>
          ))}
        </View>
      )}
      <View style={styles.chips}>
        <ChoiceChip label={routing.push ? 'Push on' : 'Push off'} selected={routing.push} onPress={togglePush} />
        <ChoiceChip label={routing.inApp ? 'In-app on' : 'In-app off'} selected={routing.inApp} onPress={toggleInApp} />
      </View>
      <ActionButton isPressedByEnter label="Save recipients" disabled={!canSave} busy={saving} onPress={save} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      padding: PREMIUM_SPACE.lg,
      gap: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    recipients: { gap: PREMIUM_SPACE.xs },
    recipient: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
  });
