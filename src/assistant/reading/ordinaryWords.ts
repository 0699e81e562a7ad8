/** What money is spent on. */
export const EXPENSE_WORDS: ReadonlySet<string> = new Set(
  (
    'tyre tires tyres tire diesel fuel petrol gas oil toll tolls repair repairs spare spares salary food rent insurance ' +
    'permit bonus advance medical allowance parking wash lubricant battery brake clutch service maintenance parts fee fees ' +
    'fine fines loading offloading weighbridge accommodation lodging lunch dinner breakfast snacks drinks stationery ' +
    'support contribution wedding funeral harvest puncture'
  ).split(' '),
);
/** The same in Swahili, and whom the office pays for work. */
const GOODS_AND_TRADES: ReadonlySet<string> = new Set(
  (
    'tairi matairi mafuta dizeli petroli spea vipuri ushuru chakula maji umeme rambirambi pancha kuosha mchango harusi msiba mavuno pembejeo mbolea mbegu mshahara mishahara posho nauli ' +
    'kodi karo ada mgao gawio driver mechanic guard turnboy ' +
    'vat tra paye nssf wcf luku internet airtime maongezi vocha faini ukarabati matengenezo usafi sare ' +
    'sabuni karatasi bahasha toner wino betri gesi mkaa sukari chai kahawa soda keki maziwa dawa matibabu hospitali ufagio ' +
    'mifagio rangi bati kufuli taa balbu simu kompyuta laptop printer viti meza jenereta ' +
    'fundi mafundi dereva madereva mlinzi walinzi utingo tingo kibarua vibarua mpishi msafishaji wakala'
  ).split(' '),
);

/** Whoever does this work goes by it: "tuma 500k mizani", but no canteen is meant by "tuma 50k chakula". */
const WORK_OF_COMPANIES: ReadonlySet<string> = new Set(
  'bima mizani ulinzi mpaka garage gereji border clearing escort weighbridge insurance parking'.split(' '),
);

/** What people call whoever sells: "gereji ni …", "duka hilo". */
export const SHOPS = 'garage|gereji|garaji|duka|shop';

const plainOf = (word: string) => word.toLowerCase().replace(/[^a-z\d]/g, '');

export function isWorkOfCompanies(word: string): boolean {
  return WORK_OF_COMPANIES.has(plainOf(word));
}

/** "Fundi", "bima": alone, such a word is what it says, and no company that has it in its name. */
export function isOrdinaryWord(word: string): boolean {
  const said = plainOf(word);
  return EXPENSE_WORDS.has(said) || GOODS_AND_TRADES.has(said) || WORK_OF_COMPANIES.has(said);
}
