import { useImperativeHandle } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import type { RowListProps } from './rowListProps';
import { useRowsInSight } from './useRowsInSight';

/** Frames in which a row that was scrolled to is brought into its place. */
const CORRECTIONS = 8;
const STICKY = { position: 'sticky' } as const;
/**
 * The list itself keeps rows in their place: the browser would count what sticks as moved, or hold on to what
 * stands above or below the rows.
 */
const NO_ANCHOR = { overflowAnchor: 'none' } as const;
/** A row's height holds the gap below its card, too: uncounted, the rows would jump with each redrawing. */
const WITH_GAP = { display: 'flow-root' } as const;
const HIDDEN = { display: 'none' } as const;
const ASIDE = { ...WITH_GAP, position: 'absolute', left: 0, right: 0 } as const;

/** The browser's twin: the rows near the screen stand in the page as they are, the others are empty space. */
export function RowList<Item>({
  ref,
  items,
  keyOf,
  renderItem,
  header,
  footer,
  empty,
  bottomSpace = 0,
  refreshing = false,
}: RowListProps<Item>) {
  const { scroller, body, drawn, watchHeader, rows, spaceBefore, spaceAfter, watch, topOf } = useRowsInSight(
    items,
    keyOf,
  );

  useImperativeHandle(ref, () => ({
    // At once: rows that turn out higher on the way, or a form that opens above them, would end a slow one.
    scrollToTop: () => scroller.current?.scrollTo({ y: 0, animated: false }),
    scrollToRow: (index) =>
      inFrames(CORRECTIONS, () => {
        const page: HTMLElement | undefined = scroller.current?.getScrollableNode();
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

/** How high the rows are turns out only as they are drawn. */
function inFrames(count: number, aim: () => void): void {
  aim();
  if (count > 0) requestAnimationFrame(() => inFrames(count - 1, aim));
}

/** Over the last rows, so that it moves nothing and hides no typed search. */
function RefreshSign() {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <View role="progressbar" aria-label="Refreshing" style={styles.sign}>
      <ActivityIndicator color={accentText(palette)} aria-hidden />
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
