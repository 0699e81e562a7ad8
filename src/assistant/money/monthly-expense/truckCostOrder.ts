import { literally, oneOf, tidy } from '../../language/phrases';
import { mayBePurpose, purposeIn } from '../../reading/mayBePurpose';
import { readNote } from '../../reading/readNote';
import { platesIn } from '../../reading/readReplyPlate';
import { namesStandingCost, namesTripCost, standingCostIn } from '../../reading/standingCosts';
import { verbForms } from '../../reading/verbStems';
import type { PartyNames } from '../knownNames';
import { piecesIn } from '../namedParties';
import { readTruckChanges } from './leftOutTrucks';
import { monthIn, withoutMonth } from './months';
import { readSharing, withoutSharing } from './sharing';

/** Whoever pays, tops up or moves money speaks of no new cost. */
const ORDERS_OTHER =
  /\p{L}*lip(?!a kodi)\p{L}+|\b(?:pay|paid|top.?up|salio|balance|transfer|invoice|ankara|personal|binafsi)\b|\bhamish\p{L}+/iu;
const RECORDS = new RegExp(
  `^(?:${verbForms('wek-, wekee-, andik-, ingiz-, ongez-, rekodi, post')}|(?:add|book|record|enter|put)\\b)\\s*`,
  'i',
);
/** "Magari yote ya HARBO LOGISTICS", "all QIM TRANSPORT trucks" */
const OF_COMPANY =
  /\b(?:kwa\s+)?(?:magari|malori|trucks)\s+(?:yote\s+|zote\s+)?(?:[yz]a|of|under)\s+((?:[A-Z]{3,}\s*)+)|\b(?:for\s+)?all\s+((?:[A-Z]{3,}\s+)+)trucks\b/;
const SUPPLIER = /(?:^|[\s,])(?:supplier|kupitia|through|via|with)\s+([^,.;\d]+?)\s*(?=[,.;]|$)/i;
/** "Magari ya Esther Swai, T 810 DVD na …" only says whose they are. */
function withoutOwners(words: string, names: PartyNames): string {
  const owners = piecesIn(words, names).filter(({ party }) => party?.sorts.join() === 'owner');
  const isOfTruck = ({ from }: { from: number }) =>
    /\b(?:gari|magari|lori|malori)\s+(?:la|ya)\s+$/i.test(words.slice(0, from));
  return owners.filter(isOfTruck).reduce((left, { from, to }) => left.replace(words.slice(from, to), ' '), words);
}

/** "T 103", where several begin so */
const BEGUN = /\bT\s?\d{3}\b/g;
const KIND_WORDS =
  /\b(?:monthly|indirect)\s+(?:expenses?|costs?)\b|\bgharama ya mwezi\b|\b(?:magari|malori|gari|lori|trucks?|namba)\b/gi;
const JOINED = new RegExp(
  `^(?:${oneOf('ya, za, la, wa, cha, kwa, na, ni, for, of, the, and, at, kiasi')}\\b\\s*)+`,
  'i',
);

/** Who is paid for it: named by a label, by its whole name, or by its trade at the end. */
function supplierIn(words: string, names: PartyNames): { readonly text: string; readonly name: string } | null {
  const [labelled, called] = SUPPLIER.exec(words) ?? [];
  if (labelled && called) return { text: labelled, name: called };
  const known = piecesIn(words, names).findLast(({ party }) => party?.sorts.includes('supplier'));
  const [trade = ''] = /(?<=\d\S*\s+(?:elfu\s+)?)\p{L}+$/u.exec(words.trim()) ?? [];
  const name = known ? words.slice(known.from, known.to) : names.trades.has(trade.toLowerCase()) ? trade : '';
  return name ? { text: name, name } : null;
}

/** An order to pay; "ameshalipa" and "imelipwa" tell of it. */
const PAYS = /\b(?:(?:ku|u|tu|ni|i|zi)?lip(?:a|e|ia|ie|iwe|we)(?:ni)?|pay)\b/i;
const FROM_FUNDS = /\b(?:kutoka|toka|from)\s+(?:kwenye\s+)?(?:salio|funds)\b(?:\s+(?:lao|lake|la\s+\p{L}+))?/iu;
const OF_INVOICE = /\b(?:invoices?|ankara)\b|\b[a-z]{1,6}-\d{2,}/i;

