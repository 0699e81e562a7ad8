import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';

import type { ModulesRouteParams } from './moduleTab';

type HomeAction = Pick<DailyMoneyAction, 'moduleId' | 'workflow' | 'query'>;

export function nativeModulesParams({ moduleId, workflow, query }: HomeAction): ModulesRouteParams {
  return { openModuleId: moduleId, openWorkflow: workflow, openSearchQuery: query };
}

/** Opens the module of a tile on the home screen. */
export function runNativeHomeOpen(
  action: HomeAction,
  navigate: (tab: 'Modules', params: ModulesRouteParams) => void,
): ModulesRouteParams {
  const params = nativeModulesParams(action);
  navigate('Modules', params);
  return params;
}
