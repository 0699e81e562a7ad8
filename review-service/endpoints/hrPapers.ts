/*
 * Stores and returns files that belong to employees. Both uploads check FILE_FIELDS and pass the
 * result to storedFile, so documents and photos have the same shape and sendFile can serve either.
 * Documents are kept in an array, several to an employee. Photos are kept in a map by employee id,
 * so a new one replaces the old.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, refuse, reply } from '../call';
import { day, type Field, flag, InvalidValue, idIn, oneOf, optional, readFields, recordAt, text } from '../fields';
import { type HrPaper, missingPapers, PAPER_TYPES, type StoredFile } from '../records/hrPapers';
import type { HrEmployee } from '../records/hrStaff';

/** Employees' documents and photos. They are uploaded as base64 text in JSON and downloaded as files. */
export const hrPaperEndpoints = endpoints()
  .post('/hr/documents/upload', async (call) => {
    const { hr } = call.var.side.records;
    const sent = await readFields(call, {
      hr_employee_id: idIn(hr.employees),
      document_type: oneOf(...PAPER_TYPES),
      expiry_date: optional(day),
      visible_to_employee: flag,
      ...FILE_FIELDS,
    });
    const paper: HrPaper = {
      id: randomUUID(),
      employeeId: sent.hr_employee_id,
      type: sent.document_type,
      uploadedOn: businessDay(),
      expiryDate: sent.expiry_date,
      isVisible: sent.visible_to_employee,
      ...storedFile(sent),
    };
    hr.papers.push(paper);
    return reply(call, { id: paper.id }, 'Document saved.');
  })
  .get('/hr/documents/:id/file', (call) => sendFile(call, recordAt(call, call.var.side.records.hr.papers, 'document')))
  .delete('/hr/employees/:id/documents/:paper', (call) => {
    const { papers } = call.var.side.records.hr;
    const paper = recordAt(call, papers, 'document', 'paper');
    // splice changes the stored array itself. Assigning a filtered copy to the local name would
    // leave the document in the records.
    papers.splice(papers.indexOf(paper), 1);
    return reply(call, null, 'Document deleted.');
  })
  .get('/hr/employees/:id/photo', (call) => {
    const photo = call.var.side.records.hr.photos.get(call.req.param('id'));
    return photo ? sendFile(call, photo) : refuse(call, 404, 'This employee has no photo.');
  })
  .post('/hr/employees/:id/photo', async (call) => {
    const { employees, photos } = call.var.side.records.hr;
    const employee = recordAt(call, employees, 'employee');
    // mime comes after the spread, so it replaces the wider list in FILE_FIELDS and a PDF is
    // refused as a photo.
    const sent = await readFields(call, { ...FILE_FIELDS, mime: oneOf('image/jpeg', 'image/png', 'image/webp') });
    photos.set(employee.id, storedFile(sent));
    return reply(call, null, 'Photo saved.');
  });

/** An employee's documents, as shown in the employee workspace. */
export function papersOf({ var: { side } }: Call, employee: HrEmployee) {
  const { papers, photos } = side.records.hr;
  const own = papers.filter(({ employeeId }) => employeeId === employee.id);
  // File contents are left out of this list. They are fetched one at a time by document id.
  return {
    documents: own.map(({ id, name, type, uploadedOn, expiryDate }) => ({ id, name, type, uploadedOn, expiryDate })),
    missingDocuments: missingPapers(employee, own),
    requirementsConfigured: true,
    hasPhoto: photos.has(employee.id),
  };
}

/**
 * Node's decoder skips characters that aren't base64 instead of throwing. Text with nothing to
 * decode therefore ends up empty and gets the same error as an empty file. The onboarding
 * endpoints use this field for workbooks too.
 */
export const base64File: Field<Buffer<ArrayBuffer>> = (sent, label) => {
  const content = Buffer.from(text(sent, label), 'base64');
  if (content.length === 0) throw new InvalidValue('This file is empty.');
  return content;
};

/**
 * The endpoints above can use this constant because their handlers run after the module has
 * loaded. Using it directly while the endpoints are being declared would throw.
 */
const FILE_FIELDS = {
  filename: text,
  mime: oneOf('application/pdf', 'image/jpeg', 'image/png', 'image/webp'),
  file_base64: base64File,
};

/**
 * The fields after reading: file_base64 keeps its sent name but holds the decoded bytes, so
 * storedFile can use it as the content unchanged.
 */
interface SentFile {
  readonly filename: string;
  readonly mime: string;
  readonly file_base64: Buffer<ArrayBuffer>;
}

function storedFile({ filename, mime, file_base64 }: SentFile): StoredFile {
  return { name: filename, mime, content: file_base64 };
}

/**
 * Encoding the name keeps quotes, line breaks and letters outside ASCII from breaking the header.
 * A file called Mkataba wa kazi.pdf is sent as Mkataba%20wa%20kazi.pdf.
 */
function sendFile(call: Call, { content, mime, name }: StoredFile) {
  return call.body(content, 200, {
    'Content-Type': mime,
    'Content-Disposition': `attachment; filename="${encodeURIComponent(name)}"`,
  });
}
