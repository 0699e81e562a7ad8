import { readScheduleRequest } from './readScheduleRequest';
import { parseScheduleAddRequest, parseScheduleRemoveIndex } from './scheduleCommands';
import { addScheduledReport, loadScheduledReports, popDueScheduledCommands } from './scheduledReports';

it.each([
  [
    'Weka ratiba kila Jumatano 8am nitumie truck owner report Tuvi PDF',
    { label: 'Kila jumatano 8:00', command: 'truck owner report Tuvi PDF', weekday: 3, daily: false },
  ],
  [
    'schedule every wednesday 7:30 export unpaid invoices pdf',
    { label: 'Kila jumatano 7:30', command: 'unpaid invoices pdf', hour: 7, minute: 30 },
  ],
  ['kila siku 12am nipe muhtasari wa mfumo', { label: 'Kila siku 0:00', hour: 0, daily: true }],
  ['ratiba 7pm toa trucks kwa Excel', { label: 'Ratiba 19:00', hour: 19, daily: false }],
])('plans "%s"', (text, schedule) => {
  expect(parseScheduleAddRequest(text)).toMatchObject(schedule);
});

it.each([
  ['nitumie invoices PDF kwa email kila jumatatu 8am', 'add', 'Kila jumatatu 8:00', 'invoices PDF kwa email'],
  ['Nitumie invoice zilizolipwa saa 4 kila siku', 'add', 'Kila siku 10:00', 'Nitumie invoice zilizolipwa'],
  ['kila ijumaa saa kumi na nusu jioni toa trucks excel', 'add', 'Kila ijumaa 16:30', 'trucks excel'],
  ['nitumie unpaid invoices kila siku saa 9 asubuhi', 'add', 'Kila siku 9:00', 'nitumie unpaid invoices'],
  ['nitumie unpaid invoices kila siku saa 11 asubuhi', 'add', 'Kila siku 5:00', 'nitumie unpaid invoices'],
  ['please send me unpaid invoices every morning', 'add', 'Kila siku 8:00', 'send me unpaid invoices'],
  ['nipangie ripoti ya madeni kila jumatatu saa mbili', 'add', 'Kila jumatatu 8:00', 'ripoti ya madeni'],
  ['nitumie invoices kila mwezi tarehe 1', 'refuse', 'Ratiba 8:00', 'nitumie invoices'],
  ['nitumie invoice hazijalipwa kwa email kesho', 'refuse', 'Ratiba 8:00', 'nitumie invoice hazijalipwa kwa email'],
  ['kila jumatatu na alhamisi toa trucks excel', 'refuse', 'Kila jumatatu 8:00', 'trucks excel'],
])('"%s" is a plan to %s', (text, operation, label, command) => {
  expect(readScheduleRequest(text)).toMatchObject({ kind: 'manage_schedule', operation, schedule: { label, command } });
});

it('plans nothing that is meant now, nor money', () => {
  const now = ['toa monthly expenses excel', 'nipe matumizi ya kila mwezi', 'nitumie invoice hazijalipwa sasa hivi'];
  expect([...now, 'tuma 500000 kwa Puma kila mwezi'].filter(readScheduleRequest)).toEqual([]);
});

it('plans nothing without a command, and counts from one', () => {
  expect(parseScheduleAddRequest('weka ratiba kila siku 8am toa pdf')).toBeNull();
  const looks = ['Ratiba zangu', 'nionyeshe ratiba', 'nina ratiba gani', 'nipe ratiba ya madereva'];
  expect(looks.filter(parseScheduleAddRequest)).toEqual([]);
  expect(['futa ratiba 3', 'ondoa ratiba #1', 'futa ratiba 0', 'ratiba zangu'].map(parseScheduleRemoveIndex)).toEqual([
    2,
    0,
    0,
    null,
  ]);
});

it('offers a report once in its hour on its day, and again when nobody took the offer', async () => {
  const schedule = parseScheduleAddRequest('Weka ratiba kila Jumatano 8am nitumie unpaid invoices pdf');
  if (schedule) await addScheduledReport(schedule);
  const offers: string[] = [];
  const ask = async (time: string, isTaken = true) => {
    const offer = () => {
      offers.push(time);
      return isTaken;
    };
    await popDueScheduledCommands(offer, Date.parse(`${time}:00+03:00`));
  };
  // 4 March 2026 is a Wednesday.
  await ask('2026-03-03T08:00');
  await ask('2026-03-04T07:55');
  await ask('2026-03-04T08:05', false);
  await ask('2026-03-04T08:06');
  await ask('2026-03-04T08:07');
  await ask('2026-03-04T08:09');
  await ask('2026-03-11T08:08');
  expect(offers).toEqual(['2026-03-04T08:05', '2026-03-04T08:06', '2026-03-11T08:08']);
  expect(await loadScheduledReports()).toMatchObject([{ lastRunKey: '2026-2-11-8' }]);
});
