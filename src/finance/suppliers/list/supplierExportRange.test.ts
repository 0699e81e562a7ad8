import { supplierExportRange } from './supplierExportRange';

const list = { mode: 'range', from: '2026-03-01', to: '' } as const;

it.each([
  [undefined, { fromYmd: '2026-03-01', toYmd: null }],
  [
    { from: ' ', to: '' },
    { fromYmd: '2026-03-01', toYmd: null },
  ],
  [
    { from: '', to: ' 2026-02-10 ' },
    { fromYmd: null, toYmd: '2026-02-10' },
  ],
  [{ from: '2026-02-11', to: '2026-02-10' }, null],
])('exports a supplier with the statement dates %j over %j', (statement, range) => {
  expect(supplierExportRange(statement, list)).toEqual(range);
});
