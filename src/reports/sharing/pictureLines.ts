import { type ReportRow, type ReportSection, reportCellText } from '@/reports/writers/reportModel';
import { namesPairs } from '@/reports/writers/reportRows';

/** One line of a picture card; a heading has no value. */
export interface ReportPictureRow {
  readonly label: string;
  readonly value: string;
}

const NOTE: ReportPictureRow = { label: 'Note', value: 'Export PDF for the full report with all rows.' };
/** Phones can't hold the picture of a longer list. */
const LONGEST_PICTURE = 500;

/** The first lines of a report, for one picture that can be read on a phone. */
export function flattenSectionsForPicture(sections: readonly ReportSection[], limit = 16): readonly ReportPictureRow[] {
  const lines = sections.flatMap(sectionLines);
  return lines.length < limit ? lines : [...lines.slice(0, limit), NOTE];
}

/** All lines of a section; only a very long one is cut, and says so. */
export function flattenSectionForPictureUncut(section: ReportSection): readonly ReportPictureRow[] {
  const lines = sectionLines(section);
  return lines.length > LONGEST_PICTURE ? [...lines.slice(0, LONGEST_PICTURE), NOTE] : lines;
}

function sectionLines({ heading, rows: [header, ...rows] }: ReportSection): readonly ReportPictureRow[] {
  if (!header) return [];
  if (namesPairs(header)) return rows.flatMap(pairLine);

  const columns = texts(header).join(' · ').slice(0, 60);
  const lines = [
    { label: heading, value: '' },
    ...(columns ? [{ label: 'Columns', value: columns }] : []),
    ...rows.map(tableLine),
  ];
  return lines.filter(({ label, value }) => label.trim() || value.trim());
}

function pairLine(row: ReportRow): readonly ReportPictureRow[] {
  const [label, value] = texts(row);
  return label || value ? [{ label: label || '—', value: value || '—' }] : [];
}

function tableLine(row: ReportRow, index: number): ReportPictureRow {
  const value = texts(row).slice(1, 5).filter(Boolean).join(' · ').slice(0, 90);
  return { label: reportCellText(row[0] ?? `#${index + 1}`).trim(), value: value || '—' };
}

function texts(row: ReportRow): readonly string[] {
  return row.map((cell) => reportCellText(cell).trim());
}
