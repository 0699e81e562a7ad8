import { buildCeoSmartPath, type CeoPeriod, readCeoSmartDashboard } from './ceoSmart';
import { buildPlannerTodayContent, readPlannerAttention } from './plannerAttention';

it('asks for a custom period only when it has both days in order', () => {
  const path = (preset: CeoPeriod['preset'], from = '', to = '') => buildCeoSmartPath({ preset, from, to });
  expect([
    path('today', '2026-03-01', '2026-03-02'),
    path('custom', '2026-03-01'),
    path('custom', '2026-03-02', '2026-03-01'),
    path('custom', '2026-03-01', '2026-03-01'),
  ]).toEqual([
    '/dashboard/ceo-smart?preset=today&include_indirect_expenses=true',
    null,
    null,
    '/dashboard/ceo-smart?preset=custom&include_indirect_expenses=true&from=2026-03-01&to=2026-03-01',
  ]);
});

it('shows things as numbers and money in its own currency', () => {
  const figures = [
    { id: 'idle_trucks', amount: 12, currency: 'TZS', verified: true },
    { id: 'profit', amount: -1250.4, currency: 'USD' },
    { id: 'cash', amount: -0.4, currency: 'TZS' },
  ];
  expect(readCeoSmartDashboard({ figures })?.figures.map(({ text, isNegative }) => [text, isNegative])).toEqual([
    ['12', false],
    ['USD -1,250', true],
    ['TZS 0', true],
  ]);
  expect(readCeoSmartDashboard([])).toBeNull();
});

it('says nothing of zeros that stand for a planner that is not there yet', () => {
  const card = (answer: object) => buildPlannerTodayContent(readPlannerAttention(answer));
  const notice = { id: 'task-1', title: 'Overdue', body: 'Pay the rent' };
  expect(card({})).toBeNull();
  expect(card({ overdue: 1 })?.attention).toEqual([{ text: '1 overdue tasks' }]);
  expect(card({ ready: true })?.attention).toEqual([]);
  expect(card({ urgentTasks: 1, notifications: [notice, { id: 'task-2', body: ' ' }] })).toMatchObject({
    attention: [{ text: '1 urgent task — Pay the rent', query: 'Pay the rent' }],
    notices: [],
    taskQuery: 'Pay the rent',
  });
  expect(card({ urgentTasks: 4, notifications: Array(5).fill(notice) })).toMatchObject({
    attention: [{ text: '4 urgent tasks' }],
    notices: { length: 3 },
    taskQuery: undefined,
  });
});
