import { UNITS } from '@/core/money/numberWords';
import { isNearWord } from '@/records/matching/mentions';
import { PLACE_NAMES } from '../answers/logistics/places';
import { MONTHS } from '../reading/readReplyDate';
import { withoutShortForms } from '../reading/writtenForms';
import { isCommonWord, isVerb } from './askedWords';
import { NAMED_PAID_NOTHING, WITH_NOTHING_PAID } from './nothingPaid';
import { withOneMoney } from './oneMoney';

/** What hurried people write short, and phrases that would name something else. */
const SHORT: readonly (readonly [written: RegExp, meant: string])[] = [
  [/\b(?:ngp|ngapp|ngpi|ngap)\b/gi, 'ngapi'],
  [/\b(?:shill?ing[ei]?|sill?ingi|madafu)\b(?<!shilling)/gi, 'shilingi'],
  [/\babt\b/gi, 'about'],
  [WITH_NOTHING_PAID, 'ambazo hazijalipwa kabisa'],
  [NAMED_PAID_NOTHING, 'za $1ambazo hazijalipwa kabisa'],
  [/\bposis?heni\b/gi, 'position'],
  // "Bw. Abdallah Athumani": the stop ends no sentence.
  [/\b(?:bw|bi|mr|mrs|ms|dr|ndg|mh|eng)\.\s*(?=\p{L})/giu, ''],
  // "Tumesahau kuwalipa": who forgot it hasn't done it.
  [/\btu(?:me|li)sahau ku(?=\p{L}{4,})/giu, 'hatuja'],
  [/\b(?:did )?we (?:have )?forg[oe]t(?:ten)? to invoice\b/gi, 'not invoiced'],
  // "Yapo mji wa Ndola", "in the town of Ndola"
  [
    new RegExp(
      String.raw`\b(?:mji wa|mjini|jiji la|jijini|nchi ya|nchini|the (?:town|city) of)\s+(?=(?:dar|${PLACE_NAMES.join('|')})\b)`,
      'gi',
    ),
    '',
  ],
  // "Yako hapo border ya Kasumbalesa"
  [
    new RegExp(
      String.raw`\b(?:hapo|hapa|huko|kule|pale)\s+(?=(?:border|boda|mpakani|mpaka wa|${PLACE_NAMES.join('|')})\b)`,
      'gi',
    ),
    '',
  ],
  // "Wasn't updated", "hasn't been invoiced": it is told in one way what nobody has done.
  [
    /\b(?:is|are|was|were|has|have|had)(?:n['’]?t| not) (?:yet )?(?:been |being )?(?=(?:updated|reported|invoiced|billed|loaded|offloaded|unloaded|assigned|approved|confirmed|renewed)\b)/gi,
    'not ',
  ],
  [/\b(?:the )?(?:present|current) (?=(?:week|month|year)\b)/gi, 'this '],
  // "The costs from last week", but "from last week on"
  [/\bfrom (?=(?:yesterday|last (?:week|month|year))\b(?!\s+(?:on|onwards?|to|until|till|up)\b))/gi, 'of '],
  // "How can I reach the driver of … by phone?"
  [
    /\bhow (?:do|can|could|should) (?:i|we) (?:reach|call|phone|ring|contact|get (?:hold of|in touch with)|speak (?:to|with)|talk (?:to|with))\b/gi,
    'phone number of',
  ],
  // "Kuliko wateja wengine wote", "than any other customer": the one at the top is asked for, and none of the others.
  [
    /\bkuliko\s+(?:\p{L}+\s+)?(?:ny|mw|[wmyzlj])?(?:engine|ingine|enzake|enzao)(?:\s+[wyz]ote)?(?!\p{L})|\bthan\s+(?:(?:any|all)\s+)?(?:of\s+)?(?:the\s+)?(?:any(?:body|one)(?:\s+else)?|others?(?:\s+\p{L}+)?|rest)(?!\p{L})/giu,
    'kuliko wote',
  ],
  [/\b(?:gni|gn)\b/gi, 'gani'],
  [/\bzi?p\b/gi, 'zipi'],
  [/\bip\b/gi, 'ipi'],
  // "Zinazofanya safari saa hizi", "the ones on a trip now"
  [
    /(?<!\p{L})(?:i|li|zi|ya)na(?:yo|lo|zo)?fanya safari(?=\W*$| (?:sasa|saa|kwa sasa|leo|ni)(?!\p{L}))/giu,
    'zilizo safarini',
  ],
  [/\b(?<!\bnot )(?:out )?on (?:an? trip|(?:their )?trips)(?=\W*$| (?:right )?now\b| at the moment\b)/gi, 'under way'],
  [/\bnot travell?ing\b/gi, 'not on a trip'],
  [/\btravell?ing\b(?! (?:there|allowances?|costs?|expenses|fees?)\b)/gi, 'under way'],
  // "Magari yaendayo Lubumbashi", "Lubumbashi-bound trucks"
  [
    /(?<!\p{L})(i|li|zi|ya|a|wa|vi|ki)(enda|toka|elekea|rudi|pita|beba|daiwa|tumika|subiri)(yo|lo|zo|ye|o|vyo|cho)(?!\p{L})/giu,
    '$1na$3$2',
  ],
  [new RegExp(String.raw`\b(dar|${PLACE_NAMES.join('|')})[-\s]bound\b`, 'gi'), 'going to $1'],
  // Whichever was issued first is the oldest, but "iliyotangulia" alone is the one before.
  [
    /(?<!\p{L})(?:i|li)li(?:yo|lo)?(?:to|andik|tum|tengenez|funguli)\p{L}*wa kwanza(?!\p{L})|(?<!\p{L})\p{L}+tangulia (?:ku\p{L}+ )?kuliko [zyw]ote(?!\p{L})|(?<!\p{L})ya nyuma (?:zaidi|kabisa)(?!\p{L})|\b(?:was |were )?(?:issued|sent|dated|written) (?:first|earliest)\b/giu,
    'ya zamani zaidi',
  ],
  // "When did it leave?", but "when did he take leave?"
  [/(?<=\b(?:did|does|will)\s+(?:it|they|the\s+\w+|he|she|t\s?\d{3}\s?[a-z]{3})\s+)leave(?=\W*$)/gi, 'set off'],
  [/\bzpo\b/gi, 'zipo'],
  [/\bcm\b(?=\W*$)/gi, 'simu'],
  // "US dollars", "shilingi za Tanzania"
  [/\b(?:tanzanian?|american|us)\s+(?=(?:shillings?|dollars?)\b)|(?<=\bshilingi)\s+za\s+(?:ki)?tanzania\b/gi, ''],
  [/\bw\/o(?:ut)?\b/gi, 'without'],
  // "What have we spent on it since it left Dar?", "tangu itoke Dar": on the trip that it is on
  [
    new RegExp(
      String.raw`\b(?:since (?:it|he|she) (?:left|departed|set off|started)(?: from)?|(?:tangu|toka) (?:i|li|a)(?:lipo)?(?:ondok|tok)[ea])\s+(?:dar(?: es salaam)?|${PLACE_NAMES.join('|')})\b`,
      'gi',
    ),
    'safari hii',
  ],
  // "Gari ambazo dereva hana", "trela hakuna kwenye gari zipi?"
  [
    /\b(dereva|driver|trela|tela|trailer)\s+(?:ha(?:kuna|mna|na|yupo|yuko|lipo|ipo|ina)|(?:is )?missing)(?=\W*$|\s*[,.;?]|\s+(?:kwenye|kwa|ni|sasa|leo|on|from)\b)/gi,
    'bila $1',
  ],
  // "Yaliyokwisha kufika", "wamekwisha kulipa": they have done so.
  [/\b(\p{L}+?)kwisha\s+ku(?=\p{L}{3,}a\b)/giu, '$1'],
  [/\bmda\b/gi, 'muda'],
  [/\b(?:p\.?\s?o\.?\s?box|s\.?l\.?p\b\.?|sanduku la (?:posta|barua))/gi, 'anwani'],
  [/\bnambari\b/gi, 'namba'],
  // "Take me to the page where the suppliers are"
  [
    /\b(?:page|screen|section|place)\s+where\s+(?:i\s+(?:can\s+)?(?:see|find)\s+)?(?:(?:the|our)\s+)?(\w+(?:\s\w+)?)\s+(?:are|is)(?:\s+(?:listed|kept|shown))?\b/gi,
    '$1 page',
  ],
  [/\b(?:statement of accounts?|accounts? statement)\b/gi, 'statement'],
  // "Fundi ametumwa?"
  [/^\W*(?:je\s+|na\s+)?fundi\s+(?:amesha|ame|ali)(?:tumwa|enda|pewa kazi)\W*$/i, 'nani anashughulikia ubovu?'],
  // "Weka zile za QIM TRANSPORT tu", of a list
  [/^\W*(?:weka|bakiza)\s+(?:zile|yale|wale|hizo)\s+(?=[zyw]a\s.*\s(?:tu|pekee)\W*$)/i, ''],
  [/\bsasahi([vz])i\b/gi, 'sasa hi$1i'],
  [
    /^\W*(?:na\s+|and\s+)?(?:(?:nani\s+)?(?:ana(?:ye)?m?|(?:i|li)na(?:yo|lo))fuat(?:a|ia)(?:\s+ni)?(?:\s+(?:nani|ipi))?|(?:who(?:['’]?s| is| comes)?\s+)?(?:the\s+)?next(?:\s+one)?|(?:who(?:['’]?s| is| comes)?\s+)?after (?:that|them|him|her)|(?:nani\s+)?baada (?:yao|yake)|baada ya (?:huyo|hao) (?:ni )?nani(?: mwenye \w+ kubwa)?|(?:number|namba) (?:two|mbili|2)(?: (?:ni nani|who is it))?)\W*$/i,
    'wa pili ni nani?',
  ],
  [/^\W*(?:na\s+)?(?:zi|ya|wa)na(?:zo|yo|o)fuat(?:a|ia)\W*$/i, 'zingine?'],
  [/\bmtu wa ku(?:wasiliana|ongea|zungumza) na(?:o|ye)(?:\s+ni)?(?:\s+nani)?(?=\W*$)/gi, 'simu yao'],
  [/\bnn\b/gi, 'nini'],
  // What lies with somebody for the company
  [
    /\b(?:salio la\s+)?(?:[Mm]fuko|[Ff]und)\s+(?:wetu\s+|yetu\s+)?(?:wa|ya|la|kwa|of|at|with)\s+(?=\p{Lu}|qim\b)/gu,
    'salio kwa ',
  ],
  // "Kasha dogo la Dar", "the petty cash in Dar": a till is called by its town.
  [
    /\b(?:kasha dogo|kasha la (?:fedha|pesa|hela)|(?:fedha|pesa|hela)(?: taslimu)? ndogo ?ndogo(?:\s*\(petty cash\))?|cash ?box|petty[- ]cash)(?:\s+(?:in|at|iliyo(?:po|ko)|ya hapa)\b(?!\s+(?:the|our|my|a)\b))?/gi,
    'petty cash',
  ],
  [/\ba\/c\b/gi, 'account'],
  // "Add the dollar accounts together"
  [/\badd(?:ing)?\s+(?:up\s+)?((?:[^\s,.;?]+\s+){1,6}?)(?:together|up)\b/gi, 'total $1'],
  // "Sale of used tyres", "matairi yaliyotumika": no cost
  [/\b(?:used|second[- ]?hand|worn)\s+(?=ty?res?\b|tires?\b|spares?\b|batter)/gi, 'chakavu '],
  [/(?<=\b(?:ma)?tairi\s+)(?:used|yaliyo(?:kwisha\s+)?tumika)\b/gi, 'chakavu'],
  [/\b((?:hela|pesa|fedha|mapato)\s+[zy]a)\s+kuuza\b/gi, '$1 mauzo ya'],
  // "How much left operations yesterday?"
  [
    /\b(much|money|amount|cash)\s+left\s+(?!(?:in|on|with|at|to|for|from|by|over|there|now|today|after|and|kwa|kwenye|of)\b)(?=\p{L})/giu,
    '$1 went out of ',
  ],
  // "Nani ndio mbaya zaidi?"
  [/(?<=\p{L} )ndi(?:o|yo|ye|e|zo)\s+(?=\p{L})/giu, ''],
  [/\bni(?:rushi|dondoshe)e+\b/gi, 'nitumie'],
  // "Gari za Mariam zinafanya nini wiki hii?"
  [/\b(?:zi|ya)nafanya\s+nini(?:\s+(?:leo|wiki hii|sasa(?:\s+hivi)?|siku hizi|kwa sasa))?\b/gi, 'kila moja liko wapi'],
  // "A summary of how the company did this month"
  [
    /\bhow\s+(?:(?:did|has|have)\s+)?(?:the\s+)?(?:company|business|we)\s+(?:did|do|done|performed?)\b(?=.*\b(?:week|month|year|today|yesterday)\b)/gi,
    'summary',
  ],
  [/\b(?:short|brief|quick)\s+(?=summary\b)/gi, ''],
  [/\bnili?kuw?a\s+(?:na)?(?=maanisha\b)/gi, 'nili'],
  // "Aah nilimaanisha Baobab", but no "ah ni T 329 DLR", which may put an order right
  [/^\W*(?:o+h|a+h|a{2,}|oops)[\s,]+(?=(?:samahani|sorry|pole|nilimaanisha|namaanisha|i meant?)\b)/i, ''],
  // "Ongeza na road licence", below the insurances
  [/^\W*(?:ongeze?a|add|jumlisha)\s+(?:(?:na|and|pia)\s+)+(?=\D+$)/i, 'pamoja na '],
  // "Weka na za november humo humo", "add those of november too"
  [
    /^\W*(?:weka|ongeze?a|tia|add|include|put)\s+(?:(?:na|pia|the ones|those)\s+)*(?:[wyz]a|of|from|for)\s+(?=\D+$)(.+?)(?:\s+(?:humo|hapo|pia|too|also|as well|in there|in it|to it|to that))*\W*$/i,
    'pamoja na za $1',
  ],
  [/^\W*(jumla|total)\s+(?:pamoja\s+)?(?:na|with)\s+(?=[wyz]a\s|those\s)/i, 'pamoja na $1 '],
  // "Esther Swai amekuja ofisini anataka …": how somebody came to ask
  [
    /\b(?:w?a(?:me|li)(?:sha)?(?:kuja|fika|ingia)|(?:yu|wa)[pk]o|came|is here)\s+(?:(?:hapa|pale|ofisi(?:ni)?|to|at|in|the|our|office|here|leo|today|sasa|asubuhi)\s+)*(?:na|and)?\s*(?=w?ana(?:taka|omba|hitaji)\b|wants?\b|needs?\b)/gi,
    '',
  ],
  // "Hesabu za magari yake", "the accounts of her trucks": what they brought in and cost
  [
    /\b(?:hesabu\s+za|accounts\s+(?:of|for))\s+(?=(?:(?:his|her|their|the)\s+)?(?:(?:ma)?(?:gari|lori)|trucks?|lorr(?:y|ies))\b)/gi,
    'ripoti ya ',
  ],
  // "Hesabu yake ya Oktoba", of an owner or a truck
  [/\bhesabu\s+(?=(?:yake|zake|yao|zao)\b(?!\s+(?:ni\s+)?\w*ngapi\b))/gi, 'mapato na matumizi '],
  // "Ni zaidi ya November au?", but "zaidi ya mwezi mmoja"
  [/(?<=\S)\s+au\W*$/i, '?'],
  [
    new RegExp(`\\bzaidi ya(?=\\s+(?:(?:${MONTHS})|(?:mwezi|wiki|mwaka)\\s+(?:uliopita|iliyopita|jana))\\b)`, 'gi'),
    'nyingi kuliko',
  ],
  // "How many n total"
  [/(?<=\S )n(?= \p{L})/giu, 'na'],
  // "Makambako nako"
  [/^\W*(\S+(?:\s\S+)?)\s+na(?:ko|yo|zo|ye)\W*$/i, 'na $1?'],
  [/\bshs\b/gi, 'sh'],
  // An account is called "collections", too.
  [/\bcollections?\s+(?=(?:from|za|kutoka kwa)\s+(?:our\s+)?(?:customers?|clients?|wateja|mteja)\b)/gi, 'payments '],
  // "Au nakosea?" asks nothing more.
  [/[\s,]+(?:au (?:na|ka|ana|ame|wana|wame)kosea|au sio|au siyo|or am i wrong|am i right)\W*$/i, '?'],
  // "Naongea na nani pale?"
  [
    /\b(?:nina|ni|na|tu|tuna)?(?:ongea|ongee|wasiliana|wasiliane|zungumza|zungumze)\s+na\s+(?:nani|nan)\b|\bwho (?:do|should|can) (?:i|we) (?:talk|speak|write) to\b/gi,
    'mtu wa kuongea naye',
  ],
  // "Onesha dashboard ya matengenezo"
  [
    /^\W*(?:u?ni)?(?:one?sh\w*|onyesh\w*|fungu\w*|show|open)\s+(?:the\s+)?dash(?:board|ibodi)\s+(?:ya|of|for)\s+/i,
    'fungua ',
  ],
  // "Expenses module tafuta T 103 DQC"
  [
    /^\W*(\S+(?:\s\S+)?)\s+(?:module|moduli|menu|page|ukurasa)[\s,:]+(tafuta|search|find)\s+(?:for\s+)?(?=\S)/i,
    '$2 $1 ',
  ],
  // "Top 3 weka excel"
  [/\bweka\s+(?=(?:kwenye\s+|katika\s+)?(?:excel|pdf|csv|xlsx)\b)/gi, 'toa '],
  // What a file shall hold, and in which order: all its columns are there.
  [/[\s,]+(?:i|zi|ya)?(?:we|wa)\s+na\s+[^?]*$(?<=\b(?:excel|pdf|csv|xlsx)\b.*)/i, ''],
  [/[\s,]+(?:zi|i|ya)pang(?:w|ili)?e\s+(?:kwa|kufuata|kulingana na)\s+\p{L}+/giu, ''],
  // "Yaweke kwa mteja"
  [/\b(?:ya|zi|i)wek(?:e|we)\b/gi, ''],
  // "Ipo kwenye mfumo wetu"
  [/\b(?:kwenye|katika|in)\s+(?:kumbukumbu|rekodi|our records|our books|our system)(?:\s+zetu)?\b/gi, ''],
  // "Tumeingiza ngapi na kutoa ngapi?": what is joined to a verb was done by the same, and is no order.
  [
    /\b((?:tu|a|wa|i|zi|li|ya)(?:me|li))(\p{L}{3,}\b[^.?!]*?\s(?:na|au)\s+)ku(?!bwa\b|tok(?!a\s+(?:\w*ngapi|kiasi))|anzi|hus|eleke|tum|w[ae]\b|j[ae]\b)(?=\p{L}{3,})/giu,
    '$1$2$1',
  ],
  [/\bwht\b/gi, 'what'],
  // "Yapi yako safari sasa hivi?"
  [
    /\b((?:ya|zi|li|i|yu|wa)[kp]o|(?:ya|zi|li|i|wa)li(?:yo|zo|lo|o)(?:[kp]o)?)\s+(?:(?:kwenye|katika)\s+)?safari\b(?!\s+(?:gani|ngapi|[iu]pi|zipi|[ywzl]a)\b)/gi,
    '$1 safarini',
  ],
  // "And out?", "in?": what went, and what came in
  [/^\W*((?:na|and)\s+)?(?:(?:going|what went)\s+out|out|nje)(?=(?:\s+(?:leo|today|je))?\W*$)/i, '$1iliyotoka'],
  [/^\W*((?:na|and)\s+)?(?:(?:coming|what came)\s+in|in|ndani)(?=(?:\s+(?:leo|today|je))?\W*$)/i, '$1iliyoingia'],
  // "Yanayofuata kuisha"
  [
    /\b(?:i|zi|ya|li)(?:na|taka)(?:yo|zo|lo)fuat(?:a|ia) (?:kuisha|kwisha)|\b(?:are |is )?next to (?:expire|end)\b/gi,
    'zinazoisha karibuni',
  ],
  // "Anafanya kazi ya nani?": whose load it is
  [/\b((?:a|wa|i|zi|li|ya)na)fanya kazi ya (?=nani\b|mteja\b)/gi, '$1beba mzigo wa '],
  // "Magari ya hapa Dar"
  [/\bhapa\s+(?=(?:dar|tanzania|bongo|nchini|mjini|kwetu)\b)/gi, ''],
  [/\b(?:(?:earlier )?this (?:morning|afternoon|evening)|tonight)\b/gi, 'today'],
  [/\b(?:asubuhi|mchana|jioni|usiku) (?:hii|huu|ya leo|wa leo)\b/gi, 'leo'],
  // "Funga hiyo, nipeleke kwa suppliers"
  [
    /^\W*(?:funga|close)\s+(?:hiyo|hii|hizo|it|that|this)\b[\s,.]+(?:(?:na|halafu|kisha|and|then)\s+)?(?=\S+\s+\S)/i,
    '',
  ],
  // "Zote zina invoice?", "do all of them have an invoice?": those that have none tell it.
  [
    /^(\W*(?:(?:na|je|and)\s+)*)(?:zote|yote|wote)\s+((?:zi|ya|wa)na)\s+(?=(?!\w*ngapi\b|kiasi\b)\p{L}+\W*$)/iu,
    '$1ambazo ha$2 ',
  ],
  [
    /^(\W*(?:(?:na|je|and)\s+)*)do (?:they all|all (?:of )?(?:them|these|those)) have (?:an?\s+)?(?=\p{L}+\W*$)/iu,
    '$1which ones are without ',
  ],
  // "Which trucks don't have a driver", "which of our trucks do not have one", "our drivers who do not have a truck"
  [
    /(?<=\b(?:which|what|any|our|the)\s+(?:of\s+\S+\s+)?\S+\s+(?:that\s+|who\s+)?)(?:do|does)(?:n['’]?t| not) have\s+(?:an?y?\s+)?/gi,
    'without ',
  ],
  [/\bjuz\b/gi, 'juzi'],
  [/\bjna\b/gi, 'jana'],
  [/\b(?:wki|wk)\b(?=\s+(?:hii|ili|iyo|ija|ya))/gi, 'wiki'],
  // "T 810 oct" is no plate.
  [/(?<=\bt\s?\d{3}\s+)(?=(?:jan|feb|mar|apr|jun|jul|aug|sep|okt|oct|nov)\b)/gi, 'mwezi '],
  [/\bcku\b/gi, 'siku'],
  // "Jumla ya zote 2"
  [/(?<=\b(?:[wyz]ote|hizo|hizi|hao|hawa|hayo)\s)2(?=\W*$|\s+\p{L})/giu, 'mbili'],
  // No sum: "and the dollar one", "the TZS part"
  [/\b(dollars?|usd|shillings?|tzs) (?:ones?|part|side|portion|half)\b(?: of (?:it|them|that|those))?/gi, '$1'],
  [/\b(?:upande|sehemu) [wy]a (?=(?:shilingi|tzs)\b)/gi, 'za '],
  [/\bj3\b/gi, 'jumatatu'],
  [/\bj4\b/gi, 'jumanne'],
  [/\bj5\b/gi, 'jumatano'],
  [/\bP\s?&\s?L\b/gi, 'faida'],
  // What stands in the records in English
  [/\binjini\b/gi, 'engine'],
  [/\bbetri\b/gi, 'battery'],
  [/\bbreki\b/gi, 'brake'],
  [/\bumeme\b/gi, 'power'],
  [/\byadi\b/gi, 'yard'],
  // "Ime-approve", "zilizo-expire"
  [/\b([a-z]{1,5}(?:me|na|li|sha)(?:[yzl]?o|ye)?)-([a-z]+)\b/gi, '$1$2'],
  // "Kum-invoice"
  [/\bku(?:m|wa|tu)?-(?=[a-z]{3})/gi, ''],
  // "Tumewahi kuwapa invoice …?"
  [/\b(?:ni|u|a|tu|m|wa)(?:me|li)(?:sha)?wahi\s+(?=\S)/gi, ''],
  // "How much came in and how much left?"
  [
    /(?<=\b(?:came|come|coming|went) in(?:to)?\b.*\bhow much(?: money)?)\s+left\b(?! (?:to|in|on|with)\b)/gi,
    ' went out',
  ],
  // "Top up tulifanya? No leave it, …": only what follows is asked.
  [
    /^.*[,.;:?!…–-]\s*(?:(?:no|hapana|ah+|aa+h?|sorry|samahani|basi|ok(?:ay)?)[\s,.]+)*(?:leave (?:it|that)|never ?mind(?: that)?|forget (?:it|that)|scrap that|(?:w?acha(?:na)?|sahau|usijali)(?:\s+na)?\s+(?:hiyo|hizo|hilo|hayo|huyo|nayo|kwanza))\b[\s,.:–-]+(?=\S+\s+\S)/is,
    '',
  ],
  // "Nataka excel ya madeni, nitakaa nayo jioni", "…, nianze kuwapigia simu leo": what for
  [
    /(?<=\S\s+\S.*)[,.;]\s*(?:nataka\s+(?=ni(?:m|wa|ka)))?(?:(?:ni|tu)(?:ta(?!fadhali)\p{L}{3,}|ka\p{L}{3,}e(?!\p{L}))|(?:ni|tu)(?!pe|fungue|peleke|eleze|sikilize|some|one|anze na)\p{L}{3,}(?<![ie]|sh)e(?!\p{L})|(?:i|we)(?:['’]?ll| will)\s)(?![^?]*(?:\?|(?:ngapi|gani|\blini|\bwapi|\bnini)\b))[^?,;]*$/iu,
    '',
  ],
  // "Zilizo expire"
  [
    /\b((?:ha)?(?:ni|tu|u|a|m|wa|i|zi|li|ya|vi|ki)(?:me(?:sha)?|li|ja|na)(?:yo|zo|lo|ye|vyo|cho|o)?)\s+(?=(?:expire|approve|offload|load|delay|pay)d?\b)/gi,
    '$1',
  ],
  // "Akaunti ya mishahara" is called so.
  [
    /(?<!\b(?:namba|number) ya\s)\b(?:akaunti|account|acc|benki)\s+(?:ya(?:\s+kulip(?:i?a))?|(?:tuna|ina)yolipi?a)\s+(?:mishahara|mshahara|salary|salaries|payroll)\b(?!\s+[wy]a)/gi,
    'salary account',
  ],
  // "Tulitop up"
  [/\b(\p{L}{2,6}top)\s+(?=up\b)/giu, '$1'],
  // "Gharama za safari tu, usiweke za mwezi": the costs of trips hold none of these.
  [
    /(?<=\b(?:trips?|safari)\b.*)[\s,]+(?:bila|sio|siyo|usi\p{L}+e|without|not|exclude|excluding)\s+(?:(?:gharama\s+)?za\s+(?:kila\s+)?mwezi|monthly(?:\s+(?:ones|expenses|costs))?)(?=\W*$|[,.;])/giu,
    '',
  ],
  // "Tume lipa", "haija fika"
  [
    /\b((?:ni|tu|u|a|m|wa|i|zi|li|ya)me|ha(?:tu|wa|i|zi|li|ya)?ja)\s+(?=(?:lip|fik|paki|shush|tok|ondok|ish|anz|maliz|rudi|vuk|chelew|wek|poke)[a-z]*\b)/gi,
    '$1',
  ],
  // "Nipe no yake"
  [/\bno\.?\s+(?=(?:yake|yao|zake|zao|ya|ngapi|gani|ipi)\b)/gi, 'namba '],
  [/\b(?:kwann|kwnn)\b/gi, 'kwa nini'],
  [/\bdolari\b/gi, 'dola'],
  [/\bhv\b/gi, 'hivi'],
  [/^\W*(?:remind me|nikumbushe)\s+(?=(?:what|how|who|which|when|where|deni|jina|namba|kama|ni|kazi|majukumu)\b)/i, ''],
  // "Tuma … kwa email yao": to whom it goes, the mail itself finds.
  [
    /(?<=\b(?:\w*tum(?:a|e|ie)|pelekea|peleka|send)\b.*)\b(kwa|kwenye|to) (e-?mail|barua pepe) (?:yao|yake)\b/gi,
    '$1 $2',
  ],
  [
    /(?<=\b(?:\w*tum(?:a|ie|ia)|pelekea|peleka|send|e?mail|forward)\b.*)\b(?:kwa|kwenye|to)\s+(?:(?:my\s+)?(?:e-?mail|barua pepe)\s+(?:yangu\s+|yao\s+|yake\s+)?)?[^\s,;@]+@[^\s,;@]+\.[a-z]{2,}/gi,
    'kwa email',
  ],
  // "Kum-invoice"
  [/\bku(?:m|wa)-(?=[a-z]{3})/gi, ''],
  // "Kopa's invoices"
  [/\b(?!(?:what|who|where|how|that|it|let|there|here)['’])([a-z]{3,})['’]s\b/gi, '$1'],
  [/\b(?:zko|ziok)\b/gi, 'ziko'],
  [/\bofisini\b/gi, 'ofisi'],
  [/\bordha\b/gi, 'orodha'],
  [/\b(?:octoba|oktba)\b/gi, 'oktoba'],
  // "2nadaiwa"
  [/\b2(?=(?:na|me|li)[a-z]{3})/gi, 'tu'],
  [/\b(?:picha (?:nzima|ya (?:kampuni|biashara))|full picture|big picture)\b/gi, 'hali nzima'],
  [/\b(?:kuna )?(?:mapya gani|jipya gani|nini kipya)\b|\bwhat(?:'s| is) new\b/gi, 'hali nzima'],
  [/\bleseni (?:ya|za) usafirishaji\b/gi, 'latra'],
  [/\b(?:milioni|laki|elfu)\s+(?=ngapi\b|gani\b)/gi, 'kiasi '],
  [/\btuli(?:yo|zo|cho|lo)\s+na(?:yo|zo|cho|lo)\b/gi, ''],
  [
    /\b(?:(?:yame|zime|lime|ime)kaa|yuko|ziko|zipo|yapo|yako|iko|liko|standing|parked|idle)\s+(?:tu\s+)?(?:kwenye\s+|in the\s+|at the\s+)?(?:yard|yadi)\b/gi,
    'hayana safari',
  ],
  [/\bmwaka (?:mzima|wote)\b/gi, 'mwaka huu'],
  // "Kabla october haijaisha"
  [
    /\bkabla\s+(?:ya\s+)?((?:mwezi|mwaka|wiki)\s+(?:huu|hii|wa\s+\w+)|(?!ya\b|ha)[a-z]+)\s+(?:ha[a-z]{1,2}jaisha|ku?w?isha)\b/gi,
    'hadi mwisho wa $1',
  ],
  // Whoever shall get it is chosen in WhatsApp: "mtumie Godfrey Haule whatsapp 0700100111"
  [
    /(?<=\b[Ww]hats\s?[Aa]pp\b.*)[\s,]*\b(?:aende nayo|apelekewe|apewe|kwa|to|kwenda kwa)?\s*(?:\p{Lu}\p{L}+\s*){0,3},?\s*(?:namba\s+(?:yangu\s+|yake\s+)?)?\b(?:\+?255|0)\d{9}\b/gu,
    '',
  ],
  // "Mishahara ya Oktoba itakuwa bei gani?", where no time to come is named
  [
    /(?<!\b(?:ujao|ijayo|kesho|next|mwakani|baada ya|kama|tuki\w+|niki\w+)\b.*)\b(?:i|zi|li|ya|u)takuwa\s+(?=(?:bei|kiasi|ngapi|shilingi|sh|jumla)\b)(?!.*\b(?:ujao|ijayo|kesho|next|mwakani|baada ya|tuki\w+|niki\w+)\b)/gi,
    'ni ',
  ],
  // "Auditor anataka …"
  [/^\W*(?:the\s+)?(?:auditors?|mkaguzi|wakaguzi)\s+(?:(?:a|wa)na(?:taka|omba|hitaji)|wants?|needs?)\s+/i, 'nataka '],
  // "Auditor kaniuliza kuhusu …"
  [/^\W*\p{L}+\s+(?:ka|ame|ana|ali)(?:ni|tu)?uliz[ai]a?\s+(?:kuhusu|juu ya)\s+/iu, ''],
  // "Trip 1247 return leg"
  [/\b(trip|safari|route)\s+(\d{3,6})\s+(?:ya\s+)?(?:the\s+)?(?:return(?:ing)?(?:\s+leg)?|kurudi)\b/gi, '$1 $2-2'],
  [/[\s,]+(?:kabla ya|before)\s+saa\s+\w+\W*$/i, ''],
  [/[\s,]+au\s+(?:tu|u|wa)(?:me)?sha(?:maliza|fanya|lipa|jibu)\w*(?:\s+(?:yote|zote|wote))?\W*$/i, '?'],
  // "…, iwe pdf"
  [/[\s,]+(?:i|zi|ya)we\s+(?=(?:pdf|excel|csv|xlsx|picha)\b)/gi, ' kwa '],
  // "Nionyeshe supplier topups screen"
  [/^\W*(?:(?:ni)?onyeshe?|show(?: me)?)\s+(?:the\s+)?(.+?)\s+(?:screen|skrini|page|ukurasa|module)\W*$/i, 'fungua $1'],
  [/\b(?:hakuna|hamna|haina|hazina|halina) (?:shida|tatizo|noma|neno)\W*$/i, 'sawa'],
  // "Bado?", "namba basi"
  [/^\W*(?:na\s+)?bado\W*$/i, 'bado ngapi'],
  // "Wanalipaga" is what they mostly do.
  [/\b((?:a|wa|i|zi|ya|li|tu|hu)(?:na|li)\w{3,}a)ga\b/gi, '$1'],
  // "Weka za zamani juu"
  [/^weka\s+(?=[ywzl]a\b|kwa\b|list\b|lista\b|orodha\b)/i, ''],
  // "Pesa iliyoingia na kutoka"
  [/\b(\w*ingia(?:yo|zo)?)\s+na\s+kutoka\b(?!\s+(?:kwa|kwenye)\b)/gi, '$1 na iliyotoka'],
  [
    /\b(?:ma)?karatasi\s+(?=(?:(?:[yz]o[yz]ote|zipi|gani)\s+)?[yz]a\s+(?:(?:ma)?gari|(?:ma)?lori|t?\s?\d{3}\b)|z?ake\b|yake\b|zao\b)/gi,
    'hati ',
  ],
  // "HC0350", "QT 0369"
  [/\b(?!(?:no|ya|za|wa|la|na|of|ni)\b)([a-z]{2})\s?(?=0\d{3}\b(?!\s?\d))/gi, '$1-'],
  // "Linafanya kazi gani sasa?"
  [/\b((?:i|li|zi|ya)nafanya)\s+kazi\s+(?:gani|ipi)\b/gi, '$1 nini'],
  // "Invoice HL 0337"
  [/(?<=\b(?:invoice|inv|ankara|order|oda)\s+)(?!(?:ya|za|wa|la|na|no|of)\b)([a-z]{2,3})\s+(?=\d{4}\b)/gi, '$1-'],
  // "Deni la Baobab weka kwenye Excel"
  [/\b(?:na\s+)?(?:ni)?wek(?:a|e|ee)\s+(?:kwenye|katika|kwa|in)\s+(?=(?:excel|pdf|csv|xlsx|picha)\b)/gi, 'kwa '],
  [
    /\b(?:(?:yaliyo|zilizo|iliyo|lililo) na|yenye|zenye)\s+(?:safari|trip)\b(?!\s+(?:ngapi|nyingi|chache|zaidi|[zy]a)\b)/gi,
    'yaliyo safarini',
  ],
  [/\bhow(?:'s| is) business\b/gi, 'how is the company doing'],
  // "Boss amesema nimpelekee orodha ya …"
  [/\bni(?:m|wa)?pelekee\b/gi, 'nipe'],
  // "Mbona imejazwa mafuta mara tatu?": whoever wonders how often it was sees each time. What was paid twice is sought.
  [/\bmbona\s+(?=(?:\p{L}+\s+){1,4}mara\s+(?:mbili|tatu|nne|tano|\d))(?!\p{L}*lip\p{L}*)/giu, 'naona '],
  [/(?<=\b(?:naona|nimeona)\s(?!.*lip).*)\s+mara\s+(?:mbili|tatu|nne|tano|\d+)\b(?:\s+siku moja\b)?/gi, ''],
  // "Amebakiza siku ngapi za likizo?" asks for days, and no money.
  [/\b(?:a|wa|ni)(?:me|na)baki(?:z|sh)?i?[ae]?(?:wa)?\s+(?:na\s+)?(?=siku\b.*\blikizo\b)/gi, 'ana salio la '],
  // "Vibali vyake" are its own, as "hati zake" are.
  [/\bvya(?=(?:ke|o)\b)/gi, 'za'],
  // "Zinazoisha ndani ya miezi mitatu ijayo"
  [/(?<=\bndani ya (?:siku|wiki|miezi|miaka)\s+\S+)\s+(?:i|zi|u)ja(?:y|z)?o\b/gi, ''],
  // "Si walilipa leo?", "akaunti si ilifungwa?": whoever asks so thinks that it is.
  [/\bsi\s+(?=(?:ni|u|a|tu|wa|i|zi|li|ya)(?:li|me|na)\p{L}{3,}[^?]*\?)/giu, ''],
  // "Oldest first", "kuanzia ya zamani": the order says which are told.
  [/(?<=\b\p{L}{2,}est)\s+(?:ones?\s+)?first\b/giu, ''],
  // "Bila kumalizika", "bila kulipwa": what hasn't come about.
  [/\bbila ku(?=(?:lipwa|malizika|kamilika|fika|rudi|shusha|idhinishwa|thibitishwa)\b)/gi, 'haija'],
  // "Which is the oldest 1 still open?"
  [/(?<=\b(?:\p{L}{2,}est|last|first|which|that)\s)1(?=\s+\p{L}|\W*$)(?!\s+(?:week|month|day|year)s?\b)/giu, 'one'],
  // "Break it down per truck", "break down the expenses of …"
  [
    /\bbreak\s+(?:it|that|this|them|these|those)\s+down\b|\bbreak\s+down(?=\s+(?:the|our|my|his|her|their|its|all|what)\b)/gi,
    'mchanganuo',
  ],
  // "What did we spend, broken down by type"
  [/\b(?:broken|split|divided)\s+(?:down\s+|up\s+)?(?=(?:by|into|per)\s)/gi, ''],
  // "What did we charge Jengo?" asks for the invoice.
  [
    /\bwhat (?:(?:did|do|have) we (?:charged?|billed?|invoiced?)|(?:are|were) we (?:charging|billing|invoicing))\b/gi,
    'how much invoice',
  ],
  // "Limebeba kwa bei gani?" is what its trip brings in.
  [
    /\b(?:li|i|a|ya|zi|wa)(?:me|li|na)beba\s+kwa\s+(?=(?:(?:bei|kiasi|hela|pesa|dola|shilingi)\s+)?(?:gani|ngapi)\b)/gi,
    'safari hii inaingiza ',
  ],
  // "Nikiwa sipo, gari lilipata safari?", "while I was away": when somebody didn't see it
  [
    /[\s,]*\b(?:(?:ni|tu)kiwa (?:si|hatu)po|wakati (?:si|hatu)(?:ku)?(?:po|wepo)|while i was (?:away|out|gone|off))\b[\s,]*/gi,
    ' ',
  ],
  // "Magari yanayofanya kazi ya Karanga" carry his load.
  [
    /\b((?:i|zi|li|ya)na(?:yo|zo|lo)?)fanya\s+kazi\s+[zy]a\s+(?=\p{L}{3})(?!(?:leo|siku|muda|gani|nani|ngapi)\b)/giu,
    '$1beba mzigo wa ',
  ],
  // "Si ulisema jana T 509 DUC …"
  [/^\W*(?:si\s+)?(?:u|m)li(?:sema|niambia|tuambia)\s+(?:(?:jana|juzi|leo|asubuhi)\s+)?(?:(?:kwamba|kuwa)\s+)?/i, ''],
  [/\b(?:kwa\s+)?siku ya\s+(?=(?:leo|jana|juzi|tarehe)\b)/gi, ''],
  // "Magari yaliyo chini ya QIM TRANSPORT" are theirs.
  [
    new RegExp(
      String.raw`\b(?:i|li|zi|ya)(?:li)?(?:yo|zo|lo|po|ko)\s+chini ya\s+(?!\d|(?:siku|wiki|mwezi|nusu|dola|usd|tzs|sh|${UNITS.join('|')})\b)`,
      'gi',
    ),
    'ya ',
  ],
  // "Ilotoka", "zilobaki", "walolipa"
  [/\b(i|ya)lo(?=[a-z]{3,}a\b)/gi, '$1liyo'],
  [/\bzilo(?=[a-z]{3,}a\b)/gi, 'zilizo'],
  [/\bwalo(?=[a-z]{3,}a\b)/gi, 'walio'],
  // "Ambazo wamemaliza kulipa": they are paid.
  [/\bamba(?:zo|yo)\s+(?:wa|a)me(?:sha)?(?:maliza\s+ku)?lipa\b/gi, 'zilizolipwa'],
  // "Na zile walizolipa", but "pesa walizolipa"
  [
    /(?<!\b(?:pesa|fedha|hela|kiasi|malipo)\s+)\b(?:wa|a)li(?:zo|yo)lipa\b(?!\s+(?:sehemu|nusu|kidogo|kiasi))/gi,
    'zilizolipwa',
  ],
  // "Linaloenda Arusha, hapana linalotoka Arusha"
  [/\b\p{L}+\s+(\p{L}{3,})[\s,.]+(?:hapana|samahani|no|sorry)[\s,.]+(?=\p{L}+\s+\1\b)/giu, ''],
  // "Toa zinazorudi, nataka zinazoenda tu"
  [
    /^\W*(?:toa|ondoa|acha|achana na|remove|drop|leave out)\s+[^,.]+[,.]\s*(?:na\s+)?(?:(?:nataka|naomba|nipe|baki na|bakiza|i want|keep)\s+)+(?=.*\b(?:tu|pekee|only)\W*$)/i,
    '',
  ],
  // "Position hazijabadilishwa", "no new position since Monday"
  [
    /\b(?:position|positions|location|mahali)\s+(?:(?:zake|zao|yake|amba[yz]o)\s+)?(?:haija|hazija|hayaja|haja)(?:badilish|sasish|gus|badilik|update|updatiwa|apdeti)\w*|\b(?:haija|hazija|hayaja|haja)(?:pata|pewa|wekewa)\s+(?:update|mabadiliko|taarifa)(?:\s+(?:mpya\s+)?(?:ya|za)\s+(?:position|location|mahali))?\b|\b(?:haija|hazija|hayaja|haja)(?:badilish|sasish|gus|update|updatiwa|apdeti)\w*\s+(?:position|location|mahali)\w*|\b(?:no|without an?y?) (?:new )?(?:positions?|location|gps) updates?\b|\bno new positions?\b|\b(?:have|has)(?:n['’]?t| not) (?:had|got|sent|received|given|posted) (?:their|its|an?y?) (?:new )?(?:positions?|locations?|gps|updates?)(?: \w*(?:updat|chang|report)\w*)?/gi,
    'bila position',
  ],
  // "Fungua sehemu ya payroll", "unifungulie ile sehemu ya mishahara"
  [/\b(?:u?ni)?fungu(?:a|e|lie)\s+(?:ile\s+|hiyo\s+)?(?:sehemu|ukurasa|page|section)\s+(?:[yw]a|of)\s+/gi, 'fungua '],
  [/\bopen (?:up )?(?:the )?(.+?) (?:page|section|screen)\b/gi, 'open $1'],
  [/simamishwa kazi\b/gi, 'simamishwa'],
  [/\b(wiki|mwezi|mwaka) (?:nzima|mzima|yote|wote) (?=(?:iliyopita|uliopita)\b)/gi, '$1 '],
  // Lately, on no day in particular
  [/\b(?:(?:ni\s+)?[ywzl]a\s+)?juzi\s?juzi\b/gi, ''],
  // Why somebody asks
  [
    /\b(?:wana|ana|ame|wame|kani)\w*pig\w*\s+(?:simu|(?=mara\b))(?:\s*mara\s+\w+)?(?:\s+(?:leo|jana|juzi|asubuhi|mchana|jioni|usiku)\b)*(?:\s+kila(?:\s+baada ya)?\s+\w+(?:\s+(?:moja|mbili|tatu|tano|kumi|\d+)\b)?)?/gi,
    '',
  ],
  // "Nizipeleke kwa mkaguzi"
  [/[\s,]+ni(?:zi|i|ya)(?:pelek|tum|kabidh)e\s+kwa\s+\p{L}+\W*$/iu, ''],
  // "Nitengenezee pdf ya …"
  [
    /\b(?:u?ni)?(?:tengeneze+|tengeneza|tengenezee|andalie|andaa|tayarishie|tayarisha|make|prepare)\s+(?:me\s+)?(?:an?\s+)?(?=(?:pdf|excel|csv|faili|file|spreadsheet|ripoti|report|list|orodha)\b)/gi,
    'nipe ',
  ],
  // The rows stay the same.
  [/\b(?:sort(?:ed)?|order(?:ed)?|arranged?) by (?:the )?\w+/gi, ''],
  // "Ukitoa za dola" leaves the shillings.
  [
    /\b(?:(?:u|tu|ni)ki(?:toa|ondoa|acha)|bila|sio|isipokuwa|ispokuwa|kasoro|without|except|excluding)\s+(?:[zy]a\s+|the\s+)?(?:dola|dollars?|usd)\b(?!\s+(?:ngapi|gani))/gi,
    'za shilingi',
  ],
  [
    /\b(\d\S*|million|thousand|money|funds|stock|litres?|much|many)\s+left\b(?!\s+(?:for|the|from|our))/gi,
    '$1 remaining',
  ],
  [/\blast night\b/gi, 'jana'],
  // "Before the end of the year", "mwisho wa mwezi"
  [/\b(end of|mwisho wa)\s+(?:the\s+)?(?:year|mwaka)\b(?!\s+(?:huu|uliopita|wa|20))/gi, '$1 mwaka huu'],
  [/\b(end of|mwisho wa)\s+(?:the\s+)?(?:month|mwezi)\b(?!\s+(?:huu|uliopita|ujao|wa|\d))/gi, '$1 mwezi huu'],
  // "Tangu mwezi wa tisa uanze"
  [
    /\b(mwezi (?:wa \w+|huu)|mwaka huu|wiki hii|(?:septemb|oktob|octob|novemb|desemb|decemb)\w+|a[gu]+ost\w*|jul\w+|jun\w*) (?:uanze|ianze|umeanza|imeanza|ulipoanza|ilipoanza|uliisha)\b/gi,
    '$1',
  ],
  // "Put the balances into Excel"
  [/\bput\s+(.+?)\s+(?:in|into|on)\s+(?:an?\s+)?(?=(?:excel|pdf|csv|xlsx|spreadsheet)\b)/gi, '$1 in '],
  // "Weka zote mbili kwenye Excel"
  [/^\W*(?:u?ni)?wek(?:a|ee)\s+(.+?)\s+(?:kwenye|katika|kwa)\s+(?=(?:excel|pdf|csv|xlsx|spreadsheet)\b)/gi, '$1 '],
  [/\band\s+(?:e-?mail|mail)\s+(?:it|them)\s+(?:to\s+)?me\b/gi, 'by email'],
  // What breaks down is a truck, and what is broken down a sum.
  [
    /\b(?:breakdown|mchanganuo)\s+(?=(?:[yzl]a|of)\s+(?:the\s+)?(?:gharama|matumizi|expenses?|costs?|madeni|deni)\b)/gi,
    'kwa aina ',
  ],
];

/** They say what to do, and are looked for as they are written. */
const COMMANDS = ['excel', 'email', 'open', 'position'];

/** "Opne", "kwa emal" */
function respelled(typed: string): string {
  const word = typed.toLowerCase();
  return isCommonWord(word) || isVerb(word) ? typed : (COMMANDS.find((known) => isNearWord(word, known)) ?? typed);
}

/** "Mtumie Grace Lyimo whatsapp": whoever shall get it is chosen there. */
const TO_SOMEBODY = /\b(?:m?tumie|m?pelekee|send)\s+((?:\p{L}+\s+){1,3})(?=(?:kwa\s+)?whats\s?app\b)/giu;
const isCalled = (word: string) => !isCommonWord(word.toLowerCase()) && !isVerb(word.toLowerCase());

/** A message with its words written out. */
export function writtenOut(words: string): string {
  const spelled = withoutShortForms(words).replace(/(?<![\p{L}\d@.-])\p{L}{4,}(?![\p{L}\d@.-])/gu, respelled);
  return SHORT.reduce((text, [written, meant]) => text.replace(written, meant), withOneMoney(spelled)).replace(
    TO_SOMEBODY,
    (typed, names: string) => (names.trim().split(/\s+/).every(isCalled) ? 'tuma ' : typed),
  );
}
