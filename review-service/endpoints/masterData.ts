/*
 * Builds the same read, create, activate, deactivate, change and delete endpoints for each entry
 * in a table of lists, chaining them onto one app that starts with a read-only list of roles. Each
 * handler fetches its array from the records of the caller's side and edits it in place: new rows
 * go to the front, changed rows are swapped for a merged copy at the same index. Names are checked
 * before a row is added or renamed.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, reply } from '../call';
import { readFields, recordAt, text, unchanged, wrongField } from '../fields';
import type { Records } from '../records/records';

interface Row {
  readonly id: string;
}

/** Short lists that the office maintains. All have the same endpoints below their own path. */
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
} satisfies Readonly<Record<string, (records: Records) => Row[]>>;

export const masterDataEndpoints = Object.entries(LISTS).reduce(
  (app, [path, rowsOf]) => {
    const rows = (call: Call): Row[] => rowsOf(call.var.side.records);

    // What `read` returns wins over the stored row. It receives that row, so activation can tell
    // two shapes apart by the presence of `isActive`.
    const change = (call: Call, read: (row: Row) => object) => {
      const row = recordAt(call, rows(call), 'record');
      const changed = { ...row, ...read(row) };
      rows(call)[rows(call).indexOf(row)] = changed;
      return reply(call, changed, 'Changed.');
    };
    /** Refuses a name that another record in the list already has. */
    const requireNewName = (call: Call, name: string) => {
      // On creation the path has no id, so every row is compared; on a change the row may keep its
      // own name.
      const isTaken = rows(call).some(
        (row) => row.id !== call.req.param('id') && Object.values(row).some((value) => value === name),
      );
      if (isTaken) throw wrongField('name', 'This name is already taken.');
    };
    return app
      .get(path, (call) => reply(call, rows(call)))
      .post(path, async (call) => {
        requireNewName(call, (await readFields(call, { name: text })).name);
        // The id comes last, so an id in the body can't replace the new one.
        const created = { created_at: new Date().toISOString(), ...(await readBody(call)), id: randomUUID() };
        rows(call).unshift(created);
        return reply(call, created, 'Created.');
      })
      .put(`${path}/activate/:id`, (call) =>
        change(call, (row) =>
          'isActive' in row ? { isActive: row.isActive === 1 ? 0 : 1 } : { status: 'active', is_active: 1 },
        ),
      )
      .put(`${path}/deactivate/:id`, (call) => change(call, () => ({ status: 'inactive', is_active: 0 })))
      .put(`${path}/:id`, async (call) => {
        // A change of status is sent without a name.
        const { name } = await readFields(call, { name: unchanged(text) });
        if (name) requireNewName(call, name);
        const body = await readBody(call);
        // The stored id is put back over the body, so a change can't give the row another
        // identity.
        return change(call, ({ id }) => ({ ...body, id }));
      })
      .delete(`${path}/:id`, (call) => {
        rows(call).splice(rows(call).indexOf(recordAt(call, rows(call), 'record')), 1);
        return reply(call, null, 'Deleted.');
      });
  },
  endpoints().get('/roles', (call) => reply(call, call.var.side.records.pickLists.roles)),
);