/** "793 DJN service contract ya mwezi huu ilipwe", "lipa bima zote za oktoba za HARBO LOGISTICS" */
export function asCostPayment(words: string, names?: PartyNames): string | null {
  const isCost =
    namesStandingCost(words) ||
    /\b(?:weighbridge|mizani)\b|\b(?:gharama|expenses?)\b.*\b(?:mwezi|monthly)\b|\bmonthly\b/i.test(words);
  const isOfTruck =
    platesIn(words).length > 0 ||
    /\b(?:magari|malori|trucks)\b/i.test(words) ||
    /\b[A-Z]{3,}\s+[A-Z]{3,}\b/.test(words);
  if (!PAYS.test(words) || !isCost || !isOfTruck || OF_INVOICE.test(words)) return null;
  // It is taken from the supplier's funds, as the summary says, whatever account is named.
  const accounts = names ? piecesIn(words, names).filter(({ party }) => party?.sorts.join() === 'account') : [];
  const order = accounts.reduce((left, { from, to }) => {
    const account = words.slice(from, to);
    return left.replace(
      new RegExp(
        `(?:(?:kutoka|toka|from|use|tumia|kwa)\\s+(?:(?:benki?|akaunti)\\s+(?:ya\\s+)?)?)${literally(account)}`,
        'i',
      ),
      ' ',
    );
  }, words);
  return `lipa monthly expense ${tidy(order.replace(PAYS, ' ').replace(FROM_FUNDS, ' ').replace(/,\s/g, ' '))}`;
}

/**
 * "Bima ya T 504 DWS oktoba 465,000 bima salama" in the phrases of this kind: a cost that comes back, or one of a month.
 * Null where it is none, or isn't of trucks.
 */
export function asTruckCost(words: string, names: PartyNames): string | null {
  return asCostPayment(words, names) ?? asNewCost(words, names);
}

function asNewCost(words: string, names: PartyNames): string | null {
  const { rest: order, note } = readNote(words);
  const [ofCompany = '', ...companies] = OF_COMPANY.exec(order) ?? [];
  const company = tidy(companies.find(Boolean) ?? '');
  const { out, back, withAll } = readTruckChanges(order.replace(ofCompany, ' , '));
  const supplier = supplierIn(withAll, names);
  // "Morogoro Diesel Clinic" is no diesel.
  const rest = withoutOwners(withAll.replace(supplier?.text ?? '', ' , '), names);
  const plates = [...back, ...(platesIn(rest).length > 0 ? platesIn(rest) : (rest.match(BEGUN) ?? []))];
  const month = monthIn(order);
  const isCost = namesStandingCost(rest) || (month !== null && !namesTripCost(rest));
  if (!isCost || ORDERS_OTHER.test(rest) || (plates.length === 0 && !company)) return null;

  const said = withoutMonth(plates.reduce((left, plate) => left.replace(plate, ' , '), rest));
  const pieces = piecesIn(said, names);
  const amounts = pieces.filter(({ is }) => is === 'amount');
  if (amounts.length > 1 || pieces.some(({ party }) => party?.sorts.join() === 'owner')) return null;
  const account = pieces.find(({ party }) => party?.sorts.join() === 'account');
  const taken = pieces.map(({ from, to }) => said.slice(from, to));
  const left = taken.reduce((text, piece) => text.replace(piece, ' , '), said);
  const [name = standingCostIn(order), ...others] = withoutSharing(left)
    .replace(KIND_WORDS, ' ')
    .split(/[,;.:]/)
    .map((part) => purposeIn(tidy(part).replace(RECORDS, '').replace(JOINED, '')))
    .filter(Boolean);
  const more = others.join(', ');
  const textOf = (piece: (typeof pieces)[number] | undefined) => (piece ? said.slice(piece.from, piece.to) : '');
  const of = company && plates.length === 0 ? `registration ${company}` : `truck ${plates.join(' na ')}`;
  return [
    `monthly expense ${of}`,
    `expense name ${name}`,
    textOf(amounts[0]) && `kiasi ${textOf(amounts[0])}`,
    month !== null && `month ${month}`,
    textOf(pieces.find(({ is }) => is === 'day')),
    supplier && `supplier ${supplier.name}`,
    account && `benk ${textOf(account)}`,
    out.length > 0 && `isipokuwa ${out.join(' na ')}`,
    { each: 'kila lori', whole: 'kwa pamoja', none: '' }[readSharing(order) ?? 'none'],
    // What turns the order round has to be asked about.
    (note ?? more) && (note !== null || mayBePurpose(more) ? `maelezo ${note ?? more}` : more),
  ]
    .filter(Boolean)
    .join(' ');
}
