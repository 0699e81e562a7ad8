import { STILL_LOADING } from '@/core/http/loadWithoutBlocking';
import { useDriverLanguage } from '@/core/language/DriverLanguage';

import { ReadFailure } from './ReadFailure';

interface OwnReadFailureProps {
  /** Why loading failed, in English. */
  readonly message: string | undefined;
  /** What couldn't be loaded, in Swahili. */
  readonly sw: string;
  onRetry(): unknown;
}

/** Says why some of the user's own data isn't there. Slow loading goes on, but the user can also retry. */
export function OwnReadFailure({ message, sw, onRetry }: OwnReadFailureProps) {
  const { t } = useDriverLanguage();
  const words =
    message === STILL_LOADING
      ? t(
          'Mtandao ni wa polepole. Bado tunafungua: subiri, au jaribu tena.',
          'Your connection is slow. This is still loading: wait, or try again.',
        )
      : message && t(sw, message);
  return <ReadFailure message={words} retryLabel={t('Jaribu tena', 'Retry')} onRetry={onRetry} />;
}
