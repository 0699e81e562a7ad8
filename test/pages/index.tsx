import type { ComponentType } from 'react';
import { Text } from 'react-native';

import { PremiumThemeProvider } from '@/core/theme/PremiumTheme';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { lazyCode } from '@/ui/lazy/lazyCode';

interface Page {
  readonly default: ComponentType;
}

// Metro lists the folder; each page is a chunk of its own.
const pages = require.context('./', false, /^\.\/(?!index).*\.tsx$/, 'lazy');

const name = `.${globalThis.location.pathname}.tsx`;
const page = pages.keys().includes(name) ? lazyCode(async () => (await pages<Promise<Page>>(name)).default) : null;

/** Takes the app's place when TEST_PAGES is set: the address names the file to show. */
export function App() {
  return (
    <PremiumThemeProvider>
      {page ? <LazyComponent source={page} props={{}} /> : <Text>{`There is no page ${name}.`}</Text>}
    </PremiumThemeProvider>
  );
}
