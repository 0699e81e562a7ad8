import { type RouteProp, useFocusEffect, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useEffectEvent, useLayoutEffect, useState } from 'react';

import {
  type AuthorizedDestination,
  subscribeAuthorizedDestination,
  takeAuthorizedDestination,
} from '@/core/navigation/authorizedDestination';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { consumeWindowDeepLink, type InAppOpen, readSessionNav } from '@/core/startup/sessionNav';
import { saveCurrentScreen, type VisitedScreen, watchBrowserBackAndForward } from '@/navigation/opening/visitedScreens';

import type { ModulesRouteParams, OpenModule } from './moduleTab';
import type { ModuleWorkspace } from './useModuleWorkspace';

const NO_REQUEST: ModulesRouteParams = {
  openModuleId: undefined,
  openSearchQuery: undefined,
  openItemId: undefined,
  openInvoiceFilter: undefined,
  openTruckDocumentFilter: undefined,
  openWorkflow: undefined,
  openCreateRouteId: undefined,
  openAction: undefined,
  openAsLeft: undefined,
};

interface ModuleRequestHandlers {
  onSearch(text: string): void;
  onDestination(destination: AuthorizedDestination): void;
}

/**
 * Opens modules for links, notifications and other screens, and saves the user's current place. False until the first
 * requests are handled, so that the catalogue doesn't flash up.
 */
export function useModuleRequests(workspace: ModuleWorkspace, handlers: ModuleRequestHandlers): boolean {
  const { params } = useRoute<RouteProp<{ Modules: ModulesRouteParams | undefined }>>();
  const navigation = useNavigation();
  const [started, setStarted] = useState(false);

  const start = useEffectEvent(() => {
    const link = consumeWindowDeepLink();
    if (link) openLink(link, workspace.open);
    else if (!params?.openModuleId) openStoredModule(workspace);
    const waiting = takeAuthorizedDestination();
    if (waiting) handlers.onDestination(waiting);
    setStarted(true);
  });
  const arrive = useEffectEvent((destination: AuthorizedDestination) => handlers.onDestination(destination));
  const revisit = useEffectEvent((place: VisitedScreen) => {
    if (place.tab === 'Modules') showModule(workspace, place.moduleId);
  });
  useLayoutEffect(() => {
    start();
    const stopDestinations = subscribeAuthorizedDestination((destination) => arrive(destination));
    const stopRevisits = watchBrowserBackAndForward((place) => revisit(place));
    return () => {
      stopDestinations();
      stopRevisits();
    };
  }, []);

  const answer = useEffectEvent((request: ModulesRouteParams) => {
    const moduleId = request.openModuleId;
    if (moduleId) workspace.open(moduleId, requestOptions(request));
    else if (request.openSearchQuery !== undefined) handlers.onSearch(request.openSearchQuery);
    else return;
    // Clear the request, so that the same one works again.
    navigation.setParams(NO_REQUEST);
  });
  useLayoutEffect(() => {
    if (params) answer(params);
  }, [params]);

  // While a requested module is opening, the previous one must not be saved as the current place.
  const isOnTheWay = Boolean(params?.openModuleId) || params?.openSearchQuery !== undefined;
  useNotedPlace(workspace, started && !isOnTheWay);
  return started;
}

function useNotedPlace({ activeTab, activeModule }: ModuleWorkspace, isThere: boolean): void {
  const moduleId = activeModule?.id;
  const { focusItemId = '', initialQuery = '', expenseWorkflow = '' } = activeTab ?? {};
  useFocusEffect(
    useCallback(() => {
      if (!isThere) return;
      saveCurrentScreen({
        tab: 'Modules',
        moduleId,
        focusId: focusItemId || undefined,
        kind: moduleId === 'requests-approvals' ? initialQuery : undefined,
        workflow: expenseWorkflow || undefined,
      });
    }, [isThere, moduleId, focusItemId, initialQuery, expenseWorkflow]),
  );
}

function requestOptions(request: ModulesRouteParams): Parameters<OpenModule>[1] {
  return {
    query: request.openSearchQuery,
    focusId: request.openItemId,
    invoiceFilter: request.openInvoiceFilter,
    truckDocumentFilter: request.openTruckDocumentFilter,
    expenseWorkflow: request.openWorkflow,
    createRouteId: request.openCreateRouteId,
    openAction: request.openAction,
    isNewVisit: !request.openAsLeft,
  };
}

function openLink({ moduleId, id, kind, workflow }: InAppOpen, open: OpenModule): void {
  const query = moduleId === 'requests-approvals' || moduleId === 'hr' ? kind : undefined;
  open(moduleId, { focusId: id, query, expenseWorkflow: workflow });
}

/** Reopens the module from before the reload. Its id is in the saved place, its search and filters in the saved tab. */
function openStoredModule({ tabs, open }: ModuleWorkspace): void {
  const place = readSessionNav();
  if (place?.tab !== 'Modules' || !place.moduleId) return;
  const noted = tabs.find(({ moduleId }) => moduleId === place.moduleId);
  open(place.moduleId, {
    query: place.kind ?? noted?.initialQuery,
    focusId: place.focusId,
    invoiceFilter: noted?.invoiceFilter,
    truckDocumentFilter: noted?.truckDocumentFilter,
    expenseWorkflow: place.workflow,
  });
}

function showModule({ tabs, select, open }: ModuleWorkspace, moduleId: ModuleId | undefined): void {
  const tab = tabs.find((each) => each.moduleId === moduleId);
  if (moduleId && !tab) open(moduleId);
  else select(tab?.key ?? null);
}
