import { fieldText } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { isQuestionMessage } from '../language/questionChecks';
import { LEADING_EXCLUSION_WORDS, TRAILING_EXCLUSION_WORDS } from '../reading/exclusionWords';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { readReplyOpening, readYesOrNo } from '../reading/readYesOrNo';
import { findOpenDraftSlots, findSlotAwaitingConfirmation } from '../turn/draftSlots';
import type { Turn } from '../turn/turn';
import { loadPartyNames } from './knownNames';
import { readCommandParts } from './namedParties';

const NOT_THERE = 'ha(?:wa)?ku(?:ja|fika)|ha(?:yu|wa)[pm]o|ha(?:wa)?husiki';
/** Phrases that leave out a request or a person: "hakuja, mtoe" (he didn't come, leave him out). */
const SAYS_WHO_NOT = new RegExp(
  `(?<!\\p{L})(?:${LEADING_EXCLUSION_WORDS}\\s|(?:${TRAILING_EXCLUSION_WORDS}|(?:u?(?:m|wa))(?:to|ondo|ach|ruk)e|${NOT_THERE})(?!\\p{L}))`,
  'iu',
);

const wordsOf = (text: string) => text.toLowerCase().split(/[^\p{L}]+/u);

/** What a reply says about the requests that wait behind the open draft. */
export interface MentionedRequests {
  readonly requests: readonly string[];
  /** True if these requests are deleted. Otherwise they stay in the queue. */
  readonly isOut: boolean;
  /** True if the open draft itself is left out, as in "HC-0365 bado, iondoe" (HC-0365 not yet, remove it). */
  readonly isOpenOut: boolean;
}

const DROPS = new RegExp(
  `(?<!\\p{L})(?:(?:u?(?:m|wa|i|zi|li|ya))?(?:to|ondo|ach|ruk|fut)[ea]|achana|leave|skip|remove|drop|exclude|${NOT_THERE})(?!\\p{L})`,
  'iu',
);
/** "Sio Nassoro, ni Ibrahim" (not Nassoro but Ibrahim) replaces a name, and deletes no request. */
const PUTS_IN_PLACE = /(?<!\p{L})(?:sio|siyo|not|badala ya|instead of)(?!\p{L})/iu;

/** Finds the waiting requests that a reply names. Only names and invoices that occur in no other request count. */
export async function findMentionedRequests(later: readonly string[], turn: Turn): Promise<MentionedRequests | null> {
  const { typedText, session } = turn;
  if (later.length === 0 || isQuestionMessage(typedText) || readNote(typedText).note !== null) return null;
  // A plain yes names nobody, so the lists aren't loaded.
  const names = readYesOrNo(typedText) === 'yes' ? null : await loadPartyNames(turn).catch(() => null);
  if (!names) return null;
  const partiesIn = (text: string) => readCommandParts(text, names).flatMap(({ party }) => party ?? []);
  const isOut = SAYS_WHO_NOT.test(typedText) && !readMentionedAmounts(typedText).some(({ isDoubtful }) => !isDoubtful);
  const invoicesIn = (text: string) => findAllInvoiceReferences(text).map(normalizeAssistantText);
  /** To leave somebody out, one word of the name is enough. */
  const signsOf = (text: string) => [
    ...invoicesIn(text),
    ...partiesIn(text).flatMap(({ name, sorts }) => {
      if (isOut) return wordsOf(name).filter((word) => word.length > 2);
      return sorts.join() === 'account' ? [] : name.toLowerCase();
    }),
  ];
  const said = [...(isOut ? wordsOf(typedText) : []), ...signsOf(typedText)];
  const drafts = findOpenDraftSlots(session).map((slot) => session[slot] ?? {});
  const ofOpen = drafts.flatMap((draft) =>
    Object.values(draft).flatMap((value) => {
      const text = fieldText(value);
      return [...wordsOf(text), text.toLowerCase(), normalizeAssistantText(text)];
    }),
  );
  const requests = later.filter((request) => {
    const ofOthers = [...ofOpen, ...later.filter((other) => other !== request).flatMap(signsOf)];
    return signsOf(request).some((sign) => said.includes(sign) && !ofOthers.includes(sign));
  });
  const own = drafts.flatMap(({ invoiceNumber, ownerLabel, supplierLabel }) =>
    [
      ...wordsOf([ownerLabel, supplierLabel].map(fieldText).join(' ')),
      normalizeAssistantText(fieldText(invoiceNumber)),
    ].filter((word) => word.length > 2 && !later.flatMap(signsOf).includes(word)),
  );
  const namesOpen = own.some((word) => said.includes(word));
  const isOpenOut = namesOpen && DROPS.test(typedText);
  const isClear = namesOpen ? isOpenOut && requests.length === 0 : requests.length > 0;
  if (PUTS_IN_PLACE.test(typedText) && (namesOpen || !isOut)) return null;
  if (isOut && isClear) return { requests, isOut, isOpenOut };
  const isWaiting = findSlotAwaitingConfirmation(session) !== null && readReplyOpening(typedText).answer !== 'yes';
  return requests.length > 0 && isWaiting ? { requests, isOut: false, isOpenOut: false } : null;
}
