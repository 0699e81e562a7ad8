import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { detectLanguage } from '@/core/language/detectLanguage';
import { CURRENCIES } from '@/core/money/currencyMentions';
import type { RoleNames } from '@/core/roles/roles';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { HarboBrandMark } from '@/navigation/chrome/HarboBrandMark';
import { copyToClipboard } from '@/platform/clipboard';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { RestsAtFirst } from '@/ui/buttons/RestsAtFirst';

import type { AssistantVoice } from '../voice/assistantVoice';
import { canReadAloud, useVoiceState } from '../voice/voiceState';
import { type AssistantMessage, formatMessageTime } from './chatMessage';
import { EvidenceLinks } from './EvidenceLinks';
import { splitAssistantEvidence } from './evidence';

const YES = 'ndio';

interface ChatBubbleProps {
  readonly message: AssistantMessage;
  readonly showsChips: boolean;
  readonly initials: string;
  readonly role: RoleNames;
  readonly voice: AssistantVoice | null;
  onSend(words: string): void;
}

export function ChatBubble({ message, showsChips, initials, role, voice, onSend }: ChatBubbleProps) {
  const styles = useStyles(buildStyles);
  const isUser = message.role === 'user';
  const { display, links } = isUser ? { display: message.text, links: [] } : splitAssistantEvidence(message.text);
  const copy = useCopy(display);
  const canBeRead = canReadAloud(display, useVoiceState(voice)) && !isUser;
  const chips = showsChips ? (message.suggestions ?? []) : [];
  return (
    <View style={[styles.row, isUser && styles.userRow]}>
      {isUser ? (
        <View aria-hidden style={styles.avatar}>
          <Text style={styles.initials}>{initials}</Text>
        </View>
      ) : (
        <View aria-hidden style={styles.logo}>
          <HarboBrandMark showName={false} size={28} accessibilityLabel="HARBO" />
        </View>
      )}
      <View style={[styles.side, isUser && styles.userSide]}>
        <Pressable
          accessible={false}
          tabIndex={-1}
          delayLongPress={350}
          onLongPress={copy.start}
          style={[styles.bubble, isUser && styles.userBubble]}
        >
          <Text
            selectable
            lang={isUser ? undefined : (detectLanguage(display) ?? 'sw')}
            style={[styles.text, isUser && styles.userText]}
          >
            <WithBold text={display} pattern={message.suggestions?.includes(YES) ? BOLD_OR_AMOUNT : BOLD} />
          </Text>
        </Pressable>
        <EvidenceLinks links={links} role={role} />
        <View style={styles.meta}>
          <Text style={styles.small}>{formatMessageTime(message)}</Text>
          <Pressable
            role="button"
            aria-label={copy.isDone ? 'Imenakiliwa' : 'Nakili'}
            onPress={copy.start}
            style={styles.action}
          >
            <Text style={[styles.small, styles.copy]}>{copy.isDone ? 'Imenakiliwa' : 'Nakili'}</Text>
          </Pressable>
          {canBeRead && (
            <Pressable
              role="button"
              aria-label="Sikiliza: listen to this reply"
              style={styles.action}
              onPress={() => void voice?.reload(message.text)}
            >
              <Text style={[styles.small, styles.copy]}>Sikiliza</Text>
            </Pressable>
          )}
        </View>
        {chips.length > 0 && (
          <View style={styles.chips}>
            <RestsAtFirst>
              {chips.map((chip) => {
                const Chip = chip === YES ? ActionButton : ChoiceChip;
                return <Chip key={chip} label={chip} onPress={() => onSend(chip)} />;
              })}
            </RestsAtFirst>
          </View>
        )}
      </View>
    </View>
  );
}

/** Matches bold text, such as "**ndio**". */
const MARKED = String.raw`\*\*[^*]+\*\*`;
const AMOUNT = String.raw`\b(?:${CURRENCIES.join('|')}) \d(?:[\d,.]*\d)?`;
const BOLD = new RegExp(`(${MARKED})`);
/** If the reply needs a yes, its amounts are bold, too. */
const BOLD_OR_AMOUNT = new RegExp(`(${MARKED}|${AMOUNT})`);

/** Shows the parts that match the pattern in bold. */
function WithBold({ text, pattern }: { readonly text: string; readonly pattern: RegExp }) {
  return text.split(pattern).map((part, index) =>
    index % 2 === 1 ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts of one text never move.
      <Text key={index} style={{ fontWeight: '700' }}>
        {part.replaceAll('**', '')}
      </Text>
    ) : (
      part
    ),
  );
}

const COPIED_MS = 2000;

function useCopy(text: string) {
  const [copiedAt, setCopiedAt] = useState(0);
  useEffect(() => {
    if (!copiedAt) return;
    const timer = setTimeout(() => setCopiedAt(0), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copiedAt]);
  return {
    isDone: copiedAt > 0,
    start: () => {
      copyToClipboard(text).then(
        (isCopied) => setCopiedAt(isCopied ? Date.now() : 0),
        () => {},
      );
    },
  };
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    userRow: { flexDirection: 'row-reverse' },
    logo: { width: 32, alignItems: 'center', paddingTop: PREMIUM_SPACE.xs },
    avatar: {
      width: 32,
      height: 32,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: PREMIUM_RADIUS.pill,
      backgroundColor: palette.accent,
    },
    initials: { fontSize: PREMIUM_TYPE.caption, fontWeight: '700', color: '#FFFFFF' },
    side: { flexShrink: 1, alignItems: 'flex-start', gap: PREMIUM_SPACE.xs },
    userSide: { alignItems: 'flex-end', maxWidth: '86%' },
    bubble: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm + 2,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      borderTopLeftRadius: PREMIUM_SPACE.xs,
      backgroundColor: palette.card,
    },
    userBubble: {
      borderColor: palette.accent,
      borderTopLeftRadius: PREMIUM_RADIUS.card,
      borderTopRightRadius: PREMIUM_SPACE.xs,
      backgroundColor: palette.accent,
    },
    text: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
    userText: { color: '#FFFFFF' },
    meta: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: PREMIUM_SPACE.xs },
    // Large enough for a finger. The negative margin keeps the chat as compact as before.
    action: {
      minWidth: 44,
      minHeight: 44,
      marginVertical: -10,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
    },
    small: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    copy: { color: accentTextColour(palette) },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm, paddingTop: PREMIUM_SPACE.xs },
  });
