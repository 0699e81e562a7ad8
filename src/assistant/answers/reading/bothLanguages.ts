/** What records hold in English, and people ask for in Swahili: "mbolea" are fertilisers, "ada ya shule" are school fees. */
export const IN_SWAHILI: ReadonlyMap<string, readonly string[]> = new Map([
  // What customers trade in, and what lies in the store.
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
  // What people need money for.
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
