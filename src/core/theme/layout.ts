/**
 * Sorts windows into compact, tablet and wide by their width, and gives the sizes that belong to
 * each. A width below 600 is compact, one from 600 up to 900 is tablet, and 900 itself is already
 * wide. layoutForWindow joins the fixed sizes of the matching name with flags and the window's own
 * measurements.
 */
export const BREAKPOINT_COMPACT = 600;
export const BREAKPOINT_WIDE = 900;
/**
 * The premium names are aliases, so a change to the base value reaches both.
 */
export const PREMIUM_BREAKPOINT_COMPACT = BREAKPOINT_COMPACT;
export const PREMIUM_BREAKPOINT_WIDE = BREAKPOINT_WIDE;
export const APP_CONTENT_MAX_WIDTH = 1920;
export const PREMIUM_CONTENT_MAX_WIDTH = APP_CONTENT_MAX_WIDTH;

/**
 * Lists take the whole width of a screen. Forms and texts don't, so that fields stay close together and lines stay
 * readable.
 */
export const FORM_MAX_WIDTH = 1120;
export const TEXT_MAX_WIDTH = 840;

export type LayoutName = 'compact' | 'tablet' | 'wide';

interface LayoutSizes {
  readonly contentPaddingHorizontal: number;
  readonly metricMinWidth: number;
  readonly actionBtnMinWidth: number;
  readonly modalMaxWidth: number;
  /**
   * The type demands the percent sign, so a bare number doesn't compile.
   */
  readonly stockDashMinWidthPct: `${number}%`;
}

export interface LayoutBreakpoint extends LayoutSizes {
  readonly breakpoint: LayoutName;
  readonly isCompact: boolean;
  readonly isTablet: boolean;
  readonly isWide: boolean;
  readonly loginCardMaxWidth: number;
  readonly contentMaxWidth: number;
  readonly tabBarShowLabel: boolean;
  readonly width: number;
  readonly height: number;
}

/**
 * Typed by LayoutName, so a new layout name doesn't compile until it has sizes here.
 */
const SIZES: Readonly<Record<LayoutName, LayoutSizes>> = {
  compact: {
    contentPaddingHorizontal: 0,
    metricMinWidth: 96,
    actionBtnMinWidth: 0,
    modalMaxWidth: 440,
    stockDashMinWidthPct: '46%',
  },
  tablet: {
    contentPaddingHorizontal: 12,
    metricMinWidth: 120,
    actionBtnMinWidth: 120,
    modalMaxWidth: 440,
    stockDashMinWidthPct: '30%',
  },
  wide: {
    contentPaddingHorizontal: 16,
    metricMinWidth: 130,
    actionBtnMinWidth: 140,
    modalMaxWidth: 520,
    stockDashMinWidthPct: '22%',
  },
};

/** The width for content: the whole width of a narrow window, and at most 1920 points of a wide one. */
export function premiumContentWidth(windowWidth: number): number {
  // A width of zero, below zero, NaN or infinity can't be used, so the maximum stands in for it.
  if (!Number.isFinite(windowWidth) || windowWidth <= 0) return PREMIUM_CONTENT_MAX_WIDTH;
  return windowWidth >= BREAKPOINT_WIDE ? Math.min(windowWidth, PREMIUM_CONTENT_MAX_WIDTH) : windowWidth;
}

export function layoutBreakpointForWidth(windowWidth: number): LayoutName {
  // The wider limit is tested first, because 900 also passes the test for 600.
  if (windowWidth >= BREAKPOINT_WIDE) return 'wide';
  return windowWidth >= BREAKPOINT_COMPACT ? 'tablet' : 'compact';
}

export const premiumLayoutName = layoutBreakpointForWidth;

/**
 * Each call builds a new object, so callers that need a stable one must keep it. For example, 700
 * by 1000 gives "tablet" with a padding of 12.
 */
export function layoutForWindow(width: number, height: number): LayoutBreakpoint {
  const breakpoint = layoutBreakpointForWidth(width);
  return {
    ...SIZES[breakpoint],
    breakpoint,
    isCompact: breakpoint === 'compact',
    isTablet: breakpoint === 'tablet',
    isWide: breakpoint === 'wide',
    loginCardMaxWidth: 440,
    contentMaxWidth: APP_CONTENT_MAX_WIDTH,
    tabBarShowLabel: true,
    width,
    height,
  };
}
