import { expiresSoon, isExpired, paperLine, paperStanding } from '@/assistant/answers/logistics/truckPapers';
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { loadOpenRoutes, loadPapers, loadTrailerPapers } from '@/assistant/answers/reading/companyLists';
import { daysBetween } from '@/assistant/answers/reading/days';
import { normPlate } from '@/assistant/answers/reading/plates';
import { MOST_LINES } from '@/assistant/answers/records/list-answers/linesTold';
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { type RecordList, rowsOf, type Said } from '@/assistant/answers/records/recordList';
import { ofTruck, type TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { LONG_AGO, nextSuch, type Period } from '@/assistant/language/periods/calendarPeriods';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { documentTruckPlate, readTruckDocument, type TruckDocument } from '@/records/trucks/truckDocument';
import { readTruckList } from '@/records/trucks/truckList';

const isCalled = (written: RegExp) => (paper: TruckDocument) => written.test(paper.typeName);
const TYPES = {
  insurance: ['za bima', isCalled(/insurance|bima/i)],
  latra: ['za LATRA', isCalled(/latra/i)],
  comesa: ['za COMESA', isCalled(/comesa/i)],
  inspection: ['za ukaguzi', isCalled(/inspection|ukaguzi/i)],
} as const;
export const PAPER_TYPES = Object.keys(TYPES);
/** A truck's own; drivers have others. */
const LICENCES = { licences: TYPES.latra };
const ofTrailer = ({ typeName, truckId, trailerPlate }: TruckDocument) =>
  /trailer/i.test(typeName) || (truckId === '' && trailerPlate !== '');
/** Whose it is; a trailer's paper also tells which truck pulls it. */
const plateOf = (paper: TruckDocument) =>
  (ofTrailer(paper) && paper.trailerPlate) || documentTruckPlate(paper) || paper.trailerPlate;
const FREE = ['za lori bila safari', ({ isUnderWay }: Paper) => isUnderWay !== true] as const;
const OVER = ['zilizoisha', isExpired] as const;

/** With whose truck it is for; a trailer's is that of the truck that pulls it. */
interface Paper extends TruckDocument {
  readonly company: string;
  readonly owner: readonly string[];
  readonly driver: readonly string[];
  /** The make of the truck. */
  readonly make: string;
  /** The truck, also of its trailer's papers. */
  readonly plate: string;
  readonly truck: string;
  readonly isUnderWay?: boolean;
}

const isInUse = ({ truckIsActive }: Paper) => truckIsActive !== false;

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
      trailerPlate: paper.trailerPlate || (ofTrailer(paper) ? fieldText(truck?.trailer_registration_number) : ''),
      company: fieldText(truck?.registration_name),
      owner: [fieldText(truck?.owner_display_name), fieldText(truck?.owner_id)],
      driver: [fieldText(truck?.driver_name), fieldText(truck?.driver_phone_number)],
      make: fieldText(truck?.brand_name),
      plate: normPlate(truck?.registration_number),
      truck: fieldText(truck?.registration_number) || documentTruckPlate(paper),
    };
  });
}

/** Of those that were renewed, the new ones. */
function latestOf(papers: readonly Paper[]): readonly Paper[] {
  const latest = new Map<string, Paper>();
  for (const paper of papers) {
    const key = `${normPlate(plateOf(paper))} ${paper.typeName}`;
    const known = latest.get(key);
    if (!known || known.expiryDate < paper.expiryDate) latest.set(key, paper);
  }
  return [...latest.values()];
}

