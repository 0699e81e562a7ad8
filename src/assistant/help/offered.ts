import { FOLLOW_UP_CHIPS } from '../language/followUpChips';
import { ASSISTANT_CAPABILITY_GROUPS } from './capabilities';
import { ASSISTANT_QUICK_PROMPTS } from './quickPrompts';

/** "Na NMB?" goes on with what was asked. */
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

/** A prompt, an example or a chip of the app: each is whole, whatever was spoken of before it. */
export function isOffered(words: string): boolean {
  return OFFERED.has(words.trim().toLowerCase());
}
