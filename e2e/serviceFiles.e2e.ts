import { ok } from 'node:assert/strict';

import { read, utils } from '@e965/xlsx';

import { accountWithRole, SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

/** The app only passes the server's files on, so that its own tests wouldn't notice a broken one. */
const test: BrowserTest = async ({ step, service }) => {
  const { accounts, hr, maintenance, owners } = service.live.records;
  const [employee] = hr.employees;
  const month = hr.periods[0]?.month;
  const made = ['pdf', 'xlsx'].flatMap((format) => [
    `/hr/payroll/export?period_start=${month}-01&format=${format}`,
    `/hr/payroll/payslips/export?month=${month}&employee_ids=${employee?.id}&format=${format}`,
    `/hr/october-control/export?format=${format}`,
    `/payments/selcom/statement/export?format=${format}`,
    ...['financial-exceptions', 'truck-profit', 'trip-control', 'diesel-duplicates', 'operating-expenses'].map(
      (board) => `/reports/${board}?format=${format}`,
    ),
  ]);
  const templates = ['salary', 'salary.xlsx', 'truck-allocation.xlsx', 'employees', 'employees.xlsx'];
  const papers = [
    `/fleet/faults/${maintenance.breakdowns[0]?.id}/export.pdf`,
    `/hr/documents/${hr.papers[0]?.id}/file`,
  ];

  await step("every file that the review service creates can be opened, and isn't empty", async () => {
    const ask = (path: string, token = '', body?: object) =>
      fetch(`http://localhost:${service.port}/api${path}`, {
        method: body ? 'POST' : 'GET',
        headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
        body: body && JSON.stringify(body),
      });
    const identifier = accountWithRole(accounts, 'Super Admin').email;
    const { data: session } = await (await ask('/login', '', { identifier, password: SIGN_IN_PASSWORD })).json();
    for (const path of [...made, ...templates.map((name) => `/hr/templates/${name}`)]) {
      const { data, message } = await (await ask(path, session.token)).json();
      ok(data?.file_base64, `${path}: ${message}`);
      await opens(data.filename, Buffer.from(data.file_base64, 'base64'));
    }
    for (const path of papers) {
      await opens(`${path}.pdf`, Buffer.from(await (await ask(path, session.token)).arrayBuffer()));
    }
    for (const format of ['pdf', 'xlsx']) {
      const asked = { owner_name: owners[0]?.full_name, format };
      const { data } = await (await ask('/assistant/export-truck-owner-report', session.token, asked)).json();
      await opens(data.filename, Buffer.from(data.content_base64, 'base64'));
      const items = [{ id: 'a', amount: 5 }];
      const reply = await ask('/payments/selcom/settlement/export', session.token, { format, items });
      const schedule = (await reply.json()).data;
      await opens(schedule.filename, Buffer.from(schedule.file_base64, 'base64'));
    }
  });
};

async function opens(name: string, bytes: Buffer): Promise<void> {
  if (name.endsWith('.pdf')) return ok((await readPdfLines(bytes)).flat().length > 0, name);
  const { SheetNames, Sheets } = read(bytes);
  ok(name.endsWith('.xlsx') && utils.sheet_to_json(Sheets[SheetNames[0] ?? ''] ?? {}, { header: 1 }).length > 0, name);
}

export default test;
