import { platesByHand } from './platesByHand';

const PLATES = ['T938DBQ', 'T744DBK', 'T816DQV', 'T810DVD', 'T504DWS', 'T476DMU', 'T103DQC', 'T103DNG'];

it.each([
  // Behind its label, a plate is what it looks most like.
  ['Namba ya gari: T 93% DB®', 'T 938 DBQ'],
  ['Namba ya gai T 816 D A', 'T 816 DQV'],
  ['lori no. T 504 DVVS', 'T 504 DWS'],
  ['Vehicle T 103 DOC', 'T 103 DQC'],
  // Alone on its line, it may lack its "T".
  ['Bei Jumla\ns04 DWS\nBrake lining 80,000', 'T 504 DWS'],
  ['476 DMU\nwiper 15,000', 'T 476 DMU'],
  // Somebody else's, both trucks alike, and no plate at all
  ['Truck T 953 DZX', undefined],
  ['Gari T 103 D', undefined],
  ['truck wash 20,000', undefined],
  // What stands behind a plate is none of it.
  ['Escort of truck T 810 DVD 2 days', undefined],
  ['Gari T 744 D3K x 2', 'T 744 DBK'],
])('finds the truck of %j', (text, truck) => {
  expect(platesByHand(text, PLATES)[0]?.truck).toBe(truck);
});
