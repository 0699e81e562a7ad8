import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { verbForms } from '@/assistant/reading/verbStems';
import { answerAsked } from '@/assistant/requests/answerAsked';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { readMessage } from '@/assistant/requests/readMessage';
import { planIn } from '@/assistant/schedules/planIn';
import { truckSpokenOf } from '@/assistant/turn/conversationMemory';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import { withAnswerAtHand } from '@/assistant/turn/handOut';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

const TELLS = 'ambie|andikie|kumbushe?|kumbusha|julishe|taarifu|fahamishe|u?ulize';
/** "… aseme yuko wapi": whoever gets it shall do something, and no file is meant. */
const ASKS_HIM =
  '\\s(?:a|wa)(?:(?:ni|tu|mw?|wa)?(?:seme|taje|eleze|jibu|pigie|rudishie|ambie|ulize|julishe|kumbushe|fahamishe)|' +
  '(?:ambi|uliz|julish|kumbush|fahamish)we)(?!\\p{L})';
/** "Mwambie Jackson …", "wakumbushe kwa whatsapp", "tuma email ya kuwakumbusha …", "tell the driver to …" */
const TELLS_OTHERS = new RegExp(
  `(?<!\\p{L})(?:u?(?:mw?|wa)|ku(?:mw?|wa))(?:${TELLS})(?!\\p{L})|` +
    `(?<!\\p{L})${verbForms('tum-, pelek-')}\\s+(?:ujumbe|sms|meseji|message|text|whatsapp(?=.*${ASKS_HIM}))(?!\\p{L})(?=.*\\s(?:kwa|kumwambia|kuwaambia)\\s)|` +
    '(?:^|[,.;!]\\s*|\\b(?:please|and|then|you)\\s+)(?:(?:tell|ask(?! (?:for|about|if|whether)\\b)|remind|inform|notify|text|message)\\s+(?!me\\b|us\\b)|let\\s+(?!me\\b|us\\b)\\S+(?:\\s\\S+)?\\s+know\\b|' +
    '(?:give|send|drop)\\s+(?!me\\b|us\\b)(?:\\S+\\s+){1,4}?(?:message|text|sms)\\b)',
  'iu',
);
/**
 * "Watumie madereva walioko Rusumo ujumbe kwamba … kesho": the day is a part of the message, and no plan. "Mtumie whatsapp
 * dereva wa … aulizwe amefika lini" sends no list, either.
 */
const SENDS_MESSAGE = new RegExp(
  wrapped`
    (?<!\p{L})(?:u?(?:m|wa)(?:tumie|pelekee|andikie|pe|patie)|(?:ni|tu)(?:andikie|tungie)|(?:write|draft|compose))\s(?:[^\s,.;?]+\s){0,8}?
    (?:ujumbe|sms|meseji|message|text|taarifa(?=\s+(?:ya\s+)?(?:kwamba|kuwa)\s)|whatsapp(?=.*${ASKS_HIM}))
    (?!\p{L})
  `,
  'iu',
);
/** A file goes its own way. */
const NAMES_FILE = /\b(?:pdf|excel|statements?|ripoti|reports?|orodha|list|ambatan\p{L}*|attach\p{L}*)\b/iu;
const OF_MONEY =
  /\b(?:(?:ma)?deni|wanadaiwa|hawaja\p{L}+|hazijalip\p{L}+|invoices?|ankara|malipo|owe\p{L}*|debts?|unpaid|pay(?:ment)?)\b/iu;
const OF_OWNER = /\b(?:mwenye\s+(?:gari|lori)|mmiliki|owner)\b/i;

