import { type ComponentType, useState } from 'react';

import { ScreenNote } from '@/navigation/screens/ScreenNote';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { SignedInPage } from './SignedInPage';

/** A tab in which people sign out. That needs no network: without the tab's code, a plain page stands in its place. */
export function profileTab(load: () => Promise<ComponentType>): LazyCode<ComponentType> {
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
