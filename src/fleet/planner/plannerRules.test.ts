import { notesWithRelated, readPlannerTask, splitRelated } from './plannerTask';
import { addMinutes, friendlyDate, friendlyTime, isIsoDate, thisFriday, timeShortcut } from './taskClock';
import { buildTaskBody, buildTaskDraft, emptyDraft, filterTaskTruckChoices, validateTaskDraft } from './taskDraft';
import { TaskFixtureStore } from './taskFixtureStore';
import { TASK_LIST_VIEWS } from './taskTables';
import { filterAndSortTasks, taskBelongsToView, taskCardLines, viewForTask } from './taskViews';

const TODAY = '2026-12-18';
const MINE = { taskType: 'general', status: 'pending', createdBy: 'me', assignedTo: 'me' };

it.each([
  ['today', {}, ['today', 'all', 'mine']],
  ['today, completed', { status: 'completed' }, ['completed', 'all', 'mine']],
  ['tomorrow', { dueDate: '2026-12-19' }, ['upcoming', 'all', 'mine']],
  ['yesterday', { dueDate: '2026-12-17', status: 'in_progress' }, ['overdue', 'all', 'mine']],
  ['a cancelled reminder', { taskType: 'payment_reminder', status: 'cancelled' }, ['all', 'mine']],
  ['one for somebody else', { dueDate: null, assignedTo: 'her' }, ['all', 'mine', 'assigned_by_me']],
])('lists %s where it belongs', (_case, facts, views) => {
  const task = readPlannerTask({ ...MINE, dueDate: TODAY, ...facts });
  expect(TASK_LIST_VIEWS.map(({ id }) => id).filter((id) => taskBelongsToView(task, id, 'me', TODAY))).toEqual(views);
  expect(views).toContain(viewForTask(task, TODAY));
});

it('puts late tasks before urgent ones, and shows no private task under a name', () => {
  const task = (id: string, dueDate: string | null, facts: object = {}) =>
    readPlannerTask({ ...MINE, id, dueDate, visibility: 'company', ...facts });
  const tasks = [
    task('later', '2026-12-25'),
    task('undated', null),
    task('urgent', '2026-12-30', { priority: 'urgent' }),
    task('late', '2026-12-01'),
    task('private', '2026-12-01', { visibility: 'private' }),
    task('found', '2027-12-01'),
  ];
  const listing = { view: 'all', actorId: 'me', today: TODAY, highlightedId: 'found' } as const;
  const shown = filterAndSortTasks(tasks, { ...listing, scope: { mode: 'user', assigneeId: 'me' } });
  expect(shown.map(({ id }) => id)).toEqual(['found', 'late', 'urgent', 'later', 'undated']);
});

it('names people on a card, never their ids', () => {
  const given = { ...MINE, createdBy: 'boss', createdByName: ' Asha  Juma ' };
  const task = readPlannerTask({ ...given, assignedToName: '0f8fad5b-d9cb-469f-a165-70867728950e' });
  expect(taskCardLines(task, 'me', false)).toEqual(['Assigned by: Asha Juma']);
  expect(taskCardLines(task, 'me', true)).toEqual(['Created by: Asha Juma']);
});

it('keeps days and times in Dar es Salaam', () => {
  expect(timeShortcut('1h', Date.parse('2026-12-18T20:30:00Z'))).toEqual({ date: '2026-12-19', time: '00:30' });
  expect(addMinutes('2026-01-01', '00:10', -20)).toEqual({ date: '2025-12-31', time: '23:50' });
  expect([thisFriday('2026-12-18'), thisFriday('2026-12-19')]).toEqual(['2026-12-18', '2026-12-25']);
  expect([isIsoDate('2026-02-29'), isIsoDate('2028-02-29')]).toEqual([false, true]);
  expect([friendlyDate('2026-09-04'), friendlyTime('00:05'), friendlyTime('12:30:00')]).toEqual([
    'Fri 4 Sep 2026',
    '12:05 AM',
    '12:30 PM',
  ]);
});

it.each([
  ['Call first', 'INV 12'],
  ['', 'INV 12'],
  ['Related: to nothing\nmore', ''],
])('keeps the notes %j apart from the related document %j', (notes, relatedLabel) => {
  expect(splitRelated(notesWithRelated(notes, relatedLabel))).toEqual({ notes, relatedLabel });
});

describe('what is sent', () => {
  const trucks = [
    { id: 't1', label: 'T 1', ownerId: 'owner' },
    { id: 't2', label: 'T 2', ownerId: 'other' },
  ];
  const assignees = [{ id: 'owner', name: 'Mariam', roleName: 'Truck Owner' }];
  const office = { isTruckOwner: false, assignees, trucks };

  it('reads an amount with its commas, and refuses one that cannot be read', () => {
    const draft = { ...emptyDraft('me'), title: ' Pay ', taskType: 'payment_reminder', amount: '12,000' };
    expect(validateTaskDraft(draft, office)).toBeNull();
    expect(buildTaskBody(draft, office)).toMatchObject({
      title: 'Pay',
      amount: 12000,
      currency: 'TZS',
      due_date: null,
    });
    expect(validateTaskDraft({ ...draft, amount: '1.2.3' }, office)).toMatch('digits');
  });

  it('names a truck only while the editor shows it as chosen', () => {
    const task = readPlannerTask({ ...MINE, id: '5', title: 'Renew', relatedTruckId: 't1' });
    const mine = buildTaskDraft(task, 'me');
    expect(filterTaskTruckChoices(mine, office)).toEqual([]);
    expect(buildTaskBody(mine, office)).not.toHaveProperty('related_truck_id');
    expect(buildTaskBody({ ...mine, id: '' }, office)).toMatchObject({ related_truck_id: null });
    expect(buildTaskBody({ ...mine, assignedToId: 'owner' }, office)).toMatchObject({ related_truck_id: 't1' });
  });

  it('is private for a truck owner, who has to choose a truck', () => {
    const draft = { ...emptyDraft('owner'), title: 'Renew', visibility: 'company' } as const;
    const owner = { ...office, isTruckOwner: true };
    expect(validateTaskDraft(draft, owner)).toBe('Choose one of your trucks.');
    expect(buildTaskBody({ ...draft, truckId: 't2' }, owner)).toMatchObject({ visibility: 'private' });
  });
});

it('opens the next occurrence of a repeating task when one is completed', () => {
  const store = new TaskFixtureStore();
  const first = store.save(readPlannerTask({ title: 'Fuel list', dueDate: '2026-01-31', recurrence: 'monthly' }));
  const copy = store.restart();
  expect(store.complete(first.id).next).toMatchObject({ id: 'local-2', dueDate: '2026-03-02', status: 'pending' });
  expect(store.complete('local-2').completed.status).toBe('completed');
  expect(copy.list()).toEqual([first]);
});
