import { roundToCents } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoney, formatWithCents } from '@/core/money/moneyText';
import { type DocumentIntake, isTrailerDocument } from '@/records/documents/documentIntake';
import { suggestPlate, type VehicleOption } from '@/records/documents/plateSuggestion';

export interface VehicleLists {
  readonly trucks: readonly VehicleOption[];
  readonly trailers: readonly VehicleOption[];
}

/** Plate of the truck or trailer that the document belongs to. */
export function readDocumentPlate(paper: DocumentIntake): string {
  return (isTrailerDocument(paper) ? paper.trailerPlate : paper.truckPlate) ?? '';
}

/**
 * Finds the company's vehicle with this plate. A plate that was read from the file gets the company's spelling. For a
 * typed plate, the vehicle is only suggested.
 */
export function withSuggestedVehicle(paper: DocumentIntake, vehicles: VehicleLists): DocumentIntake {
  const plate = readDocumentPlate(paper);
  if (!plate || paper.suggestionConfirmed) return paper;
  const isTrailer = isTrailerDocument(paper);
  const found = suggestPlate(plate, isTrailer ? vehicles.trailers : vehicles.trucks);
  const read = { ...paper, ocrReading: paper.ocrReading ?? plate };
  if (!found) return read;
  const suggestion = { suggestedPlate: found.plate, suggestedVehicleId: found.id };
  if (!found.exact || paper.ocrReading !== undefined) return { ...read, ...suggestion, suggestionExact: false };
  return { ...read, ...suggestion, suggestionExact: true, ...matched(isTrailer, found) };
}

function matched(isTrailer: boolean, { id, plate }: VehicleOption): Partial<DocumentIntake> {
  return isTrailer ? { trailerPlate: plate, matchedTrailerId: id } : { truckPlate: plate, matchedTruckId: id };
}

/** After a change between truck and trailer, keeps only a vehicle that the user has confirmed for the new type. */
export function clearUnconfirmedVehicle(paper: DocumentIntake, hasTwoPlates: boolean): DocumentIntake {
  const id = isTrailerDocument(paper) ? paper.matchedTrailerId : paper.matchedTruckId;
  return {
    ...paper,
    ocrReading: hasTwoPlates ? undefined : paper.ocrReading,
    suggestionExact: undefined,
    suggestionConfirmed: id ? true : undefined,
    suggestedVehicleId: id,
    suggestedPlate: id && readDocumentPlate(paper),
  };
}

/** Call this when the user confirms the suggested vehicle. */
export function confirmVehicle(paper: DocumentIntake): DocumentIntake {
  const { suggestedPlate: plate, suggestedVehicleId: id = '' } = paper;
  return plate ? { ...paper, suggestionConfirmed: true, ...matched(isTrailerDocument(paper), { id, plate }) } : paper;
}

/** A new plate clears the vehicle that was found for the old one. */
export function withTypedPlate(
  paper: DocumentIntake,
  field: 'truckPlate' | 'trailerPlate',
  plate: string,
): DocumentIntake {
  return {
    ...paper,
    ocrReading: paper.ocrReading ?? readDocumentPlate(paper),
    suggestionConfirmed: undefined,
    suggestionExact: undefined,
    suggestedPlate: undefined,
    suggestedVehicleId: undefined,
    matchedTruckId: undefined,
    matchedTrailerId: undefined,
    [field]: plate,
  };
}

/** The total of several cards. Undefined unless the total of each card is known and all are in the same currency. */
export function coverCombined(papers: readonly DocumentIntake[]): string | undefined {
  const totals = papers.map(({ totalAmount }) => (totalAmount?.trim() ? parseAmountInput(totalAmount) : Number.NaN));
  const sum = roundToCents(totals.reduce((all, total) => all + total, 0));
  const [currency, another] = new Set(papers.flatMap((paper) => paper.currency || []));
  if (papers.length < 2 || !(sum > 0) || another) return undefined;
  return currency ? formatMoney(sum, currency) : formatWithCents(sum);
}
