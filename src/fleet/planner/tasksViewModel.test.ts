import { currentDialog } from '@/platform/dialogs';

import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createPlannerNoticeStore } from './plannerNoticeStore';
import { readPlannerTask } from './plannerTask';
import { createTasksViewModel } from './tasksViewModel';

function openViewModel() {
  const notice = createPlannerNoticeStore();
  const viewModel = createTasksViewModel({ token: 'token', id: 'me', isTruckOwner: false }, notice);
  const write = (title: string) => {
    const { editor } = viewModel.store.getState();
    if (editor) viewModel.changeDraft({ ...editor.draft, title });
  };
  return {
    viewModel,
    write,
    notice: () => notice.getState().text,
    editor: () => viewModel.store.getState().editor,
  };
}

function answerWrites(answers: readonly Answer[], list: Answer = { data: { data: { tasks: [] } } }): void {
  const left = [...answers];
  answerRequests(({ method }) => (method === 'GET' ? list : (left.shift() ?? { status: 500 })));
}

function writes() {
  return sentRequests.filter(({ method }) => method === 'POST');
}

/** Answers the open question. Returns its title. */
function keepEditing(): string | undefined {
  const question = currentDialog();
  const [keep] = question?.choices ?? [];
  if (keep) question?.answer(keep);
  return question?.title;
}

const SAVED = { data: { success: true, data: { id: '9' } } };

it('asks before a typed task is lost', async () => {
  answerWrites([]);
  const { viewModel, write, editor } = openViewModel();
  viewModel.openEditor(null);
  write('Call');
  const closing = viewModel.closeEditor();
  const question = keepEditing();
  await closing;
  expect([question, editor()?.draft.title]).toEqual(['Discard unsaved task?', 'Call']);
});

it('asks before a typed comment is lost because its task is snoozed', async () => {
  answerWrites([SAVED]);
  const { store, snooze } = openViewModel().viewModel;
  store.setState({ more: { task: readPlannerTask({ id: '9' }), comment: 'Call first', complaint: '' } });
  const snoozing = snooze('1h');
  const question = keepEditing();
  await snoozing;
  expect([question, store.getState().more?.comment]).toEqual(['Discard unsaved comment?', 'Call first']);
});

it('saves a task once though the first answer was lost, with what was changed since', async () => {
  answerWrites([new TransportFailure('ERR_NETWORK', 'Network Error'), SAVED, SAVED]);
  const { viewModel, write, notice, editor } = openViewModel();
  viewModel.openEditor(null);
  write('Call');
  await viewModel.save();
  expect(editor()?.complaint).toMatch('not known whether this was saved');
  write('Call the port');
  await viewModel.save();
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
  const { viewModel, write, notice, editor } = openViewModel();
  viewModel.openEditor(null);
  write('First');
  const saving = viewModel.save();
  void viewModel.closeEditor();
  viewModel.openEditor(null);
  write('Second');
  await saving;
  expect([editor()?.draft.title, editor()?.complaint, notice()]).toEqual(['Second', '', 'Task saved.']);
});

it('opens the editor again if a save fails after it was closed', async () => {
  answerWrites([{ status: 422, data: { message: 'The date is a holiday.' } }]);
  const { viewModel, write, editor } = openViewModel();
  viewModel.openEditor(null);
  write('Call');
  const saving = viewModel.save();
  void viewModel.closeEditor();
  expect(editor()?.isHidden).toBe(true);
  await saving;
  expect(editor()).toMatchObject({ isHidden: false, draft: { title: 'Call' }, complaint: 'The date is a holiday.' });
});

it('closes a comment without a question while it is being sent, and shows it again if it is refused', async () => {
  answerWrites([{ status: 422, data: { message: 'The task is closed.' } }]);
  const { store, addComment, closeMore } = openViewModel().viewModel;
  const task = readPlannerTask({ id: '9', visibility: 'company' });
  store.setState({ more: { task, comment: 'Call first', complaint: '' } });
  const sending = addComment();
  await closeMore();
  expect(store.getState().more).toBeNull();
  await sending;
  expect(store.getState().more).toEqual({ task, comment: 'Call first', complaint: 'The task is closed.' });
});

it('says that a task was saved also when the list cannot be read afterwards', async () => {
  answerWrites([SAVED], { status: 500, data: { message: 'Server Error' } });
  const { viewModel, write, notice } = openViewModel();
  viewModel.openEditor(null);
  write('Call');
  await viewModel.save();
  expect(notice()).toMatch(/^Task saved\. ./);
});

it("changes a task's title without undoing a colleague's new date, and asks before it replaces their title", async () => {
  const task = { id: '9', title: 'Call', dueDate: '2026-12-30' };
  const latest = { ...task, dueDate: '2027-01-04' };
  answerWrites([SAVED], { data: { data: { tasks: [latest] } } });
  const { viewModel, write, editor } = openViewModel();
  viewModel.openEditor(readPlannerTask(task));
  write('Call the port');
  latest.title = 'Visit';
  await viewModel.save();
  expect([writes(), editor()?.complaint]).toEqual([[], expect.stringContaining('Title (Visit)')]);
  await viewModel.save();
  expect(writes().map(({ body }) => body)).toMatchObject([{ title: 'Call the port', due_date: '2027-01-04' }]);
});
