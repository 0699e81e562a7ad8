/**
 * Holds the fixed catalogue of banks and mobile networks that can receive a payout, and finds
 * entries in it. Short rows are expanded once, when the module loads, into full records with their
 * channel, labels and example number. Code that acts on a choice looks it up by its exact code,
 * whereas the search is lenient and only helps a user to find a row. Both read the same list, so a
 * new institution needs just one new row.
 */
export type PayoutChannel = 'bank' | 'mobile_money';

/** A bank or mobile network that a payout can go to. */
export interface PayableInstitution {
  /** Requests send it as `institution_code`. */
  readonly code: string;
  readonly name: string;
  /** Selcom's own accounts count as bank accounts. */
  readonly channel: PayoutChannel;
  /**
   * Other names that the search accepts, such as former brands. They never identify an
   * institution: the lookup by code ignores them.
   */
  readonly aliases: readonly string[];
  readonly accountLabel: string;
  /**
   * Ends up in error messages for a refused number, so it is meant for reading and may contain
   * placeholders.
   */
  readonly accountExample: string;
  readonly lookupEnabled: boolean;
}

export const SELCOM_CATALOGUE_SOURCE = 'Selcom developer documentation, section "Destination Shortcodes"';

/**
 * The first two places are fixed and everything after them is an alias, so a row may have none.
 */
type Row = readonly [code: string, name: string, ...aliases: readonly string[]];

/**
 * The codes must be in capitals, because the lookup converts the wanted code to capitals and then
 * compares exactly.
 */
const BANKS: readonly Row[] = [
  ['SELCOM', 'Selcom Bank / Selcom Pesa / Selcom Business', 'selcom pesa', 'selcom business', 'selcom bank'],
  ['ABSA', 'Absa Bank', 'barclays'],
  ['BANCABC', 'Access Bank', 'access', 'access bank'],
  ['ACB', 'Akiba Bank', 'akiba'],
  ['AMANA', 'Amana Bank', 'amana'],
  ['AZANIA', 'Azania Bank'],
  ['BOA', 'Bank of Africa', 'bank of africa'],
  ['BOBTZ', 'Bank of Baroda', 'baroda'],
  ['BOI', 'Bank of India'],
  ['CANARA', 'Canara Bank'],
  ['CITI', 'Citi Bank', 'citibank'],
  ['CRDB', 'CRDB Bank', 'crdb'],
  ['DCB', 'DCB Commercial Bank'],
  ['DTB', 'Diamond Trust Bank', 'diamond trust'],
  ['ECOBANK', 'Ecobank', 'eco'],
  ['EQUITY', 'Equity Bank'],
  ['EXIM', 'Exim Bank'],
  ['FINCA', 'Finca Microfinance Bank', 'finca'],
  ['GTBANK', 'Guaranty Trust Bank', 'gt', 'gtbank', 'gt bank'],
  ['HABIB', 'Habib African Bank', 'habib'],
  ['IMBANK', 'I&M Bank', 'i&m', 'i and m'],
  ['ICB', 'International Commercial Bank'],
  ['KCB', 'KCB Bank'],
  ['LETSHEGO', 'Letshego Bank', 'letshego'],
  ['MAENDELEO', 'Maendeleo Bank'],
  ['MKOMBOZI', 'Mkombozi Commercial Bank', 'mkombozi'],
  ['MUCOBA', 'MUCOBA Bank', 'mucoba'],
  ['MWALIMU', 'Mwalimu Commercial Bank', 'mwalimu', 'mcb'],
  ['MWANGA', 'Mwanga Hakika Bank', 'mwanga', 'hakika'],
  ['NBC', 'National Bank of Commerce', 'nbc'],
  ['NCBA', 'NCBA Bank', 'ncba'],
  ['NMB', 'NMB Bank', 'national microfinance'],
  ['PBZ', 'People’s Bank of Zanzibar', 'pbz'],
  ['STANBIC', 'Stanbic Bank'],
  ['SCB', 'Standard Chartered Bank', 'standard chartered', 'stanchart'],
  ['TCB', 'Tanzania Commercial Bank', 'tpb', 'postal bank', 'tcb'],
  ['UCHUMI', 'Uchumi Commercial Bank', 'uchumi'],
  ['UBA', 'United Bank for Africa', 'uba'],
];

/**
 * Kept apart from the banks because the list a row stands in determines its channel, and with it
 * the rules for its number.
 */