/** "Wateja wanaodaiwa zaidi ya dola elfu thelathini wapate ujumbe …": whom it is for, and not what it shall say. */
const CHOSEN_PEOPLE = new RegExp(
  wrapped`
    (?<!\p{L})(?:wateja|customers|clients|suppliers|wamiliki|owners|madereva|drivers)\s(?!(?:wote|all)\W*$).+?(?=
      \s+(?:
        wapate|wajulishwe|waambiwe|wakumbushwe|ujumbe|kwamba|ku(?:wa)?kumbush\p{L}+|kwa\s+(?:sms|whatsapp|ujumbe|simu)|
        kabla|by|via|on\s+whatsapp|before|that|to
      )(?!\p{L})|[,.;?!](?!\d)|$
    )
  `,
  'iu',
);

const NOT_SENT =
  'Ujumbe kwa watu wengine siandiki wala situmi: hakuna kilichotumwa. Unaweza kumtumia au kumpigia mwenyewe.';

/** What whoever writes to them himself has to know: what they owe, or their number. */
async function whatToKnow(turn: Turn): Promise<string | null> {
  const { session } = turn;
  // Whoever shall get a file is chosen in WhatsApp, and isn't heard beside it.
  const words = turn.words.replace(/whats\s?app/gi, 'ujumbe');
  const { names, says, plates } = await readMessage({ ...turn, words });
  const customer = names.flatMap(({ meant }) => meant).find(({ kind }) => kind === 'customer');
  const [days] = periodPlacesIn(words);
  const when = days ? ` za ${words.slice(days.from, days.to)}` : '';
  if (customer && OF_MONEY.test(words)) return `invoice${when} za ${customer.name} ambazo hazijalipwa`;
  const person = names.find(({ meant }) => !meant.some(({ kind }) => isPlace(kind)));
  if (person) return `namba ya ${words.slice(person.from, person.to)}`;
  // "Mpe dereva ujumbe" below where a truck is means its own.
  const isOfTruck = says.has('drivers') || OF_OWNER.test(words);
  const plate = plates[0] ?? (isOfTruck ? truckSpokenOf(session.conversationMemory) : undefined);
  if (plate) return `namba ya ${OF_OWNER.test(words) ? 'mmiliki' : 'dereva'} wa ${plate}`;
  const places = names.flatMap(({ meant }) => meant.flatMap(({ kind, name }) => (isPlace(kind) ? name : [])));
  if (says.has('drivers') && places.length > 0) return `namba za madereva walioko ${places.join(' na ')}`;
  return CHOSEN_PEOPLE.exec(words)?.[0] ?? null;
}

const MAILS = /^\W*(?:(?:please|tafadhali|naomba|hebu)\s+)*(?:e-?mail|send|forward|i?tum[ae]|(?:mu?|wa)tumie)\b/i;
const ADDRESS = '[^\\s,;@]+@[^\\s,;@]+\\.[a-z]{2,}';
/** Behind it, what they have done is only the reason: "… They have been asking since morning". */
const LOOSE_ADDRESS = new RegExp(
  `\\s*[,:]\\s*(${ADDRESS})(?:[\\s,.;]+(?:they|he|she|wa(?:me|na|li)|a(?:me|na|li))[^,.;]*\\W*$)?`,
  'i',
);

/** "Email Jengo their statement, accounts@…": the address says to whom it goes. */
export function withAddressee(turn: Turn): Turn {
  const { words, session, options } = turn;
  const addressed = MAILS.test(words) && !isAnythingOpen(session) ? words.replace(LOOSE_ADDRESS, ' to $1') : words;
  return addressed === words ? turn : createTurn(addressed, session, options);
}

/** Nobody is written to from here. */
export async function answerForOthers(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isMessage =
    !NAMES_FILE.test(words) && (SENDS_MESSAGE.test(words) || (TELLS_OTHERS.test(words) && !planIn(words)));
  if (!options.token || !isMessage || isAnythingOpen(session)) return null;
  const question = await whatToKnow(turn);
  const told = question && (await answerAsked({ ...turn, words: question }));
  if (told) return { ...told, message: `${NOT_SENT}\n\n${told.message}` };
  return {
    message: NOT_SENT,
    session: withAnswerAtHand(session),
    suggestions: session.handsOut ? ['Toa PDF', 'Tuma kwa whatsapp'] : [],
  };
}
