import { type ReportRow, type ReportSection, reportCellText } from '@/reports/writers/reportModel';
import { isFactTableHeader } from '@/reports/writers/reportRows';

/** One line of a report's picture. A heading has no value. */
export interface ReportPictureRow {
  readonly label: string;
  readonly value: string;
}

const NOTE: ReportPictureRow = { label: 'Note', value: 'Export PDF for the full report with all rows.' };
/** Most lines in one picture. Phones can't create a longer one. */
const LONGEST_PICTURE = 500;

/** The first lines of a report, few enough to be readable in one picture on a phone. */
export function flattenSectionsForPicture(sections: readonly ReportSection[], limit = 16): readonly ReportPictureRow[] {
  const lines = sections.flatMap(sectionLines);
  return lines.length < limit ? lines : [...lines.slice(0, limit), NOTE];
}

/** All lines of a section. A very long section is cut, with a note at the end. */
export function flattenSectionForPictureUncut(section: ReportSection): readonly ReportPictureRow[] {
  const lines = sectionLines(section);
  return lines.length > LONGEST_PICTURE ? [...lines.slice(0, LONGEST_PICTURE), NOTE] : lines;
}

function sectionLines({ heading, rows: [header, ...rows] }: ReportSection): readonly ReportPictureRow[] {
  if (!header) return [];
  if (isFactTableHeader(header)) return rows.flatMap(pairLine);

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
