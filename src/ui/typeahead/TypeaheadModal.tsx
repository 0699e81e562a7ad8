import { type ComponentProps, type RefObject, useEffect, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View, type ViewInstance } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { useFrameWithoutNotice, WindowFrameContext } from '@/ui/dialogs/windowFrame';
import { focusInNewWindow } from '@/ui/keyboard/focusInNewWindow';
import { measureWindowFrame, type ViewFrame } from '@/ui/keyboard/measureWindowFrame';
import { useKeyboardOverlap } from '@/ui/keyboard/overlapStore';

import { getModalListPosition } from './placement';
import { TypeaheadInput } from './TypeaheadInput';
import { TypeaheadList } from './TypeaheadList';

interface TypeaheadModalProps {
  /** The field on the page. The modal shows its own input in the same place. */
  readonly anchor: RefObject<ViewInstance | null>;
  readonly input: Omit<ComponentProps<typeof TypeaheadInput>, 'inputRef'>;
  readonly list: Omit<ComponentProps<typeof TypeaheadList>, 'maxHeight'>;
  readonly preferBelow: boolean;
}

const SIDE_MARGIN = 14;

export function TypeaheadModal({ anchor, input, list, preferBelow }: TypeaheadModalProps) {
  const { picker } = input;
  const { modalInputRef } = picker;
  const page = useSafeAreaInsets();
  const window = useWindowDimensions();
  const keyboardOverlap = useKeyboardOverlap();
  const windowFrame = useFrameWithoutNotice();
  // The page's own insets lack what the header above it leaves free.
  const insets = windowFrame?.insets ?? page;
  const [frame, setFrame] = useState<ViewFrame | null>(null);

  useEffect(() => {
    measureWindowFrame(anchor.current).then(setFrame);
  }, [anchor]);

  useEffect(() => (frame ? focusInNewWindow(modalInputRef) : undefined), [frame, modalInputRef]);

  const row = frame && {
    top: frame.y,
    left: frame.x,
    width: Math.max(120, frame.width),
    height: Math.max(40, frame.height),
  };
  const place = getModalListPosition({
    windowHeight: window.height,
    keyboardOverlap,
    safeTop: insets.top,
    safeBottom: insets.bottom,
    anchor: row,
    preferBelow,
  });

  return (
    <WindowFrameContext value={windowFrame}>
      <OverlayWindow onRequestClose={picker.dismiss}>
        <Pressable role="button" aria-label="Dismiss suggestions" onPress={picker.dismiss} style={styles.backdrop} />
        <View style={[styles.row, row ?? { top: insets.top + 8, left: SIDE_MARGIN, right: SIDE_MARGIN }]}>
          <TypeaheadInput
            {...input}
            inputRef={modalInputRef}
            autoFocus
            showSoftInputOnFocus
            onFocus={picker.openField}
            onBlur={picker.leave}
          />
        </View>
        <View
          style={[styles.list, place.side === 'above' && styles.above, { top: place.top, height: place.maxHeight }]}
        >
          <TypeaheadList {...list} maxHeight={place.maxHeight} />
        </View>
      </OverlayWindow>
    </WindowFrameContext>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(7, 14, 26, 0.45)' },
  row: { position: 'absolute' },
  list: { position: 'absolute', left: SIDE_MARGIN, right: SIDE_MARGIN, pointerEvents: 'box-none' },
  above: { justifyContent: 'flex-end' },
});
