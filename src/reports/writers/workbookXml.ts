export const XML_DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n';

const OFFICE = 'http://schemas.openxmlformats.org';
const RELATIONSHIPS = `${OFFICE}/officeDocument/2006/relationships`;
export const SPREADSHEET_NAMESPACES = `xmlns="${OFFICE}/spreadsheetml/2006/main" xmlns:r="${RELATIONSHIPS}"`;
export const DRAWING_NAMESPACES = [
  `xmlns:xdr="${OFFICE}/drawingml/2006/spreadsheetDrawing"`,
  `xmlns:a="${OFFICE}/drawingml/2006/main"`,
  `xmlns:r="${RELATIONSHIPS}"`,
].join(' ');
export const CONTENT_TYPES_NAMESPACE = `xmlns="${OFFICE}/package/2006/content-types"`;

const ENTITIES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
// XML doesn't allow control characters. "_x0041_" has to be escaped, because spreadsheet programs would read it as "A".
const UNSAFE = /[&<>"\uFFFE\uFFFF]|[^\P{Cc}\t\n]|_(?=x[\dA-Fa-f]{4}_)/u;
const ALL_UNSAFE = new RegExp(UNSAFE, 'gu');

export function escapeXml(text: string): string {
  if (!UNSAFE.test(text)) return text;
  return text
    .replace(/\r\n?/g, '\n')
    .replace(ALL_UNSAFE, (character) => (character === '_' ? '_x005F_' : (ENTITIES[character] ?? '')));
}

/** Lists the files that a part of the workbook refers to. The first one gets the id "rId1". */
export function relationshipsXml(targets: readonly { readonly type: string; readonly target: string }[]): string {
  const lines = targets.map(
    ({ type, target }, index) =>
      `<Relationship Id="rId${index + 1}" Type="${RELATIONSHIPS}/${type}" Target="${target}"/>`,
  );
  return `${XML_DECLARATION}<Relationships xmlns="${OFFICE}/package/2006/relationships">${lines.join('')}</Relationships>`;
}
