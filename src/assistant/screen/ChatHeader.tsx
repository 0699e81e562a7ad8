import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import { HarboBrandMark } from '@/navigation/chrome/HarboBrandMark';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

import type { AssistantUserContext } from '../turn/userContext';
import type { AssistantVoice } from '../voice/assistantVoice';
import { VoiceSwitches } from '../voice/VoiceSwitches';
import { useVoiceState } from '../voice/voiceState';
import { ASSISTANT_NAME, assistantHeaderSubtitle, CHAT_TEXTS } from './chatTexts';

interface ChatHeaderProps {
  readonly context: AssistantUserContext;
  /** Short chats have no search. */
  readonly hasSearch: boolean;
  readonly search: string;
  onSearch(text: string): void;
  readonly disabled: boolean;
  readonly voice: AssistantVoice | null;
  onListen(): void;
  onHelp(): void;
  onClear(): void;
}

export function ChatHeader({
  context,
  hasSearch,
  search,
  onSearch,
  disabled,
  voice,
  onListen,
  onHelp,
  onClear,
}: ChatHeaderProps) {
  const styles = useStyles(buildStyles);
  const { support, autoSpeak } = useVoiceState(voice);
  const { isWide } = useLayoutBreakpoint();
  const [isSearching, setIsSearching] = useState(false);
  // This hint is only shown on wide screens and if there is no search, because there is no room for both.
  const readsReplies = autoSpeak ? CHAT_TEXTS.readsAloud : CHAT_TEXTS.isSilent;
  const hint = support.hint ?? (support.speechOutput && isWide && !hasSearch ? readsReplies : '');
  const field = hasSearch && (
    <SearchTextField
      placeholder="Search this chat"
      value={search}
      onChangeText={onSearch}
      skipEnsureVisible
      containerStyle={styles.search}
    />
  );
  const switches = voice && <VoiceSwitches voice={voice} isBusy={disabled} onListen={onListen} />;
  if (!isWide) {
    return (
      <View style={[styles.header, styles.tight]}>
        <View style={styles.names}>
          <Text numberOfLines={1} style={styles.title}>
            {ASSISTANT_NAME}
          </Text>
        </View>
        <View style={styles.tools}>
          {switches}
          {hasSearch && (
            <ChromeIconButton
              icon="search"
              label="Search this chat"
              expanded={isSearching}
              onPress={() => {
                setIsSearching(!isSearching);
                onSearch('');
              }}
            />
          )}
          <ChromeIconButton icon="help-circle" label="Help" disabled={disabled} onPress={onHelp} />
          <ChromeIconButton icon="trash-outline" label="Clear chat" disabled={disabled} onPress={onClear} />
        </View>
        {hint !== '' && <Text style={[styles.hint, styles.wholeRow]}>{hint}</Text>}
        {isSearching && field}
      </View>
    );
  }
  return (
    <View style={styles.header}>
      <HarboBrandMark showName={false} size={32} accessibilityLabel="HARBO" />
      <View style={styles.names}>
        <Text numberOfLines={1} style={styles.title}>
          {ASSISTANT_NAME}
        </Text>
        <Text numberOfLines={1} style={styles.subtitle}>
          {assistantHeaderSubtitle(context, support.speechInput || support.speechOutput)}
        </Text>
      </View>
      {field}
      {voice && (
        <View style={styles.speech}>
          <Text style={[styles.hint, styles.narrow]}>{hint}</Text>
          {switches}
        </View>
      )}
      <View style={styles.tools}>
        <ActionButton tone="quiet" label="Help" disabled={disabled} onPress={onHelp} />
        <ActionButton tone="quiet" label="Clear chat" disabled={disabled} onPress={onClear} />
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.lg,
      paddingVertical: PREMIUM_SPACE.sm,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.card,
    },
    tight: { columnGap: PREMIUM_SPACE.xs, paddingVertical: 0 },
    names: { flexGrow: 1, flexShrink: 1, flexBasis: 120 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    tools: { flexDirection: 'row', alignItems: 'center' },
    speech: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.xs },
    wholeRow: { width: '100%' },
    narrow: { maxWidth: 280 },
    hint: { flexShrink: 1, marginRight: 'auto', fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    search: { flexGrow: 1, flexBasis: 240, minHeight: 44 },
  });
