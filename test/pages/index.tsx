import type { ComponentType } from 'react';
import { Text } from 'react-native';

import { PremiumThemeProvider } from '@/core/theme/PremiumTheme';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { lazyCode } from '@/ui/lazy/lazyCode';

interface Page {
  readonly default: ComponentType;
}

// Metro, the bundler, lists the pages in this folder. Each page loads separately.
const pages = require.context('./', false, /^\.\/(?!index).*\.tsx$/, 'lazy');

const name = `.${globalThis.location.pathname}.tsx`;
const page = pages.keys().includes(name) ? lazyCode(async () => (await pages<Promise<Page>>(name)).default) : null;

/** Replaces the app if TEST_PAGES is set. The address chooses the page. */
export function App() {
  return (
    <PremiumThemeProvider>
      {page ? <LazyComponent source={page} props={{}} /> : <Text>{`There is no page ${name}.`}</Text>}
    </PremiumThemeProvider>
  );
}
