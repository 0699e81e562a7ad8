import { tzs } from '../../answers/reading/answerTexts';
import type { Turn } from '../../turn/turn';
import { readMessage, readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';

const ASKS_ENOUGH = /\b(?:[yz]a kutosha|i?(?:na|ta)tosha|enough)\b/i;
/** "… bila kugusa salary account": what else there is isn't asked for. */
const UNTOUCHED = /[\s,]+(?:bila|without)\s+(?:kugusa|touching)\s[^?.!]*/i;

/** "Operations ina hela ya kutosha kulipa milioni 95?": its balance, if so much lies there. */
export async function enoughInAccount(turn: Turn): Promise<ReadRequest | null> {
  if (!ASKS_ENOUGH.test(turn.words)) return null;
  const { names, amounts, says, plates, numbers } = await readMessage({
    ...turn,
    words: turn.words.replace(UNTOUCHED, ''),
  });
  const [account, another] = names;
  const [amount, more] = amounts;
  if (!account?.meant.every(({ kind }) => kind === 'bank') || another || plates.length + numbers.length > 0)
    return null;
  if (!says.has('canPay') || !amount?.value || more) return null;
  const balance = await readPart(turn, 'salio');
  const currency = amount.currency === 'USD' ? 'USD' : undefined;
  const name = currency ? `USD ${amount.value} au zaidi` : `${tzs(amount.value)} au zaidi`;
  return { ...balance, names: [account], pointsBack: false, limit: { over: amount.value - 1, currency, name } };
}
