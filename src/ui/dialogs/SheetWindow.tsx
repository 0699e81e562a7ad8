import { type PropsWithChildren, type ReactNode, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { FORM_SUGGESTION_RESERVE } from '@/ui/keyboard/geometry';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';

import { BACKDROP_COLOUR, floatingCardStyle, OverlayWindow } from './OverlayWindow';
import { SheetFooterContext } from './SheetFooter';
import { useCloseIfAllowed } from './useBeforeClose';
import { useWindowInsets } from './windowFrame';

interface SheetWindowProps extends PropsWithChildren {
  readonly title: string;
  /** For screen readers, if they differ from the title and "Close". */
  readonly spoken?: { readonly title: string; readonly close: string };
  /** Also called for the back button. Ask first if a draft would be lost, here or in the form with `useBeforeClose`. */
  onClose(): void;
  /** Width on large screens. The default suits a form. */
  readonly maxWidth?: number;
  /** The content is a list that scrolls by itself. */
  readonly holdsList?: boolean;
}

/** Space between the window and the edges of the screen. */
const EDGE = PREMIUM_SPACE.md;

const TITLE_HEIGHT = 44;

/**
 * A window with a record or a form. Its title and `SheetFooter` stay while the rest scrolls. On small phones, the footer
 * is hidden while the keyboard is open, because it would cover the field and its suggestions.
 */
export function SheetWindow({ title, spoken, onClose, maxWidth = 720, holdsList = false, children }: SheetWindowProps) {
  const styles = useStyles(buildStyles);
  const [footer, showFooter] = useState<ReactNode>(null);
  const { top, bottom } = useWindowInsets();
  const keyboard = useKeyboardCoveredInset();
  const { height } = useWindowDimensions();
  const [footerHeight, setFooterHeight] = useState(0);
  const [contentHeight, setContentHeight] = useState(FORM_SUGGESTION_RESERVE);
  const room = height - top - keyboard - 2 * EDGE - TITLE_HEIGHT - footerHeight;
  const hidesFooter = keyboard > 0 && room < Math.min(contentHeight, FORM_SUGGESTION_RESERVE);
  return (
    <OverlayWindow animationType="slide" aria-label={spoken?.title ?? title} onRequestClose={onClose}>
      <View style={[styles.page, { paddingTop: EDGE + top, paddingBottom: EDGE + Math.max(bottom, keyboard) }]}>
        <View style={[styles.card, holdsList && styles.filled, { maxWidth }]}>
          <View style={styles.top}>
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            <CloseButton label={spoken?.close} onClose={onClose} />
          </View>
          <SheetFooterContext value={showFooter}>
            {holdsList ? (
              <View style={[styles.filled, styles.list]}>{children}</View>
            ) : (
              <FormScrollView
                keyboardInsetTail={false}
                onContentSizeChange={(_width, size) => setContentHeight(size)}
                style={styles.body}
                contentContainerStyle={styles.content}
              >
                {children}
              </FormScrollView>
            )}
          </SheetFooterContext>
          {footer && (
            <View
              onLayout={({ nativeEvent: { layout } }) => {
                // A hidden footer reports 0.
                if (layout.height > 0) setFooterHeight(layout.height);
              }}
              style={[styles.footer, hidesFooter && styles.hidden]}
            >
              {footer}
            </View>
          )}
        </View>
      </View>
    </OverlayWindow>
  );
}

interface CloseButtonProps extends Pick<SheetWindowProps, 'onClose'> {
  /** For screen readers. */
  readonly label?: string;
}

function CloseButton({ label, onClose }: CloseButtonProps) {
  const close = useCloseIfAllowed(onClose);
  return <ActionButton label="Close" accessibilityLabel={label} tone="quiet" onPress={close} />;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: EDGE,
      backgroundColor: BACKDROP_COLOUR,
    },
    card: { ...floatingCardStyle(palette), overflow: 'hidden' },
    filled: { flex: 1 },
    top: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
      paddingLeft: PREMIUM_SPACE.lg,
      paddingRight: PREMIUM_SPACE.xs,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    body: { flexGrow: 0, flexShrink: 1 },
    content: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.lg },
    list: { backgroundColor: palette.canvas },
    footer: {
      paddingHorizontal: PREMIUM_SPACE.lg,
      paddingVertical: PREMIUM_SPACE.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    hidden: { display: 'none' },
  });
