import { cardCover, cardRegions } from './cardCover';
import { companyName } from './coverAmounts';
import { buildDocumentIntake, type DocumentIntake, type DocumentKind, formatPlainAmount } from './documentIntake';
import { createWholeWordRegex } from './documentWords';
import { findPolicyNumbers, readVehiclePlates } from './fleetPlates';
import { readPaidAmount } from './paidAmount';
import { readPrintedDate } from './readPrintedDate';
import { validityDates } from './validityDates';

/** The first pattern that matches decides the kind of document. */
const FAMILIES: readonly (readonly [RegExp, DocumentKind])[] = [
  [createWholeWordRegex('insurance, bima, policy, cover note, premium, comesa, yellow card'), 'truck_insurance'],
  [
    createWholeWordRegex(
      '(?:road|vehicle)(?: service| transit)? licen[cs]e, latra[^\\n]* (?:leseni|licen[cs]e), roadworthy, leseni ya (?:usafirishaji|barabara|gari)',
    ),
    'truck_licence',
  ],
  [createWholeWordRegex('inspection, ukaguzi wa gari'), 'inspection'],
  [createWholeWordRegex('permit, kibali'), 'permit'],
  [createWholeWordRegex('certificate'), 'certificate'],
  [createWholeWordRegex('registration card, vehicle registration'), 'registration'],
  [createWholeWordRegex('trailer'), 'trailer_document'],
  [/^(?=[\s\S]*\bdriver\b)[\s\S]*licen[cs]e/i, 'driver_document'],
];

function familyOf(text: string): DocumentKind | undefined {
  return FAMILIES.find(([words]) => words.test(text))?.[1];
}

/** Lines without a value. "Driver's licence: 4001" also occurs on documents that aren't licences. */
function headingsIn(text: string): string {
  return text
    .split('\n')
    .filter((line) => !/[\d:]/.test(line))
    .join('\n');
}

const COST = /\b(?:premium|prime|levy)\b/i;

/** Other documents only mention the truck: they have no such title, policy number, expiry date or premium. */
export function isTruckDocument(text: string): boolean {
  return (
    COST.test(text) ||
    findPolicyNumbers(text).length > 0 ||
    validityDates(text).to.length > 0 ||
    familyOf(headingsIn(text)) !== undefined
  );
}

/** True for a single insurance of a truck and its trailer. Two insurances would have two numbers. */
export function isTruckAndTrailerInsurance(text: string): boolean {
  const { truckPlate, trailerPlate } = readVehiclePlates(text);
  const numbers = new Set(findPolicyNumbers(text));
  return truckPlate !== undefined && trailerPlate !== undefined && numbers.size < 2 && cardRegions(text).length === 0;
}

const NUMBER_BEHIND = String.raw`\s*(?:number\b|no\b|#|(?=:)|(?=\s[a-z]{2,4}-))\.?(?:\s*\/[^\d\n/]{2,20}?)?\s*[:-]?\s*`;
/** A document number. It contains a digit, so "licence number plate" has none. */
const CODE = String.raw`(?=[a-z/-]*\d|[a-z-]{2,5} \d{4})((?:[a-z-]{2,5} (?:20\d\d )?(?=\d{5}))?[a-z0-9][a-z0-9/-]{2,40})`;
/** The number of the document itself is preferred to that of its card or sticker. */
const NUMBERED: readonly RegExp[] = [
  String.raw`(?:policy|certificate|cover\s*note|permit|licen[cs]e)`,
  '(?:card|report|sticker)',
].map((label) => new RegExp(`\\b${label}${NUMBER_BEHIND}${CODE}`, 'i'));
/** In a table, the number is in the row below its label. */
const NUMBERED_BELOW = /\b(?:card|policy|certificate|licen[cs]e|permit)\s*(?:number|no)\b[^\n\d]*\n([^\n]+)/i;

export function readDocumentNumber(text: string): string | undefined {
  const swahili =
    /\b(?:namba\s+ya\s+(?:leseni|bima|kibali|cheti|hati)|(?:leseni|kibali|cheti)\s+na\b\.?)\s*:?\s*((?=\S*\d)[\w/-]{4,})/i.exec(
      text,
    )?.[1];
  const beside = NUMBERED.map((number) => number.exec(text)?.[1]).find((number) => number && !readPrintedDate(number));
  const cells = NUMBERED_BELOW.exec(text)?.[1]?.split(/[\s|]+/) ?? [];
  const isNumber = (cell: string) =>
    /^(?!20\d\d$)(?=.*\d{4})[a-z]{0,4}[/-]?[\w/-]+$/i.test(cell) && !readPrintedDate(cell);
  return beside ?? swahili ?? cells.find(isNumber);
}

/** Who has issued the document. The label may also be in French, as in "Issued by / Etabli par: …". */
const ISSUER =
  /\b(?:insurer|issued\s+by|issuing\s+company|authority)\b(?:\s*\/[^:\n]{2,20}(?=:))?[ \t]*[:-]?[ \t]*([^\n]*)/i;

/** The truck only pulls the trailer that the document is about, as in "Plate T 963 EAE, drawn by T 509 DUC". */
const DRAWN_BY = /\b(?:drawn|pulled|towed|hauled) by\b|\b(?:in|li)?(?:a|na)?vutwa na\b/i;

export function readVehicleFields(text: string): Partial<DocumentIntake> {
  const { from, to } = validityDates(text);
  const vehicles = readVehiclePlates(text);
  return {
    ...vehicles,
    ...(vehicles.trailerPlate && DRAWN_BY.test(text) && { truckPlate: undefined }),
    documentNumber: readDocumentNumber(text),
    issueDate: from[0],
    expiryDate: to[0],
    issuer: companyName(ISSUER.exec(text)?.[1] ?? ''),
  };
}

function feeIn(text: string): Pick<DocumentIntake, 'totalAmount' | 'currency'> {
  const { paid, isGuessed, currency } = readPaidAmount(text);
  return paid && !isGuessed ? { totalAmount: formatPlainAmount(paid), currency } : {};
}

export function readScannedTruckDocument(text: string): DocumentIntake | undefined {
  const printed = readVehicleFields(text);
  const named = familyOf(text);
  const family = named === 'trailer_document' && printed.truckPlate ? 'truck_document' : named;
  if (!family || !(printed.truckPlate || printed.trailerPlate) || !isTruckDocument(text)) return undefined;
  const cover = cardCover(text, 0, 1);
  const hasCost = cover.premium || cover.levy || cover.totalAmount || cover.ocrTotal;
  return {
    ...buildDocumentIntake(family),
    ...printed,
    ...cover,
    issuer: cover.issuer ?? printed.issuer,
    ...(!hasCost && feeIn(text)),
  };
}
