/*
 * Runs a table of file titles through sellerOfFile with one line of costs each, and expects a
 * supplier's label, or undefined where the title could mean several or too little. Suppliers, line
 * and booked cost are shared, so a row differs only in title, kind of cost and what is booked.
 */
import { sellerOfFile } from './sellerOfFile';

const SUPPLIERS = [
  ['Mizani Weighbridge Agents', 'Road fees'],
  ['Mpaka Clearing Agents', 'Border agent'],
  ['Rusumo Border Services', 'Border agent'],
  ['Gurudumu Tyres', 'Tyres'],
  ['Kibaha Tyre Centre', 'Tyres'],
  ['Mkuki Energies Makambako', 'Fuel'],
].map(([supplier_name, supplier_type], id) => ({ id: String(id), supplier_name, supplier_type }));

const LINE = {
  ...{ rowIndex: 0, expenseDate: '2026-03-02', qty: 1, unitPrice: 15_000, total: 15_000 },
  ...{ routeHint: '', truckHint: 'T 123 ABC', supplierName: 'VIGWAZA' },
};
/**
 * Same day, truck and total as LINE: all three must agree before a booked cost speaks for its
 * supplier.
 */
const BOOKED = { day: '2026-03-02', truck: 'T 123 ABC', total: 15_000, supplierName: 'Rusumo Border Services' };

// For the town's name, diesel with a booked line finds the fuel seller, diesel without one finds
// nobody, and parking finds nobody even with it.
test.each([
  ['mizani_dec4.csv', 'Road toll', [], 'Mizani Weighbridge Agents'],
  ['mpaka dec.csv', 'Border clearance', [], undefined],
  ['Mpaka agents - bill.csv', 'Border clearance', [], 'Mpaka Clearing Agents'],
  ['Gurudumu 28-12.csv', 'Tyres', [], 'Gurudumu Tyres'],
  ['Kibaha 28-12.csv', 'Tyres', [], undefined],
  ['agents wa mpaka.csv', 'Border clearance', [], undefined],
  ['rusumo dec.csv', 'Border clearance', [BOOKED], 'Rusumo Border Services'],
  [
    'makambako_26_27.csv',
    'Diesel',
    [{ ...BOOKED, supplierName: 'Mkuki Energies Makambako' }],
    'Mkuki Energies Makambako',
  ],
  ['makambako_26_27.csv', 'Diesel', [], undefined],
  ['makambako_26_27.csv', 'Parking', [{ ...BOOKED, supplierName: 'Mkuki Energies Makambako' }], undefined],
])(
  '"%s" with a %s is of a supplier whose name it has a part of, if nobody else can be meant',
  (title, type, booked, seller) => {
    const lines = [{ ...LINE, description: type, expenseTypeName: type }];
    expect(sellerOfFile({ suppliers: SUPPLIERS, titles: [title], words: '', lines, booked }).supplierLabel).toBe(
      seller,
    );
  },
);
