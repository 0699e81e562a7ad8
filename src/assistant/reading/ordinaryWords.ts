/** Goods and services that money is spent on, in English. */
export const EXPENSE_WORDS: ReadonlySet<string> = new Set(
  (
    'tyre tires tyres tire diesel fuel petrol gas oil toll tolls repair repairs spare spares salary food rent insurance ' +
    'permit bonus advance medical allowance parking wash lubricant battery brake clutch service maintenance parts fee fees ' +
    'fine fines loading offloading weighbridge accommodation lodging'
  ).split(' '),
);
/** Goods and services in Swahili, and workers whom the company pays. */
const GOODS_AND_TRADES: ReadonlySet<string> = new Set(
  (
    'tairi matairi mafuta dizeli petroli spea vipuri bima mizani ushuru chakula maji umeme mshahara mishahara posho nauli ' +
    'kodi ulinzi mpaka garage gereji border clearing escort driver mechanic guard turnboy ' +
    'vat tra paye nssf wcf luku internet airtime vocha faini ukarabati matengenezo usafi sare ' +
    'sabuni karatasi bahasha toner wino betri gesi mkaa sukari chai kahawa soda keki maziwa dawa matibabu hospitali ufagio ' +
    'mifagio rangi bati kufuli taa balbu simu kompyuta laptop printer viti meza jenereta ' +
    'fundi mafundi dereva madereva mlinzi walinzi utingo tingo kibarua vibarua mpishi msafishaji wakala'
  ).split(' '),
);

/** Whether a word such as "bima" (insurance) has its ordinary meaning, although company names contain it. */
export function isOrdinaryWord(word: string): boolean {
  const said = word.toLowerCase().replace(/[^a-z\d]/g, '');
  return EXPENSE_WORDS.has(said) || GOODS_AND_TRADES.has(said);
}
