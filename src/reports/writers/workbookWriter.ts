import { quoteSheetName } from './cellAddress';
import { type WorksheetPicture, worksheetPictureXml } from './workbookPicture';
import { STYLES_XML } from './workbookStyles';
import {
  CONTENT_TYPES_NAMESPACE,
  escapeXml,
  relationshipsXml,
  SPREADSHEET_NAMESPACES,
  XML_DECLARATION,
} from './workbookXml';
import { type SharedTexts, type Worksheet, worksheetCellRange, writeWorksheet } from './worksheetXml';
import { buildUncompressedZipEntry, buildZipArchive, type PackedZipEntry } from './zipArchive';
import { createZipEntryWriter } from './zipEntryWriter';

/** Writes an XLSX workbook sheet by sheet, so that only one sheet is in memory at a time. */
export interface WorkbookWriter {
  add(sheet: Worksheet): Generator<void, void>;
  /** The bytes of the finished XLSX file. */
  finish(): Generator<void, Uint8Array<ArrayBuffer>>;
}

interface WrittenSheet {
  readonly name: string;
  readonly filter: string | null;
  readonly repeatedRow: number | null;
  readonly hasPicture: boolean;
}

export function createWorkbookWriter(): WorkbookWriter {
  const sheets: WrittenSheet[] = [];
  const texts: SharedTexts = new Map();
  const sheetParts: PackedZipEntry[] = [];

  return {
    *add(sheet) {
      const part = createZipEntryWriter(`xl/worksheets/sheet${sheets.length + 1}.xml`);
      yield* writeWorksheet(part, sheet, texts);
      sheetParts.push(part.close());
      sheets.push({
        name: sheet.name,
        filter: sheet.hasFilter ? worksheetCellRange(sheet) : null,
        repeatedRow: sheet.repeatedRow === undefined ? 0 : sheet.repeatedRow,
        hasPicture: sheet.picture !== undefined,
      });
      if (sheet.picture) sheetParts.push(...pictureParts(sheets.length, sheet.picture));
    },
    *finish() {
      const sharedTexts = createZipEntryWriter('xl/sharedStrings.xml');
      sharedTexts.write(`${XML_DECLARATION}<sst ${SPREADSHEET_NAMESPACES}>`);
      for (const text of texts.keys()) {
        // Without this attribute, spaces at the beginning and end of a text are lost.
        const mark = text.trim() === text ? '' : ' xml:space="preserve"';
        sharedTexts.write(`<si><t${mark}>${escapeXml(text)}</t></si>`);
        yield;
      }
      sharedTexts.write('</sst>');
      return buildZipArchive([
        textPart('[Content_Types].xml', contentTypesXml(sheets)),
        textPart('_rels/.rels', relationshipsXml([{ type: 'officeDocument', target: 'xl/workbook.xml' }])),
        textPart('xl/workbook.xml', workbookXml(sheets)),
        textPart('xl/_rels/workbook.xml.rels', workbookRelationshipsXml(sheets)),
        textPart('xl/styles.xml', STYLES_XML),
        sharedTexts.close(),
        ...sheetParts,
      ]);
    },
  };
}

function textPart(name: string, xml: string): PackedZipEntry {
  const part = createZipEntryWriter(name);
  part.write(xml);
  return part.close();
}

function pictureParts(sheet: number, picture: WorksheetPicture): readonly PackedZipEntry[] {
  return [
    textPart(
      `xl/worksheets/_rels/sheet${sheet}.xml.rels`,
      relationshipsXml([{ type: 'drawing', target: `../drawings/drawing${sheet}.xml` }]),
    ),
    textPart(`xl/drawings/drawing${sheet}.xml`, worksheetPictureXml(picture)),
    textPart(
      `xl/drawings/_rels/drawing${sheet}.xml.rels`,
      relationshipsXml([{ type: 'image', target: `../media/image${sheet}.png` }]),
    ),
    buildUncompressedZipEntry({ name: `xl/media/image${sheet}.png`, bytes: picture.png }),
  ];
}

function contentTypesXml(sheets: readonly WrittenSheet[]): string {
  const spreadsheet = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
  const overrides = [
    ['workbook', `${spreadsheet}.sheet.main+xml`],
    ['styles', `${spreadsheet}.styles+xml`],
    ['sharedStrings', `${spreadsheet}.sharedStrings+xml`],
    ...sheets.map((_, index) => [`worksheets/sheet${index + 1}`, `${spreadsheet}.worksheet+xml`]),
    ...sheets.flatMap(({ hasPicture }, index) =>
      hasPicture ? [[`drawings/drawing${index + 1}`, 'application/vnd.openxmlformats-officedocument.drawing+xml']] : [],
    ),
  ];
  return [
    `${XML_DECLARATION}<Types ${CONTENT_TYPES_NAMESPACE}>`,
    '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>',
    '<Default Extension="xml" ContentType="application/xml"/>',
    sheets.some(({ hasPicture }) => hasPicture) ? '<Default Extension="png" ContentType="image/png"/>' : '',
    ...overrides.map(([part, type]) => `<Override PartName="/xl/${part}.xml" ContentType="${type}"/>`),
    '</Types>',
  ].join('');
}

function workbookXml(sheets: readonly WrittenSheet[]): string {
  const names = sheets.map(
    ({ name }, index) => `<sheet name="${escapeXml(name)}" sheetId="${index + 1}" r:id="rId${index + 1}"/>`,
  );
  const definedNames = sheets.flatMap(rangeNames).join('');
  return `${XML_DECLARATION}<workbook ${SPREADSHEET_NAMESPACES}><sheets>${names.join('')}</sheets>${definedNames && `<definedNames>${definedNames}</definedNames>`}</workbook>`;
}

/** Spreadsheet programs read a sheet's filter range and the row repeated on each printed page from these names. */
function rangeNames({ name, filter, repeatedRow }: WrittenSheet, index: number): readonly string[] {
  const range = (cells: string) => escapeXml(`${quoteSheetName(name)}!${cells}`);
  const names: string[] = [];
  if (filter) {
    const cells = range(filter.replace(/([A-Z]+)(\d+)/g, '$$$1$$$2'));
    names.push(`<definedName name="_xlnm._FilterDatabase" localSheetId="${index}" hidden="1">${cells}</definedName>`);
  }
  if (repeatedRow !== null) {
    const rows = range(`$${repeatedRow + 1}:$${repeatedRow + 1}`);
    names.push(`<definedName name="_xlnm.Print_Titles" localSheetId="${index}">${rows}</definedName>`);
  }
  return names;
}

function workbookRelationshipsXml(sheets: readonly WrittenSheet[]): string {
  return relationshipsXml([
    ...sheets.map((_, index) => ({ type: 'worksheet', target: `worksheets/sheet${index + 1}.xml` })),
    { type: 'styles', target: 'styles.xml' },
    { type: 'sharedStrings', target: 'sharedStrings.xml' },
  ]);
}
