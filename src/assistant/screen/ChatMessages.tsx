import { useRef } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { RoleNames } from '@/core/roles/roles';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import { ChatBubble } from './ChatBubble';
import type { AssistantMessage } from './chatMessage';
import { CHAT_TEXTS } from './chatTexts';

interface ChatMessagesProps {
  readonly messages: readonly AssistantMessage[];
  readonly search: string;
  readonly isBusy: boolean;
  readonly initials: string;
  readonly role: RoleNames;
  onSend(words: string): void;
}

export function ChatMessages({ messages, search, isBusy, ...bubble }: ChatMessagesProps) {
  const styles = useStyles(buildStyles);
  const list = useRef<ScrollView>(null);
  const wanted = search.trim().toLowerCase();
  const shown = messages.filter(({ text }) => text.toLowerCase().includes(wanted));
  const newest = messages.at(-1);
  const showNewest = () => {
    // A search and the welcome are read from the top.
    if (!wanted && messages.length > 1) list.current?.scrollToEnd({ animated: false });
  };
  return (
    <ScrollView
      ref={list}
      role="log"
      aria-label="Chat"
      style={styles.list}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      onContentSizeChange={showNewest}
      onLayout={showNewest}
    >
      {shown.map((message) => (
        // Chips of earlier replies may answer another question by now.
        <ChatBubble key={message.id} message={message} {...bubble} showsChips={message === newest && !isBusy} />
      ))}
      {wanted !== '' && shown.length === 0 && (
        <Text style={styles.note}>Hakuna ujumbe wenye "{search.trim()}" kwenye chat hii.</Text>
      )}
      {isBusy && (
        <View role="status" style={styles.working}>
          <ActivityIndicator size="small" />
          <Text style={styles.note}>{CHAT_TEXTS.working}</Text>
        </View>
      )}
    </ScrollView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    list: { flex: 1 },
    content: {
      width: '100%',
      maxWidth: TEXT_MAX_WIDTH,
      alignSelf: 'center',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.lg,
    },
    working: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    note: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
