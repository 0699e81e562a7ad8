import { wrapped } from '@/core/text/wrapped';

const SIGN = wrapped`
  (?![\u{1F44D}\u{1F44C}\u2705])(?:\p{Emoji_Presentation}|\p{Extended_Pictographic}\uFE0F)
  [\u200D\uFE0F\p{Emoji_Modifier}\p{Extended_Pictographic}]*
`;
const AT_END = new RegExp(String.raw`(?:\s*${SIGN})+\s*$|^\s*(?:${SIGN}\s*)+|(?<=[,.;:!?]\s*)(?:${SIGN}\s*)+`, 'gu');
const BETWEEN = new RegExp(String.raw`(?:\s*${SIGN})+\s*`, 'gu');

/** "Charles Mfinanga samahani 😅 hawa kina Charles …": what such a sign stands between are two sentences. A thumb says yes. */
export function withoutSmileys(typed: string): string {
  return typed.replace(AT_END, '').replace(BETWEEN, ', ') || typed;
}
