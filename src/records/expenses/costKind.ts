import { joinPatternLines } from '@/core/text/joinPatternLines';
import { memoizeByText } from '@/core/text/memoizeByText';

/** What a cost is for, whatever the company calls its expense types. */
export type CostKind =
  'fuel' | 'oil' | 'tyres' | 'spares' | 'allowance' | 'toll' | 'parking' | 'escort' | 'border' | 'repair';

/** "Mafuta" is fuel, but "mafuta ya breki" is brake fluid. */
const OF_MACHINE =
  ' (?:[yz]a )?(?:engine|injini|breki|brakes?|gia|gear ?box|diff?u?|differential|steering|stelingi|usukani|power|clutch|klachi|hub|hydraulics?|haidroliki)';

const WORDS: Readonly<Record<CostKind, RegExp>> = {
  fuel: new RegExp(
    String.raw`\b(?:d(?:ie|ei|i|e)[sz]e?li?|fuel|(?:filling|service|petrol) sta?t?(?:io)?n|wese|mafuta(?!${OF_MACHINE}\b)|ago|gas ?oil|carburant|gazole|petroli?)\b`,
  ),
  oil: new RegExp(
    String.raw`\b(?:ad ?blue|maji ya reje\w+|lub(?:e|rica\w+|rifian\w+)s?|huiles?|grisi|grease|coolant|fluid|mafuta${OF_MACHINE}|(?<!gas ?)oil)\b`,
  ),
  tyres: new RegExp(joinPatternLines`
    \b(?:
      (?:ty?res?|tires?|wheels?)(?! (?:bolts?|nuts?|studs?|bearings?|hubs?|seals?|cylinders?|spanners?))|
      (?:ma)?tairi|p[au]ncha(?:ri)?|punctures?|retread(?:ing)?|retrade|(?:ku)?vulcani[sz]\w*|upepo|ringi|tubes?|
      tubeless|pneus?|crevaisons?|
      (?<!\b(?:karatasi|papers?|a4)\b.*)rims?(?! (?:\d+ )?(?:[yz]a |of )?(?:karatasi|papers?|a4))|
      inner liners?|(?<!mud ?)flaps?|\d{2,4}(?:[./]\d\d)? ?r ?[12]\d(?:\.5)?
    )\b
  `),
  spares: new RegExp(joinPatternLines`
    \b(?:
      spares?(?:parts?)?|spea|vipuri|kipuri|tarpaulins?|turubai|ropes?|kamba|repair kit|pumps?|nozzles?|filters?|
      brake (?:pads?|shoes?|linings?)|clutch|bearings?|hubs?|wheel cylinders?|batter(?:y|ies)|b[ae]tri|pampu|
      sensors?|switch(?:es)?|(?:fuel|tank|radiator) caps?|mud ?guards?|bulbs?|balbu|fuses?|fyuzi|taa|lamps?|
      (?:tail|head|brake) ?lights?|belts?|
      (?<!\b(?:agents?|customs|border|transit|container|mpaka|inspections?)\b.*)seals?|gaskets?|springs?|
      alternator|radiator|bolts?|nuts?|nati|studs?|wipers?|mirrors?|vioo|kioo|shock ?(?:up|absorber)s?|hoses?|
      pipes?|bush(?:es|ings?|i)?|springi|windscreens?|mkanda|spann?ers?|spana|honi|jeki|minyororo|
      (?:ratchet )?straps?|triangles?|reflectors?|(?:fire )?extinguishers?|padlocks?|kufuli|valves?|
      (?:brake )?(?:chambers?|drums?)|(?:slack )?adjusters?|compressors?|starter|thermostat|diaphragms?|injectors?|tie rods?|
      king ?pins?|ball joints?|mud ?flaps?|u-?bolts?|pieces? (?:de rechange|detachees?)|plaquettes?|freins?|filtres?|
      ampoules?|courroies?
    )\b
  `),
  allowance: new RegExp(joinPatternLines`
    \b(?:
      (?:cash|pesa|hela|money|advances?|malipo|payments?)(?: (?:taslimu|paid|given|issued))? (?:(?:to|for|ya|za|kwa) )?
      (?:(?:the|your|our) )?(?:drivers?|(?:ma)?dereva)|(?:driver'?s?|dereva) (?:cash|pesa|money|advances?)|
      allowances?|posho|kula|per ?diem|cash advances?|(?:pesa|hela|fedha) (?:[yz]a )?(?:njia(?:ni)?|safari)|
      (?:trip|road|travel|journey) (?:money|cash|funds?)|(?:money|cash) for (?:the )?(?:trip|road|journey)|
      (?:nauli|bus fare)(?: (?:ya|for|of))?(?: the)? (?:driver|dereva)|pocket money|tandiboi|turn ?boy|
      (?:daily )?subsistence|mileage|millage|mileji|chakula|food|meals?|lunch|dinner|supper|breakfast|night ?out|
      kujikimu|kulala(?! yadi)|(?<!(?:yard|yadi|parking|parked) )overnight(?! (?:yard|yadi|park))|hoteli?|gesti|
      accommodation|lodging|malazi
    )\b
  `),
  toll: new RegExp(joinPatternLines`
    \b(?:
      toll ?gates?|tolls?|
      (?<!\bmakato (?:na )?)tozo
      (?! na makato| (?:[yzlwk]a )?(?:mu?i?amala|benk|bank|kutuma|kutoa|simu|serikali|uhamisho))|
      ushuru(?! wa (?:forodha|bidhaa|stempu|mauzo|(?:ku|u)agiz\w+|mpaka|maegesho|parking))|(?:council|village|district) levy|
      road (?:fees?|funds?|tax|levy|user)|tanroads|mi?zani|(?:re-?)?weigh(?: ?bridge|ing)?|over ?load(?:ing)?|
      axle loads?|faini ya uzito|(?:ku|u)pima(?:ji)?(?: wa)? (?:mi?zigo|uzito|tani)|peage|pesage|voirie|bridge fees?|daraja
    )\b
  `),
  parking: new RegExp(joinPatternLines`
    \b(?:
      parkings?|parked|park fees?|truck ?stop|kupaki|kuegesha|(?:kulala|ada ya) yadi|stendi ya ma\w+|
      stationnement|packing fee|maegesho|(?:truck|lorry|lori|trailer|secure|guarded|overnight) (?:park|yard|yadi)|
      (?:yard|yadi) overnight|kulaza (?:gari|lori)|yard (?:fees?|charges?|for|\d+ (?:nights?|days?))
    )\b
  `),
  escort: /\b(?:escorte?|convoy|(?:ku|wa|m)?sindikiz\w+|ulinzi|security|walinzi|mlinzi|(?<!mud ?)guards?)\b/,
  border: new RegExp(joinPatternLines`
    \b(?:
      border|douanes?|dedouanement|(?:droits?|taxes?|frais) (?:d.entree|de passage)|boarder|mpaka|mpakani|customs|forodha|clearance|clearing|transit|bond|comesa|
      t1|vi[sz]a|permits?|[kv]ibali|ku(?:vuka|vusha)|passports?|pasipoti|uhamiaji|immigration|
      (?:cheti cha|ya) afya|health certificate|yellow fever|homa ya manjano|manifest|documentation|declaration|
      fumigation|quarantine|entry fees?|carbon (?:tax|levy)|port health|fomu za|scann(?:er|ing)|
      inspections? of (?:the )?(?:seals?|cargo|goods|containers?)|(?:border |clearing )?agents?
    )\b
  `),
  repair: new RegExp(joinPatternLines`
    \b(?:
      repair(?:s|ed|ing)?(?! kit)|reparations?|recondition\w*|rebuil[dt]\w*|serviced|matengenezo|
      ku(?:tengeneza|badili(?:sha)?|funga|fungua)|replac\w+|adjust(?!ers?\b)\w*|(?:re)?fitting|refit|overhaul\w*|
      calibrat\w*|cleaning|leaks?|electrician|u?fundi|
      (?<!\b(?:border|escort|transit|security|clearing|parking|frais de) )services?(?! (?:charges?|fees?|providers?|sta?t?(?:io)?ns?))|servicing|greasing|garage|gereji|
      (?<!loading )labou?r|main d.?oeuvre|weld(?:ing|er)|kuchom(?:el)?ea|kurekebisha|wiring|diagnos\w+|(?:ku|u)?karabati|
      (?:ku)?(?:piga|pulizia) (?:grisi|rangi)|painting|panel beating|body ?work|bodi|(?:car|truck) wash(?:ing)?|
      kuosha (?:gari|lori)|towing|kuvuta (?:gari|lori)|breakdown|mechanic|wheel (?:alignment|balance)
    )\b
  `),
};

