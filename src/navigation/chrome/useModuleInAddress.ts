import { useSyncExternalStore } from 'react';

import { ceoUrlOpenModule, OPEN_MODULE_EVENT } from '@/navigation/opening/openModule';
import { browserPage } from '@/platform/browserPage';

/** The module that the web page's address names; phones have no address, and no module is marked there. */
export function useModuleInAddress(): string {
  return useSyncExternalStore(subscribe, ceoUrlOpenModule);
}

function subscribe(listener: () => void): () => void {
  return browserPage()?.listen(OPEN_MODULE_EVENT, listener) ?? (() => {});
}
