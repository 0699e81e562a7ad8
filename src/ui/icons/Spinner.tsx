import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';

interface SpinnerProps extends Pick<ActivityIndicatorProps, 'size' | 'style' | 'aria-hidden'> {
  /** Set `aria-hidden` instead if a text beside the spinner says the same. */
  readonly 'aria-label'?: string;
  /** Only for spinners that take the place of a button's text or icon. */
  readonly color?: string;
}

// On phones, `ActivityIndicator` ignores `aria-hidden`.
const HIDDEN: ActivityIndicatorProps = {
  'aria-hidden': true,
  accessibilityElementsHidden: true,
  importantForAccessibility: 'no-hide-descendants',
};

/** Shows that something is loading or running. */
export function Spinner({ color, 'aria-hidden': isHidden, 'aria-label': label = 'Loading', ...look }: SpinnerProps) {
  const { palette } = usePremiumTheme();
  return (
    <ActivityIndicator
      {...look}
      color={color ?? accentTextColour(palette)}
      {...(isHidden ? HIDDEN : { accessible: true, accessibilityLabel: label })}
    />
  );
}
