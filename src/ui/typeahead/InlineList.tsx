import { type ComponentProps, type RefObject, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { FORM_SUGGESTION_RESERVE, suggestionListMaxHeight } from '@/ui/keyboard/geometry';
import { currentVisibleBottom, subscribeKeyboardOverlap } from '@/ui/keyboard/overlapStore';
import { windowFrame } from '@/ui/keyboard/windowFrame';

import { TypeaheadList } from './TypeaheadList';
import { useBlockInView } from './useBlockInView';

interface InlineListProps extends Omit<ComponentProps<typeof TypeaheadList>, 'maxHeight'> {
  /** The picker from its caption to its hint. */
  readonly block: RefObject<View | null>;
}

const USUAL_HEIGHT = 220;
/** By then, the form has scrolled the picker up and made its room. */
const SCROLLED_MS = 320;

/** The list under the field: as tall as the room that is left there. */
export function InlineList({ block, ...list }: InlineListProps) {
  const [maxHeight, setMaxHeight] = useState(USUAL_HEIGHT);
  useBlockInView(block, FORM_SUGGESTION_RESERVE);

  useEffect(() => {
    const measure = async (least: number) => {
      const frame = await windowFrame(block.current);
      if (!frame) return;
      const visibleBottom = currentVisibleBottom();
      const room = suggestionListMaxHeight({ fieldY: frame.y, fieldHeight: frame.height, visibleBottom });
      setMaxHeight(Math.max(least, room));
    };
    let timer: ReturnType<typeof setTimeout>;
    const remeasure = () => {
      measure(USUAL_HEIGHT);
      clearTimeout(timer);
      timer = setTimeout(() => measure(0), SCROLLED_MS);
    };
    remeasure();
    const unsubscribe = subscribeKeyboardOverlap(remeasure);
    return () => {
      unsubscribe();
      clearTimeout(timer);
    };
  }, [block]);

  return (
    <View style={styles.gap}>
      <TypeaheadList {...list} maxHeight={maxHeight} />
    </View>
  );
}

const styles = StyleSheet.create({ gap: { paddingTop: PREMIUM_SPACE.xs } });
