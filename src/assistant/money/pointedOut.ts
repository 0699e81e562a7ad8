import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { hasQuestionWord } from '../language/questionTests';
import { platesIn } from '../reading/readReplyPlate';
import { namesStandingCost } from '../reading/standingCosts';
import { namePlacesIn } from '../reading/wordAccount';
import { isAnythingOpen, openDrafts } from '../turn/draftSlots';
import type { Turn } from '../turn/turn';
import { type PartySort, partyNames } from './knownNames';
import { hasMoney, tellsMoney } from './orderTests';

const SAME = String.raw`(?:(?:hiyo|ile|hilo|lile|huyo|yule)\s?(?:hiyo|ile|hilo|lile|huyo|yule)|hiyo|huyo)`;

interface Pointer {
  readonly sort: PartySort;
  /** What points at one of the sort that the talk has named before. */
  readonly said: RegExp;
  /** The fields of a draft that name him. */
  readonly fields: readonly string[];
}

const POINTERS: readonly Pointer[] = [
  {
    // "Akaunti hiyo hiyo", "hapo hapo", "the same account"
    sort: 'account',
    said: new RegExp(
      String.raw`\b(?:(?:akaunti|account|benki?|bank)\s+${SAME}|hapo\s?hapo|(?:the\s+)?same\s+(?:account|bank))(?!\p{L})`,
      'iu',
    ),
    fields: ['accountLabel', 'fromAccountLabel'],
  },
  {
    // "Mmiliki huyo huyo", "mapato yake", "his revenue"
    sort: 'owner',
    said: /(?:\b(?:mmiliki|owner)\s+)?\bhuyo\s?huyo(?!\p{L})|\bmmiliki\s+huyo(?!\p{L})|(?:the\s+)?same\s+owner(?!\p{L})|(?<=\b(?:mapato|matumizi|revenue|expense)\s+)yake(?!\p{L})|\b(?:his|her)\s+(?=(?:personal\s+)?(?:revenue|income|expense))/iu,
    fields: ['ownerLabel'],
  },
  {
    // "Garage hiyo hiyo", "same supplier"
    sort: 'supplier',
    said: new RegExp(
      String.raw`\b(?:supplier|garage|gereji|garaji|duka)\s+${SAME}(?!\p{L})|(?:the\s+)?same\s+(?:supplier|garage|shop)(?!\p{L})`,
      'iu',
    ),
    fields: ['supplierLabel', 'toSupplierLabel'],
  },
];

/** "Benki ya Pwani · SALARY ACCOUNT" goes by its last part. */
const nameIn = (draft: JsonRecord, fields: readonly string[]) =>
  fields.map((field) => fieldText(draft[field]).split(' · ').at(-1) ?? '').find(Boolean);

/** "QT-0342 too, the full 2,900" came in where the payment before it did. */
export async function withAccountOf(draft: JsonRecord, turn: Turn): Promise<string> {
  const name = nameIn(draft, ['accountLabel']);
  const { account } = await partyNames(turn);
  return name && namePlacesIn(turn.words, account).length === 0 ? `${turn.words}, ${name}` : turn.words;
}

/** What is open, or else what was booked last. */
function spokenOfLast({ session }: Turn): JsonRecord | undefined {
  const [slot] = openDrafts(session);
  return (slot && session[slot]) ?? session.lastOrder?.draft;
}

const GOES_ON = /^(?:na|and|pia|also|kisha|halafu|then)\s+/i;
/** "Na deni la weighbridge ya T 904 DSY, 75,000": below a cost that was paid, another one is to be paid. */
function withVerb({ words, session: { lastOrder } }: Turn): string {
  const isPaid = lastOrder?.isNew === true && lastOrder.draft.mode === 'pay';
  const isCost = namesStandingCost(words) || /\bdeni\b/i.test(words);
  return isPaid && isCost && GOES_ON.test(words) && platesIn(words).length > 0
    ? words.replace(GOES_ON, 'lipa ')
    : words;
}

/** "Mapato ya mmiliki huyo huyo, 500000": an order with the names that it only points at. */
export async function withPointedOut(turn: Turn): Promise<string> {
  const words = isAnythingOpen(turn.session) ? turn.words : withVerb(turn);
  const draft = spokenOfLast(turn);
  const pointers = POINTERS.filter(({ said }) => said.test(words));
  const isOrder = (hasMoney(words) || tellsMoney(turn)) && !hasQuestionWord(words);
  if (!draft || pointers.length === 0 || !isOrder) return words;
  const names = await partyNames(turn);
  return pointers.reduce((order, { sort, said, fields }) => {
    const name = nameIn(draft, fields);
    // "Petty cash Tunduma, hapo hapo" is only in a hurry.
    return name && namePlacesIn(order, names[sort]).length === 0 ? order.replace(said, () => `${name} `).trim() : order;
  }, words);
}
