import { ASKS, KINDS_OF_PAPER, type Settling, saysAny, saysOnly } from './settling';

/** "Zinaweza kupangiwa safari", "can be sent out tomorrow" */
const CAN_GO =
  /\b(?:i|zi|li|ya)na?(?:yo|zo|lo)?weza\s+ku(?:pangiwa|pewa|beba|safiri|tumwa|ondoka|pakia)\b|\bcan (?:be (?:sent|assigned|loaded|given)|take|go|carry|leave)\b/i;

/** Trucks and trailers, and what they do. */
export const OF_TRUCKS: readonly Settling[] = [
  // "How many trucks does Esther Swai own?" counts her trucks, and no owners.
  {
    written: /\bhow many (?:trucks|lorries|trailers) (?:do|does|did)\b.*\bown\b/i,
    isSo: (says) => says.has('owners') && says.has('count'),
    drops: 'owners',
  },
  // "Magari gani yapo wazi leo?" can take a load.
  {
    written: /\b(?:ma)?(?:gari|lori)\b[^,.;?]*\bwazi\b/i,
    isSo: (says) => says.has('isOpen') && saysOnly(says, ['trucks', 'isOpen', ...ASKS]),
    drops: 'isOpen',
    adds: 'free',
  },
  // "T 482 ETF imefungwa kwenye gari gani?" hangs there, and no tyre is meant.
  {
    written: /\bt\s?\d{3}\s?[a-z]{3}\s+(?:i|li)mefung\w*\s+(?:kwenye|na|kwa)\s+(?:gari|lori)\b/i,
    isSo: (says) => says.has('fitted') && !saysAny(says, ['tyres', 'spares']),
    drops: 'fitted',
    adds: 'trailers',
  },
  // "Gari zipi zinaweza kupangiwa safari kesho?": those that are free now.
  ...(['allocated', 'trips', 'took', 'lasts'] as const).map(
    (drops): Settling => ({
      written: CAN_GO,
      isSo: (says) => says.has('trucks') && says.has(drops) && !saysAny(says, ['where', 'count']),
      drops,
      adds: 'free',
    }),
  ),
  // "Gari zipi zinaweza kwenda Lubumbashi?": those on the road there are none of them.
  {
    written: /\b(?:i|zi|li|ya)na?weza\s+kwenda\b|\bcan go to\b/i,
    isSo: (says) => says.has('trucks') && says.has('goingTo'),
    adds: 'other',
  },
  // "Ziwe na dereva": those that have one
  {
    written: /\b(?:ziwe|yawe|iwe|liwe|zenye|yenye|that have|with) (?:na |an? )?(?:dereva|drivers?)\b/i,
    isSo: (says) => says.has('free') && says.has('drivers'),
    drops: 'drivers',
    adds: 'hasDriver',
  },
  // "Madereva gani wanasubiri safari?" have none.
  ...(['waiting', 'trips'] as const).map(
    (drops): Settling => ({
      written:
        /\b\w*(?:subiri|ngoja|ngojea)\s+(?:safari|trip|mzigo|mizigo|kazi)\b|\bwaiting for (?:an? )?(?:new )?(?:trip|load|job)s?\b/i,
      isSo: (says) => saysAny(says, ['drivers', 'trucks']) && says.has(drops),
      drops,
      adds: 'noTrip',
    }),
  ),
  // "Gari mpya tunazo ngapi?": when one was bought, no record tells.
  {
    written:
      /\b(?:(?:ma)?gari|(?:ma)?lori)\s+(?:ma)?mpya\b|\b(?:ma)?(?:gari|lori)\s+mapya\b|\bnew (?:trucks?|lorr(?:y|ies))\b/i,
    isSo: (says) => says.has('trucks') && says.has('began') && !says.has('trips'),
    adds: 'other',
  },
  // "Iko kituo gani?" asks where it is, and for no filling station.
  {
    written: /\b(?:i|li|yu|zi|ya)[kp]o\s+kituo\s+(?:gani|kipi)\b/i,
    isSo: (says) => says.has('suppliers'),
    drops: 'suppliers',
    adds: 'where',
  },
  // "Gari zenye dereva na trela" have both.
  {
    written: /./,
    isSo: (says) => says.has('trucks') && says.has('hasDriver') && says.has('trailers'),
    drops: 'trailers',
    adds: 'hasTrailer',
  },
  // "Dereva Salum amepewa gari gani?", "hazina dereva aliyepangiwa": whoever got a truck drives it.
  ...(['took', 'paidOut'] as const).map(
    (drops): Settling => ({
      written: /(?:pewa|pangiwa|kabidhiwa|\btu(?:li|me(?:sha)?)(?:m|wa)(?:pa|pangia|kabidhi))\b/i,
      isSo: (says) =>
        saysAny(says, ['trucks', 'noDriver', 'noTruck']) &&
        saysOnly(says, [drops, 'trucks', 'drivers', 'noDriver', 'noTruck', 'contact', 'that', ...ASKS]),
      drops,
    }),
  ),
  // "Kwenye T 476 DMU tumemweka dereva yupi?", "which truck have we put him on?"
  {
    written: /\btu(?:li|me(?:sha)?)(?:m|wa)?weka\b|\bput\b.*\b(?:on|in|to)\b/i,
    isSo: (says) => says.has('received') && saysOnly(says, ['received', 'trucks', 'drivers', 'which', 'who']),
    drops: 'received',
  },
  // "Trucks that still need a driver" have none.
  ...(
    [
      ['drivers', 'noDriver', 'dereva|drivers?'],
      ['trailers', 'noTrailer', 'trela|tela|trailers?'],
    ] as const
  ).map(
    ([drops, adds, called]): Settling => ({
      written: new RegExp(
        `\\b(?:trucks?|lorr(?:y|ies))\\s+(?:(?:that|which|still|do)\\s+)*needs?\\s+(?:an?\\s+)?(?:${called})\\b|\\b(?:zi|ya|li|i)na(?:yo|zo|lo)?hitaji\\s+(?:${called})\\b|\\b(?:(?:not|n['’]t) have|lack(?:s|ing)?|missing)\\s+(?:(?:an?|any)\\s+)?(?:${called})\\b`,
        'i',
      ),
      isSo: (says) => (says.has('trucks') || says.has('that')) && says.has(drops),
      drops,
      adds,
    }),
  ),
  // "Gari zipi zimebaki bila dereva?"
  {
    written: /\b\w+baki(?:a)?\s+(?:bila|without)\b/i,
    isSo: (says) => saysAny(says, ['noDriver', 'noTrailer', 'noTruck', 'noTrip']),
    drops: 'balance',
  },
  // "Amepangiwa gari namba ngapi?": the plate is no phone number.
  {
    written: /\b(?:gari|lori|truck|trela|trailer)\s+(?:lenye\s+|yenye\s+)?(?:namba|number)\b/i,
    isSo: (says) => saysAny(says, ['trucks', 'trailers']),
    drops: 'contact',
  },
  // "Do we have drivers with no truck?"
  { written: /\b(?:we|you) have\b/i, isSo: (says) => says.has('hasDriver'), drops: 'hasDriver', adds: 'drivers' },
  // "Any trucks with no driver assigned?", "the truck assigned to Salum": nothing there has to be mended.
  {
    written: /\bassigned\b/i,
    isSo: (says) =>
      saysAny(says, ['noDriver', 'noTrailer', 'noTruck', 'hasDriver', 'drivers', 'trailers']) &&
      !saysAny(says, ['broken', 'repair', 'tasks']),
    drops: 'assigned',
  },
  // "How many litres did T 619 DKW take?"
  { written: /\btake\b/i, isSo: (says) => says.has('diesel') && says.has('lasts'), drops: 'lasts' },
  { written: /mili?kiwa\b/i, isSo: (says) => says.has('owners') && says.has('who'), drops: 'who' },
  // "Mteja anataka gari …, zipi ziko free?" only tells for whom it is.
  {
    written: /\b(?:mteja|customer|client)\s+(?:wetu\s+)?(?:ana(?:taka|hitaji|omba)|wants|needs)\b/i,
    isSo: (says) => saysAny(says, ['trucks', 'free', 'trailers', 'drivers']),
    drops: 'customers',
  },
  // "How many of our trucks are active?"
  ...(['isOpen', 'underWay'] as const).map(
    (drops): Settling => ({
      written: /\bactive\b/i,
      isSo: (says) => says.has('trucks') && says.has(drops) && !says.has('trips'),
      drops,
      adds: 'inUse',
    }),
  ),
  // "Trela iliyofungwa kwenye T 617 DAR" hangs there.
  ...(['closed', 'fitted'] as const).map(
    (drops): Settling => ({
      written: /fungwa\b/i,
      isSo: (says) => says.has('trailers') && says.has(drops) && !says.has('tyres'),
      drops,
    }),
  ),
  // "Tairi zimefungwa gari zipi?" were put on these trucks.
  {
    written: /fung(?:w|i)\w*\b/i,
    isSo: (says) => says.has('closed') && saysAny(says, ['tyres', 'spares']) && !says.has('trips'),
    drops: 'closed',
  },
  // "T 504 DWS bado inatumika?"
  {
    written: /\bbado\s+\w*natumika\b|natumika\s+(?:bado|tena|au)\b|\bt\s?\d{3}\s?[a-z]{3}\s+(?:i|li)natumika\W*$/i,
    isSo: (says) => says.has('expenses'),
    drops: 'expenses',
    adds: 'inUse',
  },
  {
    written: /\bmwenye\s+(?:ma)?gari\b/i,
    isSo: (says) =>
      says.has('owners') && saysAny(says, ['most', 'least']) && saysOnly(says, ['owners', 'most', 'least', ...ASKS]),
    drops: 'who',
    adds: 'trucks',
  },
  // "Wamiliki wenye gari zaidi ya moja"
  {
    written: /\b(?:ma)?(?:gari|lori)\s+(?:zaidi|chini|si chini)\b/i,
    isSo: (says) => says.has('owners'),
    adds: 'trucks',
  },
  // "Which truck costs most, and who is its driver?" ranks the trucks.
  ...(['owners', 'drivers'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:gari|lori|truck|lorry)\b.*\b(?:(?:mmiliki|dereva) wake|its (?:owner|driver)|(?:owner|driver) of (?:that|the) (?:truck|lorry))\b/i,
      isSo: (says) => says.has('trucks') && saysAny(says, ['most', 'least']),
      drops,
    }),
  ),
  // "Whose truck is T 693 DPT?"
  {
    written: /\bwhose (?:truck|lorry|car|vehicle)\b|\b(?:gari|lori)(?:\s+hi(?:li|i))? (?:ni )?[yl]a nani\b/i,
    isSo: (says) => saysOnly(says, ['trucks', 'who', 'that']),
    adds: 'owners',
  },
  // "Vichwa vyetu": only papers are told of the truck or of its trailer.
  {
    written: /./,
    isSo: (says) => says.has('horses') && !saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    adds: 'trucks',
  },
  {
    written: /./,
    isSo: (says) => says.has('horses') && says.has('trucks') && !saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    drops: 'horses',
  },
  // "Yapi yamekaa tu?", "mangapi yamekaa?", "yaliyokaa yasiyo na dereva"
  {
    written:
      /\b(?:i|zi|ya|li)(?:me|li|na)(?:yo|zo|lo)?kaa(?:\s+(?:tu|bure))?(?=\W*$|\s*[,.;?]|\s+(?:i|zi|ya|li)si(?:yo|zo|lo)\b)/i,
    isSo: (says) => saysOnly(says, ['trucks', 'underWay', 'noTrip', 'noDriver', 'that', ...ASKS]),
    adds: 'noTrip',
  },
  // "Za truck tu, bila trela"
  { written: /./, isSo: (says) => says.has('horses') && says.has('noTrailer'), drops: 'noTrailer' },
  // "How many trucks did we buy?" asks for no cost of theirs.
  {
    written: /nunu[al]|\b(?:buy|bought)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['expenses', 'trucks', ...ASKS]),
    adds: 'other',
  },
];
