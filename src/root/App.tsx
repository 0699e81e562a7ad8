import { PremiumThemeProvider } from '@/core/theme/PremiumTheme';
import { DialogHost } from '@/ui/dialogs/DialogHost';

import { AppErrorBoundary } from './AppErrorBoundary';
import { AppFrame } from './AppFrame';

export function App() {
  return (
    <AppErrorBoundary>
      <PremiumThemeProvider>
        <AppFrame />
        <DialogHost />
      </PremiumThemeProvider>
    </AppErrorBoundary>
  );
}
