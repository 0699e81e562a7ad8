import { FOLLOW_UP_CHIPS } from '../language/followUpChips';
import { ASSISTANT_CAPABILITY_GROUPS } from './capabilities';
import { ASSISTANT_QUICK_PROMPTS } from './quickPrompts';

/** "Na NMB?" (and NMB?) continues an earlier question. */
const GOES_ON = /^na\s/i;

const OFFERED: ReadonlySet<string> = new Set(
  [
    ...FOLLOW_UP_CHIPS,
    ...ASSISTANT_QUICK_PROMPTS.map(({ example }) => example),
    ...ASSISTANT_CAPABILITY_GROUPS.flatMap(({ examples }) => examples),
  ]
    .filter((text) => !GOES_ON.test(text))
    .map((text) => text.toLowerCase()),
);

/** True for texts that the app itself suggests. They are complete requests, whatever the user has asked before. */
export function isAppSuggestion(words: string): boolean {
  return OFFERED.has(words.trim().toLowerCase());
}
