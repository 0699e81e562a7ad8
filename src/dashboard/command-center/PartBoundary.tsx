import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';

import { errorText } from '@/core/text/errorText';
import { useStyles } from '@/core/theme/useStyles';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';

import { createPremiumStyles } from './commandCenterStyles';
import { LinkButton } from './LinkButton';

/** If this part fails to load or crashes, the rest of the home screen keeps working. */
export function PartBoundary({ children }: PropsWithChildren) {
  return (
    <ErrorBoundary
      name="Command center"
      whenFailed={(error, retry) => (
        <Failure message={errorText(error, "Couldn't show this part of the page.")} onRetry={retry} />
      )}
    >
      {children}
    </ErrorBoundary>
  );
}

function Failure({ message, onRetry }: { readonly message: string; onRetry(): void }) {
  const styles = useStyles(createPremiumStyles);
  return (
    <View style={styles.block}>
      <Text role="alert" style={styles.unavailable}>
        {message}
      </Text>
      <LinkButton label="Try again" onPress={onRetry} />
    </View>
  );
}
