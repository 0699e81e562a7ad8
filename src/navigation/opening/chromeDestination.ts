import type { MainTabName } from '@/navigation/roles/workspaces';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { createListeners } from '@/platform/listeners';

/** Where a row of the desktop frame or of the "More" screen leads. */
export type CeoChromeAction =
  | { readonly type: 'tab'; readonly tab: MainTabName; readonly section?: 'account' | 'settings' }
  | {
      readonly type: 'module';
      readonly moduleId: string;
      readonly query?: string;
      readonly truckDocumentFilter?: TruckDocumentFilter;
    };

let lastId = '';
const listeners = createListeners();

/** Tells apart the rows that lead to one and the same place: the profile and its settings. */
export function setLastCeoChromeNavId(id: string | null | undefined): void {
  lastId = id?.trim() ?? '';
  listeners.tell();
}

export function getLastCeoChromeNavId(): string {
  return lastId;
}

export const subscribeLastCeoChromeNavId = listeners.add;

/** The id to remember when no row was pressed. */
export function idOfDestination(action: CeoChromeAction): string {
  if (action.type === 'module') return action.moduleId;
  if (action.tab !== 'Profile') return action.tab.toLowerCase();
  return action.section === 'settings' ? 'mipangilio' : 'profile';
}