/** Who has none at all: "gari zisizo na bima" are these, and those whose insurance has run out. */
async function missingIn(all: readonly TruckDocument[], says: Said, token: string): Promise<readonly TruckDocument[]> {
  const isAsked = (paper: TruckDocument) => ofTrailer(paper) === says.includes('trailers');
  const kinds = Object.entries(TYPES).filter(([type]) => says.some((said) => said === type));
  const field = says.includes('trailers') ? 'trailer_registration_number' : 'registration_number';
  const plates = (await readTruckList(token)).flatMap((truck) =>
    truck.is_active === false ? [] : fieldText(truck[field]) || [],
  );
  return kinds.flatMap(([, [, isOfKind]]) => {
    const own = all.filter((paper) => isAsked(paper) && isOfKind(paper));
    const having = new Set(own.map((paper) => normPlate(plateOf(paper))));
    return plates
      .filter((plate) => !having.has(normPlate(plate)))
      .map((plate) => readTruckDocument({ [field]: plate, document_type_name: own[0]?.typeName }));
  });
}
const isMissing = ({ id }: TruckDocument) => id === '';

/** What these trucks and trailers carry now. */
async function papersFrom(token: string, all: readonly TruckDocument[]): Promise<readonly Paper[]> {
  return latestOf(await withTrucks(all, token));
}

const BEGINS_NOW = /^ndani\b/;

/** "Ndani ya siku 30" looks ahead where something runs out. Before December, what has run out by now did so, too. */
function toCome(period: Period): Period {
  const next = nextSuch(period);
  return BEGINS_NOW.test(period.name) ? { ...next, from: businessDay() } : next;
}

const OF_ROAD = ['underWay', 'free', 'noTrip'];
const OF_ALL = ['count', 'evenValid'];
const OVER_BY_NOW = ['expired', 'closed'];

/** What runs out in some days. "Na za Novemba?", said in October of what has run out, means those that soon will. */
export function withDaysAhead(asked: AskedRecords): AskedRecords {
  const { says, period } = asked;
  if (!period) return asked;
  const [today, next] = [businessDay(), toCome(period)];
  const isNearer = Math.abs(daysBetween(today, next.from)) <= Math.abs(daysBetween(period.to, today));
  // "Na za kabla ya Januari 10" below those that have run out: such a day chooses none of them.
  const isBefore = next.from === LONG_AGO && next.to > today;
  const isAhead = isBefore || (next.from > today && isNearer);
  if (!isAhead && says.some((word) => OVER_BY_NOW.includes(word))) return asked;
  return { ...asked, period: next, says: says.filter((word) => !OVER_BY_NOW.includes(word)) };
}

/** "Zimeisha au zinaisha wiki hii": what had run out before these days still has. */
function withThoseOver({ says, period }: AskedRecords): Period | undefined {
  const isOfBoth = says.includes('expiring') && OVER_BY_NOW.some((word) => says.includes(word));
  return period && isOfBoth && period.to >= businessDay()
    ? { from: LONG_AGO, to: period.to, name: `hadi ${period.to}` }
    : period;
}

/** Of one truck, "imeisha?" asks for the day, however it stands; days that are named choose by themselves. */
function meant(asked: AskedRecords): AskedRecords {
  const { says } = asked;
  const plate = ofTruck(asked);
  const period = withThoseOver(asked);
  // "Hati zake zilizoisha" chooses among them.
  const isOfOneKind = !says.includes('papers') || says.includes('when');
  // "Mwisho lini" asks when it ends.
  const told = [
    ...(plate && isOfOneKind ? ['expired', 'without'] : []),
    ...((plate && isOfOneKind) || period ? ['expiring'] : []),
    // Days that are named choose both.
    ...(period && says.includes('expiring') ? ['expired'] : []),
    ...(plate || says.includes('when') ? ['last'] : []),
    // "Hayana latra halali"
    ...(says.includes('without') ? ['expired', 'expiring'] : []),
    // "Za magari na trailer" are all of them.
    ...(says.includes('trucks') ? ['trailers'] : []),
    // "Leseni ya COMESA"
    ...(says.includes('comesa') ? ['licences'] : []),
  ];
  // "T 619 DKW ina bima?"
  const isOfOne = plate !== undefined && says.some((word) => word in TYPES);
  const said = [...says.filter((word) => !told.includes(word)), ...(isOfOne ? ['when'] : [])];
  return withDaysAhead({ ...asked, period, says: said });
}

