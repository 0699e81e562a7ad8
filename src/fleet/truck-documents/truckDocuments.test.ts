import { ready } from '@/core/actions/loaded';
import { businessDay } from '@/core/time/businessTime';
import { currentDialog } from '@/platform/dialogs';
import { createPickedDocument } from '@/platform/documentPicker';
import { BLANK_INTAKE } from '@/records/documents/documentIntake';
import { readTruckDocument } from '@/records/trucks/truckDocument';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { buildSharedDocumentForm } from './buildSharedDocumentForm';
import {
  buildDocumentChanges,
  buildDocumentFields,
  buildRenewalForm,
  emptyForm,
  type TruckDocumentForm,
  validateDocumentForm,
} from './documentFields';
import { documentFileType, validateDocumentFile } from './documentFile';
import { buildDocumentListView } from './documentListView';
import { computeMissingDocuments, documentTypeOptions, expiryBadge, filterDocuments } from './documentRules';
import { readDocumentTruck } from './documentVehicles';
import { createDocumentViewModels } from './documentViewModels';
import { applyTruckDocumentExtraction, clearValuesFromFile, valuesFromSharedDocument } from './valuesFromFile';

const TODAY = '2026-06-01';
const TRUCK = readDocumentTruck({
  id: 't1',
  registration_number: 'T 100 AAA',
  owner_name: 'Asha Juma',
  is_active: 1,
  chassis_no: 'CH-1',
});
const CHOICE = { id: '1', label: 'One' };

function fullForm(changes: Partial<TruckDocumentForm> = {}): TruckDocumentForm {
  const truck = { id: 't1', label: 'T 100 AAA' };
  const choices = { truck, supplier: CHOICE, type: CHOICE, provider: CHOICE, brand: CHOICE };
  return { ...emptyForm(), ...choices, issuedDate: '2026-01-01', amount: '50,000', ...changes };
}

it.each([
  [{ status: 'expired', issued_date: '2027-01-01', expired_date: '2027-02-01' }, 'Expired'],
  [{ issued_date: '2027-01-01', expired_date: '2028-01-01' }, 'Starts later'],
  [{ days_until_expiry: -3 }, 'No expiry date'],
  [{ days_until_expiry: 30, expired_date: '2026-07-01' }, 'Expiring'],
  [{ days_until_expiry: 31, expired_date: '2026-07-02' }, 'Active'],
  [{ document_type_name: 'INSURANCE TRAILER', expired_date: '2026-07-02' }, 'Needs review'],
])('marks %j as %s', (row, badge) => {
  expect(expiryBadge(readTruckDocument(row), TODAY)).toBe(badge);
});

it.each([
  [false, 'LATRA TRAILER'],
  [true, 'LATRA TRUCK'],
])('offers the types of the other vehicle later (for a trailer: %j)', (isTrailer, later) => {
  const types = ['INSURANCE', 'LATRA TRUCK', 'LATRA TRAILER'].map((label) => ({ id: label, label }));
  const options = documentTypeOptions(types, isTrailer);
  expect(options.filter(({ comesLater }) => comesLater).map(({ label }) => label)).toEqual([later]);
});

it('lists what runs out on trucks that run', () => {
  const row = (id: string, days_until_expiry: number, facts: object = {}) =>
    readTruckDocument({ id, truck_id: id, days_until_expiry, expired_date: '2026-06-20', ...facts });
  const documents = [
    row('t1', 0),
    row('far', 31, { truck_is_active: true }),
    row('late', -1, { truck_is_active: true }),
    row('unknown', 5),
    row('stopped', 5, { truck_is_active: false }),
  ];
  const listing = { search: '', trucks: new Map([['t1', TRUCK]]) };
  const ids = (filter: 'expiring' | 'expired') =>
    filterDocuments(documents, { ...listing, filter }).map(({ id }) => id);
  expect([ids('expiring'), ids('expired')]).toEqual([['t1'], ['late']]);
});

