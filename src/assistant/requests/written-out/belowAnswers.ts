import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

/** What people say only below an answer. */
export const BELOW_ANSWERS: readonly OtherWords[] = [
  // "And back?" below a road
  [/^\W*(?:and\s+|na\s+)?(?:(?:coming|going|on the way)\s+)?back\W*$/i, 'na kurudi?'],
  // "What have the two cost us this month?"
  [
    /\bthe(?=\s+(?:two|three|four|five)\s+(?:cost|owe|have|had|are|were|did|do|still|together|spend|spent|bring|brought)\b)/gi,
    'those',
  ],
  // "When did this customer last pay?"
  [/\bthis\s+(?=(?:customer|client|supplier|vendor|owner|driver|load|cargo|order|payment|company)\b)/gi, 'that '],
  // "Na safari yenyewe tumetumia ngapi?", "and the trip itself?"
  [/(?<=\b(?:safari|gari|lori|mzigo|invoice|order|oda)\s+)(?:[yw]e|le)nyewe\b/gi, 'hiyo'],
  [/\bthe\s+(?=(?:trip|truck|load|invoice|order)\s+itself\b)/gi, 'that '],
  // "Invoice kongwe kuliko zote hapo": of those in the list above
  [/(?<=\bkuliko\s+(?:zote|yote|wote)\s+)hapo\b/gi, 'kati ya hizo'],
  // "Weka zile za QIM TRANSPORT tu", of a list
  [/^\W*(?:weka|bakiza)\s+(?:zile|yale|wale|hizo)\s+(?=[zyw]a\s.*\s(?:tu|pekee)\W*$)/i, ''],
  // "Na anayemfuata?", "who is next?": whoever comes behind the largest
  [
    new RegExp(
      wrapped`
        ^\W*(?:na\s+|and\s+)?(?:
          (?:nani\s+)?(?:a(?:na|li)(?:ye)?m?|(?:i|li)(?:na|li)(?:yo|lo))fuat(?:a|ia)(?:\s+ni)?(?:\s+(?:nani|ipi))?|
          (?:who(?:['’]?s| is| comes)?\s+)?(?:the\s+)?next(?:\s+one)?|
          (?:who(?:['’]?s| is| comes)?\s+)?after (?:that|them|him|her)|(?:nani\s+)?baada (?:yao|yake)|
          baada ya (?:huyo|hao) (?:ni )?nani(?: mwenye \w+ kubwa)?|
          (?:number|namba) (?:two|mbili|2)(?: (?:ni nani|who is it))?
        )\W*$
      `,
      'i',
    ),
    'wa pili ni nani?',
  ],
  // "Nianze na nani?", "nimpigie nani kwanza?", "who should I call first?"
  [
    new RegExp(
      wrapped`
        ^\W*(?:na\s+|basi\s+|so\s+)?(?:
          (?:ni|tu)anze\s+na\s+(?:nani|yupi|mteja (?:gani|yupi))(?:\s+(?:ku(?:m|wa)?(?:pigia|dai|kumbusha)|leo))*|
          (?:ni|tu)(?:m|wa)(?:pigie|dai|kumbushe)\s+nani\s+kwanza|nani\s+(?:ni|tu)(?:m|wa)(?:pigie|dai|kumbushe)\s+kwanza|
          (?:who|which one)\s+(?:do|should|shall)\s+(?:i|we)\s+(?:(?:call|remind|chase)\s+first|(?:start|begin)\s+with)
        )\W*$
      `,
      'iu',
    ),
    'wa kwanza ni nani?',
  ],
  // "Na aliye juu?", "who is on top?"
  [
    new RegExp(
      wrapped`
        ^\W*(?:na\s+|and\s+)?(?:
          (?:nani\s+)?(?:aliye|yuko|yupo|ni wa)\s+juu(?:\s+kabisa)?(?:\s+ni(?:\s+nani)?)?|
          who(?:['’]?s| is| comes)?\s+(?:on|at the)\s+top
        )\W*$
      `,
      'i',
    ),
    'nani anaongoza?',
  ],
  // "Which truck is on top?"
  [/^(\W*(?:and\s+)?which\s+\p{L}+\s+(?:is|was|comes)\s+)(?:on|at the)\s+top\W*$/iu, '$1the highest'],
  // "November instead"
  [/^\W*(\S.*?)[\s,]+(?:instead|badala yake)\W*$/i, 'samahani, $1'],
  // "Ambao bado ni nani?", "who hasn't yet?"
  [
    new RegExp(
      wrapped`
        ^\W*(?:na\s+|and\s+)?(?:
          ambao\s+bado(?:\s+ni)?\s+(?:a?kina\s+)?nani|nani\s+(?:ambaye\s+)?bado|
          who\s+(?:hasn['’]?t|haven['’]?t|has not|have not)(?:\s+yet)?|who\s+not\s+yet
        )\W*$
      `,
      'i',
    ),
    'ambazo bado?',
  ],
  [/^\W*(?:na\s+)?(?:zi|ya|wa)na(?:zo|yo|o)fuat(?:a|ia)\W*$/i, 'zingine?'],
  // "Ongeza na road licence", below the insurances, and "ongeza na T 281 DWZ", but no amount
  [/^\W*(?:ongeze?a|add|jumlisha)\s+(?:(?:na|and|pia)\s+)+(?=(?:\D|\bT \d{3} [A-Z]{3}\b)+$)/i, 'pamoja na '],
  // "Add T 281 DWZ too"
  [/^\W*(?:ongeze?a|add|include)\s+(T \d{3} [A-Z]{3})\s+(?:pia|too|also|as well)\W*$/i, 'pamoja na $1'],
  // "Punguza, weka za november tu" keeps only these.
  [
    /^\W*(?:(?:punguza|hapana|no|oh|sawa|ok)\W+)*(?:weka|bakiza|keep|leave)\s+(?=(?:[wyz]a|the ones from|those (?:of|from))\s.*\b(?:tu|pekee|only)\W*$)/i,
    '',
  ],
  // "Oh, na za november uziweke humo humo"
  [
    /^\W*(?:(?:oh|ah|sawa|ok)\W+)*na\s+[wyz]a\s+(\D+?)\s+u?(?:zi|ya)?(?:wek|ongez)e?[ae](?:\s+(?:humo|hapo|pia))*\W*$/i,
    'pamoja na za $1',
  ],
  // "Weka na za november humo humo", "add those of november too"
  [
    new RegExp(
      wrapped`
        ^\W*(?:weka|ongeze?a|tia|add|include|put)\s+(?:(?:na|pia|the ones|those)\s+)*(?:[wyz]a|of|from|for)\s+(?=\D+$)
        (.+?)(?:\s+(?:humo|hapo|pia|too|also|as well|in there|in it|to it|to that))*\W*$
      `,
      'i',
    ),
    'pamoja na za $1',
  ],
  [/^\W*(jumla|total)\s+(?:pamoja\s+)?(?:na|with)\s+(?=[wyz]a\s|those\s)/i, 'pamoja na $1 '],
  // "And out?", "in?": what went, and what came in
  [/^\W*((?:na|and)\s+)?(?:(?:going|what went)\s+out|out|nje)(?=(?:\s+(?:leo|today|je))?\W*$)/i, '$1iliyotoka'],
  [/^\W*((?:na|and)\s+)?(?:coming\s+in|in|ndani)(?=(?:\s+(?:leo|today|je))?\W*$)/i, '$1iliyoingia'],
  // "Zote zina invoice?", "do all of them have an invoice?": those that have none tell it.
  [
    /^(\W*(?:(?:na|je|and)\s+)*)(?:zote|yote|wote)\s+((?:zi|ya|wa)na)\s+(?=(?!\w*ngapi\b|kiasi\b)\p{L}+\W*$)/iu,
    '$1ambazo ha$2 ',
  ],
  [
    /^(\W*(?:(?:na|je|and)\s+)*)do (?:they all|all (?:of )?(?:them|these|those)) have (?:an?\s+)?(?=\p{L}+\W*$)/iu,
    '$1which ones are without ',
  ],
  // "Weka za zamani juu"
  [/^weka\s+(?=[ywzl]a\b|kwa\b|list\b|lista\b|orodha\b)/i, ''],
  // "Linaloenda Arusha, hapana linalotoka Arusha"
  [/\b\p{L}+\s+(\p{L}{3,})[\s,.]+(?:hapana|samahani|no|sorry)[\s,.]+(?=\p{L}+\s+\1\b)/giu, ''],
  // "Toa za shilingi, bakisha za dola"
  [
    /^\W*(?:toa|ondoa|remove|drop|leave out)\s+[^,.]+?(?:[,.]\s*|\s(?=(?:na|and)\s))(?:(?:na|and)\s+)?(?:baki(?:za|sha)|baki na|keep)\s+(?=\S)/i,
    '',
  ],
  // "Filter USD"
  [/^\W*filter\s+(?:by\s+|kwa\s+)?(?=(?:[zy]a\s+)?(?:usd|tzs|dola|dollars?|shilingi|shillings?|paid|unpaid)\b)/i, ''],
  // "Za dola tu bila hizo nyingine"
  [
    /\b(tu|pekee|peke yake|only)[\s,]+(?:bila|without)\s+(?:(?:hizo|zile|hao|the)\s+)?(?:nyingine|zingine|wengine|others?)\b/gi,
    '$1',
  ],
  // "Toa zinazorudi, nataka zinazoenda tu"
  [
    new RegExp(
      wrapped`
        ^\W*(?:toa|ondoa|acha|achana na|remove|drop|leave out)\s+[^,.]+[,.]\s*(?:na\s+)?
        (?:(?:nataka|naomba|nipe|baki na|bakiza|i want|keep)\s+)+(?=.*\b(?:tu|pekee|only)\W*$)
      `,
      'i',
    ),
    '',
  ],
  // "Which of the two owes us more?"
  [
    /\b(?:one )?of the (?:two|three|four|five)\b(?=\s+(?:owes?|is|has|have|are|did|was|costs?|pays?|paid)\b)/gi,
    'of them',
  ],
  // "Nataka za kwenda tu, zinazorudi toa"
  [/(?<=\b(?:tu|pekee|only)),\s*(?:\p{L}+\s+){1,4}(?:toa|ondoa|acha|zitoe|ziondoe)\W*$/iu, ''],
];
