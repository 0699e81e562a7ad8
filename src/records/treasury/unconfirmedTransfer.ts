import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { newSubmissionId } from '@/core/http/submissionKey';
import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { keyValueStore } from '@/platform/keyValueStore';

/**
 * The last transfer that was sent and isn't confirmed yet. Its id stays on the device, so that the server recognises
 * the transfer if it is sent again.
 */
export interface BalanceTransferSubmission {
  /** From `balanceTransferSubmitSpec`: the same text means the same transfer. */
  readonly spec: string;
  readonly id: string;
}

export interface SubmittedTransfer {
  readonly fromId: string;
  readonly toId: string;
  readonly amount: number | string;
  readonly date: string;
}

export const BALANCE_TRANSFER_SUBMIT_STORAGE_KEY = 'qim_bt_submit_v1';
const ID = /^[\da-f-]{36}$/i;

export function balanceTransferSubmitStorageKey(): string {
  return scopedStorageKey(BALANCE_TRANSFER_SUBMIT_STORAGE_KEY);
}

export function balanceTransferSubmitSpec({ fromId, toId, amount, date }: SubmittedTransfer): string {
  return [fromId.trim(), toId.trim(), parseWholeAmountInput(String(amount)), date.trim().slice(0, 10)].join('|');
}

export function parseStoredBalanceTransferSubmission(text: string | null): BalanceTransferSubmission | null {
  const stored = parseJsonRecord(text);
  const [spec, id] = [fieldText(stored?.spec), fieldText(stored?.id)];
  return spec && ID.test(id) ? { spec, id } : null;
}

export function serializeStoredBalanceTransferSubmission(spec: string, id: string): string {
  return JSON.stringify({ spec: spec.trim(), id: id.trim() });
}

/** The id to send a transfer with: that of an earlier attempt, or a new one. */
export async function getBalanceTransferSubmissionId(spec: string): Promise<string> {
  const stored = await readStored();
  const id = stored?.spec === spec ? stored.id : newSubmissionId();
  const text = serializeStoredBalanceTransferSubmission(spec, id);
  await keyValueStore.set(balanceTransferSubmitStorageKey(), text).catch(() => {});
  return id;
}

/** Call this once a transfer is confirmed. The id of another one that was sent since then stays. */
export async function clearBalanceTransferSubmissionId(spec: string): Promise<void> {
  if ((await readStored())?.spec === spec)
    await keyValueStore.remove(balanceTransferSubmitStorageKey()).catch(() => {});
}

async function readStored(): Promise<BalanceTransferSubmission | null> {
  const text = await keyValueStore.get(balanceTransferSubmitStorageKey()).catch(() => null);
  return parseStoredBalanceTransferSubmission(text);
}
