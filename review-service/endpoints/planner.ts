import { randomUUID } from 'node:crypto';

import { type PlannerTask, readPlannerTask } from '@/fleet/planner/plannerTask';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Account } from '../records/accounts';

const MANAGERS = ['CEO', 'Super Admin', 'Admin', 'Management'];

export const plannerEndpoints = endpoints()
  .get('/planner/tasks', (call) =>
    reply(call, { tasks: visibleTasks(call), canFilterByUser: isManager(call.var.account) }),
  )
  .get('/planner/assignees', (call) => {
    const mayAssign = isManager(call.var.account);
    const users = call.var.side.records.accounts
      .filter(({ id, status }) => status === 'active' && (mayAssign || id === call.var.account.id))
      .map((account) => ({ id: account.id, name: nameOf(account), roleName: account.role_name }));
    return reply(call, { users, canAssignOthers: mayAssign, canFilterByUser: mayAssign });
  })
  .post('/planner/tasks', async (call) => saveTask(call, null))
  .post('/planner/tasks/:id/update', async (call) => {
    const task = findTask(call);
    return task ? saveTask(call, task) : refuse(call, 404, 'This task no longer exists.');
  })
  .post('/planner/tasks/:id/complete', (call) => {
    const task = findTask(call);
    if (!task) return refuse(call, 404, 'This task no longer exists.');
    return reply(call, call.var.side.records.planner.tasks.complete(task.id));
  })
  .post('/planner/tasks/:id/snooze', (call) =>
    findTask(call) ? reply(call, null) : refuse(call, 404, 'This task no longer exists.'),
  )
  .post('/planner/tasks/:id/comments', (call) =>
    findTask(call)?.visibility === 'company' ? reply(call, null) : refuse(call, 422, 'Comments stay on company tasks.'),
  )
  .get('/planner/inbox', (call) => reply(call, { documents: ownDocuments(call) }))
  .post('/planner/inbox', async (call) => {
    const { planner } = call.var.side.records;
    const { files = [] } = await call.req.parseBody({ all: true });
    const documents = [files].flat().flatMap((file) => {
      if (!(file instanceof File)) return [];
      const earlier = ownDocuments(call).find(({ filename }) => filename === file.name);
      const reference = file.name.replace(/\.\w+$/, '').toUpperCase();
      return {
        id: randomUUID(),
        user_id: call.var.account.id,
        filename: file.name,
        status: 'analyzed',
        amount: file.size * 1000,
        currency: 'TZS',
        reference,
        identifier: reference,
        extracted: { date: '', payer: 'Kibaha Tyre Centre', payee: '' },
        duplicateOfId: earlier?.id ?? null,
        classification: null,
      };
    });
    if (documents.length === 0) return refuseFields(call, { files: 'Choose at least one file.' });
    planner.documents = [...planner.documents, ...documents];
    const told = documents.map(({ duplicateOfId, ...rest }) => ({ ...rest, possibleDuplicateOf: duplicateOfId }));
    return reply(call, { documents: told });
  })
  .post('/planner/inbox/:id/confirm', async (call) => {
    const { rules } = call.var.side.records.planner;
    const document = ownDocuments(call).find(({ id }) => id === call.req.param('id'));
    if (!document) return refuse(call, 404, 'This document no longer exists.');
    const body = await readBody(call);
    const labels = typeof body.classification === 'object' ? { ...body.classification } : {};
    document.classification = { fromLabel: textField(labels, 'fromLabel'), toLabel: textField(labels, 'toLabel') };
    const identifier = `••••${textField(body, 'identifier').slice(-4)}`;
    const known = rules.find((rule) => rule.user_id === call.var.account.id && rule.identifier === identifier);
    if (known) known.timesConfirmed += 1;
    else {
      const { classification } = document;
      const user_id = call.var.account.id;
      rules.push({ id: randomUUID(), user_id, classification, identifier, timesConfirmed: 1, enabled: true });
    }
    return reply(call, null);
  })
  .post('/planner/inbox/:id/archive', (call) => {
    const { planner } = call.var.side.records;
    planner.documents = planner.documents.filter(({ id }) => id !== call.req.param('id'));
    return reply(call, null);
  })
  .get('/planner/memory', (call) =>
    reply(
      call,
      call.var.side.records.planner.rules.filter(({ user_id }) => user_id === call.var.account.id),
    ),
  )
  .post('/planner/memory/:id/disable', (call) => {
    const rule = call.var.side.records.planner.rules.find(({ id }) => id === call.req.param('id'));
    if (!rule) return refuse(call, 404, 'This rule no longer exists.');
    rule.enabled = false;
    return reply(call, null);
  });

function isManager({ role_names }: Account): boolean {
  return role_names.some((role) => MANAGERS.includes(role));
}

function nameOf({ first_name, last_name }: Account): string {
  return `${first_name} ${last_name}`;
}

function visibleTasks(call: Call): readonly PlannerTask[] {
  const { id } = call.var.account;
  return call.var.side.records.planner.tasks
    .list()
    .filter(
      ({ visibility, createdBy, assignedTo }) => visibility === 'company' || [createdBy, assignedTo].includes(id),
    );
}

function findTask(call: Call): PlannerTask | undefined {
  return visibleTasks(call).find(({ id }) => id === call.req.param('id'));
}

function ownDocuments(call: Call) {
  return call.var.side.records.planner.documents.filter(({ user_id }) => user_id === call.var.account.id);
}

async function saveTask(call: Call, before: PlannerTask | null) {
  const { accounts, planner } = call.var.side.records;
  const body = await readBody(call);
  if (!textField(body, 'title')) return refuseFields(call, { title: 'The title is required.' });
  const assignedTo = textField(body, 'assigned_to');
  const assignee = accounts.find(({ id }) => id === assignedTo);
  const sent = readPlannerTask({
    ...body,
    taskType: body.task_type,
    dueDate: body.due_date,
    dueTime: body.due_time,
    endTime: body.end_time,
    personLabel: body.person_label,
    reminderOffsets: [body.reminder_offsets].flat().join(','),
    relatedTruckId: 'related_truck_id' in body ? body.related_truck_id : before?.relatedTruckId,
  });
  const saved = planner.tasks.save({
    ...sent,
    id: before?.id ?? '',
    assignedTo,
    assignedToName: assignee ? nameOf(assignee) : '',
    createdBy: before?.createdBy ?? call.var.account.id,
    createdByName: before?.createdByName ?? nameOf(call.var.account),
  });
  return reply(call, saved, 'Task saved.');
}
