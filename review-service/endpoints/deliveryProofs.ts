import { randomUUID } from 'node:crypto';

import { endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';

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
    const body = await readBody(call);
    if (textField(body, 'recipientName').length < 2) {
      return refuseFields(call, { recipientName: 'The receiver is required.' });
    }
    const proof = { ...body, id: randomUUID(), route_id: call.req.param('routeId'), files: [] };
    call.var.side.records.deliveryProofs.push(proof);
    return reply(call, proof, 'Delivery evidence saved.');
  })
  .post('/delivery-evidence/:routeId/:id/files', async (call) => {
    const proof = call.var.side.records.deliveryProofs.find(({ id }) => id === call.req.param('id'));
    const { attachment } = await call.req.parseBody();
    if (!proof) return refuse(call, 404, 'This record no longer exists.');
    if (!(attachment instanceof File)) return refuseFields(call, { attachment: 'The file is required.' });
    const content = await attachment.arrayBuffer();
    const { name: originalFilename, type: mime, size: byteSize } = attachment;
    proof.files.push({ id: randomUUID(), originalFilename, mime, byteSize, content });
    return reply(call, null, 'File saved.');
  });
