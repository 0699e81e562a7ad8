/*
 * Tells what a payment that isn't booked yet would leave, both of the debt it pays and of the
 * balance it comes from. A question has to pass two tests: it speaks of what will be left, and it
 * has no words over that neither the two names nor the known vocabulary explain. Whatever fails
 * gets an empty string.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';

import { leftOver } from '../../reading/wordAccount';
import type { Turn } from '../../turn/turn';
import type { MoneyKind } from '../moneyKind';
import { fundsOf } from './doubts';

/**
 * "Haitabaki" doesn't match: the letters before "itabaki" rule it out.
 */
const WILL_BE_LEFT =
  /(?<!\p{L})(?:(?:i|zi|ya|li|ki|tu)ta(?:baki|salia)\p{L}*|(?:will|would|['’]ll)\s+(?:\p{L}+\s+){0,2}?(?:be left|remain|have left|still owe)|(?:left|remains?)\s+(?:after|then))(?!\p{L})/iu;
export const asksWhatWillBeLeft = (words: string) => WILL_BE_LEFT.test(words);
const ASKED =
  'itabaki, itabakiwa, zitabaki, yatabaki, litabaki, kitabaki, tutabaki, tutabakiwa, itasalia, baada, hii, hiyo, hapo, humo, hapa, hapohapo, ' +
  'ngapi, kiasi, gani, shilingi, sh, tsh, je, deni, lake, salio, balance, invoice, akaunti, account, bado, then, there, here, ' +
  'will, would, be, left, remain, have, we, they, he, it, that, this, after, how, much, what, s, ll, still, owe, owed, open';

/** "HARBO operations" is what the draft calls the account by its id. */
const labelOf = (draft: JsonRecord, id: string | undefined) => {
  // An account id found under `fromAccountId` leads to `fromAccountLabel`. Without an id no entry
  // matches.
  const [field = ''] = Object.entries(draft).find(([, value]) => id && value === id) ?? [];
  return fieldText(draft[field.replace(/Id$/, 'Label')]);
};

/** "Itabaki ngapi?" below a summary: what its payment leaves owed, and what its money leaves where it comes from. */
export async function tellWhatIsLeft<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
): Promise<string> {
  if (!asksWhatWillBeLeft(turn.words)) return '';
  const source = kind.paidFrom?.(draft) ?? {};
  const [owed, funds] = await Promise.all([kind.owed?.(draft, turn), fundsOf(source, turn.options.token ?? '')]);
  const giver = labelOf(draft, source.accountId ?? source.supplierId);
  // "Mizani itabaki na ngapi?" is about whoever gets it.
  if (leftOver(turn.words, { result: { name: owed?.name, giver }, vocabulary: ASKED }).length > 0) return '';
  // An undefined amount becomes NaN, which fails the comparison below, so nothing is told of it.
  const paid = (currency: string) => Number(currency === 'USD' ? (draft.amountUsd ?? draft.amount) : draft.amount);
  // A debt of 500,000 and a payment of 200,000 leave 300,000. A payment above the amount drops its
  // line, one equal to it tells of zero.
  const rests = [owed && { of: `Deni la ${owed.name}`, ...owed }, funds && { of: `Salio la ${giver}`, ...funds }];
  return rests
    .flatMap((rest) => (rest && paid(rest.currency) <= rest.amount ? rest : []))
    .map(({ of, amount, currency }) => `${of} litabaki ${formatMoneyWithCents(amount - paid(currency), currency)}.`)
    .join('\n');
}
