import { documentExpiryLabel, employeeInitials } from './hrDocuments';
import { detectViewableFileType, documentDraftForEmployee, mimeFor } from './pickedHrDocument';

it.each([
  ['', 'No expiry date'],
  ['2026-12-23', 'Expired 2026-12-23'],
  ['2026-12-24', 'Expires 2026-12-24'],
  ['2027-01-23', 'Expires 2027-01-23'],
  ['2027-01-24', 'Valid until 2027-01-24'],
])('says on 24 December how long a paper of "%s" counts', (expiryDate, label) => {
  expect(documentExpiryLabel(expiryDate, '2026-12-24')).toBe(label);
});

it.each([
  ['Asha', 'A'],
  [' juma ally  Maro ', 'JM'],
  ['  ', '?'],
])('gives "%s" the initials %s', (name, initials) => {
  expect(employeeInitials(name)).toBe(initials);
});

it.each([
  ['SCAN.PNG', '', 'image/png'],
  ['letter.PDF', 'application/octet-stream', 'application/pdf'],
  ['photo', 'image/JPG', 'image/jpeg'],
  ['photo.heic', 'image/heic', 'image/jpeg'],
])('sends %s of type "%s" as %s', (name, type, sent) => {
  expect(mimeFor(name, type)).toBe(sent);
});

it.each([
  ['\xff\xd8\xff\xe0', 'image/jpeg'],
  ['RIFF\0\0\0\0WEBPVP8', 'image/webp'],
  ['\n%PDF-1.7', 'application/pdf'],
  ['<svg onload="alert(1)">', null],
  ['<!doctype html><p>PDF', null],
])('opens %j only as %s', (content, type) => {
  expect(detectViewableFileType(Uint8Array.from(content, (character) => character.charCodeAt(0)))).toBe(type);
});

it('keeps a picked file for the first employee who is selected, and for nobody else', () => {
  const paper = { employeeId: '', name: 'contract.pdf', mime: 'application/pdf', base64: 'JVBE' };
  const asha = documentDraftForEmployee(paper, 'asha');
  expect(asha).toEqual({ ...paper, employeeId: 'asha' });
  expect(documentDraftForEmployee(asha, '')).toBe(asha);
  expect(documentDraftForEmployee(asha, 'juma')).toBeNull();
});
