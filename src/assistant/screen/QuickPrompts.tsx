import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import type { RoleNames } from '@/core/roles/roles';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { SideScroll } from '@/ui/lists/SideScroll';

import { type AssistantQuickPrompt, morePromptsForRole, quickPromptsForRole } from '../help/quickPrompts';
import { CHAT_TEXTS } from './chatTexts';

interface QuickPromptsProps {
  readonly role: RoleNames;
  readonly disabled: boolean;
  onChoose(prompt: AssistantQuickPrompt): void;
}

/** Ready-made requests, as a row above the text field or, on wide screens, as a column beside the chat. */
export function QuickPrompts({ role, disabled, onChoose }: QuickPromptsProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const [showsMore, setShowsMore] = useState(isWide);
  const prompts = [...quickPromptsForRole(role, 6), ...(showsMore ? morePromptsForRole(role) : [])];
  const chips = (
    <>
      {prompts.map((prompt) => (
        <ChoiceChip key={prompt.label} label={prompt.label} onPress={() => disabled || onChoose(prompt)} />
      ))}
      <ChoiceChip
        label={showsMore ? 'Less' : 'More'}
        aria-expanded={showsMore}
        onPress={() => setShowsMore((shown) => !shown)}
      />
    </>
  );
  return (
    <View style={isWide ? styles.column : styles.block}>
      <Text style={[styles.label, !isWide && styles.inset]}>{CHAT_TEXTS.tryAsking}</Text>
      {isWide ? (
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.wrapped}>
          {chips}
        </ScrollView>
      ) : (
        <SideScroll contentStyle={styles.row}>{chips}</SideScroll>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: { gap: PREMIUM_SPACE.xs, paddingTop: PREMIUM_SPACE.sm },
    column: { flex: 1, gap: PREMIUM_SPACE.md },
    label: {
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
      color: accentTextColour(palette),
    },
    inset: { paddingHorizontal: PREMIUM_SPACE.lg },
    row: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.lg },
    wrapped: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
