import { createPhraseRegex } from '../language/phrases';

/** Words that don't tell whose payment it is. */
const OF_ANY_PAYMENT = createPhraseRegex(
  'bank, benki, cash, cheque, card, cardless, transfer, transaction, payment, payments, paid, malipo, mapokezi, deposit, ' +
    'withdraw, withdrawal, withdrawals, debit, credit, teller, tellerp, branch, tawi, agent, wakala, mobile, internet, ' +
    'online, simapp, tips, rtgs, tiss, swift, inward, outward, incoming, outgoing, batch, gepg, tigopesa, mpesa, airtel, ' +
    'halopesa, selcom, harbo, logistics, from, kutoka, kwenda, being, with',
);

export function splitLongWords(text: string): readonly string[] {
  return text.toLowerCase().match(/[a-z]{4,}/g) ?? [];
}

/** True if two texts clearly describe different payments. Banks cut words short, so only the first letters count. */
export function areDifferentPayments(one: string, other: string): boolean {
  const [said, booked] = [one, other].map((text) => splitLongWords(text).filter((word) => !OF_ANY_PAYMENT.test(word)));
  const isShared = said?.some((word) => booked?.some((each) => each.slice(0, 4) === word.slice(0, 4)));
  return Boolean(said?.length && booked?.length) && !isShared;
}
