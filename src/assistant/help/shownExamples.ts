import { normalizeAssistantText } from '@/records/matching/assistantText';
import { ASSISTANT_CAPABILITY_GROUPS } from './capabilities';
import { ASSISTANT_QUICK_PROMPTS } from './quickPrompts';

const SHOWN = [
  ...ASSISTANT_CAPABILITY_GROUPS.flatMap(({ examples }) => examples.flatMap((example) => example.split(' / '))),
  ...ASSISTANT_QUICK_PROMPTS.map(({ example }) => example),
];

const NAME = /\{[^}]*\}/;
const plain = (text: string) => normalizeAssistantText(text).replace(/\W+/g, ' ').trim();
/** Whatever names somebody puts into it. */
const PATTERNS = [...new Set(SHOWN)].map((example) => new RegExp(`^${example.split(NAME).map(plain).join(' ?.+ ?')}$`));

/** "Nipe summary ya leo", "Nipe hali ya T 123 ABC": one of the requests that the app shows as examples. */
export const isShownExample = (words: string) => PATTERNS.some((pattern) => pattern.test(plain(words)));