it('works out what a truck lacks, and says nothing before all of it is known', () => {
  const types = [
    { id: 'latra', label: ' latra  truck ' },
    { id: 'insurance', label: 'Insurance Truck' },
    { id: 'other', label: 'Inspection' },
  ];
  const documents = [readTruckDocument({ truck_id: 't1', document_type_id: 'latra', expired_date: '2020-01-01' })];
  const papers = { trucks: [TRUCK], documents, types, ignored: new Set<string>(), search: 'asha' };
  expect(computeMissingDocuments(papers)[0]?.missing.map(({ id }) => id)).toEqual(['insurance', 'latra']);
  expect(computeMissingDocuments({ ...papers, ignored: new Set(['t1\u0000latra', 't1\u0000insurance']) })).toEqual([]);

  const facts = { documents: ready(documents), types: ready(types), ignored: papers.ignored, compliance: null };
  const state = { ...facts, isComplianceAsked: true, filter: 'missing', requirementKey: '', search: '' } as const;
  const failedTrucks = { status: 'failed', message: 'No network.' } as const;
  expect(buildDocumentListView({ ...state, trucks: failedTrucks }, '')).toMatchObject({
    isKnown: false,
    failure: 'Could not load truck documents.',
  });
  expect(buildDocumentListView({ ...state, trucks: ready([TRUCK]) }, '').papers.rows).toHaveLength(1);
});

it.each([
  [{ name: 'Policy.PDF', type: '' }, null, 'application/pdf'],
  [{ name: 'scan.png', type: 'application/octet-stream' }, null, 'image/png'],
  [{ name: 'notes.svg', type: 'image/png' }, 'Choose a PDF or image. Executable files are not allowed.', 'image/png'],
  [{ name: 'cover.heic', type: 'image/heic' }, 'Choose a PDF, PNG, or JPG file.', 'image/heic'],
  [{ name: 'a.pdf', type: '', size: 12_582_913 }, 'Document file is too large (max 12 MB).', 'application/pdf'],
])('takes or refuses the file %j', (file, complaint, type) => {
  expect([validateDocumentFile(file), documentFileType(file)]).toEqual([complaint, type]);
});

it('fills empty fields from a file, and empties them again for the next one', () => {
  const typed = fullForm({ amount: '', documentNumber: 'MINE', notes: 'Paid cash' });
  const fields = { registrationNumber: 't-100 aaa', chassisNumber: 'CH-2', documentNumber: 'READ', amount: 75000 };
  const reading = applyTruckDocumentExtraction(typed, fields, TRUCK);
  expect(reading.form).toMatchObject({ documentNumber: 'MINE', amount: '75000' });
  expect(reading.form.notes).toMatch(/^Paid cash · Extracted for review\./);
  expect(reading.mismatch).toBe('The file reads chassis CH-2, which is not the chassis on the selected truck.');
  expect(clearValuesFromFile(reading.form, reading.filled).amount).toBe('');
  expect(clearValuesFromFile({ ...reading.form, amount: '80000' }, reading.filled)).toMatchObject({
    amount: '80000',
    notes: 'Paid cash',
  });
  const shared = fullForm({ documentNumber: 'P-7', expiryDate: '2027-01-01', notes: 'Policy P-7 · card.jpg' });
  expect(clearValuesFromFile({ ...shared, documentNumber: 'P-8' }, valuesFromSharedDocument(shared))).toMatchObject({
    documentNumber: 'P-8',
    expiryDate: '',
    notes: '',
  });
});

it('fills a form from a shared paper: what was read counts, what was matched is chosen', () => {
  const intake = {
    kind: 'truck_insurance' as const,
    confident: true,
    label: 'Truck Insurance',
    truckPlate: 'T100AAA',
    suggestedPlate: 'T 100 AAA',
    matchedTruckId: 't1',
    ocrReading: 'T1OOAAA',
    documentNumber: 'P-7',
    issueDate: '01/02/2026',
    issuer: 'Bima Ltd',
    premium: '90000',
    levy: '16200',
    totalAmount: '106200',
    totalCalculated: true,
    calculatedTotal: '106200',
  };
  const shared = { name: 'card.jpg', keepInbox: false, intake };
  expect(buildSharedDocumentForm({ ...shared, intake: { ...intake, suggestionConfirmed: true } })).toMatchObject({
    isTrailer: false,
    truck: { id: 't1', label: 'T 100 AAA' },
    type: { id: '', label: 'Truck Insurance' },
    issuedDate: '2026-02-01',
    expiryDate: '',
    amount: '106,200',
    skipsExpense: true,
    notes:
      'Policy P-7 · Bima Ltd · Premium 90000 · Tax & Levy 16200 · Calculated total 106200 (not read from the card) · OCR read: T1OOAAA · card.jpg',
  });
  const inDollars = buildSharedDocumentForm({ ...shared, intake: { ...intake, currency: 'USD' } });
  expect(inDollars).toMatchObject({ amount: '', notes: expect.stringContaining('Premium USD 90000') });
  const trailer = { ...BLANK_INTAKE, trailerPlate: 'T300CCC', matchedTrailerId: 'r1' };
  expect(buildSharedDocumentForm({ ...shared, intake: trailer })).toMatchObject({
    isTrailer: true,
    trailer: { id: '', label: 'T300CCC' },
    truck: { id: '', label: '' },
    type: { id: '', label: '' },
  });
});

