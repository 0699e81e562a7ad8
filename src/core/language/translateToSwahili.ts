/**
 * Sentences that shared code shows to all users in English, with their Swahili translation. The texts of the driver's
 * own screens are next to their components.
 */
export const SHARED_SENTENCES: readonly (readonly [en: string, sw: string])[] = [
  [
    'The server is not responding right now, so nothing was saved. Wait until the server is back, then try again.',
    'Mfumo wa ofisi haupatikani kwa sasa, kwa hiyo hakuna kilichohifadhiwa ofisini. Subiri kidogo, kisha jaribu tena.',
  ],
  [
    'The server is busy (too many requests). Please wait a minute and try again.',
    'Mfumo wa ofisi umezidiwa kwa sasa. Subiri dakika moja, kisha jaribu tena.',
  ],
  [
    'Session expired. Sign in again to continue. What you have entered was kept.',
    'Unahitaji kuingia tena kwenye app ili uendelee. Ulichoandika kimehifadhiwa.',
  ],
  ['You do not have permission for this action.', 'Huna ruhusa ya kufanya hivi. Piga simu ofisini.'],
  ['This resource was not found on the server.', 'Taarifa hii haipo kwenye mfumo wa ofisi.'],
  ['A server error occurred. Try again later.', 'Mfumo wa ofisi una hitilafu. Jaribu tena baadaye.'],
  [
    'The server answered without any data. Try again in a moment.',
    'Mfumo wa ofisi haukutuma taarifa yoyote. Subiri kidogo, kisha jaribu tena.',
  ],
  [
    'A security check has blocked this request. Try again in a moment or switch network. If it keeps happening, tell your administrator.',
    'Ukaguzi wa usalama umekuzuia kwa sasa. Subiri kidogo kisha jaribu tena, au tumia mtandao mwingine. Ikiendelea hivyo, iambie ofisi.',
  ],
  [
    'What you sent is too large. Send a smaller file, or fewer files at once.',
    'Ulichotuma ni kikubwa mno. Tuma faili dogo zaidi, au tuma faili chache kwa mara moja.',
  ],
];

/** Texts from the server stay as they are. */
export function translateToSwahili(text: string): string {
  return SHARED_SENTENCES.reduce((left, [en, sw]) => left.replace(en, sw), text);
}
