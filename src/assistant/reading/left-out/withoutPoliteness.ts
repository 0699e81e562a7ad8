import { beginsWithCommand } from '@/assistant/language/commandWords';
import { tidy } from '@/assistant/language/phrases';
import { wrapped } from '@/core/text/wrapped';
import { withoutHearsay } from './withoutHearsay';

/** A sentence of nothing else asks for nothing: "Good morning.", "Naomba urekodi.", "Thank you in advance." */
const POLITE: ReadonlySet<string> = new Set(
  (
    'habari za ya mama baba dada kaka asubuhi mchana jioni leo mambo vipi hujambo hamjambo shikamoo salaam salamu natumaini mzima wazima salama nzuri njema ' +
    'uko mko boss bosi mkuu ndugu asante asanteni ahsante shukrani nashukuru tunashukuru sana mno kwa msaada wako wenu ushirikiano mapema ' +
    'samahani usumbufu kukusumbua kuwasumbua wote wapendwa jamani yangu pole poleni kazi siku tafadhali naomba ninaomba nakuomba tunaomba urekodi uiandike uirekodi uandike uiweke rekodi ' +
    'malipo hayo hii hiyo hizi good morning afternoon evening day hi hello hey dear sir madam team thank thanks you in advance very much so ' +
    'for your help assistance support appreciated regards best kind apologies sorry the trouble inconvenience have a nice hope are well i am ' +
    'we all please kindly do record it this them to bother disturb everyone guys there mr mrs ms'
  ).split(' '),
);

