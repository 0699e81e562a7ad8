import { STILL_READING } from '@/core/http/patiently';
import { useDriverLanguage } from '@/core/language/DriverLanguage';

import { ReadFailure } from './ReadFailure';

interface OwnReadFailureProps {
  /** In English, as the read has failed. */
  readonly message: string | undefined;
  /** What isn't there, for who reads Swahili. */
  readonly sw: string;
  onRetry(): unknown;
}

/** Why something of the user's own isn't here. What takes long is still being read, and may be asked for anew. */
export function OwnReadFailure({ message, sw, onRetry }: OwnReadFailureProps) {
  const { t } = useDriverLanguage();
  const words =
    message === STILL_READING
      ? t(
          'Mtandao ni wa polepole. Bado tunasoma: subiri, au jaribu tena.',
          'The line is slow. This is still being read: wait, or try again.',
        )
      : message && t(sw, message);
  return <ReadFailure message={words} retryLabel={t('Jaribu tena', 'Retry')} onRetry={onRetry} />;
}
