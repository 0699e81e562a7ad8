/** Where trucks of the company go abroad. */
export const ABROAD: Readonly<Record<string, string>> = {
  Zambia: 'zambia lusaka ndola kitwe chipata livingstone kabwe solwezi chingola kasama mpika serenje mkushi nakonde',
  Congo: 'congo lubumbashi kolwezi likasi kipushi sakania fungurume kasumbalesa goma bukavu',
  Malawi: 'malawi lilongwe blantyre mzuzu karonga',
  Rwanda: 'rwanda kigali',
  Burundi: 'burundi bujumbura gitega',
  Uganda: 'uganda kampala',
  Kenya: 'kenya nairobi mombasa',
};

/** Agents at the border bill the company in shillings. */
const AT_BORDER = ['kasumbalesa', 'nakonde'];
const TOWNS = Object.values(ABROAD)
  .flatMap((places) => places.split(' '))
  .filter((town) => !AT_BORDER.includes(town));
/** "Mombasa Road, Dar es Salaam" */
const TOWN_ABROAD = new RegExp(`\\b(?:${TOWNS.join('|')})\\b(?!\\s+(?:road|rd|street|st|highway)\\b)`, 'i');
/** "+265 991 204 338" */
const PHONE_ABROAD = /\+\s?2(?!55)\d\d[\s-]?\d{2}/;
const LINES_OF_HEAD = 5;

/**
 * Whether the head of a paper names a place or a telephone abroad: its money may be that of any country on the road. "Posho ya
 * safari Lubumbashi 350,000" is no head any more.
 */
export function isWrittenAbroad(text: string): boolean {
  const [above = ''] = text.split(/^.*\d,\d{3}/m);
  const head = above.split('\n').slice(0, LINES_OF_HEAD).join('\n');
  return TOWN_ABROAD.test(head) || PHONE_ABROAD.test(head);
}
