import { cardCover, cardRegions } from './cardCover';
import { companyName } from './coverAmounts';
import { type DocumentIntake, type DocumentKind, intakeOf } from './documentIntake';
import { wholeWords } from './documentWords';
import { policyNumbersIn, vehiclesIn } from './fleetPlates';
import { validityDates } from './validityDates';

/** The first that fits a paper with a plate. */
const FAMILIES: readonly (readonly [RegExp, DocumentKind])[] = [
  [wholeWords('insurance, bima, policy, cover note, premium'), 'truck_insurance'],
  [wholeWords('(?:road|vehicle)(?: service)? licen[cs]e, roadworthy'), 'truck_licence'],
  [wholeWords('inspection'), 'inspection'],
  [wholeWords('permit'), 'permit'],
  [wholeWords('certificate'), 'certificate'],
  [wholeWords('registration card, vehicle registration'), 'registration'],
  [wholeWords('trailer'), 'trailer_document'],
  [/^(?=[\s\S]*\bdriver\b)[\s\S]*licen[cs]e/i, 'driver_document'],
];

function familyOf(text: string): DocumentKind | undefined {
  return FAMILIES.find(([words]) => words.test(text))?.[1];
}

/** Lines without a value: "Driver's licence: 4001" stands on many a paper that is no licence. */
function headingsIn(text: string): string {
  return text
    .split('\n')
    .filter((line) => !/[\d:]/.test(line))
    .join('\n');
}

const COST = /\b(?:premium|prime|levy)\b/i;

/** A paper of a vehicle says what it is, until when it holds, or what the cover costs. Others only name who carried. */
export function isTruckPaper(text: string): boolean {
  return (
    COST.test(text) ||
    policyNumbersIn(text).length > 0 ||
    validityDates(text).to.length > 0 ||
    familyOf(headingsIn(text)) !== undefined
  );
}

/** One cover for a truck with its trailer: two papers would have two numbers. */
export function isForBoth(text: string): boolean {
  const { truckPlate, trailerPlate } = vehiclesIn(text);
  const numbers = new Set(policyNumbersIn(text));
  return truckPlate !== undefined && trailerPlate !== undefined && numbers.size < 2 && cardRegions(text).length === 0;
}

/** A number has a digit: "licence number plate" names none. */
const DOCUMENT_NUMBER =
  /(?:(?:policy|certificate|cover\s*note)\s*(?:number|no|#|(?=:))|permit\s*(?:number|no)|licen[cs]e\s*(?:number|no))\.?(?:\s*\/[^\d\n/]{2,20}?)?\s*[:-]?\s*(?=[a-z/-]*\d)([a-z0-9][a-z0-9/-]{2,40})/i;
const ISSUER = /\b(?:insurer|issued\s+by|authority)\b[ \t]*[:-]?[ \t]*([^\n]*)/i;

/** What a single paper says of its vehicles, its number and its days. */
export function readVehicleFields(text: string): Partial<DocumentIntake> {
  const { from, to } = validityDates(text);
  return {
    ...vehiclesIn(text),
    documentNumber: DOCUMENT_NUMBER.exec(text)?.[1],
    issueDate: from[0],
    expiryDate: to[0],
    issuer: companyName(ISSUER.exec(text)?.[1] ?? ''),
  };
}

/** A single paper of a truck or its trailer; nothing for any other text. */
export function readTruckPaper(text: string): DocumentIntake | undefined {
  const printed = readVehicleFields(text);
  const named = familyOf(text);
  const family = named === 'trailer_document' && printed.truckPlate ? 'truck_document' : named;
  if (!family || !(printed.truckPlate || printed.trailerPlate) || !isTruckPaper(text)) return undefined;
  const cover = cardCover(text, 0, 1);
  return { ...intakeOf(family), ...printed, ...cover, issuer: cover.issuer ?? printed.issuer };
}
