import { useEffect } from 'react';
import { Modal, type ModalProps, StyleSheet, View } from 'react-native';

import { PREMIUM_RADIUS, type PremiumPalette } from '@/core/theme/palette';
import { useFocusReturn } from '@/platform/focusReturn';
import { modalAnimation, WindowEntrance } from '@/platform/WindowEntrance';
import { ScrollingHeadContext } from '@/ui/keyboard/scrollingHeadContext';

import { FirstMomentsContext, useFirstMoments } from './firstMoments';
import { tellWindowOpened } from './openedWindows';
import { closeLatestLayer, useBackToClose } from './useBackToClose';

/** Darkens the page behind what lies over it. */
export const SHADE = 'rgba(7, 14, 26, 0.55)';

interface OverlayWindowProps extends Omit<ModalProps, 'transparent' | 'onRequestClose'> {
  /** For the back button, of the system and of the browser, and for Escape. */
  onRequestClose?(): void;
  /** Stays above the windows that open after it. */
  readonly isDialog?: boolean;
}

/**
 * A window over the whole screen, the phone's own bars included. It brings nothing but its content, which answers only
 * presses that were meant for it.
 */
export function OverlayWindow({
  onRequestClose,
  animationType,
  isDialog = false,
  children,
  ...props
}: OverlayWindowProps) {
  const isNew = useFirstMoments(isDialog ? 'question' : 'sheet');
  useBackToClose(() => (isDialog && isNew) || onRequestClose?.());
  useFocusReturn();
  useEffect(() => {
    if (!isDialog) tellWindowOpened();
  }, [isDialog]);
  return (
    <ScrollingHeadContext value={null}>
      <Modal
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        animationType={modalAnimation(animationType)}
        onRequestClose={closeLatestLayer}
        {...props}
      >
        <FirstMomentsContext value={isNew}>
          <WindowEntrance animationType={animationType}>{children}</WindowEntrance>
        </FirstMomentsContext>
        {/* Takes the presses that were meant for the page below. */}
        {isNew && <View aria-hidden style={StyleSheet.absoluteFill} onStartShouldSetResponder={() => true} />}
      </Modal>
    </ScrollingHeadContext>
  );
}

/** The look of the card in the middle of such a window. */
export function floatingCard(palette: PremiumPalette) {
  return {
    width: '100%',
    maxHeight: '100%',
    borderRadius: PREMIUM_RADIUS.card,
    borderWidth: palette.scheme === 'dark' ? 1 : 0,
    borderColor: palette.line,
    backgroundColor: palette.card,
    boxShadow: '0 16px 48px rgba(7, 14, 26, 0.28)',
  } as const;
}
