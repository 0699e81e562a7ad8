import { AppScreensContext } from '@/navigation/screens/appScreens';
import { MainTabs } from '@/navigation/tabs/MainTabs';

import { appScreens } from './appScreens';

export function MainScreens() {
  return (
    <AppScreensContext value={appScreens}>
      <MainTabs />
    </AppScreensContext>
  );
}
