/** What a truck costs money for, whatever the company calls its expense types. */
export type CostKind =
  'fuel' | 'oil' | 'tyres' | 'spares' | 'allowance' | 'toll' | 'parking' | 'escort' | 'border' | 'repair';

/** "Mafuta ya breki" are burnt by no engine. */
const OF_MACHINE =
  ' (?:[yz]a )?(?:engine|injini|breki|brakes?|gia|gear ?box|diff?u?|differential|steering|stelingi|usukani|power|clutch|klachi|hub|hydraulics?|haidroliki)';

const WORDS: Readonly<Record<CostKind, RegExp>> = {
  fuel: new RegExp(
    String.raw`\b(?:d(?:ie|ei|i|e)[sz]e?li?|fuel|wese|mafuta(?!${OF_MACHINE}\b)|ago|gas ?oil|petroli?)\b`,
  ),
  oil: new RegExp(
    String.raw`\b(?:ad ?blue|maji ya reje\w+|lubricants?|grisi|grease|coolant|fluid|mafuta${OF_MACHINE}|(?<!gas ?)oil)\b`,
  ),
  tyres:
    /\b(?:(?:ty?res?|tires?|wheels?)(?! (?:bolts?|nuts?|studs?|bearings?|hubs?|seals?|cylinders?))|(?:ma)?tairi|p[au]ncha(?:ri)?|punctures?|retread(?:ing)?|retrade|tubes?|tubeless|rims?|inner liners?|(?<!mud ?)flaps?)\b/,
  spares:
    /\b(?:spares?(?:parts?)?|spea|vipuri|kipuri|tarpaulins?|turubai|ropes?|kamba|repair kit|pumps?|nozzles?|filters?|brake (?:pads?|shoes?|linings?)|clutch|bearings?|hubs?|wheel cylinders?|batter(?:y|ies)|betri|bulbs?|balbu|fuses?|fyuzi|taa|lamps?|(?:tail|head|brake) ?lights?|belts?|(?<!\b(?:agents?|customs|border|transit|container|mpaka|inspections?)\b.*)seals?|gaskets?|springs?|alternator|radiator|bolts?|nuts?|nati|studs?|wipers?|mirrors?|vioo|kioo|shock ?(?:up|absorber)s?|hoses?|pipes?|bush(?:es|ings?)?|valves?|(?:brake )?(?:chambers?|drums?)|compressors?|starter|thermostat|diaphragms?|injectors?|tie rods?|king ?pins?|ball joints?|mud ?flaps?|u-?bolts?)\b/,
  allowance:
    /\b(?:(?:cash|pesa|hela|money|advances?)(?: (?:taslimu|paid|given|issued))? (?:(?:to|for|ya|za|kwa) )?(?:(?:the|your|our) )?(?:drivers?|(?:ma)?dereva)|(?:driver'?s?|dereva) (?:cash|pesa|money|advances?)|allowances?|posho|kula|per ?diem|cash advances?|mileage|millage|mileji|chakula|food|meals?|lunch|dinner|supper|breakfast|night ?out|kujikimu|kulala|(?<!(?:yard|yadi|parking|parked) )overnight(?! (?:yard|yadi|park))|hoteli?|gesti|accommodation|lodging|malazi)\b/,
  toll: /\b(?:tolls?|(?<!\bmakato (?:na )?)tozo(?! na makato| (?:[yzlwk]a )?(?:mu?i?amala|benk|bank|kutuma|kutoa|simu|serikali|uhamisho))|ushuru(?! wa (?!barabara|stendi|daraja|halmashauri|ku(?!ingiza)\w+))|council levy|road (?:fees?|funds?|tax|levy|user)|tanroads|mi?zani|weigh ?bridge|weighing|(?:ku|u)pima(?:ji)?(?: wa)? (?:mi?zigo|uzito|tani)|peage|bridge fees?|daraja)\b/,
  parking:
    /\b(?:parkings?|parked|kupaki|stationnement|packing fee|maegesho|(?:truck|lorry|lori|trailer|secure|guarded|overnight) (?:park|yard|yadi)|(?:yard|yadi) overnight|kulaza (?:gari|lori)|yard (?:fees?|charges?|for|\d+ (?:nights?|days?)))\b/,
  escort: /\b(?:escort|ulinzi|security|walinzi|mlinzi|guards?)\b/,
  border:
    /\b(?:border|douanes?|dedouanement|boarder|mpaka|mpakani|customs|forodha|clearance|clearing|transit|bond|comesa|t1|visa|permits?|carbon tax|port health|fomu|scann(?:er|ing)|inspections? of (?:the )?(?:seals?|cargo|goods|containers?)|(?:border |clearing )?agents?)\b/,
  repair:
    /\b(?:repair(?:s|ed|ing)?(?! kit)|recondition\w*|rebuil[dt]\w*|serviced|matengenezo|ku(?:tengeneza|badili(?:sha)?|funga|fungua)|replac\w+|adjust\w*|(?:re)?fitting|refit|overhaul\w*|calibrat\w*|cleaning|leaks?|electrician|u?fundi|(?<!\b(?:border|escort|transit|security|clearing|parking) )services?|servicing|greasing|garage|gereji|(?<!loading )labou?r|welding|kuchomelea|mechanic|wheel (?:alignment|balance))\b/,
};

/**
 * "Parking Tunduma border" is parking, "puncture repair" is about tyres, "clutch repair" is a garage's work, and a "diesel
 * filter" is a part: of several kinds the first of these counts.
 */
const ORDER: readonly (readonly CostKind[])[] = [
  ['tyres', 'allowance', 'toll', 'parking', 'escort'],
  ['repair'],
  ['spares'],
  ['oil'],
  ['fuel'],
  ['border'],
];

/** "Bolt za tairi" are bolts: what follows only says of what they are. */
const OF_WHAT = /\b(?:ya|za|wa|la|cha|vya|of|for)\s+(?:the\s+)?\w+/g;
const PARTS: ReadonlySet<CostKind | null> = new Set<CostKind>(['spares', 'oil']);

/** Null where the words tell none, or several alike. */
export function costKindIn(text: string): CostKind | null {
  const words = text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');
  const thing = kindOfWords(words.replace(OF_WHAT, ' '));
  return PARTS.has(thing) ? thing : kindOfWords(words);
}

const PLACE = /\b(?:border|boarder|mpaka|mpakani)\b/g;

/** "Tunduma border - Dar" names the border as a place, and may be any cost. */
export function isOnlyAtBorder(text: string): boolean {
  return costKindIn(text) === 'border' && costKindIn(text.toLowerCase().replace(PLACE, ' ')) === null;
}

/** "Kukaza belt", "badilisha belt", "hose fixed": the part has had some work. It hasn't where it was bought, or is a "sealed bearing". */
const WORK =
  /\bku(?!nunu|agiz|let|chuku|pat|lip|pelek)\w{2,}a\b|\b\w*(?:badili|rekebish|chomele|tengenez|safish)\w*|\b(?:kaza|funga|fungua|fitisha)\b/;
const WORK_BEHIND =
  /\b(?!us|need|order|suppli|deliver|purchas|import|requir|receiv|collect|issu|fitt|attach|includ|approv)\w{2,}ed\b/;

const isWorkOn = (part: RegExp, words: string) => WORK.test(words) || WORK_BEHIND.test(words.slice(words.search(part)));

function kindOfWords(words: string): CostKind | null {
  const [kind, another] =
    ORDER.map((kinds) => kinds.filter((each) => WORDS[each].test(words))).find((kinds) => kinds.length > 0) ?? [];
  if (kind === 'spares' && isWorkOn(WORDS.spares, words)) return 'repair';
  return kind && !another ? kind : null;
}
