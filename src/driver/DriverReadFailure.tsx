import { Text } from 'react-native';
import type { Loaded } from '@/core/actions/loaded';
import { NO_ANSWER, STILL_LOADING } from '@/core/http/loadWithoutBlocking';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { translateToSwahili } from '@/core/language/translateToSwahili';
import { useStyles } from '@/core/theme/useStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { buildDriverStyles } from './driverStyles';
import { slowConnectionMessage } from './Waiting';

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
  if (message === STILL_LOADING) {
    return (
      <Text role="status" style={styles.warning}>
        {slowConnectionMessage(t)}
      </Text>
    );
  }
  const said = message && message !== NO_ANSWER ? `\n${t(translateToSwahili(message), message)}` : '';
  return <ReadFailure message={words + said} onRetry={onRetry} retryLabel={t('Jaribu tena', 'Retry')} />;
}
