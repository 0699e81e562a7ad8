import { roundedToCents } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoney, formatWithCents } from '@/core/money/moneyText';
import { type DocumentIntake, isTrailerPaper } from '@/records/documents/documentIntake';
import { suggestPlate, type VehicleOption } from '@/records/documents/plateSuggestion';

/** The company's own. */
export interface Vehicles {
  readonly trucks: readonly VehicleOption[];
  readonly trailers: readonly VehicleOption[];
}

/** The plate of the vehicle whose paper it is. */
export function plateOf(paper: DocumentIntake): string {
  return (isTrailerPaper(paper) ? paper.trailerPlate : paper.truckPlate) ?? '';
}

/**
 * A paper with the vehicle that its plate points to. A plate that was read takes the company's spelling when the two
 * are one; a typed one is only suggested. What was confirmed stays.
 */
export function withVehicle(paper: DocumentIntake, vehicles: Vehicles): DocumentIntake {
  const plate = plateOf(paper);
  if (!plate || paper.suggestionConfirmed) return paper;
  const isTrailer = isTrailerPaper(paper);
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

/** Of a paper that was taken for another vehicle's: what the user confirmed for this one, and nothing of the other. */
export function withOwnMatch(paper: DocumentIntake, hasTwoPlates: boolean): DocumentIntake {
  const id = isTrailerPaper(paper) ? paper.matchedTrailerId : paper.matchedTruckId;
  return {
    ...paper,
    ocrReading: hasTwoPlates ? undefined : paper.ocrReading,
    suggestionExact: undefined,
    suggestionConfirmed: id ? true : undefined,
    suggestedVehicleId: id,
    suggestedPlate: id && plateOf(paper),
  };
}

/** The user says that the suggested vehicle is meant. */
export function confirmVehicle(paper: DocumentIntake): DocumentIntake {
  const { suggestedPlate: plate, suggestedVehicleId: id = '' } = paper;
  return plate ? { ...paper, suggestionConfirmed: true, ...matched(isTrailerPaper(paper), { id, plate }) } : paper;
}

/** Another plate drops the vehicle that the one before had pointed to. */
export function withTypedPlate(
  paper: DocumentIntake,
  field: 'truckPlate' | 'trailerPlate',
  plate: string,
): DocumentIntake {
  return {
    ...paper,
    ocrReading: paper.ocrReading ?? plateOf(paper),
    suggestionConfirmed: undefined,
    suggestionExact: undefined,
    suggestedPlate: undefined,
    suggestedVehicleId: undefined,
    matchedTruckId: undefined,
    matchedTrailerId: undefined,
    [field]: plate,
  };
}

/** What several cards come to, once the total of each is known. */
export function coverCombined(papers: readonly DocumentIntake[]): string | undefined {
  const totals = papers.map(({ totalAmount }) => (totalAmount?.trim() ? parseAmountInput(totalAmount) : Number.NaN));
  const sum = roundedToCents(totals.reduce((all, total) => all + total, 0));
  const [currency, another] = new Set(papers.flatMap((paper) => paper.currency || []));
  if (papers.length < 2 || !(sum > 0) || another) return undefined;
  return currency ? formatMoney(sum, currency) : formatWithCents(sum);
}
