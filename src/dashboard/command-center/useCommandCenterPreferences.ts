import { useEffect, useState } from 'react';

import type { SessionUser } from '@/core/session/sessionUser';
import { keyValueStore } from '@/platform/keyValueStore';

/** The sections that start folded. */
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

export type SectionTitle = (typeof HOME_COLLAPSED_BY_DEFAULT)[number];

export interface CommandCenterPreferences {
  /** False until the device has said so. */
  readonly isExpanded: boolean;
  setExpanded(isExpanded: boolean): void;
  readonly collapsed: readonly string[];
  toggleSection(title: SectionTitle): void;
  /** The alerts that were opened or marked. */
  readonly readIds: readonly string[];
  markRead(ids: readonly string[]): void;
}

/** What the user has folded and read. A sign-out removes it with the other keys that begin with "zozorede.". */
export function useCommandCenterPreferences(user: SessionUser | null): CommandCenterPreferences {
  const userKey = user?.id.trim() || user?.email.trim() || 'signed-in';
  const [expanded, setExpanded] = useStoredText(commandCenterExpandedStorageKey(userKey));
  const [sections, setSections] = useStoredText(`zozorede.command-center.sections.${userKey}`);
  const [reads, setReads] = useStoredText(`zozorede.alert-reads.${userKey}`);
  const storedTitles = listIn(sections);
  // An empty list counts only until the next start: then everything is folded again.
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
  /** Undefined until it was read, null when there is none. */
  readonly text: string | null | undefined;
  /** Written here: what is read later is older. */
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
