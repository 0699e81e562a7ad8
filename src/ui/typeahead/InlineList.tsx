import { type ComponentProps, type RefObject, useEffect, useState } from 'react';
import { StyleSheet, View, type ViewInstance } from 'react-native';

import { pause } from '@/core/actions/abortableWait';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { FORM_SUGGESTION_RESERVE, suggestionListMaxHeight } from '@/ui/keyboard/geometry';
import { subscribeKeyboardOverlap } from '@/ui/keyboard/overlapStore';
import { measureField } from '@/ui/keyboard/scrollHosts';

import { TypeaheadList } from './TypeaheadList';
import { useKeepAboveKeyboard } from './useKeepAboveKeyboard';

interface InlineListProps extends Omit<ComponentProps<typeof TypeaheadList>, 'maxHeight'> {
  /** The whole picker, from its caption to its hint. */
  readonly block: RefObject<ViewInstance | null>;
  /** The part of the picker above the list. The list covers what is below, such as the hint. */
  readonly head: RefObject<ViewInstance | null>;
}

const USUAL_HEIGHT = 220;
/** Pause between two measurements of the free space. The form may still be scrolling. */
const MEASURE_MS = 320;
/** Measure at least this often, because the form may start scrolling up to 760 ms late. */
const LEAST_MEASUREMENTS = 4;

/** The list below a picker's field, as high as the free space allows. */
export function InlineList({ block, head, ...list }: InlineListProps) {
  const [maxHeight, setMaxHeight] = useState(USUAL_HEIGHT);
  useKeepAboveKeyboard(block, FORM_SUGGESTION_RESERVE);

  useEffect(() => {
    let current = new AbortController();
    const follow = async ({ signal }: AbortController) => {
      for (let count = 1, lastY = Number.NaN; !signal.aborted; count += 1) {
        const measured = await measureField(head.current);
        if (!measured || signal.aborted) return;
        const { frame, visibleBottom } = measured;
        const room = suggestionListMaxHeight({ fieldY: frame.y, fieldHeight: frame.height, visibleBottom });
        const settled = count >= LEAST_MEASUREMENTS && frame.y === lastY;
        setMaxHeight(settled ? room : Math.max(USUAL_HEIGHT, room));
        if (settled) return;
        lastY = frame.y;
        await pause(MEASURE_MS, signal);
      }
    };
    follow(current);
    const unsubscribe = subscribeKeyboardOverlap(() => {
      current.abort();
      current = new AbortController();
      follow(current);
    });
    return () => {
      unsubscribe();
      current.abort();
    };
  }, [head]);

  return (
    <View style={styles.gap}>
      <TypeaheadList {...list} maxHeight={maxHeight} />
    </View>
  );
}

const styles = StyleSheet.create({ gap: { paddingTop: PREMIUM_SPACE.xs } });
