import { AppScreen } from '@/navigation/screens/AppScreen';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { ManagementMoreScreen } from './ManagementMoreScreen';
import type { TabRoute } from './tabPlan';

const ModulesScreen = lazyPart(async () => (await import('@/navigation/workspace/ModulesScreen')).ModulesScreen);

type TabScreenProps = Pick<TabRoute, 'screen' | 'title'>;

/** One that fails leaves the other tabs working. */
export function TabScreen({ screen, title }: TabScreenProps) {
  return (
    <ScreenErrorBoundary key={screen} label={title}>
      <ScreenOf screen={screen} />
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
