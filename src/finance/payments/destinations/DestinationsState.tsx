import type { Loaded } from '@/core/actions/loaded';
import { Spinner } from '@/ui/icons/Spinner';
import { ReadFailure } from '@/ui/pages/ReadFailure';

interface DestinationsStateProps {
  readonly list: Loaded<unknown>;
  onRetry(): void;
}

/** Shows that a list of accounts is loading or failed to load, so that it doesn't look empty. */
export function DestinationsState({ list, onRetry }: DestinationsStateProps) {
  if (list.status === 'loading') return <Spinner />;
  if (list.status === 'ready') return null;
  return <ReadFailure message={list.message} onRetry={onRetry} />;
}
