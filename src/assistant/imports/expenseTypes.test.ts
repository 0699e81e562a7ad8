/*
 * Checks which expense type a cost gets from its own text and from what its supplier sells,
 * against one fixed list of types.
 */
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

// With the same seller "Garage", "Clutch adjust" becomes "Repair", but "Spare parts" stays,
// because a text that equals the type's name outranks the seller. Undefined means that no type may
// be guessed.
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
  ['Lubricant 20L', 'Fuel', undefined],
  ['Wheel bearing, new part', 'Garage', 'Spare parts'],
  ['disel lita 120', '', 'Diesel'],
  ['Grease', 'Garage', 'Repair'],
  ['G815', 'Tyres', 'Tyres'],
  ['Grisi na bolt za tairi', 'Garage', 'Repair'],
  ['Tunduma border - Dar', 'Escort', 'Escort'],
  ['Wiper blades', '', 'Spare parts'],
  ['Vocha ya simu', '', undefined],
  ['Offloading labour', '', undefined],
])('"%s" of a supplier for "%s" is %s', (text, sells, type) => {
  const found = findExpenseType(TYPES, [text], sells);
  // Without a type, `found &&` passes undefined on, so rows that expect none compare it directly.
  expect(found && expenseTypeName(found)).toBe(type);
});