it('checks a form, and sends what its fields show', () => {
  expect(validateDocumentForm(fullForm({ amount: 'abc' }))).toEqual(['amount', 'Amount is required.']);
  expect(validateDocumentForm(fullForm({ provider: { id: '', label: 'Typed' } }))).toEqual([
    'provider',
    'Select permit provider.',
  ]);
  expect(validateDocumentForm(fullForm({ amount: '0' }))).toBeNull();
  const renewal = buildRenewalForm(
    readTruckDocument({ id: 'd1', truck_id: 't1', amount: '1500', expense_id: 'e' }),
    TRUCK,
  );
  expect(buildDocumentFields(renewal, 'd1')).toMatchObject({
    renewed_from_document_id: 'd1',
    amount: 1500,
    expired_date: '',
    skip_expense_link: true,
  });
});

it('names a trailer only if there is one, and removes it from a stored document', () => {
  const ofTrailer = fullForm({ isTrailer: true, trailer: CHOICE });
  expect(buildDocumentFields(fullForm())).not.toHaveProperty('trailer_id');
  expect(buildDocumentFields(ofTrailer)).toHaveProperty('trailer_id', '1');
  expect(buildDocumentChanges(readTruckDocument({ trailer_id: '1' }), fullForm())).toHaveProperty('trailer_id', null);
  expect(buildDocumentChanges(readTruckDocument({}), fullForm())).not.toHaveProperty('trailer_id');
});

