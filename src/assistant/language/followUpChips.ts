/*
 * Picks short follow-up texts to offer below a reply, by looking for telltale phrases in the reply
 * and, for a few rules, in the question. A table pairs each test with its chips; the picker runs
 * the tests in table order, joins the chips of those that match, fills in a truck's plate, removes
 * repeats and cuts the list. If nothing matches, a fixed list is offered. The exported list of
 * chip texts comes from the same table.
 */
import { extractTruckPlateFromText } from '@/records/trucks/plates';

import { containsAny } from './phrases';

const MOST_CHIPS = 4;
/** This chip is completed with the plate that the user asked about. */
const GPS_OF_TRUCK = 'GPS ';
const FALLBACK = ['Nisaidie leo', 'Muhtasari wa mfumo', 'Kuna invoice ngapi hazijalipwa?'];

/**
 * Both texts arrive in lower case, so a plain `includes` in a rule needs a lower-case phrase.
 */
type ChipRule = readonly [fits: (reply: string, asked: string) => boolean, chips: readonly string[]];
/**
 * Each argument is a comma-separated list of alternatives, and the reply must contain one from
 * every list: with 'benk, bank' and 'salio, balance', a reply about a bank without a balance word
 * does not fit.
 */
const replySays =
  (...lists: readonly string[]) =>
  (reply: string) =>
    lists.every((list) => containsAny(reply, list));

/** Chips to offer below a reply. Each matching rule adds its chips, and only the first few are shown. */
const RULES: readonly ChipRule[] = [
  [
    replySays('hazijalipwa, unpaid, salio la jumla'),
    ['Fungua invoice hazijalipwa', 'Nani anadaiwa zaidi?', 'Export invoices PDF unpaid'],
  ],
  [
    replySays('muhtasari wa mfumo, muhtasari wa leo, personal assistant, nisaidie leo, payment advice'),
    ['Kuna invoice ngapi hazijalipwa?', 'Matumizi ya leo?', 'Nisaidie leo'],
  ],
  [
    replySays('invoice imeundwa, invoice created, muhtasari wa invoice'),
    ['Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'],
  ],
  [replySays('benk, bank', 'salio, balance'), ['Na CRDB?', 'Na NMB?']],
  [
    replySays('malipo yamerekodiwa, payment recorded, muhtasari wa malipo'),
    ['Kuna invoice ngapi hazijalipwa?', 'Fungua invoice hazijalipwa'],
  ],
  [
    replySays('balance transfer, hamisha salio, transfer salio, imekamilika, imefanikiwa, voucher imetayarishwa'),
    ['Export voucher PDF', 'Export Excel', 'Fungua balance transfers'],
  ],
  [
    replySays(
      'wasambazaji, supplier, muhtasari wa salio, kiasi cha kuweka, to be deposited',
      'salio, balance, available, total, imetumika',
    ),
    ['Na SELCOM?', 'Na QIM?', 'Fanya balance transfer', 'Fungua suppliers'],
  ],
  [replySays('lori, truck', 'ngapi, hali, kwenye mfumo'), ['Fungua trucks', 'Fungua trips', 'Muhtasari wa mfumo']],
  [replySays('matumizi, expense'), ['Matumizi ya leo?', 'Routes bila invoice?']],
  [
    (reply, asked) => containsAny(reply, 'balance transfer, hamisha salio') || asked.includes('balance transfer'),
    ['Jinsi ya balance transfer?', 'Salio la SELCOM?'],
  ],
  [replySays('bank, benk, akaunti'), ['Export bank details PDF ya NMB TZS', 'Fungua bank accounts']],
  [
    (reply) =>
      containsAny(reply, 'going/return bila invoice, routes bila invoice') || /bila invoice — \d+ route/.test(reply),
    ['Export PDF bila invoice', 'Export Excel bila invoice', 'Fungua Going/return bila invoice'],
  ],
  [
    replySays('live gps, gprs, wialon, posted (last posted), mahali pa lori'),
    ['Fungua Track', 'Fungua routes', GPS_OF_TRUCK],
  ],
  [
    replySays('truck owner, mmiliki, diesel, border, millage'),
    ['Nitumie truck owner report ya Tuvi', 'Angalia route za Tuvi kuna diesel iliyosahauliwa?'],
  ],
  [
    (reply, asked) => containsAny(reply, 'opened, fungua, menu') || containsAny(asked, 'opened, fungua'),
    ['Nisaidie leo', 'Muhtasari wa mfumo'],
  ],
  [replySays('thibitisha, ndio, confirm, preview, nitathibitisha'), ['ndio', 'ghairi']],
  [
    replySays('sijaelewa, jaribu, rephrase, could not, hakuna kitu, nimesikia'),
    ['Unaweza nini?', 'Eleza tu unachotaka — nitaelewa', 'Statement ya invoice KOPEL'],
  ],
];

/** The texts of all chips, except for the one that needs a plate. */
export const FOLLOW_UP_CHIPS: readonly string[] = [...RULES.flatMap(([, chips]) => chips), ...FALLBACK].filter(
  (chip) => chip !== GPS_OF_TRUCK,
);

export function suggestAssistantFollowUps(
  userText: string | null | undefined,
  reply: string | null | undefined,
): readonly string[] {
  const [asked, answered] = [(userText ?? '').toLowerCase(), (reply ?? '').toLowerCase()];
  const plate = extractTruckPlateFromText(asked);
  // Table order is also priority, because the chips are cut from the end: a rule moved up can push
  // out the chips of those below it.
  const chips = RULES.filter(([fits]) => fits(answered, asked))
    .flatMap(([, offered]) => offered)
    .flatMap((chip) => {
      if (chip !== GPS_OF_TRUCK) return chip;
      // Without a plate in the question the chip is dropped, since "GPS " alone would name no
      // truck.
      return plate ? GPS_OF_TRUCK + plate : [];
    });
  // Repeats go before the cut so that they take up no place: a reply that fits only the rules for
  // "hazijalipwa" and "payment recorded" gathers five chips, of which four differ, and all four
  // are shown.
  const found = [...new Set(chips)].slice(0, MOST_CHIPS);
  return found.length > 0 ? found : FALLBACK;
}
