import { detectLanguage } from './detectLanguage';

it.each([
  ['Hakuna routes za aina hii kwa sasa.', 'sw'],
  ['Andika invoice number ya lori hili kuona tarehe na kiasi cha kila malipo.', 'sw'],
  ['Pin Trucks to my menu', null],
  ['Hakuna safari sasa', 'sw'],
  ['Choose one date range to see the photo', 'en'],
  ['Dar es Salaam → Tunduma', null],
])('%s is spoken as %s', (text, language) => {
  expect(detectLanguage(text)).toBe(language);
});
