import type { Filled } from '@/assistant/money/order-frame/orderFrame';
import { fundsOf } from '@/assistant/money/talk/doubts';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

/** "Lifike 3m", "up to 3m", "until they have 3m": what shall be there, and not what is added. */
const UP_TO = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:mpaka|hadi)(?:\s+(?:wa|li|i)(?:we na|wa na|fik\p{L}+))?|(?:(?:wa|li|i|zi)|ku)?fik(?:e|ie|ia|isha|ishe)|
      (?:until|till|so)\s+(?:that\s+)?(?:they|it|he|she)\s+(?:have|has|is|are|reach(?:es)?)|
      to\s+(?:reach|have|make)|(?<=up\s+)to|(?:salio|balance)\s+(?:(?:li|i)we|should\s+be|must\s+be)
    )(?:\s+(?:kwenye|at|jumla|ya|of))?\s*$
  `,
  'iu',
);

/** An order with the amount that is still to be added, and the reply that tells how it came about. */
export async function filledUpTo(
  { amount, parties }: Filled,
  { words, options }: Turn,
): Promise<{ readonly order: string; readonly told: string } | null> {
  const said = readNamedAmounts(words).find(({ from }) => UP_TO.test(words.slice(0, from)));
  const receiver = parties.to ?? parties.supplier;
  if (!said || !amount || receiver?.sort !== 'supplier' || receiver.records.length > 1) return null;
  // "Ongeza Mpaka 405,000": a supplier is called so.
  if (words.slice(0, said.from).trimEnd().endsWith(receiver.said)) return null;
  const [{ row }] = receiver.records;
  const funds = await fundsOf({ supplierId: fieldText(row.id) }, options.token ?? '');
  const [there, whole] = [funds?.amount ?? 0, amount.value].map((each) => formatMoneyWithCents(each, 'TZS'));
  if (!funds || funds.amount >= amount.value) {
    return { order: '', told: `Sijarekodi kitu: ${receiver.said} ina ${funds ? there : 'salio lisilojulikana'}.` };
  }
  const missing = String(amount.value - funds.amount);
  const before = words.slice(0, said.from).replace(UP_TO, '').trim();
  return {
    order: `${before} ${missing}${words.slice(said.to)}`,
    told: `${receiver.said} ina ${there}: ili ifike ${whole} inaongezwa ${formatMoneyWithCents(Number(missing), 'TZS')}.`,
  };
}
