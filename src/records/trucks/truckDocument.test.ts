import {
  documentRowMatchesSearch,
  documentSubjectLabels,
  documentTruckPlate,
  keepCurrentDocumentsOnly,
  readTruckDocument,
  trailerPlateNeedsReview,
} from './truckDocument';

const UUID = '0f8fad5b-d9cb-469f-a165-70867728950e';

it.each([
  [{ truck_registration_number: 'T 100 AAA' }, 'T 200 BBB', 'T 100 AAA'],
  [{ truck_registration_number: UUID }, '', 'Truck record not found'],
  [{ truck_id: UUID }, '', 'Truck record not found'],
  [{ truck_id: UUID }, ' T 200 BBB ', 'T 200 BBB'],
  [{ truck_id: '7' }, UUID, ''],
])('names the truck of %j by its plate, never by an id', (row, fallback, plate) => {
  expect(documentTruckPlate(readTruckDocument(row), fallback)).toBe(plate);
});

it("says of a trailer's document which truck pulls it", () => {
  const row = { trailer_number: 'T 300 CCC', truck_registration_number: 'T 100 AAA' };
  expect(documentSubjectLabels(readTruckDocument(row))).toEqual({
    titlePlate: 'T 300 CCC',
    lines: ['Trailer: T 300 CCC', 'Linked truck: T 100 AAA'],
  });
});

it.each([
  ['t100aaa', true],
  ['T-100', true],
  ['latra 100', true],
  ['nothing aaa', true],
  ['zz', false],
  ['', true],
])('finds a document by %j: %s', (query, found) => {
  const document = readTruckDocument({ truck_registration_number: 'T 100 AAA', document_type_name: 'LATRA TRUCK' });
  expect(documentRowMatchesSearch(document, query)).toBe(found);
});

it('keeps the latest document of each subject, and those that begin later', () => {
  const row = (id: string, issued_date: string, expired_date: string, trailer_id = '') =>
    readTruckDocument({ id, truck_id: '1', document_type_id: '2', trailer_id, issued_date, expired_date });
  const documents = [
    row('old', '2025-01-01', '2025-12-31'),
    row('new', '2026-01-01', '2026-12-31'),
    row('trailer', '2024-01-01', '2024-12-31', '9'),
    row('next', '2027-01-01', '2027-12-31'),
  ];
  expect(keepCurrentDocumentsOnly(documents, '2026-06-01').map(({ id }) => id)).toEqual(['new', 'trailer', 'next']);
});

it('asks for a look at cover for a trailer that it does not name', () => {
  const review = (document_type_name: string, trailer_id = '') =>
    trailerPlateNeedsReview(readTruckDocument({ document_type_name, trailer_id, trailer_number: 'T 300 CCC' }));
  expect([review('Semi-trailer'), review('TRAILERS'), review('INSURANCE TRAILER', '9')]).toEqual([true, false, false]);
});
