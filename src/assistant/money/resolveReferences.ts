import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { isQuestionMessage } from '../language/questionChecks';
import { findNameRanges } from '../reading/findUnexplainedWords';
import { mentionsFixedCost } from '../reading/fixedCosts';
import { platesIn } from '../reading/readReplyPlate';
import { findOpenDraftSlots, hasOpenDraftOrAction } from '../turn/draftSlots';
import type { Turn } from '../turn/turn';
import { isPaymentMessage, mentionsAmount } from './commandChecks';
import { loadPartyNames, type PartyType } from './knownNames';

const SAME = String.raw`(?:(?:hiyo|ile|hilo|lile|huyo|yule)\s?(?:hiyo|ile|hilo|lile|huyo|yule)|hiyo|huyo)`;

interface Pointer {
  readonly sort: PartyType;
  /** Words that refer to somebody from an earlier message. */
  readonly said: RegExp;
  /** The fields of a draft that hold the name. */
  readonly fields: readonly string[];
}

const POINTERS: readonly Pointer[] = [
  {
    // "Akaunti hiyo hiyo" (the same account), "hapo hapo" (from the same place)
    sort: 'account',
    said: new RegExp(
      String.raw`\b(?:(?:akaunti|account|benki?|bank)\s+${SAME}|hapo\s?hapo|(?:the\s+)?same\s+(?:account|bank))(?!\p{L})`,
      'iu',
    ),
    fields: ['accountLabel', 'fromAccountLabel'],
  },
  {
    // "Mmiliki huyo huyo" (the same owner), "mapato yake" (his revenue)
    sort: 'owner',
    said: /(?:\b(?:mmiliki|owner)\s+)?\bhuyo\s?huyo(?!\p{L})|\bmmiliki\s+huyo(?!\p{L})|(?:the\s+)?same\s+owner(?!\p{L})|(?<=\b(?:mapato|matumizi|revenue|expense)\s+)yake(?!\p{L})|\b(?:his|her)\s+(?=(?:personal\s+)?(?:revenue|income|expense))/iu,
    fields: ['ownerLabel'],
  },
  {
    // "Garage hiyo hiyo" (the same garage)
    sort: 'supplier',
    said: new RegExp(
      String.raw`\b(?:supplier|garage|gereji|garaji|duka)\s+${SAME}(?!\p{L})|(?:the\s+)?same\s+(?:supplier|garage|shop)(?!\p{L})`,
      'iu',
    ),
    fields: ['supplierLabel', 'toSupplierLabel'],
  },
];

/** The last part of a label: "SALARY ACCOUNT" for "Benki ya Pwani · SALARY ACCOUNT". */
const nameIn = (draft: JsonRecord, fields: readonly string[]) =>
  fields.map((field) => fieldText(draft[field]).split(' · ').at(-1) ?? '').find(Boolean);

/** Adds the draft's account to an order that names none: "QT-0342 too, the full 2,900" went to the same account. */
export async function withDraftAccount(draft: JsonRecord, turn: Turn): Promise<string> {
  const name = nameIn(draft, ['accountLabel']);
  const { account } = await loadPartyNames(turn);
  return name && findNameRanges(turn.typedText, account).length === 0 ? `${turn.typedText}, ${name}` : turn.typedText;
}

/** The open draft, or else the last one booked. */
function spokenOfLast({ session }: Turn): JsonRecord | undefined {
  const [slot] = findOpenDraftSlots(session);
  return (slot && session[slot]) ?? session.lastOrder?.draft;
}

const GOES_ON = /^(?:na|and|pia|also|kisha|halafu|then)\s+/i;
/** After a paid cost, "na deni la weighbridge" (and the weighbridge debt) asks to pay another one. */
function withVerb({ typedText, session: { lastOrder } }: Turn): string {
  const isPaid = lastOrder?.isNew === true && lastOrder.draft.mode === 'pay';
  const isCost = mentionsFixedCost(typedText) || /\bdeni\b/i.test(typedText);
  return isPaid && isCost && GOES_ON.test(typedText) && platesIn(typedText).length > 0
    ? typedText.replace(GOES_ON, 'lipa ')
    : typedText;
}

/** Replaces phrases such as "mmiliki huyo huyo" (the same owner) by the name. */
export async function resolveReferences(turn: Turn): Promise<string> {
  const words = hasOpenDraftOrAction(turn.session) ? turn.typedText : withVerb(turn);
  const draft = spokenOfLast(turn);
  const pointers = POINTERS.filter(({ said }) => said.test(words));
  const isOrder = (mentionsAmount(words) || isPaymentMessage(turn)) && !isQuestionMessage(words);
  if (!draft || pointers.length === 0 || !isOrder) return words;
  const names = await loadPartyNames(turn);
  return pointers.reduce((order, { sort, said, fields }) => {
    const name = nameIn(draft, fields);
    // After a name, "hapo hapo" only means "right away": "petty cash Tunduma, hapo hapo".
    return name && findNameRanges(order, names[sort]).length === 0
      ? order.replace(said, () => `${name} `).trim()
      : order;
  }, words);
}
