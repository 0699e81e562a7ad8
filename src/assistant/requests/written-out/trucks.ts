import { UNITS } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

const PART =
  '(?:engine|injini|(?:ma)?tairi|tyres?|brakes?|breki|gearbox|gia|clutch|klachi|radiator|rejeta|battery|betri|taa|lights?)';
const PART_HOW = new RegExp(
  String.raw`\b${PART}\s+[ywzl](a(?:ke|o)|a\s+(?:(?:gari|lori)\s+)?(?:hiyo|hilo|t\s?\d{3}\s?[a-z]{3}))\s+(?:(?:je\s+)?vipi|[iz]i?koje|[iz]i?na (?:shida|tatizo)(?: gani)?|[iz]i?naendeleaje)\b`,
  'gi',
);

/** What trucks and their drivers do, carry and have. */
export const OF_TRUCKS: readonly OtherWords[] = [
  // "Zipi hazijafanya hata safari moja?"
  [/\bhata (safari|trips?|mzigo|kazi) m?moja\b/gi, '$1'],
  // "Track T 125 DEF"
  [
    /^\W*(?:please\s+)?(?:track|trace|locate)\s+(?=(?:(?:the\s+)?(?:truck|lorry|gari|lori)\s+)?t\s?\d{3})/i,
    'where is ',
  ],
  // "Engine yake vipi?", "brake za T 125 DEF zikoje?": what was reported of it, and nothing that lies in the store.
  [PART_HOW, 'ubovu wa$1'],
  // "The registration of our truck" is its plate, and "the registration of T 125 DEF" the company that has it.
  [
    /\bregistration(?:\s+(?:number|plate))?\s+(?=(?:of|for)\s+(?:the|our|his|her|its)\s+(?:truck|lorry|vehicle|trailer)\b)/gi,
    'plate ',
  ],
  // "Kadi ya gari ina jina la kampuni gani?"
  [/\bkadi\s+ya\s+(?=(?:(?:gari|lori)\b|t\s?\d{3}).*\bjina\b)/gi, ''],
  // "Which one left Dar first?"
  [
    /\b(left|departed|set off|set out)\s+(?:from\s+)?(\p{L}{3,}(?:\s+es\s+salaam)?)\s+(?:first|earliest)\b/giu,
    '$1 first from $2',
  ],
  // "Any of ours at Chalinze?"
  [/\b(?:any|some|which) of ours(?=\s+(?:(?:is|are|still|now)\s+)*(?:around|near|at|in|stuck)\b)/gi, 'our trucks'],
  // "For whom is T 125 DEF driving?"
  [
    /\bfor whom (?:is|are) (.{3,30}?) (?:driving|working|running)\b|\bwho (?:is|are) (.{3,30}?) (?:driving|working|running) for\b/gi,
    'which customer is $1$2 carrying for',
  ],
  // "Limepakia mali ya nani?"
  [/(?<=(?:beb|paki)\p{L}*\s)mali ya(?=\s+(?:nani|mteja|kampuni)(?!\p{L}))/giu, 'mzigo wa'],
  // "Trucks with no driver assigned to them"
  [/(?<=\bassigned) to (?:them|it|him|her)\b/gi, ''],
  // "Put on a new trip"
  [/\b(?:put|sent(?: out)?) on (?=an? (?:new )?trip\b)/gi, 'started '],
  // "Siku nyingi zaidi ya mengine yote"
  [/\b(?:zaidi ya|kuliko) (?:(?:ma)?gari )?(?:mengine|zingine|nyingine|wengine)(?: [ywz]ote)?\b/gi, 'zaidi'],
  [/(?<=\btrailer\s+)(?:behind|pulled by|being pulled by)(?=\s+(?:the\s+truck\s+)?t\s?\d{3})/gi, 'of'],
  // "How much did we spend on trips?": whether they have ended or not.
  [/(?<=\bspen(?:d|t|ding))\s+on\s+(?:(?:the|our|all)\s+)?trips\b/gi, ''],
  // "Zinazofanya safari saa hizi", "the ones on a trip now"
  [
    /(?<!\p{L})(?:i|li|zi|ya)na(?:yo|lo|zo)?fanya safari(?=\W*$| (?:sasa|saa|kwa sasa|leo|ni)(?!\p{L}))/giu,
    'zilizo safarini',
  ],
  [
    /\b(?<!\bnot )(?:out )?on (?:an? trip|(?:their )?trips)(?=\W*$| (?:right )?now\b| at the moment\b| (?:with|has|have|that|whose)\b)/gi,
    'under way',
  ],
  [/\bnot travell?ing\b/gi, 'not on a trip'],
  [/(?<!\bnot )\btravell?ing\b(?! (?:there|allowances?|costs?|expenses|fees?)\b)/gi, 'under way'],
  // "Gari ambazo dereva hana", "trela hakuna kwenye gari zipi?"
  [
    /\b(dereva|driver|trela|tela|trailer)\s+(?:ha(?:kuna|mna|na|yupo|yuko|lipo|ipo|ina)|(?:is )?missing)(?=\W*$|\s*[,.;?]|\s+(?:kwenye|kwa|ni|sasa|leo|on|from)\b)/gi,
    'bila $1',
  ],
  // "Fundi ametumwa?"
  [/^\W*(?:je\s+|na\s+)?fundi\s+(?:amesha|ame|ali)(?:tumwa|enda|pewa kazi)\W*$/i, 'nani anashughulikia ubovu?'],
  // "Gari za Mariam zinafanya nini wiki hii?"
  [/\b(?:zi|ya)nafanya\s+nini(?:\s+(?:leo|wiki hii|sasa(?:\s+hivi)?|siku hizi|kwa sasa))?\b/gi, 'kila moja liko wapi'],
  // "Yapi yako safari sasa hivi?"
  [
    /\b((?:ya|zi|li|i|yu|wa)[kp]o|(?:ya|zi|li|i|wa)li(?:yo|zo|lo|o)(?:[kp]o)?)\s+(?:(?:kwenye|katika)\s+)?safari\b(?!\s+(?:gani|ngapi|[iu]pi|zipi|[ywzl]a)\b)/gi,
    '$1 safarini',
  ],
  // "Zipi zipo kazini leo?": a truck works on the road, whoever drives it may be in the office.
  [/\b((?:ya|zi|li|i)(?:li(?:yo|zo|lo))?[kp]o)\s+kazini\b/gi, '$1 safarini'],
  // "Kwa nini T 783 DXA imesimama?", "mbona T 249 DGQ haijapakuliwa?": how it stands is all that the records know of it.
  [
    new RegExp(
      wrapped`
        ^\W*(?:kwa ?nini|mbona|why(?:['’]s| is| has| does)?)\s+(?:(?:gari|lori|truck)\s+)?(t \d{3} [a-z]{3})\s+
        (?:(?:bado|still|been|just|not|is|(?:mpaka|hadi)\s+sasa)\s+)*
        (?:
          \p{L}*(?:simama|paki|kwama|tembei|ondoki|sogei)|parked|standing|idle|stuck|stopped|moving|
          ha(?:i|li)ja\p{L}{3,}|(?<=\bnot\s+)\p{L}{3,}ed
        )
        (?:\s+(?:tu|tena|leo|hapo|now|today|yet|(?:mpaka|hadi)\s+sasa))*\W*$
      `,
      'iu',
    ),
    'hali ya $1',
  ],
  // "Nani wengine wako Tunduma?", "gari gani nyingine ziko …": whatever else is there, the place tells.
  [/\bnani\s+(?:wengine\s+)?wa[kp]o\s+(?=\p{L}{3})/giu, 'nani yuko '],
  [
    /^(\W*(?:(?:sasa|na|je)\s+)?(?:ma)?(?:gari|lori)\s+(?:gani|zipi|yapi))\s+(?:nyingine|zingine|mengine)\s+(?=(?:ya|zi)[kp]o\s+(?!safarini|njiani)\p{L}{3,}\W*$)/giu,
    '$1 ',
  ],
  // "Yanayofuata kuisha"
  [
    /\b(?:i|zi|ya|li)(?:na|taka)(?:yo|zo|lo)fuat(?:a|ia) (?:kuisha|kwisha)|\b(?:are |is )?next to (?:expire|end)\b/gi,
    'zinazoisha karibuni',
  ],
  // "Anafanya kazi ya nani?": whose load it is
  [/\b((?:a|wa|i|zi|li|ya)na)fanya kazi ya (?=nani\b|mteja\b)/gi, '$1beba mzigo wa '],
  // "Which trucks don't have a driver", "which of our trucks do not have one", "our drivers who do not have a truck"
  [
    /(?<=\b(?:which|what|any|our|the)\s+(?:of\s+\S+\s+)?\S+\s+(?:that\s+|who\s+)?)(?:do|does)(?:n['’]?t| not) have\s+(?:an?y?\s+)?/gi,
    'without ',
  ],
  // LATRA licenses transport.
  [/\bleseni (?:ya|za) usafirishaji\b/gi, 'latra'],
  // "Trip 1247 return leg"
  // "Which customer gave us more work?"
  [/\b((?:gave|gives?|giving|brought|brings?|sent|sends?)\s+us\s+(?:\w+\s+){0,2})work\b/gi, '$1trips'],
  [/\b(trip|safari|route)\s+(\d{3,6})\s+(?:ya\s+)?(?:the\s+)?(?:return(?:ing)?(?:\s+leg)?|kurudi)\b/gi, '$1 $2-2'],
  // "Gari gani ina siku nyingi zaidi kwenye safari moja?"
  [/\b(siku nyingi (?:zaidi )?|muda mrefu (?:zaidi )?)(?:kwenye|katika) safari (?:moja|hiyohiyo)\b/gi, '$1safarini'],
  // "Makaratasi ya gari"
  [
    /\b(?:ma)?karatasi\s+(?=(?:(?:[yz]o[yz]ote|[yz]ote|zipi|gani)\s+)?[yz]a\s+(?:(?:hiyo|hilo|ile|lile)\s+)?(?:kuvuka\b|(?:ma)?gari|(?:ma)?lori|t?\s?\d{3}\b)|z?ake\b|yake\b|zao\b|(?:\p{L}+\s+)?(?:zi\p{L}*ish\p{L}+|expir\p{L}+))/giu,
    'hati ',
  ],
  // "Iko mikononi mwa dereva gani?": he has it, and no cash is in hand.
  [/\bm[iu]?kononi mwa\b/gi, 'na'],
  // "Linafanya kazi gani sasa?"
  [/\b((?:i|li|zi|ya)nafanya)\s+kazi\s+(?:gani|ipi)\b/gi, '$1 nini'],
  // "Magari yenye safari", but "yenye safari nyingi"
  [
    /\b(?:(?:yaliyo|zilizo|iliyo|lililo) na|yenye|zenye)\s+(?:safari|trip)\b(?!\s+(?:ngapi|nyingi|chache|zaidi|[zy]a)\b)/gi,
    'yaliyo safarini',
  ],
  // "Vibali vyake" are its own, as "hati zake" are.
  [/\bvya(?=(?:ke|o)\b)/gi, 'za'],
  // "Limebeba kwa bei gani?" is what its trip brings in.
  [
    /\b(?:li|i|a|ya|zi|wa)(?:me|li|na)beba\s+kwa\s+(?=(?:(?:bei|kiasi|hela|pesa|dola|shilingi)\s+)?(?:gani|ngapi)\b)/gi,
    'safari hii inaingiza ',
  ],
  // "Magari yanayofanya kazi ya Karanga" carry his load.
  [
    /\b((?:i|zi|li|ya)na(?:yo|zo|lo)?)fanya\s+kazi\s+[zy]a\s+(?=\p{L}{3})(?!(?:leo|siku|muda|gani|nani|ngapi)\b)/giu,
    '$1beba mzigo wa ',
  ],
  // "Magari yaliyo chini ya QIM TRANSPORT" are theirs.
  [
    new RegExp(
      String.raw`\b(?:i|li|zi|ya)(?:li)?(?:yo|zo|lo|po|ko)\s+chini ya\s+(?!\d|(?:siku|wiki|mwezi|nusu|dola|usd|tzs|sh|${UNITS.join('|')})\b)`,
      'gi',
    ),
    'ya ',
  ],
  // "Limesajiliwa chini ya kampuni ipi?"
  [/\bchini ya (?=kampuni\b)/gi, 'kwa '],
  // "Update ya location za …" asks how it stands.
  [
    /^\W*updates? (?:ya|za|on|of|about) (?:the )?(?=(?:locations?|positions?|safari|trips?|mizigo|mzigo|magari)\b)/i,
    '',
  ],
  // "Days on the road so far?"
  [/^(?:the )?days (?=on the (?:road|way|trip)\b)/i, 'how many days '],
  // "Position hazijabadilishwa", "no new position since Monday"
  [
    /\b(?:positions?|location|mahali)\s+(?:(?:zake|zao|yake|amba[yz]o)\s+)?ha(?:i|zi|ya)?ja(?:badilish|sasish|gus|badilik|update|updatiwa|apdeti)\w*/gi,
    'bila position',
  ],
  [
    /\bha(?:i|zi|ya)?ja(?:pata|pewa|wekewa)\s+(?:update|mabadiliko|taarifa)(?:\s+(?:mpya\s+)?(?:ya|za)\s+(?:position|location|mahali))?\b/gi,
    'bila position',
  ],
  [
    /\bha(?:i|zi|ya)?ja(?:badilish|sasish|gus|update|updatiwa|apdeti)\w*\s+(?:position|location|mahali)\w*/gi,
    'bila position',
  ],
  [/\b(?:no|without an?y?) (?:new )?(?:positions?|location|gps) updates?\b|\bno new positions?\b/gi, 'bila position'],
  [
    new RegExp(
      wrapped`
        \b(?:have|has)(?:n['’]?t| not) (?:had|got|sent|received|given|posted) (?:their|its|an?y?) (?:new )?
        (?:positions?|locations?|gps|updates?)(?: \w*(?:updat|chang|report)\w*)?
      `,
      'gi',
    ),
    'bila position',
  ],
];
