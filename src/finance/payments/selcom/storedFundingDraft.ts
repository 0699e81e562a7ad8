import { createTaskQueue } from '@/core/actions/taskQueue';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { keyValueStore } from '@/platform/keyValueStore';

import { parseSelcomFundDraft, type SelcomFundingDraft, serializeSelcomFundDraft } from './fundingDraft';

/** Only one access at a time, so that a newly opened panel loads the latest draft. */
const turns = createTaskQueue();
/** All users of the device share this draft. */
const storageKey = () => scopedStorageKey('qim_selcom_fund_v1');

/** The draft on the device. If the device can't save it, the panel still works. */
export const storedFundingDraft = {
  async read(): Promise<SelcomFundingDraft | null> {
    const key = storageKey();
    return parseSelcomFundDraft(await turns(() => keyValueStore.get(key)).catch(() => null));
  },
  async write(draft: SelcomFundingDraft): Promise<void> {
    const [key, text] = [storageKey(), serializeSelcomFundDraft(draft)];
    await turns(() => keyValueStore.set(key, text)).catch(() => {});
  },
  async remove(): Promise<void> {
    const key = storageKey();
    await turns(() => keyValueStore.remove(key)).catch(() => {});
  },
};
