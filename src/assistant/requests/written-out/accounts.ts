import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

/** What lies on accounts, came in and went out. */
export const OF_ACCOUNTS: readonly OtherWords[] = [
  // "Do we have a deposit with them?": what lies there, and not what was put there
  [/(?<=\b(?:have|much) (?:(?:a|any|some) )?)deposit(?= (?:do we have )?with\b)/gi, 'money'],
  // "US dollars", "shilingi za Tanzania"
  [/\b(?:tanzanian?|american|us)\s+(?=(?:shillings?|dollars?)\b)|(?<=\bshilingi)\s+za\s+(?:ki)?tanzania\b/gi, ''],
  // What lies with somebody for the company
  [
    /\b(?:salio la\s+)?(?:[Mm]fuko|[Ff]und)\s+(?:wetu\s+|yetu\s+)?(?:wa|ya|la|kwa|of|at|with)\s+(?=\p{Lu}|qim\b)/gu,
    'salio kwa ',
  ],
  [
    /\b(?:the )?money (?:that )?we(?:['’]ve| have)? (?:deposited|placed|left|kept|put) with (?:them|him|her)\b/gi,
    'balance',
  ],
  // "Salio jipya?", "the new balance": what lies there now
  [/(?<=\b(?:salio|balance))\s+(?:jipya|mpya)\b|\b(?:new|updated)\s+(?=balance\b)/gi, ''],
  // "Float yetu kwa Rusumo", but "fuel float" is an account.
  [
    /(?<!\bfuel\s+)\bfloat\s+(?:yetu\s+|yangu\s+)?(?:iliyo(?:po|ko)\s+)?(?=(?:kwa|with)\s+(?!sasa\b|leo\b|now\b))/gi,
    'salio ',
  ],
  // "Tuna kiasi gani kwao?", "how much do we have with Kibaha?"
  [
    /\btuna\s+(?:kiasi gani|(?:(?:sh(?:ilingi)?|hela|pesa)\s+)?ngapi)\s+(?=kwa(?:o|ke)?\b(?!\s+(?:sasa|leo|jumla|ujumla)\b))/gi,
    'tuna salio kiasi gani ',
  ],
  [/\bhow much do we (?:still )?have (?:left )?(?=(?:with|at)\s)/gi, 'what is our balance '],
  // "Wametuletea nini?", "what did they sell us?": what suppliers brought, we have bought from them.
  [
    /(?<!\p{L})w?a(?:li|me(?:sha)?)tu(?:letea|uzia)(?=\s+(?:nini|vitu|(?:\p{L}+\s+)?(?:gani|ngapi|zipi|yapi))(?!\p{L}))/giu,
    'tumenunua kwao',
  ],
  [/\b(?:did they sell|have they sold) us\b/gi, 'did we buy from them'],
  // "Petty cash ina ngapi na jana ilitoka ngapi?"
  [/\bina\s+ngapi\b(?=\s*(?:$|[?,.;]|na\s))/gi, 'ina kiasi gani'],
  // "Wametuma kiasi gani?", "how much did they send us?": what customers send is money.
  [/(?<!\p{L})w?a(?:li|me(?:sha)?)tuma(?=\s+(?:kiasi gani|ngapi|sh(?:ilingi)?|dola)(?!\p{L}))/giu, '$& pesa'],
  [/(?<=\bhow much\b[^,.;?]*\s)(?:send|sent)(?=\s+us\b)/gi, 'pay'],
  // "When did Twiga Tiles last send money?"
  [/(?<=\bdid\b[^,.;?]*\slast\s)send(?=\s+(?:us\s+)?money\b)/gi, 'pay us'],
  // "Kasha dogo la Dar", "the petty cash in Dar": a till is called by its town.
  [
    new RegExp(
      wrapped`
        \b(?:
          kasha dogo|kasha la (?:fedha|pesa|hela)|(?:fedha|pesa|hela)(?: taslimu)? ndogo ?ndogo(?:\s*\(petty cash\))?|
          cash ?box|petty[- ]cash|till(?=\s+(?:[yi]a|yetu|in|at|i(?:na|me|li)\p{L}*)(?!\p{L})|\W*$)|cash(?=\s+iliyo(?:po|ko)\s+(?!kwenye\b|kwa\b|benki\b|bank\b))
        )(?:\s+(?:in|at|iliyo(?:po|ko)|ya hapa)\b(?!\s+(?:the|our|my|a)\b))?
      `,
      'giu',
    ),
    'petty cash',
  ],
  // "What should be in the till?"
  [/\bwhat should (?:there )?be (?=(?:in|on|there|left)\b)/gi, 'what is '],
  // "When did we last move money to collections?", "was money moved?"
  [/\bmove(?=\s+(?:[a-z]+\s+)?(?:money|funds|cash|dollars?|shillings?)\b)/gi, 'transfer'],
  [/(?<=\b(?:money|funds|cash|dollars?|shillings?)\b[^,.;?]*\s)moved\b/gi, 'transfer'],
  // "Sale of used tyres", "matairi yaliyotumika": no cost
  [/\b(?:used|second[- ]?hand|worn)\s+(?=ty?res?\b|tires?\b|spares?\b|batter)/gi, 'chakavu '],
  [/(?<=\b(?:ma)?tairi\s+)(?:used|yaliyo(?:kwisha\s+)?tumika)\b/gi, 'chakavu'],
  // "Tairi za zamani zilizouzwa": nobody sells others.
  [/(?<=\b(?:ma)?tairi\s+)[zy]a zaman\p{L}*(?=.*\b\p{L}*uz[awio]\p{L}*)/giu, 'chakavu'],
  // "Hela ya kuuza matairi"
  [/\b((?:hela|pesa|fedha|mapato)\s+[zy]a)\s+kuuza\b/gi, '$1 mauzo ya'],
  // "How much left operations yesterday?"
  [
    /\b(much|money|amount|cash)\s+left\s+(?!(?:in|on|with|at|to|for|from|by|over|there|now|today|after|and|kwa|kwenye|of)\b)(?=\p{L})/giu,
    '$1 went out of ',
  ],
  // "Hesabu za magari yake", "the accounts of her trucks": what they brought in and cost
  [
    /\b(?:hesabu\s+za|accounts\s+(?:of|for))\s+(?=(?:(?:his|her|their|the)\s+)?(?:(?:ma)?(?:gari|lori)|trucks?|lorr(?:y|ies))\b)/gi,
    'ripoti ya ',
  ],
  // "Hesabu yake ya Oktoba", of an owner or a truck
  [/\bhesabu\s+(?=(?:yake|zake|yao|zao)\b(?!\s+(?:ni\s+)?\w*ngapi\b))/gi, 'mapato na matumizi '],
  // An account is called "collections", too.
  [/\bcollections?\s+(?=(?:from|za|kutoka kwa)\s+(?:our\s+)?(?:customers?|clients?|wateja|mteja)\b)/gi, 'payments '],
  // "Money in and money out", "cash in and out", but "money in Tunduma"
  [/\b(?:money|cash) in(,| and| na| vs\.?| versus| against)(?: (?:money|cash))? out\b/gi, 'money received$1 money out'],
  // "How much came in and how much left?"
  [
    /(?<=\b(?:came|come|coming|went) in(?:to)?\b.*\bhow much(?: money)?)\s+left\b(?! (?:to|in|on|with)\b)/gi,
    ' went out',
  ],
  // "Akaunti ya mishahara" is called so.
  [
    new RegExp(
      wrapped`
        (?<!\b(?:namba|number) ya\s)\b(?:akaunti|account|acc|benki)\s+(?:ya(?:\s+kulip(?:i?a))?|(?:tuna|ina)yolipi?a)
        \s+(?:mishahara|mshahara|salary|salaries|payroll)\b(?!\s+[wy]a)
      `,
      'gi',
    ),
    'salary account',
  ],
  // "Amebakiza siku ngapi za likizo?" asks for days, and no money.
  [/\b(?:a|wa|ni)(?:me|na)baki(?:z|sh)?i?[ae]?(?:wa)?\s+(?:na\s+)?(?=siku\b.*\blikizo\b)/gi, 'ana salio la '],
  // "Amebakiza siku ngapi?" below somebody's leave
  [/\b([aw]a?(?:me|na)baki)(?:z|sh)a\s+(?=siku\s+ngapi\b)/gi, '$1 na '],
  // "Less than 5m left", but "left for Dar": where nothing went out, as above, something remains.
  [
    /\b(\d\S*|million|thousand|money|funds|stock|litres?|much|many)\s+left\b(?!\s+(?:for|the|from|our))/gi,
    '$1 remaining',
  ],
];
