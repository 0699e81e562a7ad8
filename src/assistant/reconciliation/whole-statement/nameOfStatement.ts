import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { isPartOfName } from '@/assistant/reconciliation/statement-file/accountSaid';
import type { AssistantSession } from '@/assistant/turn/session';
import { puts } from '@/assistant/uploads/line-orders/sortedLines';
import { LIST_NAMES } from '@/assistant/uploads/listNames';

const ALL = String.raw`zote|yote|all|everything|zili(?:zo)?baki\w*`;
/** "Sasa zile za benki post zote" */
const THESE = String.raw`(?:zile|hizo|hizi)(?=.*\b(?:${ALL})\b)`;
const OF_SOMEBODY = new RegExp(
  String.raw`(?<=\b(?:${ALL}|${THESE}))\s+(?:za|ya|of|from|for|on|kwenye)((?:\s+[\p{L}\d&-]+)+)`,
  'giu',
);
/** "Zile za benki post zote" */
const THOSE_OF = new RegExp(
  String.raw`\b(?:zile|hizo|hizi|those|the ones)\s+(?:za|of|from|on|kwenye)((?:\s+[\p{L}\d&-]+)+?)\s+(?=(?:\p{L}+\s+)?(?:${ALL})\W*$)`,
  'giu',
);
/** Between names: "statement hii ya Kilimo", "za kwenye statement" */
const JOINS = /^(?:za|ya|la|wa|kwenye|katika|in|on|hii|hiyo|hiki|hicho|of|from|the|this|that)$/i;
const ANY_STATEMENT = new RegExp(
  `^(?:${LIST_NAMES}|statements?|taarifa|benki?|banks?|wallets?|accounts?|akaunti|miamala)$`,
  'i',
);

/** "Post statement yote" */
const ALL_OF_LIST = new RegExp(
  String.raw`(?<!\p{L})(?:${LIST_NAMES}|statements?|taarifa|miamala)\s+(?=(?:yote|zote)(?!\p{L}))`,
  'giu',
);

/** "Post zote za Kilimo", while Kilimo's statement lies open, says no more than "post zote". */
export function withoutNameOfStatement(words: string, { bankReconDraft: draft }: AssistantSession): string {
  if (!isReconDraft(draft)) return words;
  // Of several accounts in a file, what names only one of them chooses it.
  const labels = [draft, ...(draft.next ?? [])].map(({ accountLabel }) => accountLabel);
  const isOwn = (word: string) => ANY_STATEMENT.test(word) || labels.every((label) => isPartOfName(label, word));
  const isOfStatement = (said: string) =>
    said
      .trim()
      .split(/\s+/)
      .every((word) => isOwn(word) || JOINS.test(word));
  const whole = puts(words) ? words.replace(ALL_OF_LIST, '') : words;
  const order = whole.replace(THOSE_OF, (those, said: string) => (isOfStatement(said) ? '' : those));
  return order.replace(OF_SOMEBODY, (whole, said: string) => {
    const named = said.trim().split(/\s+/);
    const end = named.findIndex((word) => !isOwn(word) && !JOINS.test(word));
    const own = end < 0 ? named : named.slice(0, end);
    return own.some(isOwn) ? ['', ...named.slice(own.length)].join(' ') : whole;
  });
}
