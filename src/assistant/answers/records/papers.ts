import { fieldText } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { documentTruckPlate, type TruckDocument } from '@/records/trucks/truckDocument';

import { readTruckList } from '@/records/trucks/truckList';
import { nextSuch, type Period } from '../../language/askedPeriod';
import { expiresSoon, isExpired, paperLine } from '../logistics/truckPapers';
import { loadPapers, loadTrailerPapers } from '../reading/companyLists';
import { normPlate, plateMatches } from '../reading/plates';
import type { RecordList } from './recordList';

const isCalled = (written: RegExp) => (paper: TruckDocument) => written.test(paper.typeName);
const TYPES = {
  insurance: ['za bima', isCalled(/insurance|bima/i)],
  latra: ['za LATRA', isCalled(/latra/i)],
  comesa: ['za COMESA', isCalled(/comesa/i)],
  inspection: ['za ukaguzi', isCalled(/inspection|ukaguzi/i)],
} as const;
export const PAPER_TYPES = Object.keys(TYPES);
const isTrailersOwn = ({ truckId, trailerPlate }: TruckDocument) => truckId === '' && trailerPlate !== '';
const ofTrailer = (paper: TruckDocument) => /trailer/i.test(paper.typeName) || isTrailersOwn(paper);
/** Whose it is; a trailer's own paper also tells which truck pulls it. */
const plateOf = (paper: TruckDocument) =>
  isTrailersOwn(paper) ? paper.trailerPlate : documentTruckPlate(paper) || paper.trailerPlate;
const OVER = ['zilizoisha', isExpired] as const;

/** With whose truck it is for; a trailer's is that of the truck that pulls it. */
interface Paper extends TruckDocument {
  readonly company: string;
  readonly owner: readonly string[];
}

async function withTrucks(papers: readonly TruckDocument[], token: string): Promise<readonly Paper[]> {
  const trucks = await readTruckList(token);
  const byPlate = new Map(
    trucks.flatMap((truck) =>
      [truck.registration_number, truck.trailer_registration_number].map((plate) => [normPlate(plate), truck] as const),
    ),
  );
  return papers.map((paper) => {
    const truck = byPlate.get(normPlate(plateOf(paper)));
    return {
      ...paper,
      company: fieldText(truck?.registration_name),
      owner: [fieldText(truck?.owner_display_name), fieldText(truck?.owner_id)],
    };
  });
}

/** "Ndani ya siku 30" looks ahead here. */
function toCome(period: Period): Period {
  return period.name.startsWith('ndani ya') ? { ...period, from: businessDay() } : nextSuch(period);
}

/** The papers of a truck, or those of all that run out. */
export const papers: RecordList<Paper> = {
  title: 'Hati',
  moduleId: 'truck-documents',
  meant: (asked) =>
    asked.period && !asked.says.includes('expired') ? { ...asked, period: toCome(asked.period) } : asked,
  async read(token, { says, plate, period }) {
    const ofTrucks = await loadPapers(token);
    const isOfTruck = ({ truckPlate }: TruckDocument) => plateMatches(normPlate(plate), normPlate(truckPlate));
    const isAboutTrailers = says.includes('trailers') || !plate || !ofTrucks.some(isOfTruck);
    const all = await withTrucks(
      isAboutTrailers ? [...ofTrucks, ...(await loadTrailerPapers(token))] : ofTrucks,
      token,
    );
    return plate
      ? all
      : all.filter((paper) => paper.truckIsActive !== false && (period || isExpired(paper) || expiresSoon(paper)));
  },
  only: [TYPES, { expired: OVER }, { trailers: ['za trailer', ofTrailer] }],
  of: {
    truck: (paper) => [documentTruckPlate(paper) || paper.truckPlate, paper.trailerPlate],
    company: ({ company }) => [company],
    owner: ({ owner }) => owner,
    kind: ({ typeName }) => [typeName],
  },
  dayOf: ({ expiryDate }) => expiryDate,
  isOldestFirst: true,
  lineOf: (paper) => paperLine({ ...paper, truckPlate: plateOf(paper) }).replace(/^• /, ''),
  cellsOf: (paper) => ({
    truck: plateOf(paper),
    document: paper.typeName,
    expired_date: paper.expiryDate,
    days_left: Math.round(paper.daysLeft),
  }),
};
