import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { HarboBrandMark } from '@/navigation/chrome/HarboBrandMark';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

import type { AssistantUserContext } from '../turn/userContext';
import { ASSISTANT_NAME, assistantHeaderSubtitle } from './chatTexts';

interface ChatHeaderProps {
  readonly context: AssistantUserContext;
  /** Only a talk of some length is searched. */
  readonly hasSearch: boolean;
  readonly search: string;
  onSearch(text: string): void;
  readonly disabled: boolean;
  onHelp(): void;
  onClear(): void;
}

export function ChatHeader({ context, hasSearch, search, onSearch, disabled, onHelp, onClear }: ChatHeaderProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const field = hasSearch && (
    <SearchTextField
      placeholder="Search this chat"
      value={search}
      onChangeText={onSearch}
      skipEnsureVisible
      containerStyle={styles.search}
    />
  );
  return (
    <View style={styles.header}>
      <HarboBrandMark showName={false} size={32} accessibilityLabel="HARBO" />
      <View style={styles.names}>
        <Text numberOfLines={1} style={styles.title}>
          {ASSISTANT_NAME}
        </Text>
        <Text numberOfLines={1} style={styles.subtitle}>
          {assistantHeaderSubtitle(context)}
        </Text>
      </View>
      {isWide && field}
      <View style={styles.tools}>
        <ActionButton tone="quiet" label="Help" disabled={disabled} onPress={onHelp} />
        <ActionButton tone="quiet" label="Clear chat" disabled={disabled} onPress={onClear} />
      </View>
      {!isWide && field}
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
    names: { flexGrow: 1, flexShrink: 1, flexBasis: 120 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    tools: { flexDirection: 'row' },
    search: { flexGrow: 1, flexBasis: 240, minHeight: 44 },
  });