const NETWORKS: readonly Row[] = [
  ['AIRTELMONEY', 'Airtel Money', 'airtel'],
  ['HALOPESA', 'Halo Pesa', 'halo', 'halotel', 'halo pesa'],
  ['MIXXBYYAS', 'Mixx by Yas', 'mixx', 'yas', 'tigo', 'tigo pesa'],
  ['TTCLPESA', 'TTCL Pesa', 'ttcl', 'tpesa'],
  ['MPESA', 'Vodacom M-pesa', 'vodacom', 'm pesa', 'm-pesa'],
];

/** No mobile network has numbers that begin with 0700. */
const EXAMPLES: Readonly<Record<string, string>> = {
  SELCOM: '0700123456',
  CRDB: '01Jxxxxxxxx',
  NMB: '201xxxxxxx',
  AIRTELMONEY: '0784xxxxxx',
  HALOPESA: '062xxxxxxx',
  MIXXBYYAS: '071xxxxxxx',
  TTCLPESA: '073xxxxxxx',
  MPESA: '075xxxxxxx',
};

/**
 * A code without its own example gets the general one: ABSA shows 01234567890. Each network has an
 * entry, so that bank-like number doesn't appear for them.
 */
function institution(channel: PayoutChannel, [code, name, ...aliases]: Row): PayableInstitution {
  const bankLabel = code === 'SELCOM' ? 'Selcom account number' : 'Account number';
  return {
    code,
    name,
    channel,
    aliases,
    accountLabel: channel === 'bank' ? bankLabel : 'Mobile number',
    accountExample: EXAMPLES[code] ?? '01234567890',
    lookupEnabled: true,
  };
}

/** All institutions that Selcom can pay out to. Lists show them in this order. */
export const SELCOM_PAYABLE_INSTITUTIONS: readonly PayableInstitution[] = [
  ...BANKS.map((row) => institution('bank', row)),
  ...NETWORKS.map((row) => institution('mobile_money', row)),
];

/** By code only: a typed name isn't enough. */
export function findInstitution(code: string | null | undefined): PayableInstitution | null {
  const wanted = code?.trim().toUpperCase();
  // A missing code stays undefined and an empty one stays empty. Neither equals a code in the
  // catalogue, so both give null.
  return SELCOM_PAYABLE_INSTITUTIONS.find((row) => row.code === wanted) ?? null;
}

/**
 * For callers that can't go on without an institution: it throws where findInstitution would
 * return null.
 */
export function requirePayableInstitution(code: string): PayableInstitution {
  const found = findInstitution(code);
  if (found) return found;
  throw new Error(
    'Select a supported bank, Selcom account, or mobile-money provider from the official catalogue. Typing a name does not create a destination.',
  );
}

/** Searches codes, names and aliases. Those that contain the whole text come first. */
export function searchInstitutions(
  text: string,
  channel: PayoutChannel | 'all' = 'all',
): readonly PayableInstitution[] {
  const rows = SELCOM_PAYABLE_INSTITUTIONS.filter((row) => channel === 'all' || row.channel === channel);
  // The text is simplified in the same way as the names, or "M-Pesa" would never match. An empty
  // text becomes one empty word, which every name contains, so the whole channel is listed.
  const typed = plainWords(text);
  const words = typed.split(' ');
  const namesOf = ({ code, name, aliases }: PayableInstitution) => [code, name, ...aliases].map(plainWords);
  // Each word may come from a different name and in any order: "bank nmb" finds NMB Bank. The
  // names are joined with spaces so that a word can't match across the end of one and the start of
  // the next.
  const found = rows.filter((row) => words.every((word) => namesOf(row).join(' ').includes(word)));
  // The search text must begin with a word: "m pesa" isn't in "selcom pesa".
  const isWhole = (row: PayableInstitution) => namesOf(row).some((name) => ` ${name}`.includes(` ${typed}`));
  // Both parts keep the order of the catalogue. "m pesa" finds three rows: MPESA comes first as a
  // whole match, then SELCOM and MIXXBYYAS, which merely contain an "m" and "pesa" somewhere.
  return [...found.filter(isWhole), ...found.filter((row) => !isWhole(row))];
}

/** Replaces everything but the letters a to z and digits by spaces: "I&M" becomes "i m". */
function plainWords(text: string): string {
  // Lower case has to come first, or capitals would be replaced by spaces too. The final trim
  // prevents empty words when the text is split.
  return text
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}
