/*
 * Stores proofs of delivery for a route and serves them back with their files. A proof is created
 * first, without files. Photos or scanned pages are then added to it one by one, either as a form
 * upload or as base64 text in JSON. Lists carry only the facts about each file, and the content is
 * fetched separately by the file's id.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, reply } from '../call';
import {
  file,
  momentOrDay,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  recordAt,
  text,
  wrongField,
} from '../fields';
import { countedExpenses } from '../records/expenses';

export const deliveryProofEndpoints = endpoints()
  .get('/delivery-evidence/file/:id', (call) => {
    // The path names only the file, so the files of all proofs are searched.
    const files = call.var.side.records.deliveryProofs.flatMap((proof) => proof.files);
    const file = files.find(({ id }) => id === call.req.param('id'));
    if (!file) return refuse(call, 404, 'This file no longer exists.');
    return call.body(file.content, 200, { 'Content-Type': file.mime });
  })
  .get('/delivery-evidence/:routeId', (call) => {
    const { deliveryProofs } = call.var.side.records;
    // The content is taken out of each file, because the list is sent as JSON and would not carry
    // the bytes.
    const items = deliveryProofs
      .filter(({ route_id }) => route_id === call.req.param('routeId'))
      .map((proof) => ({ ...proof, files: proof.files.map(({ content, ...file }) => file) }));
    const route = call.var.side.records.routes.find(({ id }) => id === call.req.param('routeId'));
    // A closed route stops uploads for drivers only; office staff may still add evidence.
    const isOver = route?.status === 'closed' && isDriver(call);
    return reply(call, { items, upload: { allowed: !isOver, message: isOver ? 'This route is closed.' : '' } });
  })
  .get('/delivery-evidence/:routeId/expenses', (call) => {
    const { records } = call.var.side;
    const items = countedExpenses(records)
      .filter(({ route_id }) => route_id === call.req.param('routeId'))
      .map(({ id, expense_type_id, expense_date, total_amount }) => ({
        id,
        type: records.expenseTypes.find((type) => type.id === expense_type_id)?.type_name ?? 'Expense',
        date: expense_date,
        amount: total_amount,
      }));
    return reply(call, { items });
  })
  .post('/delivery-evidence/:routeId', async (call) => {
    const { routes, deliveryProofs } = call.var.side.records;
    const route = recordAt(call, routes, 'route', 'routeId');
    // The kind is read first because it decides which fields the next check requires. Without one,
    // the proof counts as a delivery note.
    const { documentKind } = await readFields(call, { documentKind: orElse(text, 'delivery_note_pod') });
    // Only delivery notes have a quantity.
    const isNote = documentKind === 'delivery_note_pod';
    await readFields(call, {
      recipientName: text,
      deliveredAt: momentOrDay,
      condition: isNote ? text : optional(text),
      receivedQuantity: isNote ? quantity : optional(quantity),
      loadedQuantity: optional(quantity),
    });
    // The id, route and files come after the body, so values sent under those names can't replace
    // them.
    const proof = { ...(await readBody(call)), id: randomUUID(), route_id: route.id, files: [] };
    deliveryProofs.push(proof);
    return reply(call, proof, 'Delivery evidence saved.');
  })
  .post('/delivery-evidence/:routeId/:id/files', async (call) => {
    const proof = recordAt(call, call.var.side.records.deliveryProofs, 'record');
    const { attachment } = await readFields(call, { attachment: file });
    const content = await attachment.arrayBuffer();
    const { name: originalFilename, type: mime, size: byteSize } = attachment;
    proof.files.push({ id: randomUUID(), originalFilename, mime, byteSize, content });
    return reply(call, null, 'File saved.');
  })
  .post('/delivery-evidence/:routeId/:id/files-json', async (call) => {
    const proof = recordAt(call, call.var.side.records.deliveryProofs, 'record');
    const { filename, mime, content_base64 } = await readFields(call, {
      filename: text,
      mime: oneOf('image/jpeg'),
      content_base64: text,
    });
    if (content_base64.length > MOST_CHARACTERS) throw wrongField('content_base64', 'This page is too large.');
    // Copying into a new array gives the bytes a buffer of their own. A small Node `Buffer` can
    // share a larger pool, and its `buffer` would then hold unrelated bytes as well.
    const bytes = Uint8Array.from(Buffer.from(content_base64, 'base64'));
    proof.files.push({
      id: randomUUID(),
      originalFilename: filename,
      mime,
      byteSize: bytes.length,
      content: bytes.buffer,
    });
    return reply(call, null, 'Page saved.');
  });

/**
 * Counts base64 characters, not bytes. Four characters hold three bytes, so the limit is about
 * 900,000 bytes.
 */
const MOST_CHARACTERS = 1_200_000;

/**
 * One role other than Driver is enough to make this false. An account without roles counts as a
 * driver, because `every` is true for an empty list.
 */
function isDriver({ var: { account } }: Call): boolean {
  return account.role_names.every((role) => role === 'Driver');
}
