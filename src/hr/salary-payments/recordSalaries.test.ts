import { peopleOf, salaryRecords } from './recordSalaries';

const place = { period_start: '2027-03-01', installment: '15th' } as const;
const records = salaryRecords({ ...place, payouts: [{ employee_id: 'a' }, { employee_id: 'b' }] });
const recording = { title: '', records, end: null, said: '' };

it.each([
  ['one of them', ['b', 'c'], place, ['a', 'b']],
  ['nobody any more, for all are paid', [], place, ['a', 'b']],
  ['somebody else', ['c'], place, []],
  ['one of them for another installment', ['b'], { ...place, installment: 'Month end' }, []],
] as const)('tells of the last batch where the user has chosen %s', (_, chosen, where, people) => {
  const rows = chosen.map((employeeId) => ({ employeeId }));
  expect(peopleOf(recording, where, rows)).toEqual(people);
});
