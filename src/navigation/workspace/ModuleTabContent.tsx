import { useAuth } from '@/core/session/useAuth';
import { buildModuleScreen } from '@/navigation/modules/buildModuleScreen';
import type { ModuleScreenInput } from '@/navigation/modules/moduleEntry';
import { findModule } from '@/navigation/modules/registry';
import { AppScreen } from '@/navigation/screens/AppScreen';

import { LazyHrScreen } from './LazyHrScreen';
import { LazyResourceListScreen } from './LazyResourceListScreen';

type ModuleTabContentProps = Omit<ModuleScreenInput, 'module' | 'roles'>;

/** The screen of an open module tab. */
export function ModuleTabContent(props: ModuleTabContentProps) {
  const { currentRoles } = useAuth();
  const module = findModule(props.tab.moduleId);
  const choice = buildModuleScreen({ ...props, module, roles: currentRoles });
  switch (choice.name) {
    case 'HrScreen':
      return <LazyHrScreen {...choice.props} />;
    case 'ResourceListScreen':
      return <LazyResourceListScreen {...choice.props} />;
    default:
      return <AppScreen {...choice} />;
  }
}
