import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Records } from '../records/records';

/** The short lists that the office keeps itself: each is read, added to, changed and cleaned under its own path. */
const LISTS = {
  '/brands': ({ pickLists }) => pickLists.brands,
  '/designations': ({ pickLists }) => pickLists.designations,
  '/registration-names': ({ pickLists }) => pickLists.registrationNames,
  '/payment-types': ({ pickLists }) => pickLists.paymentTypes,
  '/document-types': ({ pickLists }) => pickLists.documentTypes,
  '/permit-providers': ({ pickLists }) => pickLists.permitProviders,
  '/permit-provider-brands': ({ pickLists }) => pickLists.permitProviderBrands,
  '/stock-items': ({ stockItems }) => stockItems,
  '/employees': ({ employees }) => employees,
  '/guarantors': ({ guarantors }) => guarantors,
} satisfies Readonly<Record<string, (records: Records) => object[]>>;

export const masterDataEndpoints = Object.entries(LISTS).reduce(
  (app, [path, rowsOf]) => {
    const rows = (call: Call): object[] => rowsOf(call.var.side.records);
    const place = (call: Call) => rows(call).findIndex((row) => 'id' in row && row.id === call.req.param('id'));

    const change = async (call: Call, read: (row: object) => object | Promise<object>) => {
      const index = place(call);
      const row = rows(call)[index];
      if (!row) return refuse(call, 404, 'This record no longer exists.');
      const changed = { ...row, ...(await read(row)) };
      rows(call)[index] = changed;
      return reply(call, changed, 'Changed.');
    };
    return app
      .get(path, (call) => reply(call, rows(call)))
      .post(path, async (call) => {
        const body = await readBody(call);
        const name = textField(body, 'name');
        const isTaken = rows(call).some((row) => Object.values(row).some((value) => value === name));
        if (isTaken) return refuseFields(call, { name: 'This name is taken.' });
        const created = { id: randomUUID(), created_at: new Date().toISOString(), ...body };
        rows(call).unshift(created);
        return reply(call, created, 'Created.');
      })
      .put(`${path}/activate/:id`, (call) =>
        change(call, (row) =>
          'isActive' in row ? { isActive: row.isActive === 1 ? 0 : 1 } : { status: 'active', is_active: 1 },
        ),
      )
      .put(`${path}/deactivate/:id`, (call) => change(call, () => ({ status: 'inactive', is_active: 0 })))
      .put(`${path}/:id`, (call) => change(call, () => readBody(call)))
      .delete(`${path}/:id`, (call) => {
        const index = place(call);
        if (index < 0) return refuse(call, 404, 'This record no longer exists.');
        rows(call).splice(index, 1);
        return reply(call, null, 'Deleted.');
      });
  },
  endpoints().get('/roles', (call) => reply(call, call.var.side.records.pickLists.roles)),
);
