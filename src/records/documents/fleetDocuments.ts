/*
 * Turns the text of vehicle papers into one intake record per truck or trailer. Plates, numbers,
 * dates and vehicle words are collected as separate lists, matched by position and built into
 * records in one shared place. Separate entry points handle a text with several documents, an
 * insurance table with an amount per vehicle, and a series of pages. The page reader tries a page
 * as several documents first, then as a single one, and carries a lone plate over to a document
 * without one.
 */
import { cardCover, cardRegions } from './cardCover';
import { type DocumentIntake, formatPlainAmount } from './documentIntake';
import { createWholeWordRegex } from './documentWords';
import {
  compactPlate,
  findPolicyNumbers,
  findVehicleWords,
  isVehicleDocument,
  platesInDocument,
  TANZANIAN_PLATE,
} from './fleetPlates';
import { readPaidAmount } from './paidAmount';
import { readPrintedFigures } from './printedFigures';
import { isTruckDocument, readDocumentNumber } from './readScannedTruckDocument';
import { validityDates } from './validityDates';

const INSURANCE = createWholeWordRegex('insurance, assurance, bima, policy, cover note, comesa, yellow card');

/** A text may contain several documents. The first plate belongs to the first number, and so on. */
function fieldsOf(text: string) {
  const plates = platesInDocument(text);
  const numbers = findPolicyNumbers(text);
  const { from, to } = validityDates(text);
  const vehicles = findVehicleWords(text);
  return {
    count: Math.max(plates.length, numbers.length),
    // Lists may differ in length, so a field can be undefined. A later document without its own
    // vehicle word counts as a trailer if the text mentions one: with only "trailer" found, index
    // 1 is a trailer too.
    at: (index: number) => ({
      plate: plates[index],
      documentNumber: numbers[index],
      issueDate: from[index],
      expiryDate: to[index],
      isTrailer: (vehicles[index] ?? (index > 0 && vehicles.includes('trailer') ? 'trailer' : 'truck')) === 'trailer',
    }),
  };
}

type Fields = ReturnType<ReturnType<typeof fieldsOf>['at']>;

/**
 * Gives a list of one record, or an empty one if there is neither plate nor number, so that
 * callers can flatten the results. Without a plate the record is kept but not confident.
 */
function fleetRecord(text: string, index: number, count: number, fields: Fields): readonly DocumentIntake[] {
  const { plate, isTrailer, ...printed } = fields;
  if (!plate && !printed.documentNumber) return [];
  const isInsurance = INSURANCE.test(text);
  const truckLabel = isInsurance ? 'Truck Insurance' : 'Truck Document';
  const trailerLabel = isInsurance ? 'Trailer Insurance' : 'Trailer document';
  const truckKind = isInsurance ? 'truck_insurance' : 'truck_document';
  const record: DocumentIntake = {
    kind: isTrailer ? 'trailer_document' : truckKind,
    confident: plate !== undefined,
    label: isTrailer ? trailerLabel : truckLabel,
    ...(plate && { [isTrailer ? 'trailerPlate' : 'truckPlate']: plate }),
    ...printed,
    ...cardCover(text, index, count),
  };
  return [record];
}

function singleFleetDocument(text: string): readonly DocumentIntake[] {
  const fields = fieldsOf(text).at(0);
  const documentNumber = fields.documentNumber ?? readDocumentNumber(text);
  return isTruckDocument(text) ? fleetRecord(text, 0, 1, { ...fields, documentNumber }) : [];
}

