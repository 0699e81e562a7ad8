import { type ComponentType, useState } from 'react';

import { ScreenNote } from '@/navigation/screens/ScreenNote';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { SignedInPage } from './SignedInPage';

/**
 * For tabs where users log out. If the tab's code can't be loaded, a simple page lets them log out without a network.
 */
export function createLazyProfileTab(load: () => Promise<ComponentType>): LazyCode<ComponentType> {
  const source = lazyCode(load);
  return lazyCode(async () => () => <TabOrSignOut source={source} />);
}

function TabOrSignOut({ source }: { readonly source: LazyCode<ComponentType> }) {
  const [attempt, setAttempt] = useState(0);
  return (
    <LazyComponent
      key={attempt}
      source={source}
      props={{}}
      whileLoading={<ScreenNote text="Opening…" />}
      whenFailed={() => <SignedInPage onRetry={() => setAttempt(attempt + 1)} />}
    />
  );
}
