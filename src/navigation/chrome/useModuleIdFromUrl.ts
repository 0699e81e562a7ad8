import { useSyncExternalStore } from 'react';

import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';

import { ceoUrlOpenModule, OPEN_MODULE_EVENT } from '@/navigation/opening/openModule';
import { getBrowserPage } from '@/platform/browserPage';

/** The module named in the web page's address. Phones have no address. */
export function useModuleIdFromUrl(): ModuleId | undefined {
  return readModuleId(useSyncExternalStore(subscribe, ceoUrlOpenModule));
}

function subscribe(listener: () => void): () => void {
  return getBrowserPage()?.listen(OPEN_MODULE_EVENT, listener) ?? (() => {});
}
