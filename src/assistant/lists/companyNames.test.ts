/*
 * Checks that a job title absent from the built-in list is recognised and counted once two
 * employees share it.
 */
import { startTalk } from '../../../test/talk';

jest.useFakeTimers();

test('the staff may have any job', async () => {
  const talk = startTalk('HR Manager');
  for (const each of talk.side.records.hr.employees.slice(0, 2)) Object.assign(each, { job_title: 'Constructor' });
  expect((await talk.says('constructor wangapi')).message).toContain('Constructor: 2');
});
