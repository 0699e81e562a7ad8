import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from '../written-out/otherWords';

/** What is said beside a question, and changes nothing of it. */
export const ASIDES: readonly OtherWords[] = [
  // "Kuna kitu hakiko sawa kwenye spea za T 229 DFC, hebu angalia": whoever doubts them wants to see them.
  [
    /\bkuna\s+(?:kitu|jambo)\s+(?:ha(?:ki|li)(?:ko|po)|si|sio|siyo)\s+sawa\s+(?:kwenye|katika|na)\s+|\b(?:something|there(?:['’]?s| is) something)\s+(?:is |looks |seems )?(?:wrong|not right|off|strange) (?:with|in|about)\s+/gi,
    'onyesha ',
  ],
  // "… and nobody picks up the phone, can you check which truck it is": why it is asked here
  [
    /[\s,]+(?:and|but)\s+(?:no ?(?:body|one)\s+(?:is\s+)?|(?:he|she|they|the driver)\s+(?:do|does|is|are)(?:n['’]t| not)\s+)(?:pick\p{L}*(?:\s+up)?|answer\p{L}*)(?:\s+(?:the|his|her|their|my|our))?(?:\s+(?:phones?|calls?))?(?=\W)/giu,
    '',
  ],
  // "Before I close the year: invoices …", "…, I have two minutes before the car leaves": why it is asked now
  [/^\W*(?:before|kabla)\s[^:?.]{3,50}:\s*(?=\S+\s+\S)/i, ''],
  [
    /(?<=\S\s+\S.*)[,.;]\s*(?:i(?:['’]ve| have)(?: got)?(?: only)?|nina)\s+(?:\p{L}+\s+|\d+\s+)?(?:minutes?|mins?|dakika)(?!\p{L})[^?]*$/iu,
    '',
  ],
  // "Trucks at border, debts of customers. Quick pls"
  [/(?<=\S\s+\S.*)[\s,.;!]+(?:be\s+)?(?:quick(?:ly)?|asap|hurry)(?:\s+(?:up|please|pls|plz|tafadhali))*\W*$/i, ''],
  // "Nilikuwa namaanisha Baobab"
  [/\bnili?kuw?a\s+(?:na)?(?=maanisha\b)/gi, 'nili'],
  // "Aah nilimaanisha Baobab", "ooh ni HL-0312", but no "ah ni T 329 DLR", which may put an order right
  [
    /^\W*(?:o+h|a+h|a{2,}|oops)[\s,]+(?=(?:samahani|sorry|pole|nilimaanisha|namaanisha|i meant?|(?:(?:ni|it's)\s+)?[a-z]{2}-\d{4})\b)/i,
    '',
  ],
  // "Esther Swai amekuja ofisini anataka …": how somebody came to ask
  [
    new RegExp(
      wrapped`
        \b(?:w?a(?:me|li)(?:sha)?(?:kuja|fika|ingia)|(?:yu|wa)[pk]o|came|is here)\s+
        (?:(?:hapa|pale|ofisi(?:ni)?|to|at|in|the|our|office|here|leo|today|sasa|asubuhi)\s+)*(?:na|and)?\s*
        (?=w?ana(?:taka|omba|hitaji)\b|wants?\b|needs?\b)
      `,
      'gi',
    ),
    '',
  ],
  // "Wamelipa au?"
  [/(?<=\S)\s+au\W*$/i, '?'],
  // "Au nakosea?" asks nothing more.
  [/[\s,]+(?:au (?:na|ka|ana|ame|wana|wame)kosea|au sio|au siyo|or am i wrong|am i right)\W*$/i, '?'],
  // "Maduka tunayofanya nayo kazi"
  [/\s+(?:tuna(?:yo|o|zo|ye)fanya\s+(?:na\p{L}+\s+)?kazi|(?:that )?we work with)(?!\p{L})/giu, ''],
  // "Ipo kwenye mfumo wetu"
  [
    /\b(?:kwenye|katika|in)\s+(?:kumbukumbu|rekodi|orodha yetu|our records|our books|our system|our list)(?:\s+zetu)?\b/gi,
    '',
  ],
  // "Top up tulifanya? No leave it, …": only what follows is asked.
  [
    new RegExp(
      wrapped`
        ^.*[,.;:?!…–-]\s*(?:(?:no|hapana|ah+|aa+h?|sorry|samahani|basi|ok(?:ay)?)[\s,.]+)*(?:
          leave (?:it|that)|never ?mind(?: that)?|forget (?:it|that)|scrap that|
          (?:w?acha(?:na)?|sahau|usijali)(?:\s+na)?\s+(?:hiyo|hizo|hilo|hayo|huyo|nayo|kwanza)
        )\b[\s,.:–-]+(?=\S+\s+\S)
      `,
      'is',
    ),
    '',
  ],
  // "Nataka excel ya madeni, nitakaa nayo jioni", "…, nianze kuwapigia simu leo": what for
  [
    new RegExp(
      wrapped`
        (?<=\S\s+\S.*)[,.;]\s*(?:nataka\s+(?=ni(?:m|wa|ka)))?(?:
          (?:ni|tu)(?:ta(?!fadhali|fut|ji)\p{L}{3,}|ka\p{L}{3,}e(?!\p{L}))|
          (?:ni|tu)(?!pe|fungue|peleke|eleze|sikilize|some|one|anze na)\p{L}{3,}(?<![ie]|sh)e(?!\p{L})|
          (?:i|we)(?:['’]?ll| will)\s
        )(?![^?]*(?:\?|(?:ngapi|gani|\blini|\bwapi|\bnini)\b))[^?,;]*$
      `,
      'iu',
    ),
    '',
  ],
  // "Madeni yaliyozidi siku 30, nione nani anatuchelewesha": the list of debts shows it.
  [
    new RegExp(
      wrapped`
        (?<=\b(?:madeni|deni|debts?|unpaid|hazijalipwa)\b.*)[\s,]+(?:(?:ni|tu)(?:one|jue)|(?:so )?(?:i|we) can see)\s+
        (?:ni\s+)?(?:nani|who)\s+(?:w?ana(?:tu)?chelew\p{L}*|(?:is|are|keeps?)\s+(?:delaying|late))
        (?:\s+(?:us|sana|zaidi|kulipa|most))*\W*$
      `,
      'iu',
    ),
    '',
  ],
  // "…, mbona mimi naona bado? Hebu cheki": whether it is so
  [
    new RegExp(
      wrapped`
        [\s,]+mbona\s+(?:(?:mimi|kwangu|hapa|sisi)\s+)*(?:na|tuna|i?na)on(?:a|ekana|yesha)\s+(?:kama\s+)?
        (?:bado|ha(?:i|zi)jalipwa)(?:\s+ha(?:i|zi)jalipwa)?
        (?:[\s,.?]+(?:hebu|naomba|embu)?\s*(?:cheki|angalia|check))?\W*$
      `,
      'i',
    ),
    '?',
  ],
  // "Juma wa accounts anasema T 491 DFG inakula …": who says so is no driver of it.
  [
    /^\W*\p{L}+(?:\s+(?:wa|from|in)\s+\p{L}+)?\s+(?:a(?:na|me)sema|says|said|thinks|anadhani)\s+(?:(?:kwamba|that|eti)\s+)?(?=(?:(?:gari|lori|truck)\s+)?t\s?\d{3}\s?[a-z]{3}\b)/iu,
    '',
  ],
  // "Auditor anataka …"
  [/^\W*(?:the\s+)?(?:auditors?|mkaguzi|wakaguzi)\s+(?:(?:a|wa)na(?:taka|omba|hitaji)|wants?|needs?)\s+/i, 'nataka '],
  // "Auditor kaniuliza kuhusu …"
  [/^\W*\p{L}+\s+(?:ka|ame|ana|ali)(?:ni|tu)?uliz[ai]a?\s+(?:kuhusu|juu ya)\s+/iu, ''],
  // "Is there money in the salary account for this month end?": what lies there today is what there is.
  [
    new RegExp(
      wrapped`
        (?<=\b(?:is there|do we have|have we got|kuna|tuna)\b.*\b(?:money|cash|funds|hela|pesa|fedha)\b.*)\s+
        (?:for|ya|kwa)\s+(?:(?:the|this|next)\s+)?
        (?:month[- ]end|end of (?:the |this )?month|tomorrow|next week|mwisho wa mwezi(?: huu)?|kesho|wiki ijayo)\W*$
      `,
      'i',
    ),
    '?',
  ],
  // By when somebody needs it
  [/[\s,]+(?:kabla ya|before)\s+saa\s+\w+\W*$/i, ''],
  // "Tunadaiwa, au tumeshalipa?"
  [/[\s,]+au\s+(?:tu|u|wa)(?:me)?sha(?:maliza|fanya|lipa|jibu)\w*(?:\s+(?:yote|zote|wote))?\W*$/i, '?'],
  // "Mbona imejazwa mafuta mara tatu?": whoever wonders how often it was sees each time. What was paid twice is sought.
  [/\bmbona\s+(?=(?:\p{L}+\s+){1,4}mara\s+(?:mbili|tatu|nne|tano|\d))(?!\p{L}*lip\p{L}*)/giu, 'naona '],
  [/(?<=\b(?:naona|nimeona)\s(?!.*lip).*)\s+mara\s+(?:mbili|tatu|nne|tano|\d+)\b(?:\s+siku moja\b)?/gi, ''],
  // "What did we spend on it? I see diesel three times, is that right?": the answer shows each of them.
  [
    new RegExp(
      wrapped`
        (?<=\S\s+\S.*)[,.;?]\s*(?:i (?:can )?see|i saw|naona|nimeona)\s(?![^,.;?]*(?:lip|pa(?:id|y)))[^,.;?]*\b
        (?:twice|(?:two|three|four|five|\d+) times|mara (?:mbili|tatu|nne|tano|\d+))\b.*$
      `,
      'iu',
    ),
    '?',
  ],
  // "Si walilipa leo?", "akaunti si ilifungwa?": whoever asks so thinks that it is.
  [/\bsi\s+(?=(?:ni|u|a|tu|wa|i|zi|li|ya)(?:li|me|na)\p{L}{3,}[^?]*\?)/giu, ''],
  // "Nikiwa sipo, gari lilipata safari?", "while I was away": when somebody didn't see it
  [
    /[\s,]*\b(?:(?:ni|tu)kiwa (?:si|hatu)po|wakati (?:si|hatu)(?:ku)?(?:po|wepo)|while i was (?:away|out|gone|off))\b[\s,]*/gi,
    ' ',
  ],
  // "Jumapili pesa ilitoka na mimi sikuwepo"
  [
    /[\s,]+(?:na|and)\s+(?:mimi\s+(?:si|ni)(?:ku)?(?:wa?po|kuwepo)|i was(?:n['’]?t (?:there|here|in)| away| out| off))\b/gi,
    '',
  ],
  // "Kila wiki tunawapa wenye magari pesa. Mwezi huu jumla ni ngapi?": how often it is done, the question asks by itself.
  [
    /\bkila\s+(?:wiki|mwezi|siku)\s+(?=tuna\p{L}+[^.?!]*[.!]\s)|\bevery\s+(?:week|month|day),?\s+(?=we\s[^.?!]*[.!]\s)/giu,
    '',
  ],
  [/(?<=\b(?:tuna\p{L}+|we)\s[^.?!]*)\s(?:mara kwa mara|regularly|every (?:week|month|day))(?=[^.?!]*[.!]\s)/giu, ''],
  // "Tanganyika Lake Traders, the Bujumbura people": who they are, their name tells.
  [
    /(?<=\p{Lu}\p{L}+),\s+(?:the|those|wale|hawa)\s+(?:\p{L}+\s+){0,3}?(?:people|guys|folks|watu|jamaa)(?:\s+wa\s+\p{L}+)?(?=[\s,.?!]*$)/gu,
    '',
  ],
  // "Si ulisema jana T 509 DUC …"
  [/^\W*(?:si\s+)?(?:u|m)li(?:sema|niambia|tuambia)\s+(?:(?:jana|juzi|leo|asubuhi)\s+)?(?:(?:kwamba|kuwa)\s+)?/i, ''],
  // Why somebody asks
  [
    new RegExp(
      wrapped`
        \b(?:wana|ana|ame|wame|kani)\w*pig\w*\s+(?:simu|(?=mara\b))(?:\s*mara\s+\w+)?
        (?:\s+(?:leo|jana|juzi|asubuhi|mchana|jioni|usiku)\b)*
        (?:\s+kila(?:\s+baada ya)?\s+\w+(?:\s+(?:moja|mbili|tatu|tano|kumi|\d+)\b)?)?
      `,
      'gi',
    ),
    '',
  ],
];
