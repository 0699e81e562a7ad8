import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createPlannerNotice } from './plannerNotice';
import { createTasksDesk } from './tasksDesk';

function openDesk() {
  const notice = createPlannerNotice();
  const desk = createTasksDesk({ token: 'token', id: 'me', isTruckOwner: false }, notice);
  const write = (title: string) => {
    const { editor } = desk.store.getState();
    if (editor) desk.changeDraft({ ...editor.draft, title });
  };
  return {
    desk,
    write,
    notice: () => notice.getState().text,
    editor: () => desk.store.getState().editor,
  };
}

function answerWrites(answers: readonly Answer[], list: Answer = { data: { data: { tasks: [] } } }): void {
  const left = [...answers];
  answerRequests(({ method }) => (method === 'GET' ? list : (left.shift() ?? { status: 500 })));
}

function writes() {
  return sentRequests.filter(({ method }) => method === 'POST');
}

const SAVED = { data: { success: true, data: { id: '9' } } };

it('saves a task once though the first answer was lost, with what was changed since', async () => {
  answerWrites([new TransportFailure('ERR_NETWORK', 'Network Error'), SAVED, SAVED]);
  const { desk, write, notice, editor } = openDesk();
  desk.openEditor(null);
  write('Call');
  await desk.save();
  expect(editor()?.complaint).toMatch('not known whether this was saved');
  write('Call the port');
  await desk.save();
  const sent = writes();
  expect(sent.map(({ url }) => url.replace(/^.*planner/, ''))).toEqual(['/tasks', '/tasks', '/tasks/9/update']);
  const keys = sent.slice(0, 2).map(({ headers }) => headers['Idempotency-Key'] ?? headers['idempotency-key']);
  expect(keys[0]).toBeTruthy();
  expect(keys[1]).toBe(keys[0]);
  expect(sent[2]?.body).toMatchObject({ title: 'Call the port' });
  expect([editor(), notice()]).toEqual([null, 'Task saved.']);
});

it('leaves another task alone that was opened while the first was being saved', async () => {
  answerWrites([SAVED]);
  const { desk, write, notice, editor } = openDesk();
  desk.openEditor(null);
  write('First');
  const saving = desk.save();
  desk.closeEditor();
  desk.openEditor(null);
  write('Second');
  await saving;
  expect([editor()?.draft.title, editor()?.complaint, notice()]).toEqual(['Second', '', 'Task saved.']);
});

it('says that a task was saved also when the list cannot be read afterwards', async () => {
  answerWrites([SAVED], { status: 500, data: { message: 'Server Error' } });
  const { desk, write, notice } = openDesk();
  desk.openEditor(null);
  write('Call');
  await desk.save();
  expect(notice()).toMatch(/^Task saved\. ./);
});
