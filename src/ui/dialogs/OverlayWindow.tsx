import { useEffect, useEffectEvent, useState } from 'react';
import { Modal, type ModalProps } from 'react-native';

import { PREMIUM_RADIUS, type PremiumPalette } from '@/core/theme/palette';
import { useFocusReturn } from '@/platform/focusReturn';
import { modalAnimation, WindowEntrance } from '@/platform/WindowEntrance';
import { ScrollingHeadContext } from '@/ui/keyboard/scrollingHeadContext';

import { FirstMomentsContext, useFirstMoments, useMeantKeys } from './firstMoments';
import { tellWindowOpened } from './openedWindows';
import { SecondTapShield } from './SecondTapShield';
import { ignoreSecondTap } from './secondTaps';
import { closeLatestLayer, useBackToClose } from './useBackToClose';

/** Darkens the page behind what lies over it. */
export const SHADE = 'rgba(7, 14, 26, 0.55)';

interface OverlayWindowProps extends Omit<ModalProps, 'transparent' | 'onShow' | 'onRequestClose'> {
  /** The place to give something the focus. */
  onShow?(): void;
  /** For the back button, of the system and of the browser, and for Escape. */
  onRequestClose?(): void;
  /** Stays above the windows that open after it. */
  readonly isDialog?: boolean;
  /** A dialog with one button only, such as "OK". */
  readonly isNotice?: boolean;
}

/**
 * A window over the whole screen, the phone's own bars included. It brings nothing but its content, which answers only
 * presses that were meant for it: a question has to be read first; elsewhere quick hands are at work at once, and only
 * the place where the window was opened waits for the second tap of a double tap.
 */
export function OverlayWindow({
  onShow,
  onRequestClose,
  animationType,
  isDialog = false,
  isNotice = false,
  children,
  ...props
}: OverlayWindowProps) {
  const isNew = useFirstMoments(isNotice);
  useMeantKeys(isDialog, isNew);
  useBackToClose(() => (isDialog && isNew) || onRequestClose?.());
  useFocusReturn();
  useEffect(() => {
    if (isDialog) return;
    tellWindowOpened();
    ignoreSecondTap();
  }, [isDialog]);
  // A browser's window keeps the focus until it is drawn as the lower one, which happens together with this.
  const [isShown, setShown] = useState(false);
  const tellShown = useEffectEvent(() => onShow?.());
  useEffect(() => {
    if (isShown) tellShown();
  }, [isShown]);
  return (
    <ScrollingHeadContext value={null}>
      <Modal
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        animationType={modalAnimation(animationType)}
        onShow={() => setShown(true)}
        onRequestClose={closeLatestLayer}
        {...props}
      >
        <FirstMomentsContext value={isDialog && isNew}>
          <WindowEntrance animationType={animationType}>{children}</WindowEntrance>
        </FirstMomentsContext>
        {(!isNotice || isNew) && <SecondTapShield coversAll={isDialog && isNew} />}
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
