import {
  createContext,
  Fragment,
  type PropsWithChildren,
  type ReactNode,
  type RefObject,
  use,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View, type ViewInstance } from 'react-native';

import { FORM_SUGGESTION_RESERVE } from './geometry';

interface Layer {
  readonly origin: RefObject<ViewInstance | null>;
  draw(id: string, content: ReactNode): void;
}

type Place = 'unknown' | 'besideAnchor' | { readonly top: number; readonly left: number; readonly width: number };

const LayerContext = createContext<Layer | null>(null);

interface FormLayerProps extends PropsWithChildren {
  readonly keyboardInset: number;
  readonly hasKeyboardTail: boolean;
}

/** The content of a scrolling form, with a layer above it for the lists that its fields open. */
export function FormLayer({ children, keyboardInset, hasKeyboardTail }: FormLayerProps) {
  const origin = useRef<ViewInstance>(null);
  const [drawn, setDrawn] = useState<ReadonlyMap<string, ReactNode>>(new Map());
  const [layer] = useState<Layer>(() => ({
    origin,
    draw(id, content) {
      setDrawn((before) => {
        const after = new Map(before);
        if (content) after.set(id, content);
        else after.delete(id);
        return after;
      });
    },
  }));
  const reserve = keyboardInset > 0 && drawn.size > 0 ? FORM_SUGGESTION_RESERVE : 0;
  const tail = hasKeyboardTail ? keyboardInset + reserve : reserve;
  return (
    <>
      <LayerContext value={layer}>{children}</LayerContext>
      {tail > 0 && <View style={{ height: tail }} />}
      <View ref={origin} collapsable={false} style={styles.layer}>
        {[...drawn].map(([id, content]) => (
          <Fragment key={id}>{content}</Fragment>
        ))}
      </View>
    </>
  );
}

/** Shows its children below `anchor`, on top of the form. */
export function DropDown({ anchor, children }: PropsWithChildren<{ readonly anchor: RefObject<ViewInstance | null> }>) {
  const id = useId();
  const layer = use(LayerContext);
  const [place, setPlace] = useState<Place>('unknown');

  // Runs after every render, because the field may have moved.
  useLayoutEffect(() => {
    const origin = layer?.origin.current;
    if (!origin || !anchor.current || !sharesWindow(anchor.current, origin)) return setPlace('besideAnchor');
    anchor.current.measureLayout(origin, (left, top, width, height) =>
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
function sharesWindow(field: object, layer: object): boolean {
  const content = parentOf(layer);
  for (let element: object | null = field; element && content; element = parentOf(element)) {
    if (element === content) return true;
    if ('tagName' in element && String(element.tagName).includes('Modal')) return false;
  }
  return false;
}

function parentOf(element: object): object | null {
  return 'parentElement' in element && typeof element.parentElement === 'object' ? element.parentElement : null;
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, left: 0, right: 0, height: 0, zIndex: 1 },
  // Below the last field, this height lets browsers scroll to the whole list.
  dropped: { position: 'absolute', zIndex: 1, minHeight: FORM_SUGGESTION_RESERVE, pointerEvents: 'box-none' },
  besideAnchor: { top: '100%', left: 0, right: 0 },
});
