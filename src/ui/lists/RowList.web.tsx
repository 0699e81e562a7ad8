import { useImperativeHandle } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { scrollingElement } from '@/ui/keyboard/scrollingElement';

import type { RowListProps } from './rowListProps';
import { useVisibleRows } from './useVisibleRows';

/** After scrolling to a row, its position is corrected in this many frames. */
const CORRECTIONS = 8;
const STICKY = { position: 'sticky' } as const;
/**
 * The list keeps the visible rows in place by itself. The sticky element would mislead the browser's scroll anchoring.
 */
const NO_ANCHOR = { overflowAnchor: 'none' } as const;
/** Without the margin below its card, a row would move each time it is drawn. */
const WITH_GAP = { display: 'flow-root' } as const;
const HIDDEN = { display: 'none' } as const;
const HEAD = { position: 'sticky', top: 0, zIndex: 1, ...NO_ANCHOR } as const;

export const HAS_COLUMN_HEADINGS = true;
const ASIDE = { ...WITH_GAP, position: 'absolute', left: 0, right: 0 } as const;

/** In browsers, only the rows near the screen are in the page. Empty space replaces all others. */
export function RowList<Item>({
  ref,
  items,
  keyOf,
  renderItem,
  header,
  columnHead,
  footer,
  empty,
  bottomSpace = 0,
  refreshing = false,
}: RowListProps<Item>) {
  const { scroller, body, drawn, watchHeader, rows, spaceBefore, spaceAfter, watch, topOf } = useVisibleRows(
    items,
    keyOf,
  );

  useImperativeHandle(ref, () => ({
    // An animation would stop when a row turns out higher than expected.
    scrollToTop: () => scroller.current?.scrollTo({ y: 0, animated: false }),
    scrollToRow: (index) =>
      inFrames(CORRECTIONS, () => {
        const page = scrollingElement(scroller.current);
        if (!page || !body.current) return;
        const start = body.current.getBoundingClientRect().top - page.getBoundingClientRect().top;
        // A twentieth of the screen stays free above the row.
        page.scrollBy({ top: start + topOf(index) - page.clientHeight / 20 });
      }),
  }));

  return (
    <>
      <FormScrollView ref={scroller}>
        <div ref={watchHeader} style={NO_ANCHOR}>
          {header}
        </div>
        {items.length > 0 && columnHead && <div style={HEAD}>{columnHead}</div>}
        <div ref={body} style={NO_ANCHOR}>
          <div style={{ height: spaceBefore }} />
          <div ref={drawn} style={STICKY}>
            {rows.map(({ item, index, key, card, isSpare, aside }) => (
              <div
                key={card}
                data-row={isSpare ? undefined : key}
                ref={watch}
                style={isSpare ? HIDDEN : aside === null ? WITH_GAP : { ...ASIDE, top: aside }}
              >
                {renderItem(item, index)}
              </div>
            ))}
          </div>
          <div style={{ height: spaceAfter }} />
        </div>
        {items.length === 0 && empty}
        <div style={NO_ANCHOR}>
          {footer}
          <View style={{ height: bottomSpace }} />
        </div>
      </FormScrollView>
      {refreshing && <RefreshSign />}
    </>
  );
}

/** A row's height is only known once the row is drawn, so `aim` is repeated in the next frames. */
function inFrames(count: number, aim: () => void): void {
  aim();
  if (count > 0) requestAnimationFrame(() => inFrames(count - 1, aim));
}

/** Over the last rows, the spinner moves nothing and doesn't hide the search field. */
function RefreshSign() {
  const styles = useStyles(buildStyles);
  return (
    <View role="progressbar" aria-label="Refreshing" style={styles.sign}>
      <Spinner aria-hidden />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    sign: {
      position: 'absolute',
      bottom: PREMIUM_SPACE.lg,
      alignSelf: 'center',
      padding: PREMIUM_SPACE.sm,
      borderRadius: 20,
      borderWidth: 1,
      borderColor: palette.line,
      backgroundColor: palette.card,
      pointerEvents: 'none',
    },
  });
