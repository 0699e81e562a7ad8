import { ActivityIndicator } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { ReadFailure } from '@/ui/pages/ReadFailure';

interface DestinationsStateProps {
  readonly list: Loaded<unknown>;
  onRetry(): void;
}

/** Shows that a list of accounts is loading or failed to load, so that it doesn't look empty. */
export function DestinationsState({ list, onRetry }: DestinationsStateProps) {
  const { palette } = usePremiumTheme();
  if (list.status === 'loading') return <ActivityIndicator aria-label="Loading" color={palette.muted} />;
  if (list.status === 'ready') return null;
  return <ReadFailure message={list.message} onRetry={onRetry} />;
}
