import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import type { RoleNames } from '@/core/roles/roles';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';

import type { AssistantVoice } from '../voice/assistantVoice';
import { ChatBubble } from './ChatBubble';
import type { AssistantMessage } from './chatMessage';
import { CHAT_TEXTS } from './chatTexts';
import { groupIntoExchanges } from './exchanges';
import { useChatScrollPosition } from './useChatScrollPosition';

interface ChatMessagesProps {
  readonly messages: readonly AssistantMessage[];
  readonly search: string;
  readonly isBusy: boolean;
  /** Progress of an answer that takes long. */
  readonly progress: string;
  readonly initials: string;
  readonly role: RoleNames;
  readonly voice: AssistantVoice | null;
  /** The header, if the screen is so small that it has to scroll with the messages. */
  readonly head: ReactNode;
  /** Prompts below the last message. */
  readonly proposals: ReactNode;
  onSend(words: string): void;
}

export function ChatMessages({ messages, search, isBusy, progress, head, proposals, ...bubble }: ChatMessagesProps) {
  const styles = useStyles(buildStyles);
  const wanted = search.trim().toLowerCase();
  const shown = messages.filter(({ text }) => text.toLowerCase().includes(wanted));
  const newest = messages.at(-1);
  const newestId = groupIntoExchanges(messages).at(-1)?.id;
  const place = useChatScrollPosition(newestId, wanted, 2 * PREMIUM_SPACE.lg);
  const working = isBusy && (
    <View role="status" style={styles.working}>
      <Spinner aria-hidden />
      <Text style={styles.note}>{progress || CHAT_TEXTS.working}</Text>
    </View>
  );
  return (
    <ScrollView
      {...place.list}
      role="log"
      aria-label="Chat"
      style={styles.list}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
    >
      {head && <View style={styles.head}>{head}</View>}
      {groupIntoExchanges(shown).map((exchange) => (
        <View
          key={exchange.id}
          style={styles.exchange}
          onLayout={exchange.id === newestId ? place.onNewestLayout : undefined}
        >
          {exchange.messages.map((message) => (
            // Only the newest reply shows its chips, because a "ndio" (yes) from an older one could answer another
            // question.
            <ChatBubble key={message.id} message={message} {...bubble} showsChips={message === newest && !isBusy} />
          ))}
          {exchange.id === newestId && working}
          {exchange.id === newestId && proposals && <View style={styles.proposals}>{proposals}</View>}
        </View>
      ))}
      {wanted !== '' && shown.length === 0 && (
        <Text style={styles.note}>Hakuna ujumbe wenye "{search.trim()}" kwenye chat hii.</Text>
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
      gap: PREMIUM_SPACE.lg,
      padding: PREMIUM_SPACE.lg,
    },
    head: { marginHorizontal: -PREMIUM_SPACE.lg, marginTop: -PREMIUM_SPACE.lg },
    exchange: { gap: PREMIUM_SPACE.md },
    proposals: { marginHorizontal: -PREMIUM_SPACE.lg },
    working: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    note: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
