import {
  createContext,
  Fragment,
  type PropsWithChildren,
  type ReactNode,
  type RefObject,
  use,
  useEffect,
  useId,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react';
import { type StyleProp, StyleSheet, View, type ViewInstance, type ViewStyle } from 'react-native';

import { createListeners } from '@/platform/listeners';

import { FORM_SUGGESTION_RESERVE } from './geometry';

interface Layer {
  /** Contains the fields and their lists. Phones only measure a field's place in a view around it. */
  readonly content: RefObject<ViewInstance | null>;
  draw(id: string, list: ReactNode): void;
  /** Calls `subscriber` when the form gets another height, because that moves its fields. */
  subscribeHeight(subscriber: () => void): () => void;
}

type Place = 'unknown' | 'besideAnchor' | { readonly top: number; readonly left: number; readonly width: number };

const LayerContext = createContext<Layer | null>(null);

interface FormLayerProps extends PropsWithChildren {
  readonly style: StyleProp<ViewStyle>;
  readonly keyboardInset?: number;
  readonly hasKeyboardTail?: boolean;
}

/** The content of a form, with a layer above it for the lists that its fields open. `FormScrollView` has one. */
export function FormLayer({ children, style, keyboardInset = 0, hasKeyboardTail = false }: FormLayerProps) {
  const content = useRef<ViewInstance>(null);
  const [drawn, setDrawn] = useState<ReadonlyMap<string, ReactNode>>(new Map());
  const [heights] = useState(createListeners);
  const [layer] = useState<Layer>(() => ({
    content,
    subscribeHeight: heights.add,
    draw(id, list) {
      setDrawn((before) => {
        const after = new Map(before);
        if (list) after.set(id, list);
        else after.delete(id);
        return after;
      });
    },
  }));
  const reserve = keyboardInset > 0 && drawn.size > 0 ? FORM_SUGGESTION_RESERVE : 0;
  const tail = hasKeyboardTail ? keyboardInset + reserve : reserve;
  return (
    <View ref={content} onLayout={heights.tell} style={[styles.content, style]}>
      <LayerContext value={layer}>{children}</LayerContext>
      {tail > 0 && <View style={{ height: tail }} />}
      {drawn.size > 0 && (
        <View style={styles.layer}>
          {[...drawn].map(([id, list]) => (
            <Fragment key={id}>{list}</Fragment>
          ))}
        </View>
      )}
    </View>
  );
}

/** Shows its children below `anchor`, on top of the form. */
export function DropDown({ anchor, children }: PropsWithChildren<{ readonly anchor: RefObject<ViewInstance | null> }>) {
  const id = useId();
  const layer = use(LayerContext);
  const [place, setPlace] = useState<Place>('unknown');
  const [, measureAgain] = useReducer((count: number) => count + 1, 0);
  useEffect(() => layer?.subscribeHeight(measureAgain), [layer]);

  // Runs after every render, because the field may have moved.
  useLayoutEffect(() => {
    const content = layer?.content.current;
    if (!content || !anchor.current || !sharesWindow(anchor.current, content)) return setPlace('besideAnchor');
    anchor.current.measureLayout(content, (left, top, width, height) =>
      setPlace((before) => {
        const after = { left, top: top + height, width };
        return samePlace(before, after) ? before : after;
      }),
    );
  });

  const inLayer = typeof place === 'object' ? <View style={[styles.dropped, place]}>{children}</View> : null;
  useLayoutEffect(() => layer?.draw(id, inLayer), [layer, id, inLayer]);
  useLayoutEffect(() => () => layer?.draw(id, null), [layer, id]);

  return place === 'besideAnchor' ? <View style={[styles.dropped, styles.besideAnchor]}>{children}</View> : null;
}

function samePlace(a: Place, b: Exclude<Place, string>): boolean {
  return typeof a === 'object' && a.top === b.top && a.left === b.left && a.width === b.width;
}

/** False for a field in a modal, which is a window of its own. */
function sharesWindow(field: object, content: object): boolean {
  for (let element: object | null = field; element; element = parentOf(element)) {
    if (element === content) return true;
    if ('tagName' in element && String(element.tagName).includes('Modal')) return false;
  }
  return false;
}

function parentOf(element: object): object | null {
  return 'parentElement' in element && typeof element.parentElement === 'object' ? element.parentElement : null;
}

const styles = StyleSheet.create({
  // On phones, a `zIndex` also counts outside the view around it, unless that view has one too.
  content: { zIndex: 0 },
  // As large as the form, because Android only scrolls lists that are inside all views around them. Its `zIndex` is above
  // that of the open picker, because the list covers the picker's hint.
  layer: { ...StyleSheet.absoluteFill, zIndex: 30, pointerEvents: 'box-none' },
  // Below the last field, this height lets browsers scroll to the whole list.
  dropped: { position: 'absolute', zIndex: 1, minHeight: FORM_SUGGESTION_RESERVE, pointerEvents: 'box-none' },
  besideAnchor: { top: '100%', left: 0, right: 0 },
});
