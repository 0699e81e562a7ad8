import { verbForms } from '../reading/verbStems';
import type { MoneyKind } from './moneyKind';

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
