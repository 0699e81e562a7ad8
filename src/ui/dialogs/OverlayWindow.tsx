import { use, useEffect, useEffectEvent, useState } from 'react';
import { Modal, type ModalProps } from 'react-native';

import { PREMIUM_RADIUS, type PremiumPalette } from '@/core/theme/palette';
import { useRestoreFocus } from '@/platform/useRestoreFocus';
import { modalAnimation, WindowEntrance } from '@/platform/WindowEntrance';
import { ScrollingHeadContext } from '@/ui/keyboard/scrollingHeadContext';
import { registerClosableWindow } from './closeOpenWindows';
import { ignoreSecondTap } from './ignoreSecondTap';
import { registerOpenedWindow } from './openedWindows';
import { SecondTapShield } from './SecondTapShield';
import { closeTopLayer, useBackToCloseWindow } from './useBackToClose';
import { type ClosingChecks, ClosingChecksContext, closeIfAllowed } from './useBeforeClose';
import { JustAppearedContext, useHasJustAppeared, useIgnoreEarlyKeys } from './useHasJustAppeared';
import { WindowFrameContext } from './windowFrame';
import { useRegisterWindow, WindowIdContext, WindowShownContext } from './windowOrder';

/** Darkens the page behind a window. */
export const BACKDROP_COLOUR = 'rgba(7, 14, 26, 0.55)';

/** On iPhones and iPads, a window turns upright unless it lists the other orientations. */
const ORIENTATIONS: ModalProps['supportedOrientations'] = ['portrait', 'portrait-upside-down', 'landscape'];

interface OverlayWindowProps extends Omit<ModalProps, 'transparent' | 'onShow' | 'onRequestClose'> {
  /** Called once something in the window can get the focus. */
  onShow?(): void;
  /** Called for the back button and for Escape. */
  onRequestClose?(): void;
  /** A dialog stays above windows that open after it. */
  readonly isDialog?: boolean;
  /** A dialog with only one button, such as "OK". */
  readonly isNotice?: boolean;
}

/**
 * A window over the whole screen, without a look of its own. It ignores the second tap of a double tap, which was meant
 * for what was there before. A dialog ignores all presses at first, so that people read its question.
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
  const id = useRegisterWindow();
  const isNew = useHasJustAppeared(isNotice);
  useIgnoreEarlyKeys(isDialog, isNew);
  const frame = use(WindowFrameContext);
  const [closingChecks] = useState((): ClosingChecks => new Set());
  const close = () => onRequestClose && void closeIfAllowed(closingChecks, onRequestClose);
  const closeLater = useEffectEvent(close);
  useBackToCloseWindow(() => (isDialog && isNew) || close());
  useRestoreFocus();
  useEffect(() => {
    if (isDialog) return;
    registerOpenedWindow();
    ignoreSecondTap();
    return registerClosableWindow(() => closeLater());
  }, [isDialog]);
  // In browsers, the window below only gives up the focus when it is redrawn together with this change.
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
        supportedOrientations={ORIENTATIONS}
        animationType={modalAnimation(animationType, isShown)}
        onShow={() => setShown(true)}
        onRequestClose={closeTopLayer}
        {...props}
      >
        <JustAppearedContext value={isDialog && isNew}>
          <WindowIdContext value={id}>
            <ClosingChecksContext value={closingChecks}>
              {frame?.notice}
              <WindowShownContext value={isShown}>
                <WindowEntrance animationType={animationType}>{children}</WindowEntrance>
              </WindowShownContext>
            </ClosingChecksContext>
          </WindowIdContext>
        </JustAppearedContext>
        {(!isNotice || isNew) && <SecondTapShield coversAll={isDialog && isNew} />}
      </Modal>
    </ScrollingHeadContext>
  );
}

/** Style of a card in the middle of an `OverlayWindow`. */
export function floatingCardStyle(palette: PremiumPalette) {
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
