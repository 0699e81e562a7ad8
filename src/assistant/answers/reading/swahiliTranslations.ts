/**
 * Swahili translations of English words in our records. With them, "mbolea" finds "fertilisers" and "ada ya shule"
 * finds "school fees".
 */
export const SWAHILI_TRANSLATIONS: ReadonlyMap<string, readonly string[]> = new Map([
  // Customers' goods and spare parts in the store.
  ['fertilisers', ['mbolea']],
  ['tiles', ['vigae']],
  ['cement', ['saruji']],
  ['steel', ['chuma']],
  ['timber', ['mbao']],
  ['grain', ['nafaka']],
  ['copper', ['shaba']],
  ['battery', ['betri']],
  ['tarpaulin', ['turubai', 'maturubai']],
  ['filter', ['kichujio', 'vichujio', 'filta']],
  ['brake', ['breki']],
  // What people request money for.
  ['school', ['shule', 'shuleni']],
  ['term', ['muhula']],
  ['hospital', ['hospitali']],
  ['house', ['nyumba']],
  ['roof', ['paa']],
  ['building', ['ujenzi']],
  ['farm', ['shamba', 'kilimo']],
  ['plot', ['kiwanja']],
  ['family', ['familia']],
  ['tools', ['vifaa']],
  ['electricity', ['umeme']],
  ['water', ['maji']],
]);
