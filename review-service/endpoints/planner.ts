/*
 * Runs the planner's tasks, an inbox of uploaded documents, and the rules that it remembers from
 * them. taskAt searches only the tasks that visibleTasks allows, and ownDocuments narrows the
 * inbox to the user's own uploads. An upload adds documents, confirming one stores its
 * classification and creates or strengthens a rule, and the memory routes list and disable those
 * rules. Tasks are saved and completed through their own store, while documents and rules are
 * plain arrays in the planner record.
 */
import { randomUUID } from 'node:crypto';

import { type PlannerTask, readPlannerTask } from '@/fleet/planner/plannerTask';

import { type Call, endpoints, readBody, refuse, reply } from '../call';
import {
  clock,
  currency,
  day,
  idIn,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  record,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import type { Account } from '../records/accounts';
import { isColleague, trucksFor } from '../rights';

/**
 * One of these roles is enough, whatever other roles the account has. The names must match
 * exactly, including capitals.
 */
const MANAGERS = ['CEO', 'Super Admin', 'Admin', 'Management'];

export const plannerEndpoints = endpoints()
  .get('/planner/tasks', (call) =>
    reply(call, { tasks: visibleTasks(call), canFilterByUser: isManager(call.var.account) }),
  )
  .get('/planner/assignees', (call) => {
    const mayAssign = isManager(call.var.account);
    // Managers can pick any active account. Everyone else gets a list with only themselves, so the
    // form works the same way for both.
    const users = call.var.side.records.accounts
      .filter(({ id, status }) => status === 'active' && (mayAssign || id === call.var.account.id))
      .map((account) => ({ id: account.id, name: nameOf(account), roleName: account.role_name }));
    return reply(call, { users, canAssignOthers: mayAssign, canFilterByUser: mayAssign });
  })
  .post('/planner/tasks', async (call) => saveTask(call, null))
  .post('/planner/tasks/:id/update', async (call) => saveTask(call, taskAt(call)))
  .post('/planner/tasks/:id/complete', (call) =>
    reply(call, call.var.side.records.planner.tasks.complete(taskAt(call).id)),
  )
  .post('/planner/tasks/:id/snooze', (call) => {
    taskAt(call);
    return reply(call, null);
  })
  .post('/planner/tasks/:id/comments', async (call) => {
    if (taskAt(call).visibility !== 'company') return refuse(call, 422, 'Comments stay on company tasks.');
    await readFields(call, { body: text });
    return reply(call, null);
  })
  .get('/planner/inbox', (call) => reply(call, { documents: ownDocuments(call) }))
  .post('/planner/inbox', async (call) => {
    const { planner } = call.var.side.records;
    // With the all option, several files arrive as an array and a single one as a bare value.
    // Wrapping and flattening handles both, and a form without files gives an empty list.
    const { files = [] } = await call.req.parseBody({ all: true });
    const documents = [files].flat().flatMap((sent) => {
      if (!(sent instanceof File)) return [];
      // Compares with documents that are already stored. The new ones are added only after the
      // loop, so two files with the same name in one upload aren't marked as duplicates of each
      // other.
      const earlier = ownDocuments(call).find(({ filename }) => filename === sent.name);
      // Drops only the last extension: "Invoice-12.pdf" becomes INVOICE-12, and "may.fuel.pdf"
      // becomes MAY.FUEL.
      const reference = sent.name.replace(/\.\w+$/, '').toUpperCase();
      return {
        id: randomUUID(),
        user_id: call.var.account.id,
        filename: sent.name,
        status: 'analyzed',
        amount: sent.size * 1000,
        currency: 'TZS',
        reference,
        identifier: reference,
        extracted: { date: '', payer: 'Kibaha Tyre Centre', payee: '' },
        duplicateOfId: earlier?.id ?? null,
        classification: null,
      };
    });
    // Entries that aren't files were skipped above, so a form with only text in this field is
    // refused here as well, before anything is stored.
    if (documents.length === 0) throw wrongField('files', 'Choose at least one file.');
    planner.documents = [...planner.documents, ...documents];
    const told = documents.map(({ duplicateOfId, ...rest }) => ({ ...rest, possibleDuplicateOf: duplicateOfId }));
    return reply(call, { documents: told });
  })
  .post('/planner/inbox/:id/confirm', async (call) => {
    const { rules } = call.var.side.records.planner;
    const document = recordAt(call, ownDocuments(call), 'document');
    const sent = await readFields(call, {
      identifier: orElse(text, ''),
      classification: record({ fromLabel: text, toLabel: text }),
    });
    document.classification = sent.classification;
    // Only the last four characters are kept: 0712345678 becomes ••••5678. Rules are matched on
    // this masked form, so a user's identifiers with the same ending share one rule.
    const identifier = `••••${sent.identifier.slice(-4)}`;
    const known = rules.find((rule) => rule.user_id === call.var.account.id && rule.identifier === identifier);
    // A known rule only counts up. It keeps its first classification, and if it was disabled it
    // stays disabled, while the document itself gets the new classification.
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
    const { rules } = call.var.side.records.planner;
    const own = rules.filter(({ user_id }) => user_id === call.var.account.id);
    // The rule stays in the list with enabled set to false, so the memory screen still shows it.
    recordAt(call, own, 'rule').enabled = false;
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
  // Creators and assignees see a task whatever its visibility. Company tasks are also open to
  // users who pass isColleague.
  return call.var.side.records.planner.tasks
    .list()
    .filter(
      ({ visibility, createdBy, assignedTo }) =>
        [createdBy, assignedTo].includes(id) || (visibility === 'company' && isColleague(call)),
    );
}

function taskAt(call: Call): PlannerTask {
  return recordAt(call, visibleTasks(call), 'task');
}

function ownDocuments(call: Call) {
  return call.var.side.records.planner.documents.filter(({ user_id }) => user_id === call.var.account.id);
}

async function saveTask(call: Call, before: PlannerTask | null) {
  const { accounts, planner } = call.var.side.records;
  const { customers, suppliers } = call.var.side.records;
  // The body is used twice. readFields checks it and finds the assignee's account, and
  // readPlannerTask then builds the task from the raw values, so a wrong field stops the call
  // before anything is saved.
  const body = await readBody(call);
  const { assigned_to: assignee } = await readFields(call, {
    title: text,
    task_type: text,
    visibility: oneOf('private', 'company'),
    due_date: optional(day),
    due_time: optional(clock),
    end_time: optional(clock),
    amount: optional(quantity),
    currency: optional(currency),
    assigned_to: optional(recordIn(accounts)),
    related_truck_id: optional(idIn(trucksFor(call))),
    related_customer_id: optional(idIn(customers)),
    related_supplier_id: optional(idIn(suppliers)),
  });
  // The renamed keys come after the spread, so they win over keys of the same name in the body.
  // Reminder offsets may be one value or several: 30 and 60 become "30,60". Testing for the
  // related_truck_id key tells a form that leaves the truck out, which keeps the earlier one, from
  // a form that clears it.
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
  // A new task is saved with an empty id. An edit keeps the original creator, even if somebody
  // else makes it, but the assignee always comes from this form: leaving it out unassigns the
  // task.
  const saved = planner.tasks.save({
    ...sent,
    id: before?.id ?? '',
    assignedTo: assignee?.id ?? '',
    assignedToName: assignee ? nameOf(assignee) : '',
    createdBy: before?.createdBy ?? call.var.account.id,
    createdByName: before?.createdByName ?? nameOf(call.var.account),
  });
  return reply(call, saved, 'Task saved.');
}
