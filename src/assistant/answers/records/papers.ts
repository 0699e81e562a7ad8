import { fieldText } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { documentTruckPlate, type TruckDocument } from '@/records/trucks/truckDocument';

import { loadTruckList } from '@/records/trucks/truckList';
import { movePastPeriodToNextYear, type Period } from '../../language/periodRanges';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { expiresSoon, formatDocumentExpiry, formatDocumentLine, isExpired } from '../logistics/truckDocuments';
import { loadAllTrailerDocuments, loadAllTruckDocuments } from '../reading/companyLists';
import { normPlate } from '../reading/plates';
import type { RecordList } from './recordList';

const isCalled = (written: RegExp) => (paper: TruckDocument) => written.test(paper.typeName);
const TYPES = {
  insurance: ['za bima', isCalled(/insurance|bima/i)],
  latra: ['za LATRA', isCalled(/latra/i)],
  comesa: ['za COMESA', isCalled(/comesa/i)],
  inspection: ['za ukaguzi', isCalled(/inspection|ukaguzi/i)],
} as const;
export const DOCUMENT_TYPE_WORDS = Object.keys(TYPES);
const ofTrailer = ({ typeName, truckId, trailerPlate }: TruckDocument) =>
  /trailer/i.test(typeName) || (truckId === '' && trailerPlate !== '');
/**
 * Plate of the truck or trailer that the document belongs to. A trailer's document may also name the truck that pulls
 * it.
 */
const plateOf = (paper: TruckDocument) =>
  (ofTrailer(paper) && paper.trailerPlate) || documentTruckPlate(paper) || paper.trailerPlate;
const OVER = ['zilizoisha', isExpired] as const;

/** A document, with facts about its truck. For a trailer, that's the truck that pulls it. */
interface Paper extends TruckDocument {
  readonly company: string;
  readonly owner: readonly string[];
  readonly driver: readonly string[];
  readonly make: string;
}

async function withTrucks(papers: readonly TruckDocument[], token: string): Promise<readonly Paper[]> {
  const trucks = await loadTruckList(token);
  const byPlate = new Map(
    trucks.flatMap((truck) =>
      [truck.registration_number, truck.trailer_registration_number].map((plate) => [normPlate(plate), truck] as const),
    ),
  );
  return papers.map((paper) => {
    const truck = byPlate.get(normPlate(plateOf(paper)));
    return {
      ...paper,
      trailerPlate: paper.trailerPlate || (ofTrailer(paper) ? fieldText(truck?.trailer_registration_number) : ''),
      company: fieldText(truck?.registration_name),
      owner: [fieldText(truck?.owner_display_name), fieldText(truck?.owner_id)],
      driver: [fieldText(truck?.driver_name)],
      make: fieldText(truck?.brand_name),
    };
  });
}

/** Keeps only the newest document of each type for a truck or trailer. */
function latestOf(papers: readonly Paper[]): readonly Paper[] {
  const latest = new Map<string, Paper>();
  for (const paper of papers) {
    const key = `${normPlate(plateOf(paper))} ${paper.typeName}`;
    const known = latest.get(key);
    if (!known || known.expiryDate < paper.expiryDate) latest.set(key, paper);
  }
  return [...latest.values()];
}

/** Adds facts about the trucks, and leaves out documents that have been renewed. */
export async function buildCurrentDocuments(token: string, all: readonly TruckDocument[]): Promise<readonly Paper[]> {
  return latestOf(await withTrucks(all, token));
}

const BEGINS_NOW = /^(?:ndani|kabla|hadi)\b/;

/** For expiry dates, "ndani ya siku 30" (within 30 days) and "kabla ya Desemba" (before December) begin today. */
export function asFuturePeriod(period: Period): Period {
  const next = movePastPeriodToNextYear(period);
  return BEGINS_NOW.test(period.name) ? { ...next, from: businessDay() } : next;
}

/** For one truck, "imeisha?" (has it expired?) is answered with the date, so "expired" doesn't filter. */
function meant(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, plate, period } = asked;
  // "Mwisho lini" (when does it end?) asks for the expiry date, although "mwisho" also means "last".
  const told = [
    ...(plate ? ['expired'] : []),
    ...(plate || period ? ['expiring'] : []),
    ...(plate || says.includes('when') ? ['last'] : []),
  ];
  // "T 619 DKW ina bima?" (does it have insurance?) is answered with the expiry date.
  const isOfOne = plate !== undefined && says.some((word) => word in TYPES);
  const said = [...says.filter((word) => !told.includes(word)), ...(isOfOne ? ['when'] : [])];
  return { ...asked, says: said, period: period && !says.includes('expired') ? asFuturePeriod(period) : period };
}

/**
 * Documents of trucks and trailers. If the question names no truck, owner, company or period, only those that have
 * expired or expire soon.
 */
export const papers: RecordList<Paper> = {
  title: 'Hati',
  fields: {
    when: {
      called: '',
      by: ['expired', 'expiring', 'howLong'],
      of: formatDocumentExpiry,
    },
    companies: {
      called: 'imetolewa na',
      by: ['suppliers'],
      of: ({ providerName, supplierName }) => providerName || supplierName,
    },
  },
  moduleId: 'truck-documents',
  meant,
  async read(token, { says, names, plate, period }) {
    const [ofTrucks, ofTrailers] = await Promise.all([loadAllTruckDocuments(token), loadAllTrailerDocuments(token)]);
    const all = await buildCurrentDocuments(token, [...ofTrucks, ...ofTrailers]);
    const isOfAll = names.length > 0 || period !== undefined || says.includes('count');
    return plate
      ? all
      : all.filter((paper) => paper.truckIsActive !== false && (isOfAll || isExpired(paper) || expiresSoon(paper)));
  },
  only: [
    TYPES,
    { expired: OVER, expiring: ['zinazoisha karibuni', expiresSoon] },
    { trailers: ['za trailer', ofTrailer] },
  ],
  of: {
    truck: (paper) => [documentTruckPlate(paper) || paper.truckPlate, paper.trailerPlate],
    company: ({ company }) => [company],
    owner: ({ owner }) => owner,
    driver: ({ driver }) => driver,
    supplier: ({ supplierName, supplierId, providerName }) => [supplierName, supplierId, providerName],
    kind: ({ typeName }) => [typeName],
  },
  dayOf: ({ expiryDate }) => expiryDate,
  isOldestFirst: true,
  more(all, { says }) {
    const [over, soon] = [all.filter(isExpired).length, all.filter(expiresSoon).length];
    const isAsked = says.includes('expired') || says.includes('expiring');
    return all.length > 1 && !isAsked ? [`• Zimeisha: ${over} · zinaisha ndani ya siku 30: ${soon}`] : [];
  },
  lineOf(paper, says) {
    const line = formatDocumentLine({ ...paper, truckPlate: plateOf(paper) }).replace(/^• /, '');
    // "Bima yake ni ya kampuni gani?" (which company is its insurance from?) asks who issued the document.
    const isOfIssuer = ['companies', 'suppliers'].some((said) => says.includes(said));
    const issuer = paper.providerName || paper.supplierName;
    return isOfIssuer && issuer ? `${line} Imetolewa na ${issuer}, kwa lori la ${paper.company}.` : line;
  },
  cellsOf: (paper) => ({
    truck: plateOf(paper),
    document: paper.typeName,
    make: paper.make,
    expired_date: paper.expiryDate,
    days_left: Math.round(paper.daysLeft),
  }),
};
