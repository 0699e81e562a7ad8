import { StyleSheet, Text } from 'react-native';
import { useStore } from 'zustand';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FieldError } from '@/ui/inputs/FieldError';
import { useScrollToMessage } from '@/ui/keyboard/useScrollToMessage';

import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';

export function PanelLine({ viewModel }: { readonly viewModel: OwnerPayoutViewModel }) {
  const { text, isError } = useStore(viewModel.store, ({ line }) => line);
  if (isError) return <FieldError message={text} />;
  return text ? <GoodNews key={text} text={text} /> : null;
}

function GoodNews({ text }: { readonly text: string }) {
  const styles = useStyles(buildStyles);
  const shown = useScrollToMessage();
  return (
    <Text ref={shown} role="status" accessibilityLiveRegion="polite" style={styles.good}>
      {text}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    good: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.success },
  });
