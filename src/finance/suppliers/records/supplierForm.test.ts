import { buildSupplierDraft, buildSupplierPayload, emptySupplierDraft, validateSupplierFields } from './supplierForm';

const FILLED = { ...emptySupplierDraft, supplier_name: ' Fundi ', phone_number: '0700100100', location: 'Tanga' };

it('only an admin decides about negative funds, and an emptied e-mail goes', () => {
  const on = { ...FILLED, allow_negative_expense_payments: true };
  expect(buildSupplierPayload(on, { isNew: true, isAdmin: false })).toEqual({
    supplier_name: 'Fundi',
    phone_number: '0700100100',
    location: 'Tanga',
    supplier_type: 'individual',
    contact_person_name: '',
    contact_person_phone: '',
    balance_books: 'both',
  });
  expect(buildSupplierPayload(FILLED, { isNew: true, isAdmin: true })).not.toHaveProperty(
    'allow_negative_expense_payments',
  );
  expect(buildSupplierPayload(FILLED, { isNew: false, isAdmin: true })).toMatchObject({
    email: '',
    allow_negative_expense_payments: false,
  });
});

it('reads a supplier as the server has it, and checks what a company needs', () => {
  const draft = buildSupplierDraft({
    name: 'Fundi',
    supplier_type: 'Company ',
    balance_books: 'TZS',
    address: 'Tanga',
  });
  expect(draft).toMatchObject({ supplier_type: 'company', balance_books: 'tzs', location: 'Tanga' });
  expect(Object.keys(validateSupplierFields(draft)).sort()).toEqual([
    'contact_person_name',
    'contact_person_phone',
    'phone_number',
  ]);
});
