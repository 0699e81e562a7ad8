import { isMoneyWriteActionKind } from '../actions/roleGate';

/** One request that the assistant has carried out or refused; users can read them back. */
export interface AssistantTrailEntry {
  readonly userLabel: string;
  readonly roleLabel: string;
  readonly command: string;
  readonly actionKind: string;
  readonly outcome: 'executed' | 'denied';
  readonly at: string;
}

const MOST_ENTRIES = 30;

const RECORDED_NONE = 'Sijarekodi kitu hivi karibuni. Waliyofanya wengine: sema "Nani alifanya nini leo?"';

/** What was written into the books, without what was only asked. */
export const recordedIn = (trail: readonly AssistantTrailEntry[]) =>
  trail.filter(({ actionKind, outcome }) => outcome === 'executed' && isWrite(actionKind));

export function tellRecorded(trail: readonly AssistantTrailEntry[]): string {
  const recorded = recordedIn(trail);
  return recorded.length > 0 ? formatAuditTrailMessage(recorded, recorded.length) : RECORDED_NONE;
}

const isWrite = (kind: string) => isMoneyWriteActionKind(kind) || kind === 'post_position';

export function appendAuditEntry(
  trail: readonly AssistantTrailEntry[] | null | undefined,
  entry: Omit<AssistantTrailEntry, 'at'> & { readonly at?: string },
): readonly AssistantTrailEntry[] {
  return [{ ...entry, at: entry.at ?? new Date().toISOString() }, ...(trail ?? [])].slice(0, MOST_ENTRIES);
}

export function formatAuditTrailMessage(trail: readonly AssistantTrailEntry[] | null | undefined, limit = 8): string {
  const entries = (trail ?? []).slice(0, limit);
  if (entries.length === 0) return 'Hakuna shughuli za hivi karibuni zilizorekodiwa na AI.';
  const lines = entries.map(({ at, userLabel, command, outcome }) => {
    const moment = at.slice(0, 16).replace('T', ' ');
    return `• ${moment} — ${userLabel}: ${command.slice(0, 60)} (${outcome})`;
  });
  return ['Shughuli za hivi karibuni (AI audit):', ...lines].join('\n');
}