/** What it has cost the last time. */
const priceOf = ({ amount }: TruckDocument) => readableAmount(amount);
const asksForPrice = (says: Said) => says.includes('willCost') || says.includes('amount');

/** The papers of a truck, an owner or a company, or those of all that run out. */
export const papers: RecordList<Paper> = {
  title: 'Hati',
  fields: {
    when: {
      called: '',
      by: ['expired', 'expiring', 'howLong'],
      // "Latra ya T 249 DGQ": where only its trailer has one, that day isn't the truck's.
      of: (paper, says) => {
        const isNamed = says.some((said) => said === 'trailers');
        return ofTrailer(paper) && !isNamed ? `trailer ${paperStanding(paper)}` : paperStanding(paper);
      },
    },
    contact: { called: 'namba', of: ({ documentNumber }) => documentNumber },
    companies: {
      called: 'imetolewa na',
      by: ['suppliers'],
      of: ({ providerName, supplierName }) => providerName || supplierName,
    },
  },
  moduleId: 'truck-documents',
  meant,
  async read(token, { says, names, plate, period }) {
    const [ofTrucks, ofTrailers] = await Promise.all([loadPapers(token), loadTrailerPapers(token)]);
    const open = new Set(
      OF_ROAD.some((said) => says.includes(said)) ? (await loadOpenRoutes(token)).map(({ plate: own }) => own) : [],
    );
    const known = [...ofTrucks, ...ofTrailers];
    const missing = says.includes('without') ? await missingIn(known, says, token) : [];
    const all = (await papersFrom(token, [...known, ...missing])).map((paper) => ({
      ...paper,
      isUnderWay: open.has(paper.plate),
    }));
    const isOfAll = names.length > 0 || period !== undefined || OF_ALL.some((said) => says.includes(said));
    return plate
      ? all
      : all.filter(
          (paper) => isInUse(paper) && (isOfAll || isMissing(paper) || isExpired(paper) || expiresSoon(paper)),
        );
  },
  only: [
    { ...TYPES, ...LICENCES },
    { expired: OVER, closed: OVER, expiring: ['zinazoisha karibuni', expiresSoon] },
    { without: ['ambazo hazipo au zimeisha', (paper) => isMissing(paper) || isExpired(paper)] },
    { underWay: ['za lori zilizo safarini', ({ isUnderWay }) => isUnderWay === true], free: FREE, noTrip: FREE },
    { evenValid: ['zote', () => true] },
    { trailers: ['za trailer', ofTrailer], horses: ['za vichwa', (paper) => !ofTrailer(paper)] },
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
  more(all, { says, period }) {
    if (asksForPrice(says)) return [`• Makadirio, kwa bei za mara ya mwisho: ${tzs(sumOf(all, priceOf))}`];
    const over = all.filter(isExpired).length;
    const isAsked = [...OVER_BY_NOW, 'expiring'].some((word) => says.some((said) => said === word));
    // "Gari ngapi zina hati zilizoisha?"
    if (['trucks', 'count'].every((word) => says.some((said) => said === word)))
      return [`• Lori: ${new Set(all.map(({ plate }) => plate).filter(Boolean)).size}`];
    if (says.includes('without')) return [`• Hazijaandikwa: ${all.filter(isMissing).length} · zimeisha: ${over}`];
    // Where only days to come, or gone by, are asked for, "0" would be said of all papers.
    const today = businessDay();
    const areBoth = !period || (period.from < today && today < period.to);
    const soon = period
      ? `hadi ${period.to}: ${all.length - over}`
      : `ndani ya siku 30: ${all.filter(expiresSoon).length}`;
    return all.length > 1 && !isAsked && areBoth ? [`• Zimeisha: ${over} · zinaisha ${soon}`] : [];
  },
  lineOf(paper, says) {
    if (isMissing(paper)) return joinFilled([plateOf(paper), paper.typeName, 'haijaandikwa'], ' · ');
    const line = paperLine({ ...paper, truckPlate: plateOf(paper) }).replace(/^• /, '');
    // "Bima yake ni ya kampuni gani?" asks who has issued it.
    const isOfIssuer = ['companies', 'suppliers'].some((said) => says.includes(said));
    const issuer = paper.providerName || paper.supplierName;
    if (asksForPrice(says))
      return `${line} Mara ya mwisho ${priceOf(paper) > 0 ? tzs(priceOf(paper)) : 'bei haikuandikwa'}.`;
    return isOfIssuer && issuer ? `${line} Imetolewa na ${issuer}, kwa lori ya ${paper.company}.` : line;
  },
  cellsOf: (paper) => ({
    truck: paper.truck,
    trailer: ofTrailer(paper) ? paper.trailerPlate : '',
    document: paper.typeName,
    document_number: paper.documentNumber,
    provider: paper.providerName || paper.supplierName,
    make: paper.make,
    expired_date: paper.expiryDate,
    days_left: isMissing(paper) ? '' : Math.round(paper.daysLeft),
    amount: priceOf(paper),
  }),
};

/** What nobody has to renew: papers that have a newer one, and those of trucks that are out of use. */
async function notCounted(token: string, asked: AskedRecords): Promise<string> {
  const [ofTrucks, ofTrailers] = await Promise.all([loadPapers(token), loadTrailerPapers(token)]);
  const all = await withTrucks([...ofTrucks, ...ofTrailers], token);
  const latest = new Set(latestOf(all));
  const others = { ...papers, read: async () => all.filter((paper) => !isInUse(paper) || !latest.has(paper)) };
  const found = await rowsOf(others, token, meant(asked));
  const unused = found.filter((paper) => !isInUse(paper)).length;
  const renewed = found.length - unused;
  const counts = [unused > 0 && `${unused} za lori zisizotumika`, renewed > 0 && `${renewed} ambazo zina mpya`];
  return found.length > 0 ? `\n\nSikuhesabu hati ${joinFilled(counts, ' na ')}.` : '';
}

const SOON = 'zilizoisha au zinazoisha ndani ya siku 30';
/** Whoever reads the file can't know that others were left out. */
const isOfSoon = ({ says, names }: AskedRecords) =>
  names.length === 0 && ![...OF_ALL, 'without', 'expiring', ...OVER_BY_NOW].some((said) => says.includes(said));

/** What runs out is told with what has run out by now, which is more urgent. A file holds what was asked for. */
export const tellPapers: TellRecords = async (token, asked) => {
  const { says, period, plate } = asked;
  const tell = tellList(papers);
  const isOfBoth = says.includes('expiring') && !['expired', 'file', 'count'].some((said) => says.includes(said));
  const over = { ...asked, period: undefined, says: says.map((said) => (said === 'expiring' ? 'expired' : said)) };
  if (!isOfBoth || period || plate) {
    const told = await tell(token, asked);
    // "Zinazoisha kabla ya Januari 15": behind many that have run out by now, nobody would read of those that will.
    if (isOfBoth && period?.from === LONG_AGO && !plate && (told.behind?.rows.length ?? 0) > MOST_LINES) {
      const ahead = { ...asked, period: { ...period, from: businessDay() } };
      const [expired, expiring] = await Promise.all([over, ahead].map((each) => tell(token, each)));
      if (expired?.behind && expiring?.behind)
        return { ...told, message: `${expired.message}\n\n${expiring.message}${await notCounted(token, asked)}` };
    }
    const isOfDays = period !== undefined || says.includes('expired');
    if (!told.behind || plate) return told;
    if (isOfDays) return { ...told, message: `${told.message}${await notCounted(token, asked)}` };
    return isOfSoon(asked) ? { ...told, behind: { ...told.behind, title: `${told.behind.title}, ${SOON}` } } : told;
  }
  const [both, expired, expiring] = await Promise.all(
    [{ ...asked, says: [...says, 'expired'] }, over, asked].map((each) => tell(token, each)),
  );
  return { ...both, message: `${expired?.message}\n\n${expiring?.message}` };
};
