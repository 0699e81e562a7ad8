import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';

/** "Niorodheshee", "nitajie", "tell me", "compare": whoever says so wants to hear something, whatever the rest looks like. */
const WANTS_TO_HEAR = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      u?n(?:i|itu)?(?:taji|orodheshe|ambi|onyesh|onesh|tafuti|pati|julish|jumlishi|hesabi)e|u?nipe|
      (?:tu)?(?:u?linganish|angali|chek|kagu)[ae]|kujua|want to (?:see|know|hear)|(?:add|sum) up|show|tell|list|find|compare|check|look|any|
      is every|are all
    )(?!\p{L})
  `,
  'iu',
);

export const wantsToHear = (words: string) => WANTS_TO_HEAR.test(words);

/** "Mpya", "hatujaziingiza", "hazipo", "missing", "not booked yet" */
const IS_NEW = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:m|mi|ma|ki|vi|zi)?pya|new(?: ones?)?|missing|
      ha(?:tu|i|zi|ya|li)ja(?!\p{L}*lip)\p{L}*(?:ingi|andik|wek|rekod|post)\p{L}*|
      (?:can(?:no|['’])t|couldn['’]t)(?: you)? (?:find|see)|(?:si|sio|siyo) [yz]etu|(?:is|are)(?:n['’]t| not) ours|
      ha(?:i|zi|ya|li)(?:po|mo|ko|onekani)|hatu(?:i|zi|ya)?(?:tambui|jui|fahamu)|hatujawahi\p{L}*|
      (?:never|didn['’]?t) (?:we )?(?:made|make|issued?|raised?|written|write|sent|send)|unknown|
      (?:not|ha(?:i|zi|ya)jawa) (?:yet )?(?:in|there|booked|entered|recorded|posted)
    )(?!\p{L})
  `,
  'iu',
);
/** Of many things: "that we don't have yet" */
const LACKS = /(?<!\p{L})(?:hatuna|(?:do|have|did)(?:n['’]?t| not| we not))(?!\p{L})/iu;

/** "Haifanani", "wametofautiana", "isn't the same", "doesn't match", "wamekosea amount" */
const DIFFERS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*tofauti\p{L}*|ha(?:i|zi|ya|wa|ki)(?:ja|na)?(?:fanan|lingan)\p{L}*|
      (?:si|sio|siyo|not) (?:sawa|the same|equal)|differ\p{L}*|(?:doesn['’]?t|don['’]?t|not) (?:match|agree|tally)|
      mismatch\p{L}*|(?:is|are) off|not like|the same as
    )(?!\p{L})
  `,
  'iu',
);

/** "Wamekosea amount", "one of the amounts is wrong": only ours can tell. */
const IS_WRONG = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      wrong\p{L}*|incorrect\p{L}*|mistakes?|errors?|not (?:right|correct)|
      (?:si|sio|siyo|\p{L}*sicho|\p{L}*siyo|\p{L}*sio) sahihi|(?:wa|a)me\p{L}*kosea|makosa|kosa
    )(?!\p{L})
  `,
  'iu',
);

/** The other side of a comparison */
const WITH_OURS =
  /(?<!\p{L})(?:kwetu|[yzlwc]h?etu|vi?tabu\p{L}*|mfumo\p{L}*|books?|system|ours?|we|sisi|records?)(?!\p{L})/iu;

/** Of another list, and of what was paid, the file tells nothing. */
const OF_OTHERS: readonly Meaning[] = [
  'trucks',
  'drivers',
  'customers',
  'suppliers',
  'debt',
  'owed',
  'unpaid',
  'paid',
  'payments',
  'balance',
];

/** Of an account they are its own lines. */
const OF_ACCOUNT: readonly Meaning[] = ['customers', 'paid', 'payments'];

/** "Orodha ya mteja": whose the open list is. */
const OF_LIST =
  /\b(?:orodha|list|statement|taarifa)\s+(?:[yz]a|of)\s+(?:the\s+)?(?:mteja|customer|supplier)(?:['’]s)?\b/gi;

/**
 * Asks a sentence which lines of the open file the books lack, or have otherwise? It may be said in many ways: what counts is that
 * somebody wants to hear of lines which are new to us, or differ from ours.
 */
export function comparisonAsked(asked: string, isOfAccount = false): 'lacking' | 'different' | null {
  if (!hasQuestionWord(asked) && !asked.includes('?') && !wantsToHear(asked)) return null;
  const words = asked.replace(OF_LIST, ' ');
  const { says, plates, numbers } = readRequest(words);
  const isOfAmounts = IS_WRONG.test(words) && (says.has('amount') || says.has('invoices'));
  const isDifferent = isOfAmounts || DIFFERS.test(words);
  const isWithOurs = isOfAmounts || WITH_OURS.test(words);
  if (isDifferent ? !isWithOurs : !IS_NEW.test(words) && !(isWithOurs && LACKS.test(words))) return null;
  const others = isOfAccount ? OF_OTHERS.filter((meaning) => !OF_ACCOUNT.includes(meaning)) : OF_OTHERS;
  if (plates.length + numbers.length > 0 || others.some((meaning) => says.has(meaning))) return null;
  return isDifferent ? 'different' : 'lacking';
}

/** "Ilishaingizwa", "haijaandikwa", "hatujawapa invoice", "haina invoice", "already booked", "did we enter" */
const IS_BOOKED = new RegExp(
  [
    wrapped`
      (?<!\p{L})(?:ha)?(?:i|zi|li|ya|u|tu|ni)(?:mesha|lisha|me|li|sha|ja)(?:wa|i|zi|li|ya)?
      (?:(?:ingiz|andik|wek|rekod|post)\p{L}*|(?:pa|toa|tolea|tengenezea?|tumia)\s+(?:invoice|ankara))(?!\p{L})
    `,
    String.raw`\b(?:ha)?(?:i|zi|tu)na\s+(?:invoice|ankara)\b`,
    wrapped`
      \b(?:
        (?:already|been|not(?: yet)?) (?:in|there|booked|entered|recorded|posted|invoiced)|
        (?:have|did|has) we (?:already )?(?:book|enter|record|post|invoic)\p{L}*
      )\b
    `,
  ].join('|'),
  'iu',
);
/** Whoever asks when, how much or by whom wants to hear more than a yes. */
const WANTS_MORE =
  /(?<!\p{L})(?:lini|nani|wapi|gani|nini|[iz]+pi|yapi|\p{L}{0,2}ngapi|kiasi|when|who|where|what|which|how)(?!\p{L})/iu;

/** "Ya T 105 DYL ilishaingizwa au bado?": is what it names in the books? */
export function asksWhetherBooked(words: string): boolean {
  if (!IS_BOOKED.test(words) || WANTS_MORE.test(words) || !hasQuestionWord(words)) return false;
  const { says } = readRequest(words);
  return !(['payments', 'paid', 'debt', 'balance'] as const).some((meaning) => says.has(meaning));
}
