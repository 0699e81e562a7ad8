import { Text } from 'react-native';
import type { Loaded } from '@/core/actions/loaded';
import { NO_ANSWER, STILL_READING } from '@/core/http/loadWithoutBlocking';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { inSwahili } from '@/core/language/inSwahili';
import { useStyles } from '@/core/theme/useStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { buildDriverStyles } from './driverStyles';
import { slowLineWords } from './Waiting';

interface DriverReadFailureProps {
  readonly read: Pick<Loaded<unknown>, 'status' | 'message'>;
  /** What couldn't be loaded, in the driver's language. */
  readonly words: string;
  onRetry(): unknown;
}

/** Says that loading has failed. If the answer is only slow, it says so and offers no retry. */
export function DriverReadFailure({ read: { status, message }, words, onRetry }: DriverReadFailureProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  if (status !== 'failed') return null;
  if (message === STILL_READING) {
    return (
      <Text role="status" style={styles.warning}>
        {slowLineWords(t)}
      </Text>
    );
  }
  const said = message && message !== NO_ANSWER ? `\n${t(inSwahili(message), message)}` : '';
  return <ReadFailure message={words + said} onRetry={onRetry} retryLabel={t('Jaribu tena', 'Retry')} />;
}
