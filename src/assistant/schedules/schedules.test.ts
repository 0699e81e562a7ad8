import { planIn } from './planIn';
import { addScheduledReport, loadScheduledReports, popDueScheduledCommands } from './scheduledReports';
import { parseScheduleAddRequest, parseScheduleRemoveIndex } from './scheduleRequest';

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
  ['every friday 5pm email me the trucks in excel', 'add', 'Kila ijumaa 17:00', 'email me the trucks in excel'],
  ['please send me unpaid invoices every morning', 'add', 'Kila siku 8:00', 'send me unpaid invoices'],
  [
    'set up a weekly report on Fridays at half past four in the afternoon with the unpaid invoices',
    'add',
    'Kila ijumaa 16:30',
    'unpaid invoices',
  ],
  [
    'kila siku saa 7:30 asubuhi nitumie salio za akaunti zote',
    'add',
    'Kila siku 7:30',
    'nitumie salio za akaunti zote',
  ],
  ['nipangie ripoti ya madeni kila jumatatu saa mbili', 'add', 'Kila jumatatu 8:00', 'ripoti ya madeni'],
  [
    'I want the bank balances every day at 6 in the evening, here in the chat is fine',
    'add',
    'Kila siku 18:00',
    'bank balances',
  ],
  [
    'Kila tarehe moja ya mwezi saa moja asubuhi niwe napata gharama za magari excel, maana nasahau',
    'refuse',
    'Ratiba 7:00',
    'gharama za magari excel',
  ],
  [
    'every first Monday of the month send me unpaid invoices',
    'refuse',
    'Kila jumatatu 8:00',
    'send me unpaid invoices',
  ],
  ['nitumie invoices kila mwezi tarehe 1', 'refuse', 'Ratiba 8:00', 'nitumie invoices'],
  [
    'kila mwezi saa 3 asubuhi, madeni ya wateja yaende kwa Grace Lyimo kwa email',
    'refuse',
    'Ratiba 9:00',
    'madeni ya wateja yaende kwa Grace Lyimo kwa email',
  ],
  [
    'supplier balances kila ijumaa saa 10 jioni, excel kwa email yangu',
    'add',
    'Kila ijumaa 16:00',
    'supplier balances, excel kwa email yangu',
  ],
  [
    'kila siku saa 1 asubuhi nataka list ya gari zilizo border zimekaa siku ngapi, whatsapp kwangu, jumapili hapana',
    'refuse',
    'Kila siku 7:00',
    'list ya gari zilizo border zimekaa siku ngapi, whatsapp kwangu',
  ],
  ['tarehe 1 kila mwezi saa 3, madeni ya wateja pdf', 'refuse', 'Ratiba 9:00', 'madeni ya wateja pdf'],
  ['nitumie invoice hazijalipwa kwa email kesho', 'refuse', 'Ratiba 8:00', 'nitumie invoice hazijalipwa kwa email'],
  ['nikumbushe kesho saa tatu asubuhi nimpigie Safina', 'refuse', 'Ratiba 9:00', 'nimpigie Safina'],
  ['kuanzia sasa kila mwisho wa mwezi niandalie ripoti ya mapato', 'refuse', 'Ratiba 8:00', 'ripoti ya mapato'],
  ['Tuna kikao kila wiki. Kwa hiyo kila jtatu saa 2 asubuhi nipe madeni', 'add', 'Kila jumatatu 8:00', 'madeni'],
  ['Madeni ya wateja yawe yanakuja kwangu ijumaa zote', 'add', 'Kila ijumaa 8:00', 'nitumie Madeni ya wateja'],
  ['set up: Mondays 8am, customers who owe us', 'add', 'Kila jumatatu 8:00', 'customers who owe us'],
  ['magari yalipo, nitumie kila siku, saa 1 asubuhi', 'add', 'Kila siku 7:00', 'nitumie magari yalipo'],
  ['every evening at 6 tell me which trucks are free', 'add', 'Kila siku 18:00', 'which trucks are free'],
  ['kila jumatatu na alhamisi toa trucks excel', 'refuse', 'Kila jumatatu 8:00', 'trucks excel'],
])('"%s" is a plan to %s', (text, operation, label, command) => {
  expect(planIn(text)).toMatchObject({ kind: 'manage_schedule', operation, schedule: { label, command } });
});

it('plans nothing that is meant now, nor money', () => {
  const now = [
    'kila siku saa 12 gari ngapi zinatoka',
    'toa monthly expenses excel',
    'nipe matumizi ya kila mwezi',
    'nitumie invoice hazijalipwa sasa hivi',
    'Nipe hesabu ya Esther Swai ya mwezi huu, anakuja ofisini saa nane',
    "Give me the full picture on Jengo Cement Works, I'm meeting their director at 3pm",
  ];
  expect([...now, 'tuma 500000 kwa Puma kila mwezi'].filter(planIn)).toEqual([]);
});

it('plans nothing without a command, and counts from one', () => {
  expect(parseScheduleAddRequest('weka ratiba kila siku 8am toa pdf')).toBeNull();
  expect(parseScheduleAddRequest('Ratiba zangu')).toBeNull();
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
  // The 4th of March 2026 is a Wednesday.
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
