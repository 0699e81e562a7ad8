import { useSyncExternalStore } from 'react';

import { ceoUrlOpenModule, OPEN_MODULE_EVENT } from '@/navigation/opening/openModule';
import { browserPage } from '@/platform/browserPage';

/** The module named in the web page's address. Empty on phones, which have no address. */
export function useModuleInAddress(): string {
  return useSyncExternalStore(subscribe, ceoUrlOpenModule);
}

function subscribe(listener: () => void): () => void {
  return browserPage()?.listen(OPEN_MODULE_EVENT, listener) ?? (() => {});
}
