import { strFromU8, unzipSync } from 'fflate';
import { bytesToBase64 } from './base64';
import { brandedTrackingWorkbookBytes, pngBytesFromDataUri } from './trackingWorkbook';

const png = new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, 1]);
const rows = [['', '', 'HARBO'], ['', '', 'Slogan'], [], ['S/N', 'Truck & trailer'], ['S/N 1', 'T 1']];

it('packs the logo and sets off the company and the table header', async () => {
  const parts = unzipSync(await brandedTrackingWorkbookBytes(rows, png));
  expect(parts['xl/media/image1.png']).toEqual(png);
  const styles = strFromU8(parts['xl/worksheets/sheet1.xml'] ?? new Uint8Array()).matchAll(
    /<c r="(\w+)"(?: s="(\d)")?/g,
  );
  expect([...styles].map(([, cell, style]) => `${cell} ${style ?? 0}`)).toEqual([
    'C1 1',
    'C2 2',
    'A4 3',
    'B4 3',
    'A5 0',
    'B5 0',
  ]);
});

it('speaks of no picture when there is no logo', async () => {
  const parts = unzipSync(await brandedTrackingWorkbookBytes(rows, null));
  expect(Object.keys(parts).filter((name) => /drawing|media|sheet1.xml.rels/.test(name))).toEqual([]);
  expect(strFromU8(parts['[Content_Types].xml'] ?? new Uint8Array())).not.toContain('png');
});

it.each([
  [`DATA:image/png;base64,${bytesToBase64(png)}`, png],
  [`data:image/jpeg;base64,${bytesToBase64(png)}`, null],
  [`data:image/png;base64,${bytesToBase64(png.subarray(1))}`, null],
  ['data:image/png;base64,?', null],
  [null, null],
])('reads the logo of %p', (uri, bytes) => {
  expect(pngBytesFromDataUri(uri)).toEqual(bytes);
});
