import { documentTruckPlate } from '@/records/trucks/truckDocument';

import { nextSuch } from '../../language/askedPeriod';
import { expiresSoon, isExpired, paperLine } from '../logistics/truckPapers';
import { firstLines } from '../reading/answerTexts';
import { loadPapers } from '../reading/companyLists';
import { normPlate, plateMatches } from '../reading/plates';
import { isWithin, rowsBehind, scopeOf, type TellRecords } from './recordsAnswer';

const TYPES: Readonly<Record<string, readonly [name: string, written: RegExp]>> = {
  insurance: ['Bima', /insurance|bima/i],
  latra: ['LATRA', /latra/i],
  comesa: ['COMESA', /comesa/i],
};
export const PAPER_TYPES = Object.keys(TYPES);
const MOST = 10;

/** The papers of a truck, or those of all that run out. */
export const tellPapers: TellRecords = async (token, said) => {
  const isComing = said.period && !said.says.includes('expired');
  const asked = isComing ? { ...said, period: nextSuch(said.period) } : said;
  const types = PAPER_TYPES.flatMap((type) => (asked.says.includes(type) ? (TYPES[type] ?? []) : []));
  const [name = 'Hati', written] = types as [string?, RegExp?];
  const title = `${name}${said.says.includes('expired') ? ' zilizoisha' : ''}${scopeOf(asked) && ` — ${scopeOf(asked)}`}`;
  const isOver = asked.says.includes('expired');
  const papers = (await loadPapers(token)).filter(
    (paper) =>
      (!written || written.test(paper.typeName)) &&
      (asked.plate
        ? plateMatches(normPlate(asked.plate), normPlate(documentTruckPlate(paper) || paper.truckPlate))
        : paper.truckIsActive !== false &&
          (asked.period !== undefined || isExpired(paper) || (!isOver && expiresSoon(paper)))) &&
      (!isOver || isExpired(paper)) &&
      isWithin(paper.expiryDate, asked),
  );
  const lines = [...papers].sort((a, b) => a.daysLeft - b.daysLeft).map(paperLine);
  if (lines.length === 0) return { message: `${title}: hakuna kwenye mfumo.` };
  const rows = papers.map((paper) => ({
    truck: documentTruckPlate(paper) || paper.trailerPlate,
    document: paper.typeName,
    expired_date: paper.expiryDate,
    days_left: Math.round(paper.daysLeft),
  }));
  return {
    message: [`${title}: ${lines.length}`, ...firstLines(lines, MOST)].join('\n'),
    ...rowsBehind('truck-documents', title, rows),
  };
};
