/*
 * Lays out a `ToolButton` for each entry of `uploadButtons`, after the tools passed as children,
 * and tells the caller which intent was pressed. The same buttons go into a sideways scrolling row
 * on narrow screens and into a wrapping bar on wide ones. Choosing the files is left to the
 * caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { canDropFiles } from '@/platform/fileDrops';
import { SideScroll } from '@/ui/lists/SideScroll';

import { ToolButton } from './ToolButton';
import type { UploadIntent } from './upload';
import { uploadButtons } from './uploadTexts';

interface UploadToolbarProps {
  readonly disabled: boolean;
  onChoose(intent: UploadIntent): void;
  /** Other tools, which come first. */
  readonly children?: ReactNode;
}

export function UploadToolbar({ disabled, onChoose, children }: UploadToolbarProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  // The intent is also the React key, so it must be unique within `uploadButtons`.
  const buttons = uploadButtons.map(({ intent, icon, title, subtitle, label, tip }) => (
    <ToolButton
      key={intent}
      icon={icon}
      title={title}
      subtitle={subtitle}
      label={label}
      tip={tip}
      disabled={disabled}
      onPress={() => onChoose(intent)}
    />
  ));
  // The narrow row has no hint about dropping files, even where dropping is possible.
  if (!isWide) {
    return (
      <SideScroll contentStyle={styles.row}>
        {children}
        {buttons}
      </SideScroll>
    );
  }
  // The hint's automatic left margin takes up the free space, which pushes it to the right end of
  // its line.
  return (
    <View style={styles.bar}>
      {children}
      {buttons}
      {canDropFiles && <Text style={styles.hint}>Buruta faili popote hapa (picha, PDF, Excel)</Text>}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { gap: PREMIUM_SPACE.sm },
    bar: {
      width: '100%',
      maxWidth: TEXT_MAX_WIDTH,
      alignSelf: 'center',
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
    },
    hint: { marginLeft: 'auto', fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
