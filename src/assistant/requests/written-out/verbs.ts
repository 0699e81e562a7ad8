import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

/** Forms of verbs that are written apart, with a dash, or as they are spoken: each gets its common form. */
export const OTHER_VERB_FORMS: readonly OtherWords[] = [
  // "Weka miamala yake ya mwezi huu": what the books hold of some days is shown, and nothing is entered.
  [
    new RegExp(
      wrapped`
        (?<=^|[.!?,]\s+)(?:u?ni)?wek(?:a|ee)\s+
        (?=(?:miamala|transactions?|gharama|matumizi|malipo|invoices?|ankara|safari)\s[^.?!]*\b(?:mwezi|wiki|jana|month|week|yesterday|${MONTHS})\b)
        (?!.*(?:\d{5}|\d,\d{3}|\b(?:elfu|laki|milioni|mpya|zote|excel|pdf|csv)\b|\dk\b))
      `,
      'giu',
    ),
    'onyesha ',
  ],
  // "Nani hajatuma location?", "who hasn't shared their live location?": a position is posted.
  [
    /(?<!\p{L})(ha(?:wa|zi|ya|li|i)?ja)(?:ni|tu)?(?:tum|sha?re|to|wek|update)\p{L}*\s+(?:live\s+)?(?:location|position|gps|mahali)(?:\s+(?:yake|yao|zao))?(?!\p{L})/giu,
    '$1posti position',
  ],
  [
    /\b(?:not|\w+n['’]?t)\s+(?:yet\s+)?(?:sen[dt]|shared?|given?|updated?)\s+(?:(?:me|us|in|any|an?|the|their|his|its|live)\s+)*(?:locations?|positions?|gps)\b/gi,
    'not posted position',
  ],
  // "Tumesahau kuwalipa": who forgot it hasn't done it.
  [/\btu(?:me|li)sahau ku(?=\p{L}{4,})/giu, 'hatuja'],
  [/\b(?:did )?we (?:have )?forg[oe]t(?:ten)? to invoice\b/gi, 'not invoiced'],
  // "Why hasn't Kopa Ridge paid?"
  [/(?<=\bwhy )(?:has|have)(?:n['’]?t| not) (?!(?:we|i)\b)([^,.?]+?) (?:yet )?(?=paid\b)/gi, '$1 not '],
  // "Magari yaendayo Lubumbashi"
  [
    /(?<!\p{L})(i|li|zi|ya|a|wa|vi|ki)(enda|toka|elekea|rudi|pita|beba|daiwa|tumika|subiri)(yo|lo|zo|ye|o|vyo|cho)(?!\p{L})/giu,
    '$1na$3$2',
  ],
  // "Yaliyokwisha kufika", "wamekwisha kulipa": they have done so.
  [/\b(\p{L}+?)kwisha\s+ku(?=\p{L}{3,}a\b)/giu, '$1'],
  // "Yaliyokwisha wasili"
  [/\b(\p{L}+?)kwisha\s+(?=(?:wasili|fika|rudi|shusha|pakia|ondoka|lipa|lipwa)\b)/giu, '$1'],
  // "Imekuwa ikitugharimu", "wamekuwa wakilipa": they do so all the time.
  [
    /(?<!\p{L})(?:ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)(?:me|li)kuwa\s+(ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)ki(?=\p{L}{3,})/giu,
    '$1na',
  ],
  // "Owners waligawiwa shilingi ngapi?": their share was paid to them.
  [/\b(w?a(?:li|me(?:sha)?))(?:gawi(?:li)?wa|gaiwa)\b/gi, '$1lipwa'],
  // "Yamelipiwa?": of things, it says that they are paid. A person for whom somebody paid got no money.
  [/(?<!\p{L})((?:ha)?(?:i|zi|li|ya)(?:li|me|mesha|ja|si|sha)(?:yo|zo|lo)?lip)iwa(?!\p{L})/giu, '$1wa'],
  // "Nirushie madeni"
  [/\bni(?:rushi|dondoshe)e+\b/gi, 'nitumie'],
  // "Tumeingiza ngapi na kutoa ngapi?": what is joined to a verb was done by the same, and is no order.
  [
    /\b((?:tu|a|wa|i|zi|li|ya)(?:me|li))(\p{L}{3,}\b[^.?!]*?\s(?:na|au)\s+)ku(?!bwa\b|tok(?!a\s+(?:\w*ngapi|kiasi))|anzi|hus|eleke|tum|w[ae]\b|j[ae]\b)(?=\p{L}{3,})/giu,
    '$1$2$1',
  ],
  // "Ime-approve", "zilizo-expire"
  [/\b([a-z]{1,5}(?:me|na|li|sha)(?:[yzl]?o|ye)?)-([a-z]+)\b/gi, '$1$2'],
  // "Kum-invoice"
  [/\bku(?:m|wa|tu)?-(?=[a-z]{3})/gi, ''],
  // "Zilizo expire"
  [
    /\b((?:ha)?(?:ni|tu|u|a|m|wa|i|zi|li|ya|vi|ki)(?:me(?:sha)?|li|ja|na)(?:yo|zo|lo|ye|vyo|cho|o)?)\s+(?=(?:expire|approve|offload|load|delay|pay)d?\b)/gi,
    '$1',
  ],
  // "Mara ya mwisho kuweka hela ilikuwa lini?", "… kumuongezea Iringa": it was done.
  [/\b(mara ya mwisho\s+)ku(?=(?:weka|ongeza|jaza|ingiza)\b|(?:m|wa(?!sil))\p{L}{3,}a(?!\p{L}))/giu, '$1tuli'],
  // "When did we last top it up?"
  [/\btop (it|them|that) up\b/gi, 'top up $1'],
  // "Kassim Mfinanga anastahili kulipwa kiasi gani?"
  [/(?<!\p{L})(w?a)na(?:stahili|paswa|takiwa)\s+kulipwa\s+(?=kiasi|\w*ngapi|sh(?:ilingi)?\b)/giu, '$1natudai '],
  // "When did we last send them money?"
  [/\b((?:did )?we) last (?=sen[dt]\b)/gi, 'last time $1 '],
  // "Which supplier gave the most?" gave it to us.
  [/\b(suppliers?\s+gave)\b(?!\s+us\b)/gi, '$1 us'],
  // "We topped Bima Salama up", "tulipo-top up"
  [/\b(we\s+top(?:ped)?)\s+((?:\p{L}+\s+){1,3}?)up\b/giu, '$1 up $2'],
  [/\btu(?:li|me)(?:po|yo|zo)?[ -](?=top\s?up\b)/gi, ''],
  // "Tulitop up"
  [/\b(\p{L}{2,6}top)\s+(?=up\b)/giu, '$1'],
  // "Tume lipa", "haija fika"
  [
    /\b((?:ni|tu|u|a|m|wa|i|zi|li|ya)me|ha(?:tu|wa|i|zi|li|ya)?ja)\s+(?=(?:lip|fik|paki|shush|tok|ondok|ish|anz|maliz|rudi|vuk|chelew|wek|poke)[a-z]*\b)/gi,
    '$1',
  ],
  // "Magari tuliyo nayo"
  [/\btuli(?:yo|zo|cho|lo)\s+na(?:yo|zo|cho|lo)\b/gi, ''],
  // "Wanalipaga" is what they mostly do.
  [/\b((?:a|wa|i|zi|ya|li|tu|hu)(?:na|li)\w{3,}a)ga\b/gi, '$1'],
  // "Pesa iliyoingia na kutoka"
  [/\b(\w*ingia(?:yo|zo)?)\s+na\s+kutoka\b(?!\s+(?:kwa|kwenye)\b)/gi, '$1 na iliyotoka'],
  // "Bila kumalizika", "bila kulipwa": what hasn't come about.
  [/\bbila ku(?=(?:lipwa|malizika|kamilika|fika|rudi|shusha|idhinishwa|thibitishwa)\b)/gi, 'haija'],
  // "Ilotoka", "zilobaki", "walolipa"
  [/\b(i|ya)lo(?=[a-z]{3,}a\b)/gi, '$1liyo'],
  [/\bzilo(?=[a-z]{3,}a\b)/gi, 'zilizo'],
  [/\bwalo(?=[a-z]{3,}a\b)/gi, 'walio'],
];
