import { formatWhole } from '@/core/money/moneyText';
import { formatReadableCsv } from '@/reports/writers/csv';
import { amountCell, type ReportRow, reportCellText } from '@/reports/writers/reportModel';
import { buildReportXlsxBase64 } from '@/reports/writers/reportWorkbook';

const MIMES = {
  pdf: 'application/pdf',
  csv: 'text/csv',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

/** An export without the layout that the company's real server adds. */
export async function madeFile(name: string, wanted: string, rows: readonly ReportRow[]) {
  const format = wanted === 'pdf' || wanted === 'csv' ? wanted : 'xlsx';
  const grouped = rows.map((row) =>
    row.map((cell) => (typeof cell === 'number' ? amountCell(formatWhole(cell), cell) : cell)),
  );
  const content = {
    pdf: () => pdfOf(grouped).toString('base64'),
    csv: () => Buffer.from(formatReadableCsv(rows)).toString('base64'),
    xlsx: () => buildReportXlsxBase64([{ name: 'Sheet', rows: grouped }]),
  };
  return { filename: `${name}.${format}`, mime: MIMES[format], file_base64: await content[format]() };
}

export function tableOf(records: readonly object[]): readonly ReportRow[] {
  const names = [...new Set(records.flatMap((record) => Object.keys(record)))];
  return [names, ...records.map((record) => names.map((name) => new Map(Object.entries(record)).get(name)))];
}

const LINES_ON_A_PAGE = 50;

/** Prints the table in a monospaced font on landscape A4 pages. */
export function pdfOf(rows: readonly ReportRow[]): Buffer<ArrayBuffer> {
  const widths: number[] = [];
  for (const row of rows) {
    row.forEach((cell, column) => {
      widths[column] = Math.max(widths[column] ?? 0, reportCellText(cell).length);
    });
  }
  const lines = rows.map((row) =>
    row.map((cell, column) => reportCellText(cell).padEnd(widths[column] ?? 0)).join('  '),
  );
  const count = Math.max(1, Math.ceil(lines.length / LINES_ON_A_PAGE));
  const pages = Array.from({ length: count }, (_, page) =>
    lines.slice(page * LINES_ON_A_PAGE, (page + 1) * LINES_ON_A_PAGE).map((line) => `(${latinText(line)}) Tj T*`),
  );
  const contentOf = (page: number) => 4 + 2 * page;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Count ${count}/MediaBox[0 0 842 595]/Kids[${pages.map((_, page) => `${contentOf(page) + 1} 0 R`).join(' ')}]>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Courier/Encoding/WinAnsiEncoding>>',
    ...pages.flatMap((page, index) => {
      const text = `BT /F1 8 Tf 30 560 Td 10.5 TL ${page.join(' ')} ET`;
      return [
        `<</Length ${text.length}>>stream\n${text}\nendstream`,
        `<</Type/Page/Parent 2 0 R/Contents ${contentOf(index)} 0 R/Resources<</Font<</F1 3 0 R>>>>>>`,
      ];
    }),
  ];
  let pdf = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = pdf.length;
    pdf += `${index + 1} 0 obj ${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}`;
  return Buffer.from(`${pdf}${table}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${pdf.length}\n%%EOF`, 'latin1');
}

/** Replaces characters that the PDF's built-in font doesn't have. */
function latinText(text: string): string {
  return text.replace(/[^\x20-\x7e\xa1-\xff]/g, '-').replace(/[\\()]/g, '\\$&');
}