/** The insurance of a fleet has a row for each vehicle, and their amounts add up to the total. */
export function readFleetInsurance(text: string): readonly DocumentIntake[] {
  const rows = text.split('\n').flatMap((line) => {
    // A row counts only with a single plate and an amount. The plate is cut out before the amount
    // is read, so that its digits can't be taken for money.
    const [plate, another] = line.match(TANZANIAN_PLATE) ?? [];
    const { paid, beforeVat } = plate && !another ? readPaidAmount(line.replace(plate, ''), { isBill: true }) : {};
    return plate && paid ? { line, plate, paid, beforeVat } : [];
  });
  const total = rows.reduce((sum, { paid }) => sum + paid, 0);
  // The sum must be printed somewhere in the text. Rows of 300,000 and 200,000 are accepted only
  // if 500,000 appears too, which shows that no row was missed or misread.
  if (rows.length < 2 || !isTruckDocument(text) || !readPrintedFigures(text).some(({ amount }) => amount === total))
    return [];
  const { from, to } = validityDates(text);
  return rows.flatMap(({ line, plate, paid, beforeVat }) => {
    const isTrailer = findVehicleWords(line).includes('trailer');
    const fields = { plate: compactPlate(plate), documentNumber: readDocumentNumber(text), isTrailer };
    const days = { issueDate: from[0], expiryDate: to[0] };
    // The number and dates come from the whole text and are the same for each vehicle. The levy is
    // the rest after the premium: 118,000 paid with 100,000 before VAT gives 18,000.
    return fleetRecord(text, 0, 0, { ...fields, ...days }).map((record) => ({
      ...record,
      ...(beforeVat && { premium: formatPlainAmount(beforeVat), levy: formatPlainAmount(paid - beforeVat) }),
      totalAmount: formatPlainAmount(paid),
    }));
  });
}

function areSeveral(records: readonly DocumentIntake[]): boolean {
  // The same document found twice gives the same key and counts once. Dates are not part of the
  // key.
  const keys = records.map(({ truckPlate, trailerPlate, documentNumber }) =>
    [truckPlate, trailerPlate, documentNumber].join('|'),
  );
  return new Set(keys).size >= 2;
}

/** Empty unless the text contains at least two documents. */
export function extractFleetDocuments(text: string): readonly DocumentIntake[] {
  const clean = text.replaceAll('\r', '').trim();
  if (!isVehicleDocument(clean) || !isTruckDocument(clean)) return [];
  // Separate cards are tried first, because there a plate and a number come from the same region.
  // Matching by position across the whole text is the fallback.
  const cards = cardRegions(clean).flatMap(singleFleetDocument);
  if (areSeveral(cards)) return cards;
  const fields = fieldsOf(clean);
  const records = Array.from({ length: fields.count }, (_, index) =>
    fleetRecord(clean, index, fields.count, fields.at(index)),
  ).flat();
  return areSeveral(records) ? records : [];
}

function withPlate(record: DocumentIntake, plate: string): DocumentIntake {
  const side = record.kind === 'trailer_document' ? 'trailerPlate' : 'truckPlate';
  return { ...record, [side]: plate, confident: true };
}

/** A page with only a plate belongs to a document that has none. */
export function documentsFromRegions(pages: readonly string[]): readonly DocumentIntake[] {
  const records: DocumentIntake[] = [];
  // The plate of a page that gave no record, waiting for a document. A later page of this kind
  // replaces it.
  let carried: string | undefined;
  const isUsed = (plate: string) =>
    records.some(({ truckPlate = '', trailerPlate = '' }) =>
      [truckPlate, trailerPlate].map(compactPlate).includes(compactPlate(plate)),
    );
  const hasNoPlate = ({ truckPlate, trailerPlate }: DocumentIntake) => !truckPlate && !trailerPlate;
  for (const page of pages) {
    const several = extractFleetDocuments(page);
    const onPage = [...(several.length > 0 ? several : singleFleetDocument(page))];
    if (onPage.length === 0) {
      const [plate, another] = platesInDocument(page);
      if (plate && !another && findPolicyNumbers(page).length === 0 && !isUsed(plate)) carried = plate;
      continue;
    }
    // The plate goes to the first document without one on the next page that has documents. It is
    // given up after that page, even if all documents there had plates.
    if (carried && !isUsed(carried)) {
      const plate = carried;
      const first = onPage.findIndex(hasNoPlate);
      records.push(...onPage.map((record, index) => (index === first ? withPlate(record, plate) : record)));
      carried = undefined;
    } else records.push(...onPage);
  }
  // No document followed the plate, so it goes back to the nearest earlier one without a plate. If
  // there is none, the index is -1 and nothing changes.
  if (carried && !isUsed(carried)) {
    const last = records.findLastIndex(hasNoPlate);
    const record = records[last];
    if (record) records[last] = withPlate(record, carried);
  }
  return records;
}