/** "Baraka hapa." */
const SAYS_WHO = /^\p{Lu}\p{L}+ (?:hapa|here)\W*$/u;
/** "Leo. Jana ilikuwa email tu" says of which day it is. */
const IS_DAY = /^\W*(?:ni\s+)?leo\W*$/i;
export const isPoliteSentence = (sentence: string) =>
  SAYS_WHO.test(sentence.trim()) ||
  (!IS_DAY.test(sentence) && (sentence.toLowerCase().match(/[\p{L}\d']+/gu) ?? []).every((word) => POLITE.has(word)));

const MONEY = String.raw`(?:\d{1,3}(?:,\d{3})+|\d{4,}|\d+(?:\.\d+)?\s?(?:k|m|elfu|laki|mil\p{L}*|thousand)(?!\p{L})|(?:elfu|laki|milioni)\s)`;
/** "Can you take 700k from petty cash for the uniforms?", "unaweza kutoa 50,000 …?": nobody wants to know it. */
const ORDERS_POLITELY = new RegExp(
  String.raw`^\s*(?:(?:can|could|would|will) (?:you|we)\s+(?:please\s+|kindly\s+)?(?=(?:take|get|have|withdraw|pay|top ?up|transfer|move|put|add|give|record|book|charge)\s(?!me\b)[^?]*${MONEY})|` +
    String.raw`(?:un|tun|mn)aweza\s+(?=ku(?:wa|m|i)?(?:to[al]|lip|hamish|ongez|wek|jaz|rekodi|tum)\p{L}*\s[^?]*${MONEY}))([^?]*)\?(?:\s*(?:asante|ahsante|thanks|thank you)(?: sana)?\W*$|\s*(?=[^?]*$))`,
  'iu',
);

/** "Pay off what we owe on the insurance of …" */
const PAYS_OWED =
  /^(.*\b(?:pay|settle|clear))(?: off)? what(?:ever)? (?:we (?:still )?owe|is (?:still )?(?:owed|due|open))(?: (?:on|for))?(?= )/i;

/** "Nimedictate, angalia kama umesikia vizuri": a summary shows it anyway. */
const SEE_IF_HEARD = new RegExp(
  wrapped`
    [\s,.]+(?:(?:please|tafadhali)\s+)?(?:angalia|cheki|hakikisha|check|see|make sure)\s+
    (?:(?:kama|if|whether|that|kwamba|kuwa)\s+)?(?:
      ume(?:ni)?(?:siki|elew|andik|pat|som)\p{L}*|
      you(?:['’]ve| have)?\s+(?:heard|got|understood|wrote|written)(?:\s+(?:it|me|that))?
    )(?:\s+(?:vizuri|sawa ?sawa|sawa|sahihi|vyema|yote|right|correctly|well|properly))?(?=\s*(?:$|[,.;!]))
  `,
  'giu',
);

/** "Kama unaweza kurekodi malipo ya …" is no condition. To whom "kumhamishia" is done, only whoever asks it tells. */
const IF_YOU_CAN =
  /(?<!\p{L})(?:kama|iwapo|ikiwa|if)\s+(?:(?:un|mn|tun)aweza\s+(?=ku(?!m)\p{L}{3})|you (?:can|could)\s+(?=\p{L}))/iu;

/** What somebody asks for as if it were a question. */
export const asOrdered = (words: string) =>
  words
    .replace(IF_YOU_CAN, '')
    .replace(ORDERS_POLITELY, (said, order: string) => {
      const meant = order.replace(/^(?:get|have)(?=\s)/i, 'take');
      return said.length < words.length ? `${meant}. ` : meant;
    })
    .replace(PAYS_OWED, '$1 the outstanding')
    .replace(SEE_IF_HEARD, '');

const TITLES =
  /\b(?:(?:[Mm]rs?|MRS?|[Mm]s|[Bb]w|[Dd]kt|[Dd]r)\b\.?|[Bb]i\.|(?:[Bb]i|[Bb]wana|[Mm]zee|[Nn]dugu)(?=\s+\p{Lu}))\s+(?=\p{L})/gu;
/** "No. 5" and "Tsh. 500" go on. */
const SENTENCE_END = /(?<!\b(?:no|na|tsh|tzs|sh|shs|inv|ref|mil))([.!])\s+|\n+/i;

/** "Can you record it?" orders what stands before it. */
export const ASKS_TO_BOOK = new RegExp(
  wrapped`
    (?<=[.,!]\s*)(?:
      (?:can|could|will|would) you (?:please )?(?:record|book|post|enter) (?:it|this|that)|
      unaweza ku(?:i|zi)(?:rekodi|andika|weka|ingiza)
    )(?: please| tafadhali)?\s*\?\s*$
  `,
  'i',
);

/** "Good morning, may I have …", "Samahani kwa usumbufu, …"; "samahani" alone corrects something. */
const GREETS = new RegExp(
  wrapped`
    ^\s*(
      (?:
        hi+|hello|hallo|hey|good (?:morning|afternoon|evening|day)|mambo|habari|shikamoo|salaam|salamu|niaje|
        hujambo|hamjambo|dear|(?:samahani|sorry|apologies)(?=\s+\p{L})
      )(?!\p{L})[^,;:.\d]{0,50}
    )[,;:]\s*(?=\S)
  `,
  'iu',
);

function withoutGreeting(words: string): string {
  const [opening = '', greeting = ''] = GREETS.exec(words) ?? [];
  // "Hi Grace, …", "Habari accounts, …"
  const isAddress = /^\s*(?:hi+|hello|hallo|hey|habari|dear|mambo|shikamoo)\s+\p{L}+\s*$/iu.test(greeting);
  return opening && (isAddress || isPoliteSentence(greeting)) ? withoutGreeting(words.slice(opening.length)) : words;
}

/** "Kama inawezekana leo", "if possible" */
const IF_POSSIBLE =
  /[\s,]*\b(?:kama\s+(?:ina|ita)wezekana|(?:i|u)kiweze?kana|if\s+(?:at all\s+)?(?:possible|you can|that['’]?s ok(?:ay)?|it['’]?s ok(?:ay)?)|when you can)\b/gi;

/** "…, alafu utaniambia salio jipya" */
const THEN_TELL_ME =
  /[\s,.]+(?:halafu|alafu|kisha|then|and)\s+(?:u(?:ta)?ni(?:ambi|julish|taarifu|onyesh)\p{L}*|(?:let me know|tell me|show me)(?!\p{L}))[^\d]*$/iu;

/** "Before you do: withdraw 40,000 …", while something else is open; "by the way, toa …" */
const DOES_FIRST = new RegExp(
  wrapped`
    ^\s*(?:
      (?:
        before\s+(?:you\s+(?:do(?:\s+(?:that|it))?|continue)|we\s+(?:go on|continue)|that|this)|
        kabla\s+(?:ya\s+(?:hapo|hiyo|hilo|kuendelea)|hatuja\p{L}+|huja\p{L}+)
      )(?:
        \s*[,:–—-]+|
        (?=\s+(?:toa|tuma|lipa|weka|ongeza|hamisha|rekodi|andika|take|withdraw|pay|send|move|put|add|record|top)\s)
      )|(?:first of all|meanwhile|in the meantime|by the way|btw)[\s,:–—-]+
    )\s*(?=\p{L})
  `,
  'iu',
);

/** "Today I mean. Yesterday was only the email" takes nothing back with its second sentence. */
const MEANT_BEFORE = /(?<=\S)[\s,]+(?:i meant?|(?:nili|nime|na)maanisha)(?=\s*[.;!]\s+\S)/giu;

/** What somebody asks for, without the greeting before it, the thanks behind it and the titles of those it names. */
export function withoutPoliteness(words: string): string {
  const plain = asOrdered(withoutHearsay(withoutGreeting(words.replace(DOES_FIRST, '').replace(MEANT_BEFORE, ''))))
    .replace(ASKS_TO_BOOK, '')
    .replace(IF_POSSIBLE, '')
    .replace(THEN_TELL_ME, '')
    .replace(TITLES, '');
  const sentences = plain.split(SENTENCE_END).filter((part) => part !== undefined && !/^[.!]?$/.test(part.trim()));
  const telling = sentences.filter((sentence) => !isPoliteSentence(sentence));
  if (telling.length === 0 || sentences.length === 1) return plain;
  return tidy(telling.map(withoutGreeting).join(', '));
}

/** "Asante kwa jana", "thanks for your help yesterday" */
const FOR_WHAT =
  '(?:kwa|for)(?:\\s+(?:jana|juzi|leo|asubuhi|msaada|majibu|kazi|wako|yesterday|earlier|help|your|the|work|answers?))+';
const THANKS = String.raw`^\s*(?:ah?sante(?:ni)?|thanks?|thank you|thx|shukrani)(?:\s+(?:sana|mno|boss|bosi|kaka|dada|mkuu|so much|a lot|${FOR_WHAT}))*`;
const BEFORE_MORE = new RegExp(String.raw`${THANKS}\s*[.,!;]+\s*(?=\S)`, 'i');
const BEFORE_BUT = new RegExp(String.raw`${THANKS}[\s.,!;]+(?:but|lakini|lkn|ila)\s+(?=\S)`, 'i');

/** "Thanks but cancel", "asante lakini 900k" say nothing by their beginning. */
export const withoutThanksBut = (words: string) => words.replace(BEFORE_BUT, '');

const WELL_THEN = new RegExp(
  wrapped`
    ^\s*(?:
      (?:
        basi|haya|aa+h*|eh|hebu|sasa|naomba|well|right|so|now|before (?:that|this|we (?:go on|continue))|
        kabla ya (?:hapo|hiyo|hilo|kuendelea)
      )[\s,.]+
    )+(?=\p{L}{2})
  `,
  'iu',
);

/** "Basi toa mstari 6", "haya, ya pili iache", "sasa nionyeshe salio": what is said follows. */
export const withoutWellThen = (words: string) => words.replace(WELL_THEN, '');

/** "Habari ya leo ndugu yangu, za sikukuu? …": whoever goes on awaits no answer to it. */
const HOW_ARE_YOU = new RegExp(
  wrapped`
    ^\s*(?:
      habari|mambo|vipi|shikamoo|sala+m\p{L}*|hujambo|hamjambo|hello|hi|hey|how are you|
      good (?:morning|afternoon|evening)
    )(?:
      [\s,]+(?:
        ya|za|yako|zako|zenu|leo|asubuhi|mchana|jioni|siku|siku nyingi|kazi|huko|hapo|ofisini|nyumbani|familia|
        sikukuu|mapumziko|weekend|wikendi|boss|bosi|ndugu|yangu|kaka|dada|rafiki|mkuu|how are you|today|doing|vipi|
        je
      )
    )*\s*[?!.]+\s+(?=\S+\s+\S)
  `,
  'iu',
);

/** "Safi sana. Limebeba kwa bei gani?" */
const PRAISES =
  /^\s*(?:safi|vizuri|poa|kazi nzuri|hongera|good|great|nice|perfect)(?:\s+(?:sana|kabisa|boss|bosi|kaka|dada|mkuu|work|job))*\s*[.!]+\s+(?=\S+\s+\S)/i;

/** "Basi acha, toa ya T 575 DRU", "never mind, show me …": nothing waits that could be left. */
const LEAVES_IT = new RegExp(
  wrapped`
    ^\s*(?:(?:basi|haya|sawa|ok(?:ay)?|aa*h)[\s,]+)*(?:
      w?acha(?:na na(?:yo|zo|o|lo))?|never ?mind|forget (?:it|that)|leave (?:it|that)
    )(?:\s+(?:hiyo|hizo|hilo|hayo|kwanza|tu|basi))*\s*[,.;]\s+(?=(.+))
  `,
  'isu',
);
const withoutLeaving = (words: string) =>
  words.replace(LEAVES_IT, (leaving, next: string) => (beginsWithCommand(next) ? '' : leaving));

/** "Asante. Sasa na ya T 919 DBP" goes on with what was done. */
export function withoutThanks(words: string): string {
  const rest = withoutLeaving(words)
    .replace(HOW_ARE_YOU, '')
    .replace(PRAISES, '')
    .replace(BEFORE_MORE, '')
    .replace(/^\s*(?:(?:ok|okay|sawa|haya|poa|sasa|now)[\s,.]+)+(?=(?:na|and|pia|also|sasa|now)\s)/i, '');
  return isPoliteSentence(rest) ? words : rest;
}

/** "Can you date it 17 October?", "unaweza kuweka tarehe ya jana?" ask for it, and nothing about it. */
export function withoutCanYou(words: string): string {
  const asked = words
    .trim()
    .replace(
      /^(?:je[\s,]+)?(?:can|could|would|will) you\s+(?:please\s+|kindly\s+)?(?=(?:change|make|put|date|set|add|use|move|take|write)\b)/i,
      '',
    );
  const order = asked.replace(
    /^(?:je[\s,]+)?(?:unaweza|utaweza)\s+ku(?=(?:badili|wek|andik|ongez|punguz|ondo)\p{L}*)/iu,
    '',
  );
  return order === words.trim() ? words : order.replace(/\?+\s*$/, '');
}
