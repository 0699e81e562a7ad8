/**
 * What the app says in English to everybody, for who reads Swahili. A text may hold several of them, such as why a
 * press failed and what has been kept.
 */
const SENTENCES: readonly (readonly [en: string, sw: string])[] = [
  ['Could not reach the', 'Hakuna mtandao.'],
  ['The request timed out.', 'Mtandao ni dhaifu, jibu halikuja.'],
  ['The connection dropped or was reset.', 'Mtandao ulikatika.'],
  ['The API is not responding right now', 'Ofisi haipatikani kwa sasa. Subiri, kisha jaribu tena.'],
  ['The server is busy', 'Ofisi ina kazi nyingi. Subiri dakika moja, kisha jaribu tena.'],
  ['It is not known whether this was saved.', 'Haijulikani kama imehifadhiwa. Angalia kwanza, kisha jaribu tena.'],

  ['could not be loaded.', 'Haikusomwa. Jaribu tena.'],

  ['Choose where to receive money first.', 'Kwanza chagua utapokea pesa wapi.'],
  ['Mileage requested. It is not approved or paid.', 'Mileage imeombwa. Bado haijaidhinishwa wala kulipwa.'],
  ['Overstay requested. It is not approved or paid.', 'Overstay imeombwa. Bado haijaidhinishwa wala kulipwa.'],
  ['Mileage was not requested.', 'Mileage haikuombwa.'],
  ['Overstay was not requested.', 'Overstay haikuombwa.'],
  ['Loading waiting was not requested.', 'Posho ya kusubiri haikuombwa.'],

  ['Diesel can only be requested on an open assigned route.', 'Diesel inaombwa kwenye njia iliyoanza tu.'],
  ['Diesel was not requested. The draft was kept.', 'Diesel haikuombwa. Ulichoandika kimehifadhiwa.'],

  ['No assigned truck.', 'Hakuna lori ulilopangiwa.'],
  ['Enter a short description.', 'Andika maelezo mafupi.'],
  ['Breakdown was not saved.', 'Ripoti haikuhifadhiwa.'],
  ['Confirmation was not saved.', 'Jibu lako halikuhifadhiwa.'],
  ['The report PDF could not be opened.', 'PDF haikufunguka.'],

  ['Draft was not saved.', 'Rasimu haikuhifadhiwa.'],
  ['Item was not added.', 'Kazi haikuongezwa.'],
  ['Add at least one item, then submit once.', 'Ongeza kazi moja au zaidi, kisha tuma mara moja.'],
  ['Submit failed. The draft was kept.', 'Ombi halikutumwa. Rasimu imehifadhiwa.'],
  ['Driver tick was not saved.', 'Alama yako haikuhifadhiwa.'],

  ['Capture a fresh location before sending.', 'Mahali hapa ni pa zamani. Tafuta mahali ulipo tena, kisha tuma.'],
  ['Choose a place on the map, or enter a valid location', 'Chagua mahali kwenye ramani.'],
  ['Location was not sent.', 'Mahali hapakutumwa.'],

  ['Uploading a receipt does not create an expense or a payment.', 'Kupakia risiti si kuomba pesa.'],
  ['Uploading… this does not', 'Inapakia… Kurasa zinabaki kwenye simu hii hadi ofisi izipate.'],
  ['to this trip. No expense or payment was created.', 'Ofisi imepata kurasa zote.'],
  ['Uploads are not allowed on this', 'Safari hii haipokei nyaraka sasa.'],
  ['Pages stay on this phone until retry.', 'Kurasa zipo kwenye simu hii. Jaribu tena.'],
];

/** What is known of it in Swahili stands above the text itself. */
export function inSwahiliToo(text: string): string {
  const known = SENTENCES.filter(([en]) => text.includes(en)).map(([, sw]) => sw);
  return known.length > 0 ? `${known.join(' ')}\n${text}` : text;
}
