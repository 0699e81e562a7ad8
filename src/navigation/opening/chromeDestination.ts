import type { ModuleId } from '@/core/navigation/moduleIds';
import type { MainTabName } from '@/navigation/roles/workspaces';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { createListeners } from '@/platform/listeners';

/** What an entry of the sidebar or of the "More" screen opens. */
export type CeoChromeAction =
  | { readonly type: 'tab'; readonly tab: MainTabName; readonly section?: 'account' | 'settings' }
  | {
      readonly type: 'module';
      readonly moduleId: ModuleId;
      readonly query?: string;
      readonly truckDocumentFilter?: TruckDocumentFilter;
    };

let lastId = '';
const listeners = createListeners();

/** Remembers the pressed entry, because profile and settings open the same tab. */
export function setLastCeoChromeNavId(id: string | null | undefined): void {
  lastId = id?.trim() ?? '';
  listeners.tell();
}

export function getLastCeoChromeNavId(): string {
  return lastId;
}

export const subscribeLastCeoChromeNavId = listeners.add;

/** The id to remember if no entry was pressed. */
export function getDefaultChromeNavId(action: CeoChromeAction): string {
  if (action.type === 'module') return action.moduleId;
  if (action.tab !== 'Profile') return action.tab.toLowerCase();
  return action.section === 'settings' ? 'mipangilio' : 'profile';
}
