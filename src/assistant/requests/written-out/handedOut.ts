import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

/** Files, mails and pages: what they shall hold, and what shall be sent or opened. */
export const HANDED_OUT: readonly OtherWords[] = [
  // "Take me to the page where the suppliers are"
  [
    /\b(?:page|screen|section|place)\s+where\s+(?:i\s+(?:can\s+)?(?:see|find)\s+)?(?:(?:the|our)\s+)?(\w+(?:\s\w+)?)\s+(?:are|is)(?:\s+(?:listed|kept|shown))?\b/gi,
    '$1 page',
  ],
  // "Onesha dashboard ya matengenezo"
  [
    /^\W*(?:u?ni)?(?:one?sh\w*|onyesh\w*|fungu\w*|show|open)\s+(?:the\s+)?dash(?:board|ibodi)\s+(?:ya|of|for)\s+/i,
    'fungua ',
  ],
  // "Tengeneza PDF, iwe na invoices ambazo …": it says only there what is wanted.
  [
    /(?<=^\W*(?:\p{L}+\s+){0,4}(?:excel|pdf|csv|xlsx)),?\s+(?:(?:i|zi|ya)(?:we|kiwa)\s+na|yenye|with|containing)\s+(?=\S+\s+\S)/giu,
    ' ya ',
  ],
  // What a file shall hold, and in which order: all its columns are there.
  [/[\s,]+(?:i|zi|ya)?(?:we|wa)\s+na\s+[^?]*$(?<=\b(?:excel|pdf|csv|xlsx)\b.*)/i, ''],
  // Shillings and dollars have a column each.
  [
    new RegExp(
      wrapped`
        [\s,]+(?:(?:shilingi|shillings?|tzs|tsh|na|and|dola|dollars?|usd|in|kwenye|katika|kwa|each|kila moja)\s+)+(?:
          (?:separate|different|two|their own|its own)\s+columns?|
          (?:columns?|kolamu|safu)\s+(?:tofauti|mbili|mbalimbali|yake|zake)
        )(?!\p{L})
      `,
      'giu',
    ),
    '',
  ],
  // A customer's statement has the payments, too.
  [
    new RegExp(
      wrapped`
        (?<=\bstatement\b.*)[\s,]+(?:weka|iwe|ikiwa|pamoja|with|include|including|showing)\s+
        (?:(?:na|pia|the|their)\s+)*(?:malipo|payments?)(?:\s+(?:yao|yake|yote|pia|too|as well))*(?=\W*$)
      `,
      'gi',
    ),
    '',
  ],
  [/[\s,]+(?:zi|i|ya)pang(?:w|ili)?e\s+(?:kwa|kufuata|kulingana na)\s+\p{L}+/giu, ''],
  // "Yaweke kwa mteja"
  [/\b(?:ya|zi|i)wek(?:e|we)\b/gi, ''],
  // "Funga hiyo, nipeleke kwa suppliers"
  [
    /^\W*(?:funga|close)\s+(?:hiyo|hii|hizo|it|that|this)\b[\s,.]+(?:(?:na|halafu|kisha|and|then)\s+)?(?=\S+\s+\S)/i,
    '',
  ],
  // "Tuma … kwa email yao": to whom it goes, the mail itself finds.
  [
    /(?<=\b(?:\w*tum(?:a|e|ie)|pelekea|peleka|send)\b.*)\b(kwa|kwenye|to) (e-?mail|barua pepe) (?:yao|yake)\b/gi,
    '$1 $2',
  ],
  [
    new RegExp(
      wrapped`
        (?<=\b(?:\w*tum(?:a|ie|ia)|pelekea|peleka|send|e?mail|forward)\b.*)\b(?:kwa|kwenye|to)\s+
        (?:(?:my\s+)?(?:e-?mail|barua pepe)\s+(?:yangu\s+|yao\s+|yake\s+)?)?[^\s,;@]+@[^\s,;@]+\.[a-z]{2,}
      `,
      'gi',
    ),
    'kwa email',
  ],
  // "Drop their invoices in my inbox", "niwekee kwenye email yangu", "shoot me an email with …"
  [
    /\b(?:put|drop|get|leave|stick|shoot)\s+(.+?)\s+(?:in|into|to)\s+(?:my|the)\s+(?:inbox|mailbox|e-?mail)\b/gi,
    'email me $1',
  ],
  [
    /\b(?:(?:u?ni|i|zi)?wek(?:a|e|ee)|iwe|ziwe)\s+(?:kwenye|katika|kwa)\s+(?=(?:e-?mail|barua pepe|mail)\b)/gi,
    'nitumie kwa ',
  ],
  [/\b(?:shoot|drop|write|send)\s+me\s+an?\s+(?:e-?mail|mail)\s+(?:with|of)\s+/gi, 'email me '],
  [/\bkwa njia ya\s+(?=(?:e-?mail|barua pepe|mail|whats)\b)/gi, 'kwa '],
  // "Tuma list … kwa email ya Baraka Komba"
  [
    new RegExp(
      wrapped`
        (?<=^\W*(?:[Nn]aomba\s+)?(?:\p{L}*[Tt]um(?:a|e|ie)|[Pp]eleka|[Ss]end|[Ff]orward)\s.*)\b(kwa|kwenye|to) 
        (e-?mail|barua pepe) (?:ya|of) \p{Lu}\p{L}+(?: \p{Lu}\p{L}+)?(?=\W*$)
      `,
      'gu',
    ),
    '$1 $2',
  ],
  // "Weka kwenye Excel nidownload", "wants to see it on paper"
  [/(?<=\S)\s+ni(?:i|zi)?(?:download|print|save|edit|share)(?!\p{L})/giu, ''],
  [/\bon (?:(?:one|a|the same) )?(?:piece of )?paper\b/gi, ''],
  // Whoever shall get it is chosen in WhatsApp: "mtumie Godfrey Haule whatsapp 0700100111"
  [
    new RegExp(
      wrapped`
        (?<=\b[Ww]hats\s?[Aa]pp\b.*)[\s,]*\b(?:aende nayo|apelekewe|apewe|kwa|to|kwenda kwa)?\s*
        (?:\p{Lu}\p{L}+\s*){0,3},?\s*(?:namba\s+(?:yangu\s+|yake\s+)?)?\b(?:\+?255|0)\d{9}\b
      `,
      'gu',
    ),
    '',
  ],
  // "Deni la Baobab weka kwenye Excel", "top 3 weka excel"
  [/\b(?:na\s+)?(?:ni)?wek(?:a|e|ee)\s+(?:(?:kwenye|katika|kwa|in)\s+)?(?=(?:excel|pdf|csv|xlsx|picha)\b)/gi, 'kwa '],
  // "Boss amesema nimpelekee orodha ya …"
  [/\bni(?:m|wa)?pelekee\b/gi, 'nipe'],
  // "Orodha ya magari …, weka jina la dereva na mteja": what each row shall tell
  [
    new RegExp(
      wrapped`
        (?<=\S)[\s,]+(?:(?:na|pia|and)\s+)?(?:u?wek[ae]|include|put|add)\s+(?:(?:na|pia|also|in)\s+)?
        (?=(?:(?:ma)?jina\s+[ly]a|(?:the\s+)?names?\s+of)\s)
      `,
      'gi',
    ),
    ' pamoja na ',
  ],
  // "Wanataka niwatumie kwenye WhatsApp, niandalie"
  [
    new RegExp(
      wrapped`
        ^\W*(?:(?:wa|a)na(?:taka|omba|hitaji)\s+)?(?:ni|tu)(?:wa|m|mu)tumie\s+(?:(?:kwa|kwenye)\s+)?whats\s?app
        (?:[\s,]+(?:(?:u?ni)?(?:andalie|tengenezee|tayarishie)))?\W*$
      `,
      'i',
    ),
    'tuma kwa whatsapp',
  ],
  // "Fungua sehemu ya payroll", "unifungulie ile sehemu ya mishahara"
  [/\b(?:u?ni)?fungu(?:a|e|lie)\s+(?:ile\s+|hiyo\s+)?(?:sehemu|ukurasa|page|section)\s+(?:[yw]a|of)\s+/gi, 'fungua '],
  [/\bopen (?:up )?(?:the )?(.+?) (?:page|section|screen)\b/gi, 'open $1'],
  // "The December book of QIM TRANSPORT collections"
  [/\bbook\s+(?=(?:of|for)\s)/gi, 'statement '],
  // "Nitengenezee pdf ya …", "mtengenezee pdf"
  [
    new RegExp(
      wrapped`
        \b(?:u?(?:ni|m|wa)|u)?(?:tengeneze+|tengeneza|tengenezee|andalie|andaa|andae|tayarishie|tayarisha|make|prepare)\s+(?:me\s+)?
        (?:an?\s+)?(?=(?:pdf|excel|csv|faili|file|spreadsheet|ripoti|report|list|orodha|statement)\b)
      `,
      'gi',
    ),
    'nipe ',
  ],
  // The rows stay the same.
  [/\b(?:sort(?:ed)?|order(?:ed)?|arranged?) by (?:the )?\w+/gi, ''],
  // "Put the balances into Excel"
  [/\bput\s+(.+?)\s+(?:in|into|on)\s+(?:an?\s+)?(?=(?:excel|pdf|csv|xlsx|spreadsheet)\b)/gi, '$1 in '],
  // "Weka zote mbili kwenye Excel"
  [/^\W*(?:u?ni)?wek(?:a|ee)\s+(.+?)\s+(?:kwenye|katika|kwa)\s+(?=(?:excel|pdf|csv|xlsx|spreadsheet)\b)/gi, '$1 '],
  // "… and email it to me"
  [/\band\s+(?:e-?mail|mail)\s+(?:it|them)\s+(?:to\s+)?me\b/gi, 'by email'],
];
