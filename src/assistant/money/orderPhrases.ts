import { verbForms } from '../reading/verbStems';
import type { PartyNames } from './knownNames';
import type { MoneyKind } from './moneyKind';
import { readNamedOrder } from './namedParties';

const FUNDS = String.raw`(?:(?:pesa|fedha|hela|money|funds|salio|balance)\b\s*(?:(?:la|ya|za|of|to)\b\s*)?)?`;

/** An order in the phrases of a kind. */
export interface PhrasedOrder {
  readonly words: string;
  /** It begins with one of the verbs: nobody else need be asked whether it is meant. */
  readonly hasVerb: boolean;
}

/** "Toa 500000 NMB" as the kind knows it: "cash withdraw 500000 NMB". */
export function orderPhrases(orders: MoneyKind<never>['orders'] = []): (words: string) => readonly PhrasedOrder[] {
  const known = orders.map(({ verbs, opening, needs }) => {
    const verb = String.raw`${verbForms(verbs)}\s*${FUNDS}`;
    const first = verbs ? new RegExp(`^${verb}`, 'i') : /^/;
    // "NMB toa 500000"
    const later = verbs ? new RegExp(String.raw`^((?:\S+\s+){1,3}?)${verb}`, 'i') : null;
    return { opening, needs, first, later, hasVerb: verbs !== '' };
  });
  return (words) =>
    known.flatMap(({ opening, needs, first, later, hasVerb }) => {
      if (needs && !needs.test(words)) return [];
      if (first.test(words)) return { words: `${opening} ${words.replace(first, '')}`, hasVerb };
      return later?.test(words) ? { words: `${opening} ${words.replace(later, '$1')}`, hasVerb: false } : [];
    });
}

type NamedKind = Pick<MoneyKind<never>, 'named' | 'vocabulary' | 'changeWords' | 'loneWords'>;

/** "Selcom ipe puma 300000" as the kind knows it: "balance transfer kutoka selcom kwenda puma kiasi 300000". */
export function asNamedOrder(
  { named, vocabulary = '', changeWords, loneWords = [] }: NamedKind,
  words: string,
  names: PartyNames,
  isStarted: boolean,
): string | null {
  const known = [vocabulary, ...changeWords, ...loneWords].join(', ');
  const order = named ? readNamedOrder(words, names, { verbs: named.verbs, vocabulary: known, isStarted }) : null;
  const opening = order && named?.write(order);
  if (!opening) return null;
  const { amount, day, note } = order;
  return [opening, day, amount && `kiasi ${amount}`, note && `maelezo ${note}`].filter(Boolean).join(' ');
}
