import { createTurns } from '@/core/actions/turns';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { keyValueStore } from '@/platform/keyValueStore';

import { parseSelcomFundDraft, type SelcomFundingDraft, serializeSelcomFundDraft } from './fundingDraft';

/** A panel that opens reads what the one before it has written last. */
const turns = createTurns();
/** Shared by all users of the device. */
const storageKey = () => scopedStorageKey('qim_selcom_fund_v1');

/** The draft on the device. Where nothing can be stored, the panel works without it. */
export const keptDraft = {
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
