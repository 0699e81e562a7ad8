/** A request that the assistant has carried out or refused. Users can ask for the list. */
export interface AssistantTrailEntry {
  readonly userLabel: string;
  readonly roleLabel: string;
  readonly command: string;
  readonly actionKind: string;
  readonly outcome: 'executed' | 'denied';
  readonly at: string;
}

const MOST_ENTRIES = 30;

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
