import { expenseTypeName, findExpenseType } from './expenseTypes';

const TYPES = [
  'Diesel',
  'Driver allowance',
  'Border clearance',
  'Road toll',
  'Tyres',
  'Spare parts',
  'Repair',
  'Escort',
  'Parking',
].map((type_name, id) => ({ id: String(id), type_name }));

test.each([
  ['Tyre 315/80', '', 'Tyres'],
  ['Toll Tunduma', '', 'Road toll'],
  ['Posho ya dereva', '', 'Driver allowance'],
  ['Matairi - kuziba pancha', '', 'Tyres'],
  ['Ushuru wa barabara', '', 'Road toll'],
  ['Maegesho mpakani', '', 'Parking'],
  ['CHALINZE TRUCK PARK', '', 'Parking'],
  ['Kubadili taa ya nyuma', '', 'Repair'],
  ['Diesel filter', '', 'Spare parts'],
  ['AGO', '', 'Diesel'],
  ['Clutch adjust', 'Garage', 'Repair'],
  ['Clutch plate', 'Spare parts', 'Spare parts'],
  ['Spare parts', 'Garage', 'Spare parts'],
  ['Lubricant 20L', 'Fuel', 'Spare parts'],
  ['Wheel bearing, new part', 'Garage', 'Spare parts'],
  ['disel lita 120', '', 'Diesel'],
  ['Grease', 'Garage', 'Repair'],
  ['G815', 'Tyres', 'Tyres'],
  ['Grisi na bolt za tairi', 'Garage', 'Repair'],
  ['Tunduma border - Dar', 'Escort', 'Escort'],
  ['Linkage bush set', 'Garage', 'Spare parts'],
  ['Injector cleaning', 'Garage', 'Repair'],
  ['Mzani Vigwaza T 617 DAR', '', 'Road toll'],
  ['Agent Kasumbalesa, seal', '', 'Border clearance'],
  ['Re-inspection of seals', '', 'Border clearance'],
  ['Overnight yard Rusumo', '', 'Parking'],
  ['Kulaza gari Mbeya', '', 'Parking'],
  ['Overnight Tunduma', '', 'Driver allowance'],
  ['Wiper blades', '', 'Spare parts'],
  ['Puncture & brake adjustment (repair)', '', 'Repair'],
  ['Filter (diesel)', '', 'Spare parts'],
  ['Mafuta ya breki lita 2', '', 'Spare parts'],
  ['Mafuta ya gari lita 200', '', 'Diesel'],
  ['Brake hose fixed, Ndola', '', 'Repair'],
  ['Kukaza fan belt', '', 'Repair'],
  ['badilisha brake lining', 'Garage', 'Repair'],
  ['Tumebadilisha betri', '', 'Repair'],
  ['Kununua fan belt', '', 'Spare parts'],
  ['Sealed bearing', '', 'Spare parts'],
  ['Ushuru wa kuingia soko', '', 'Road toll'],
  ['Vocha ya simu', '', undefined],
  ['Bleeding fuel system', 'Garage', 'Repair'],
  ['Diesel lita 100', 'Garage', 'Diesel'],
  ['Offloading labour', '', undefined],
  ['Seal and exit papers', 'Border agent', 'Border clearance'],
  ['Axle load adjustment', 'Road fees', 'Road toll'],
  ['Guarded parking', 'Border agent', 'Parking'],
  ['Toll gate Kapiri', 'Border agent', 'Road toll'],
  ['Cash to driver for meals', 'Border agent', 'Driver allowance'],
])('"%s" of a supplier for "%s" is %s', (text, sells, type) => {
  const found = findExpenseType(TYPES, [text], { sells });
  expect(found && expenseTypeName(found)).toBe(type);
});

test.each([
  ['Propeller shaft bearing', ['Repair', 'Repair'], 'Repair'],
  ['Propeller shaft bearing', ['Repair', 'Spare parts'], 'Spare parts'],
  ['Spare parts', ['Repair', 'Repair'], 'Spare parts'],
  ['Tyre 315/80', ['Repair', 'Repair'], 'Tyres'],
  ['Storage and re-weighing', ['Border clearance', 'Border clearance', ''], 'Border clearance'],
  ['Storage and re-weighing', ['Border clearance', 'Road toll'], 'Road toll'],
  ['Transit bond, Border parking 3 nights, Agency fee', ['Border clearance', 'Border clearance'], 'Border clearance'],
  ['Parking, Tunduma border', ['Border clearance', 'Border clearance'], 'Parking'],
  ['Weighbridge overload fee', ['Border clearance', 'Border clearance'], 'Road toll'],
])('"%s" of a supplier whose costs are booked as %s is %s', (text, booked, type) => {
  const found = findExpenseType(TYPES, [text], { booked });
  expect(found && expenseTypeName(found)).toBe(type);
});