describe('saving', () => {
  const SAVED: Answer = { data: { success: true, data: { id: 'd9' } } };
  const stored = {
    id: 'd9',
    truck_id: 't1',
    document_type_id: '1',
    issued_date: '2026-01-01',
    expired_date: '',
    document_number: '',
  };

  beforeEach(() => setBuildConfig({ settings: {} }));

  it('looks for a document whose answer was lost before it can be sent again', async () => {
    let documents: readonly object[] = [];
    answerRequests(({ method, url }) => {
      if (method === 'GET') return { data: { data: url.endsWith('/trucks/documents') ? documents : [] } };
      documents = [stored];
      return new TransportFailure('ERR_NETWORK', 'Network Error');
    });
    const { form } = createDocumentViewModels('token', '', 'all');
    form.open(fullForm());
    void form.save();
    await until(() => form.store.getState().form === null);
    expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  });

  it('sends a document no second time while nobody knows what became of the first', async () => {
    let documents: readonly object[] = [];
    let isOnline = false;
    answerRequests(({ method, url }) => {
      if (method === 'GET' && isOnline) return { data: { data: url.endsWith('/trucks/documents') ? documents : [] } };
      if (isOnline) return SAVED;
      if (method === 'GET') return { status: 403 };
      documents = [stored];
      return new TransportFailure('ERR_NETWORK', 'Network Error');
    });
    const { form } = createDocumentViewModels('token', '', 'all');
    const writes = () => sentRequests.filter(({ method }) => method !== 'GET').map(({ method }) => method);
    form.open(fullForm());
    for (const tries of [1, 2]) {
      void form.save();
      await until(() => closeDialog() === 'Save failed');
      expect([tries, writes()]).toEqual([tries, ['POST']]);
    }
    isOnline = true;
    form.change(fullForm({ amount: '60,000' }));
    void form.save();
    await until(() => form.store.getState().form === null);
    expect(writes()).toEqual(['POST', 'PUT']);
  });

  it('takes no correction for saved because its document is there', async () => {
    answerRequests(({ method }) =>
      method === 'GET' ? { data: { data: [stored] } } : new TransportFailure('ERR_NETWORK', 'Network Error'),
    );
    const { form } = createDocumentViewModels('token', '', 'all');
    form.startEdit(readTruckDocument(stored));
    form.change(fullForm({ amount: '60,000' }));
    void form.save();
    await until(() => closeDialog() === 'Update failed');
    expect(form.store.getState().form?.values.amount).toBe('60,000');
  });

  it('renews one paper by a new one, and leaves the old one as it was', async () => {
    answerRequests(({ method }) => (method === 'GET' ? { data: { data: [stored] } } : SAVED));
    const { form } = createDocumentViewModels('token', '', 'all');
    form.startRenew(readTruckDocument(stored));
    form.change(fullForm());
    void form.save();
    await until(() => form.store.getState().form === null);
    const writes = sentRequests.filter(({ method }) => method !== 'GET');
    expect(writes).toMatchObject([{ method: 'POST', body: { renewed_from_document_id: 'd9' } }]);
  });

  it('sends empty notes beside a file only to remove stored ones', async () => {
    answerRequests(({ method }) => (method === 'GET' ? { data: { data: [] } } : SAVED));
    const { form } = createDocumentViewModels('token', '', 'all');
    const file = createPickedDocument({ name: 'a.pdf', mime: 'application/pdf', uri: '' }, new File([], 'a.pdf'));
    const saved = () => until(() => form.store.getState().form === null);
    form.open(fullForm(), file);
    void form.save();
    await saved();
    form.startEdit(readTruckDocument({ ...stored, notes: 'Old' }));
    await form.chooseFile(file);
    form.change(fullForm());
    void form.save();
    await saved();
    const forms = sentRequests.filter(({ url }) => url.includes('/trucks/documents/t1'));
    expect(forms.map(({ body }) => body instanceof FormData && body.getAll('notes'))).toEqual([[], ['']]);
  });

  it('renews no paper twice when the answer was lost', async () => {
    const renewed = { id: 'new', truck_id: 'a', issued_date: businessDay(), expired_date: '', document_number: '' };
    let isOnline = false;
    answerRequests(({ method }) => {
      if (isOnline) return { data: method === 'GET' ? { data: [renewed] } : { success: true, data: {} } };
      return method === 'GET' ? { status: 403 } : new TransportFailure('ERR_NETWORK', 'Network Error');
    });
    const { list, renewals } = createDocumentViewModels('token', '', 'expired');
    list.store.setState({ selected: new Set(['a', 'b']) });
    renewals.open(['a', 'b'].map((id) => readTruckDocument({ id, truck_id: id })));
    const sent = () => sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
    for (const tries of [1, 2]) {
      void renewals.save();
      await until(() => closeDialog() === 'Batch renewal');
      expect([tries, sent()]).toMatchObject([tries, [{ items: [{ truck_id: 'a' }, { truck_id: 'b' }] }]]);
    }
    isOnline = true;
    await until(() => list.store.getState().busy.size === 0);
    await renewals.save();
    expect(sent()).toMatchObject([{}, { items: [{ truck_id: 'b' }] }]);
  });

  it('sends only the renewals again that were changed since', async () => {
    answerRequests(({ method }) =>
      method === 'GET' ? { data: { data: [] } } : { ...SAVED, data: { success: true, data: { results: [] } } },
    );
    const { list, renewals } = createDocumentViewModels('token', '', 'expired');
    const documents = ['a', 'b', 'c'].map((id) => readTruckDocument({ id, truck_id: id }));
    list.store.setState({ selected: new Set(['a', 'b', 'c']) });
    renewals.open(documents);
    await renewals.save();
    const [, second] = renewals.store.getState().rows;
    if (second) renewals.change(second, { expiryDate: '2027-06-01' });
    await renewals.save();
    await renewals.save();
    const bodies = sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
    expect(bodies).toHaveLength(2);
    expect(bodies[1]).toMatchObject({ items: [{ renewed_from_document_id: 'b', expired_date: '2027-06-01' }] });
  });
});

function closeDialog(): string | undefined {
  const dialog = currentDialog();
  for (const choice of dialog?.choices ?? []) dialog?.answer(choice);
  return dialog?.title;
}

async function until(isDone: () => boolean): Promise<void> {
  while (!isDone()) await new Promise((resolve) => setTimeout(resolve, 5));
}
