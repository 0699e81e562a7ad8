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
  ['brakes', ['breki']],
  ['engine', ['injini']],
  ['tyres', ['matairi', 'tairi']],
  ['tyre', ['matairi', 'tairi']],
  ['used', ['chakavu', 'kuukuu']],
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
  ['power', ['umeme']],
  ['water', ['maji']],
  // What offices and yards cost.
  ['rent', ['kodi', 'pango']],
  ['cleaning', ['usafi']],
  ['guards', ['walinzi', 'mlinzi', 'ulinzi']],
  ['lights', ['taa']],
  ['internet', ['intaneti']],
  ['uniforms', ['sare']],
  ['gas', ['gesi']],
]);

const ASKED_FOR = new Set([...IN_SWAHILI.keys(), ...[...IN_SWAHILI.values()].flat()]);

/** "Sare" are uniforms and no misspelt "spea", "tools" no "toll". */
export const isInRecords = (word: string): boolean => ASKED_FOR.has(word);

/** "Betri" stands in a file as "battery", and the other way round. */
export const inOtherLanguage = (word: string): readonly string[] => [
  ...(IN_SWAHILI.get(word) ?? []),
  ...[...IN_SWAHILI].flatMap(([english, swahili]) => (swahili.includes(word) ? english : [])),
];
