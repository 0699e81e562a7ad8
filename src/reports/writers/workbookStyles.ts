import { SPREADSHEET_NAMESPACES, XML_DECLARATION } from './workbookXml';

/** The styles that a cell can have. Each number is the style's position in `FORMATS`. */
export const CELL_STYLES = {
  plain: 0,
  title: 1,
  subtitle: 2,
  header: 3,
  amount: 4,
  dollars: 5,
  day: 6,
  moment: 7,
  /** An amount that is stored as text. */
  amountText: 8,
  bold: 9,
  boldAmount: 10,
  boldDollars: 11,
  boldAmountText: 12,
  /** Text that wraps onto several lines. */
  lines: 13,
  boldLines: 14,
} as const;

export type CellStyle = keyof typeof CELL_STYLES;

/** The built-in format "#,##0" of all spreadsheet programs. */
const GROUPED_THOUSANDS = 3;
/** Formats for dollars, dates, and dates with a time, numbered from `DOLLARS`. */
const OWN_FORMATS = ['&quot;USD &quot;#,##0.00', 'dd mmm yyyy', 'dd mmm yyyy hh:mm'];
const DOLLARS = 164;

/** Aligns the cells of a row with the first line of a longer text beside them. */
const TOP = 'vertical="top"';
/** The indent keeps a distance from the next column. */
const RIGHT = `horizontal="right" indent="1" ${TOP}`;
/** Spreadsheet programs store dates as numbers, and would align them to the right. */
const LEFT = `horizontal="left" ${TOP}`;
const LINES = `wrapText="1" ${TOP}`;

const FONTS = [
  '<font><sz val="11"/><name val="Calibri"/></font>',
  '<font><b/><sz val="16"/><color rgb="FF0F172A"/><name val="Calibri"/></font>',
  '<font><sz val="10"/><color rgb="FF64748B"/><name val="Calibri"/></font>',
  '<font><b/><sz val="11"/><name val="Calibri"/></font>',
];

const BOLD = 3;

/** In the same order as `CELL_STYLES`. */
const FORMATS = [
  format({ alignment: TOP }),
  format({ font: 1 }),
  format({ font: 2 }),
  format({ font: BOLD, alignment: 'wrapText="1"' }),
  format({ numbers: GROUPED_THOUSANDS, alignment: RIGHT }),
  format({ numbers: DOLLARS, alignment: RIGHT }),
  format({ numbers: DOLLARS + 1, alignment: LEFT }),
  format({ numbers: DOLLARS + 2, alignment: LEFT }),
  format({ alignment: RIGHT }),
  format({ font: BOLD, alignment: TOP }),
  format({ font: BOLD, numbers: GROUPED_THOUSANDS, alignment: RIGHT }),
  format({ font: BOLD, numbers: DOLLARS, alignment: RIGHT }),
  format({ font: BOLD, alignment: RIGHT }),
  format({ alignment: LINES }),
  format({ font: BOLD, alignment: LINES }),
];

function format({ font = 0, numbers = 0, alignment = '' } = {}): string {
  const applied = [font && ' applyFont="1"', numbers && ' applyNumberFormat="1"', alignment && ' applyAlignment="1"'];
  const look = `numFmtId="${numbers}" fontId="${font}" fillId="0" borderId="0" xfId="0"${applied.filter(Boolean).join('')}`;
  return alignment ? `<xf ${look}><alignment ${alignment}/></xf>` : `<xf ${look}/>`;
}

export const STYLES_XML = [
  `${XML_DECLARATION}<styleSheet ${SPREADSHEET_NAMESPACES}>`,
  `<numFmts count="${OWN_FORMATS.length}">`,
  ...OWN_FORMATS.map((code, index) => `<numFmt numFmtId="${DOLLARS + index}" formatCode="${code}"/>`),
  '</numFmts>',
  `<fonts count="${FONTS.length}">${FONTS.join('')}</fonts>`,
  '<fills count="2"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill></fills>',
  '<borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders>',
  '<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>',
  `<cellXfs count="${FORMATS.length}">${FORMATS.join('')}</cellXfs>`,
  '<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>',
  '</styleSheet>',
].join('');
