import { type RouteProp, useRoute } from '@react-navigation/native';

import { NewVisitContext } from '@/core/navigation/newVisit';
import type { MainTabParams } from '@/navigation/opening/openModule';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import type { TabRoute } from './buildTabRoutes';
import { ManagementMoreScreen } from './ManagementMoreScreen';

const ModulesScreen = createLazyComponent(
  async () => (await import('@/navigation/workspace/ModulesScreen')).ModulesScreen,
);

type TabScreenProps = Pick<TabRoute, 'screen' | 'title'>;

/** If a screen crashes, the other tabs keep working. */
export function TabScreen({ screen, title }: TabScreenProps) {
  const { params } = useRoute<RouteProp<Record<string, MainTabParams | undefined>>>();
  return (
    <ScreenErrorBoundary key={screen} label={title}>
      <NewVisitContext value={params?.newVisit}>
        <ScreenOf screen={screen} />
      </NewVisitContext>
    </ScreenErrorBoundary>
  );
}

function ScreenOf({ screen }: Pick<TabRoute, 'screen'>) {
  switch (screen) {
    case 'ModulesScreen':
      return <ModulesScreen />;
    case 'ManagementMoreScreen':
      return <ManagementMoreScreen />;
    default:
      return <AppScreen name={screen} props={{}} />;
  }
}
