import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import { flattenSectionForPictureUncut, flattenSectionsForPicture } from './pictureLines';
import { type ReportPictureRequest, registerReportPictureCapture } from './reportPictureCapturer';
import { shareNumberedReportPictures } from './reportPictures';

const NOTE = { label: 'Note', value: 'Export PDF for the full report with all rows.' };

it('reads pairs and tables as lines', () => {
  const pairs = {
    heading: 'Information',
    rows: [
      ['Field', ' value'],
      ['Truck', ''],
      [' ', null],
      ['', 'T 1'],
    ],
  };
  const table = {
    heading: 'Payments',
    rows: [
      ['A', 'B', 'C', 'D', 'E', 'F'],
      ['1', 'b', ' ', 'd', 'e', 'f'],
      [null, ''],
      [undefined, 'x'.repeat(99)],
    ],
  };
  expect(flattenSectionsForPicture([pairs, { heading: 'Empty', rows: [] }, table])).toEqual([
    { label: 'Truck', value: '—' },
    { label: '—', value: 'T 1' },
    { label: 'Payments', value: '' },
    { label: 'Columns', value: 'A · B · C · D · E · F' },
    { label: '1', value: 'b · d · e' },
    { label: '#2', value: '—' },
    { label: '#3', value: 'x'.repeat(90) },
  ]);
});

it('says so where a picture leaves lines out', () => {
  const section = (rowCount: number) => ({
    heading: 'Information',
    rows: [['Field', 'Value'], ...Array.from({ length: rowCount }, (_, index) => [index, 'x'])],
  });
  expect(flattenSectionsForPicture([section(20)])).toHaveLength(17);
  expect(flattenSectionsForPicture([section(20)]).at(-1)).toEqual(NOTE);
  expect(flattenSectionForPictureUncut(section(500)).at(-1)).not.toEqual(NOTE);
  expect(flattenSectionForPictureUncut(section(501)).at(-1)).toEqual(NOTE);
});

it('makes a picture for each section, or a PDF where there is no picture host', async () => {
  setShareSheet();
  const requests: ReportPictureRequest[] = [];
  registerReportPictureCapture(async (request) => {
    requests.push(request);
  });
  await shareNumberedReportPictures('Trucks', [], 'My trucks');
  expect(requests).toEqual([
    {
      title: 'Trucks · 1 of 1',
      rows: [{ label: 'Items', value: 'None yet' }],
      fileBase: 'My_trucks-1-of-1',
      shareTarget: 'default',
    },
  ]);

  registerReportPictureCapture(null);
  const section = { heading: 'T 1', rows: [['Field', 'Value']] };
  await shareNumberedReportPictures('Trucks', [section, section], 'My trucks');
  expect(sharedFiles.map(({ location }) => location)).toEqual([
    'file:///cache/My_trucks_1_of_2.pdf',
    'file:///cache/My_trucks_2_of_2.pdf',
  ]);
});
