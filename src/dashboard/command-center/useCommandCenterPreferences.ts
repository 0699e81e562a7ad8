import { useEffect, useState } from 'react';

import type { SessionUser } from '@/core/session/sessionUser';
import { keyValueStore } from '@/platform/keyValueStore';

/** Sections that are collapsed at first. */
export const HOME_COLLAPSED_BY_DEFAULT = [
  'Trip progress',
  'Smart alerts',
  'Border monitoring',
  'Available trucks',
  'Customer cargo',
  'Stopped too long',
  'GPS needs attention',
  'Late trips',
  'Document expiry',
] as const;

export type CommandCenterSectionTitle = (typeof HOME_COLLAPSED_BY_DEFAULT)[number];

export interface CommandCenterPreferences {
  /** False until it is loaded from the device. */
  readonly isExpanded: boolean;
  setExpanded(isExpanded: boolean): void;
  readonly collapsed: readonly string[];
  toggleSection(title: CommandCenterSectionTitle): void;
  /** Alerts that the user has opened or marked as read. */
  readonly readIds: readonly string[];
  markRead(ids: readonly string[]): void;
}

/** Collapsed sections and read alerts. Signing out deletes them, like all keys that begin with "zozorede.". */
export function useCommandCenterPreferences(user: SessionUser | null): CommandCenterPreferences {
  const userKey = user?.id.trim() || user?.email.trim() || 'signed-in';
  const [expanded, setExpanded] = useStoredText(commandCenterExpandedStorageKey(userKey));
  const [sections, setSections] = useStoredText(`zozorede.command-center.sections.${userKey}`);
  const [reads, setReads] = useStoredText(`zozorede.alert-reads.${userKey}`);
  const storedTitles = listIn(sections);
  // If the user expands every section, all are collapsed again after a restart.
  const collapsed = storedTitles.length > 0 || sections.isChosen ? storedTitles : HOME_COLLAPSED_BY_DEFAULT;
  return {
    isExpanded: expanded.text !== undefined && expanded.text !== '0',
    setExpanded: (isExpanded) => setExpanded(isExpanded ? '1' : '0'),
    collapsed,
    toggleSection(title) {
      const others = collapsed.filter((each) => each !== title);
      setSections(JSON.stringify(others.length < collapsed.length ? others : [...others, title]));
    },
    readIds: listIn(reads),
    markRead: (ids) => setReads(JSON.stringify(ids)),
  };
}

export function commandCenterExpandedStorageKey(userId: string): string {
  return `zozorede.command-center.expanded.${userId.trim() || 'signed-in'}`;
}

interface StoredText {
  /** Undefined while it is loading, null if nothing is saved. */
  readonly text: string | null | undefined;
  /** The user has changed it, so a saved text that loads later is ignored. */
  readonly isChosen: boolean;
}

function useStoredText(key: string): readonly [StoredText, (text: string) => void] {
  const [stored, setStored] = useState<StoredText>({ text: undefined, isChosen: false });
  useEffect(() => {
    const take = (text: string | null) => setStored((now) => (now.isChosen ? now : { text, isChosen: false }));
    keyValueStore.get(key).then(take, () => take(null));
  }, [key]);
  const choose = (text: string) => {
    setStored({ text, isChosen: true });
    keyValueStore.set(key, text).catch(() => {});
  };
  return [stored, choose];
}

function listIn({ text }: StoredText): readonly string[] {
  try {
    const list: unknown = JSON.parse(text || '[]');
    return Array.isArray(list) ? list.map(String) : [];
  } catch {
    return [];
  }
}
