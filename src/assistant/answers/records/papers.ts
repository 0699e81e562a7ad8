import { businessDay } from '@/core/time/businessTime';
import { documentTruckPlate, type TruckDocument } from '@/records/trucks/truckDocument';

import { nextSuch, type Period } from '../../language/askedPeriod';
import { expiresSoon, isExpired, paperLine } from '../logistics/truckPapers';
import { loadPapers } from '../reading/companyLists';
import type { RecordList } from './recordList';

const isCalled = (written: RegExp) => (paper: TruckDocument) => written.test(paper.typeName);
const TYPES = {
  insurance: ['za bima', isCalled(/insurance|bima/i)],
  latra: ['za LATRA', isCalled(/latra/i)],
  comesa: ['za COMESA', isCalled(/comesa/i)],
  inspection: ['za ukaguzi', isCalled(/inspection|ukaguzi/i)],
} as const;
export const PAPER_TYPES = Object.keys(TYPES);
const ofTrailer = ({ typeName, trailerPlate, truckPlate }: TruckDocument) =>
  /trailer/i.test(typeName) || (trailerPlate !== '' && truckPlate === '');
const OVER = ['zilizoisha', isExpired] as const;

/** "Ndani ya siku 30" looks ahead here. */
function toCome(period: Period): Period {
  return period.name.startsWith('ndani ya') ? { ...period, from: businessDay() } : nextSuch(period);
}

/** The papers of a truck, or those of all that run out. */
export const papers: RecordList<TruckDocument> = {
  title: 'Hati',
  moduleId: 'truck-documents',
  meant: (asked) =>
    asked.period && !asked.says.includes('expired') ? { ...asked, period: toCome(asked.period) } : asked,
  async read(token, { plate, period }) {
    const all = await loadPapers(token);
    return plate
      ? all
      : all.filter((paper) => paper.truckIsActive !== false && (period || isExpired(paper) || expiresSoon(paper)));
  },
  only: [TYPES, { expired: OVER }, { trailers: ['za trailer', ofTrailer] }],
  of: {
    truck: (paper) => [documentTruckPlate(paper) || paper.truckPlate, paper.trailerPlate],
    supplier: ({ supplierName, supplierId }) => [supplierName, supplierId],
    kind: ({ typeName }) => [typeName],
  },
  dayOf: ({ expiryDate }) => expiryDate,
  isOldestFirst: true,
  lineOf: (paper) => paperLine(paper).replace(/^• /, ''),
  cellsOf: (paper) => ({
    truck: documentTruckPlate(paper) || paper.trailerPlate,
    document: paper.typeName,
    expired_date: paper.expiryDate,
    days_left: Math.round(paper.daysLeft),
  }),
};
