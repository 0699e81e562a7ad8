import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { CompanyName, NameKind } from '@/records/matching/mentions';

/** Of which firms and which truck one turn of the talk has spoken. */
export interface SpokenOnce {
  readonly firms: readonly CompanyName[];
  /** The only firm that the answer told of: whose load the truck carries, or who has mended it. */
  readonly told?: CompanyName;
  readonly plate?: string;
}

const FIRMS: readonly NameKind[] = ['customer', 'supplier', 'owner'];
export const firmsIn = (names: readonly CompanyName[] = []) => names.filter(({ kind }) => FIRMS.includes(kind));

const onlyOne = <One>([one, another]: readonly One[]): One | undefined => (another ? undefined : one);

const spokenIn = ({ names, plates, told, shown }: AskedBefore): SpokenOnce => ({
  firms: firmsIn(names),
  told: told?.loadOf ?? onlyOne(firmsIn(shown?.names)),
  plate: onlyOne(plates.length > 0 ? plates : (told?.plates ?? [])),
});

const TURNS_KEPT = 3;

/** What the turns before this one have spoken of, whatever they asked; the newest first. */
export const earlierTurns = (before: AskedBefore | undefined): readonly SpokenOnce[] =>
  before ? [spokenIn(before), ...(before.earlier ?? [])].slice(0, TURNS_KEPT) : [];

/** Whom the user has named last, however many trucks or places were spoken of since. */
export const firmsNamedLast = (before: AskedBefore | undefined): readonly CompanyName[] =>
  earlierTurns(before).find(({ firms }) => firms.length > 0)?.firms ?? [];

/** Whom the talk was about last, named or only told. */
export function firmsSpokenOf(before: AskedBefore): readonly CompanyName[] {
  const last = earlierTurns(before).find(({ firms, told }) => firms.length > 0 || told);
  return last?.firms.length ? last.firms : last?.told ? [last.told] : [];
}

export const truckSpokenOfLast = (before: AskedBefore): string | undefined =>
  earlierTurns(before).find(({ plate }) => plate)?.plate;
