import { randomUUID } from 'node:crypto';

import { endpoints, readBody, refuse, reply } from '../call';
import { file, momentOrDay, optional, quantity, readFields, recordAt, text } from '../fields';

export const deliveryProofEndpoints = endpoints()
  .get('/delivery-evidence/file/:id', (call) => {
    const files = call.var.side.records.deliveryProofs.flatMap((proof) => proof.files);
    const file = files.find(({ id }) => id === call.req.param('id'));
    if (!file) return refuse(call, 404, 'This file no longer exists.');
    return call.body(file.content, 200, { 'Content-Type': file.mime });
  })
  .get('/delivery-evidence/:routeId', (call) => {
    const { deliveryProofs } = call.var.side.records;
    const items = deliveryProofs
      .filter(({ route_id }) => route_id === call.req.param('routeId'))
      .map((proof) => ({ ...proof, files: proof.files.map(({ content, ...file }) => file) }));
    return reply(call, { items, upload: { allowed: true, message: '' } });
  })
  .post('/delivery-evidence/:routeId', async (call) => {
    const { routes, deliveryProofs } = call.var.side.records;
    const route = recordAt(call, routes, 'route', 'routeId');
    await readFields(call, {
      recipientName: text,
      deliveredAt: momentOrDay,
      condition: text,
      receivedQuantity: quantity,
      loadedQuantity: optional(quantity),
    });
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
  });
