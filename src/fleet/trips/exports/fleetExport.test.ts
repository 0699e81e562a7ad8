import { read } from '@e965/xlsx';
import { storedFiles } from '../../../../test/platform/fileStore';
import { answerAddresses, sentRequests } from '../../../../test/platform/httpTransport';
import { INITIAL_TRIP_FILTERS } from '../finding/tripFilters';
import { shareFleetTrips } from './fleetExport';
import { tripFleetPdfHtml } from './fleetPage';
import { readFleetExport } from './fleetPayload';

const ROW = {
  tripRouteNumber: '1041-1',
  tripStatus: 'open',
  gpsAt: '2026-03-05T11:30:00.000Z',
  tripStart: '2026-03-05T23:30:00Z',
};
const ANSWER = {
  generatedAt: '2026-03-05T11:30:00.000Z',
  filters: 'Juma & <Ali>',
  total: 4,
  truncated: true,
  rows: [ROW, { tripStatus: 'closed', gpsAt: '1970-01-02' }, ROW, {}],
};

async function shareWorkbook(answer: object) {
  storedFiles.clear();
  answerAddresses({ '/trips/fleet-export?': { data: { data: answer } } });
  await shareFleetTrips('token', { ...INITIAL_TRIP_FILTERS, searchText: 'a&b' }, 'xlsx');
  const [[location = '', bytes = ''] = []] = storedFiles;
  return { location, ...read(bytes, { type: 'binary' }) };
}

it('exports what the filters match, with dates that a spreadsheet can sort', async () => {
  const { location, Sheets } = await shareWorkbook(ANSWER);
  expect(sentRequests[0]?.url).toMatch(/\?status=open&sort=newest&dateRange=all&from=&to=&q=a%26b$/);
  expect(location).toMatch(/HARBO-fleet-trips-20260305113000\.xlsx$/);
  const { Trips = {}, Summary = {} } = Sheets;
  expect([Trips.I2.w, Trips.K2.w, Trips.L2.v, Trips.I3.v]).toEqual([
    '05 Mar 2026 14:30',
    '06 Mar 2026',
    'Not recorded',
    'Not recorded',
  ]);
  expect([Summary.B3.v, Summary.B4.v, Summary.B5.v, Summary.B6.v]).toEqual([
    '05 Mar 2026, 14:30',
    'Juma & <Ali>',
    4,
    'Yes',
  ]);
  expect(['A10', 'B10', 'A11', 'B11', 'A12', 'B12'].map((cell) => Summary[cell]?.v)).toEqual([
    'closed',
    1,
    'Not recorded',
    1,
    'open',
    2,
  ]);
});

it('says that no trip matches, and fails when the answer is none', async () => {
  const { Sheets } = await shareWorkbook({});
  expect(Sheets.Trips?.['!autofilter']?.ref).toBe('A1:M2');
  expect(tripFleetPdfHtml(readFleetExport({}), null)).toContain('No trips match these filters.');
  await expect(shareWorkbook([])).rejects.toThrow('The trip list could not be exported.');
});

it('prints the head of the list as plain text', () => {
  const finance = { invoiced: 5, salaryHidden: true };
  const html = tripFleetPdfHtml(readFleetExport({ ...ANSWER, finance }), null);
  for (const text of [
    'Report date (Africa/Dar_es_Salaam): 05 Mar 2026, 14:30',
    'Total trips: 4 (export reached the safety limit)',
    'Filters: Juma &amp; &lt;Ali&gt;',
    'Invoiced: 5',
    'Receipts: 0',
    'Monthly salary is not copied onto every trip.',
  ]) {
    expect(html).toContain(`<p>${text}</p>`);
  }
});