/**
 * If several kinds fit, the first one in this list counts. "Parking Tunduma border" is parking, "puncture repair" is
 * for tyres, "clutch repair" is a repair, and a "diesel filter" is a spare part.
 */
const ORDER: readonly (readonly CostKind[])[] = [
  ['tyres', 'allowance', 'toll', 'parking', 'escort'],
  ['repair'],
  ['spares'],
  ['oil'],
  ['fuel'],
  ['border'],
];

/** "Bolt za tairi" (wheel bolts) are spare parts, not tyres, so we ignore what follows "za" (of). */
const OF_WHAT = /\b(?:ya|za|wa|la|cha|vya|of|for)\s+(?:the\s+)?\w+/g;
const PARTS: ReadonlySet<CostKind | null> = new Set<CostKind>(['spares', 'oil']);

/** Null if the text names no kind of cost, or several that are equal. */
export const readCostKind = memoizeByText((text): CostKind | null => {
  const words = text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');
  const said = words.replace(OF_WHAT, ' ');
  const thing = kindOfWords(said);
  // "Kubadilisha bearing ya tairi" (changing a wheel bearing) is work on the bearing.
  const isOfPart = PARTS.has(thing) || (thing === 'repair' && WORDS.spares.test(said));
  return isOfPart ? thing : kindOfWords(words);
});

const PLACE = /\b(?:border|boarder|mpaka|mpakani)\b/g;

/** "Tunduma border - Dar" names the border only as a place, so this may be any cost. */
export function mentionsBorderAsPlace(text: string): boolean {
  return readCostKind(text) === 'border' && readCostKind(text.toLowerCase().replace(PLACE, ' ')) === null;
}

/**
 * "Kukaza belt" (tightening a belt) and "hose fixed" are repairs. Buying a part isn't, and neither is a "sealed
 * bearing".
 */
const WORK =
  /\bku(?!nunu|agiz|let|chuku|pat|lip|pelek|tok)\w{2,}a\b|\b\w*(?:badili|rekebish|chomele|tengenez|safish)\w*|\b(?:kaza|funga|fungua|fitisha)\b/;
const WORK_BEHIND =
  /\b(?!us|need|order|suppli|deliver|purchas|import|requir|receiv|collect|issu|fitt|attach|includ|approv)\w{2,}ed\b/;

const isWorkOn = (part: RegExp, words: string) => WORK.test(words) || WORK_BEHIND.test(words.slice(words.search(part)));

function kindOfWords(words: string): CostKind | null {
  const [kind, another] =
    ORDER.map((kinds) => kinds.filter((each) => WORDS[each].test(words))).find((kinds) => kinds.length > 0) ?? [];
  if (kind === 'spares' && isWorkOn(WORDS.spares, words)) return 'repair';
  return kind && !another ? kind : null;
}
