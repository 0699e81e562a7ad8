import { lastRate } from '@/assistant/lists/lastRate';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** "Jumla kwa shilingi?", "dola ni sawa na shilingi ngapi?" */
const IN_SHILLINGS = /(?<!\p{L})(?:kwa|kuwa|sawa na|in|into)\s+(?:the\s+)?(?:tzs|tsh|shilingi|shillings?)(?!\p{L})/iu;
/** "In shillings, and dollars", "kwa shilingi na kwa dola": each in its own money. */
const IN_BOTH =
  /(?:shilingi|shillings?|tzs)(?!\p{L}).*(?<!\p{L})(?:na|and)\s+(?:(?:kwa|za|in|the)\s+)?(?:dola|dollars?|usd)(?!\p{L})|(?:kwa|in)\s+(?:dola|dollars?|usd)\s+(?:na|and)\s/iu;
const TOLD = /^(?!.*sawa na)[^\n]*?(?:TZS ([\d,]+) \+ )?USD ([\d,]+)/;

/** What lies in accounts is told in its own money: whoever wants it in shillings hears what its dollars are worth. */
export async function withWorthInShillings(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const { token } = turn.options;
  const isAsked = IN_SHILLINGS.test(turn.words) && !IN_BOTH.test(turn.words);
  const [, shillings = '', dollars = ''] = isAsked ? (TOLD.exec(result.message) ?? []) : [];
  const rate = dollars && token ? await lastRate(token) : 0;
  if (rate === 0) return result;
  const worth = readableAmount(dollars) * rate;
  const all = shillings ? `, na yote pamoja ${formatMoneyWhole(readableAmount(shillings) + worth)}` : '';
  const told = `USD ${dollars} ni kama ${formatMoneyWhole(worth)}${all}: dola moja ni ${formatMoneyWhole(rate)} kwa invoice ya mwisho.`;
  return { ...result, message: `${told}\n\n${result.message}` };
}
