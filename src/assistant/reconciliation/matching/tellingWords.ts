import { anywhere } from '@/assistant/language/phrases';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { costKindIn } from '@/records/expenses/costKind';

/** How money moves says nothing of whose it is. */
const OF_ANY_PAYMENT = anywhere(
  'bank, benki, cash, cheque, card, cardless, transfer, transaction, payment, payments, paid, malipo, mapokezi, deposit, ' +
    'withdraw, withdrawal, withdrawals, debit, credit, teller, tellerp, branch, tawi, agent, wakala, mobile, internet, ' +
    'online, simapp, tips, rtgs, tiss, swift, inward, outward, incoming, outgoing, batch, gepg, tigopesa, mpesa, airtel, ' +
    'halopesa, selcom, harbo, logistics, from, kutoka, kwenda, being, with, ' +
    'kupokea, umepokea, imepokelewa, received, kutuma, umetuma, sent',
);

export function wordsOf(text: string): readonly string[] {
  return text.toLowerCase().match(/[a-z]{4,}/g) ?? [];
}

export const isOfAnyPayment = (word: string) => OF_ANY_PAYMENT.test(word);

function tellingWordsOf(one: string, other: string) {
  const [said = [], booked = []] = [one, other].map((text) => wordsOf(text).filter((word) => !isOfAnyPayment(word)));
  // Banks cut words short.
  const isShared = said.some((word) => booked.some((each) => each.slice(0, 4) === word.slice(0, 4)));
  return { areBoth: said.length > 0 && booked.length > 0, isShared };
}

/** Do two texts tell of different payments? Where one says nothing of its own, nobody can tell. */
export function tellOfOthers(one: string, other: string): boolean {
  const { areBoth, isShared } = tellingWordsOf(one, other);
  return areBoth && !isShared;
}

export function tellOfSame(one: string, other: string): boolean {
  return tellingWordsOf(one, other).isShared;
}

const BOUGHT = /\b([a-z]{4,}) purchase\b|\b(?:purchase of|\w*nunua) ([a-z]{4,})\b/i;

/** "Airtime purchase", "Umenunua LUKU": it says what was bought, and no truck needs that. */
export function buysForOffice(narration: string): boolean {
  const [, before, thing = before] = BOUGHT.exec(narration) ?? [];
  return thing !== undefined && isOrdinaryWord(thing) && costKindIn(thing) === null;
}
