/**
 * What the app says to everybody in English, in whole sentences, for who reads Swahili. The texts of the driver's own
 * screens stand beside their components.
 */
export const SHARED_SENTENCES: readonly (readonly [en: string, sw: string])[] = [
  [
    'The server is not responding right now, so nothing was saved. Wait until the server is back, then try again.',
    'Ofisi haipatikani kwa sasa, hakuna kilichohifadhiwa. Subiri, kisha jaribu tena.',
  ],
  [
    'The server is busy (too many requests). Please wait a minute and try again.',
    'Ofisi ina kazi nyingi. Subiri dakika moja, kisha jaribu tena.',
  ],
  [
    'Session expired. Sign in again to continue. What you have entered was kept.',
    'Muda wako umeisha. Ingia tena: ulichoandika kimehifadhiwa.',
  ],
  ['You do not have permission for this action.', 'Huna ruhusa ya kufanya hivi. Piga ofisi.'],
  ['This resource was not found on the server.', 'Ofisi haina tena rekodi hii.'],
  ['A server error occurred. Try again later.', 'Mfumo wa ofisi una hitilafu. Jaribu tena baadaye.'],
  ['The server answered without any data. Try again in a moment.', 'Ofisi haikujibu vizuri. Jaribu tena.'],
  [
    'A security check has blocked this request. Try again in a moment or switch network. If it keeps happening, tell your administrator.',
    'Mtandao huu umezuia ombi. Jaribu tena baadaye, au tumia mtandao mwingine.',
  ],
  [
    'What was sent is too large for the server. Send a smaller file, or fewer at once.',
    'Ulichotuma ni kikubwa mno. Tuma kidogo kidogo.',
  ],
];

/** What the server itself has written stays as it is. */
export function inSwahili(text: string): string {
  return SHARED_SENTENCES.reduce((left, [en, sw]) => left.replace(en, sw), text);
}
