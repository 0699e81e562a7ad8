import { errorText } from '@/core/text/errorText';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { ScreenNote } from '@/navigation/screens/ScreenNote';

import { STILL_SIGNED_IN_HINT } from './stillSignedInHint';

export function LazyResourceListScreen(props: ResourceListScreenProps) {
  return (
    <AppScreen
      name="ResourceListScreen"
      props={props}
      whileLoading={<ScreenNote text="Opening module…" />}
      whenFailed={(error, retry) => (
        <ScreenNote
          text={errorText(error, 'Module list failed to load.')}
          hint={STILL_SIGNED_IN_HINT}
          onRetry={retry}
        />
      )}
    />
  );
}
