import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';
import { readPostedPositionFromRoute, readTruckPlateFromRouteRow } from '@/records/gps/truckLocation';
import { normTruckPlate } from '@/records/trucks/plates';
import { isBorderText, isTown } from '../answers/logistics/places';
import { readPostedRoutes } from '../answers/reading/companyLists';
import { hasQuestionWord } from '../language/questionTests';

const BORDER = /^(?:mpaka(?:ni)?|border|boda)$/i;
/** "Ipo yard", "imevuka mpaka", "bado foleni": some place that every town or border has. */
const AT_SITE = new RegExp(
  wrapped`
    (?<=(?<!\p{L})(?:
      (?:yu|i|li|wa|zi)[kp]o|bado|still|(?:is|are) (?:at|in)|(?:ha(?:s|ve) )?(?:just )?(?:crossed|cleared|passed)|
      (?:ame|ime|lime|wame|zime|ka)(?:sha)?(?:vuka|pita|fika|ingia|paki)
    )\s+(?:(?:kwenye|katika|hapo|bado|in|at|the)\s+)*)
    (mpaka(?:ni)?|border|boda|foleni(?:ni)?|queue|yard|yadi|gereji|garage|parking|stendi|mizani|bandarini)(?![\p{L}\d])
  `,
  'iu',
);
const IN_LINE = /^(?:foleni(?:ni)?|queue)$/i;

const namesTown = (said: string) => {
  const words = said.split(/[^\p{L}]+/u);
  return words.some((word, at) => isTown(word) || isTown(`${word} ${words[at + 1]}`));
};

/** Where a truck was posted last, without what it did there: "Kasumbalesa(moving)". */
const townOf = (posted: string) => posted.replace(/\s*\(.*$/, '');

/** "T 125 DEF ipo yard" as "T 125 DEF ipo Mbeya yard": of the town where the truck was posted last. */
export async function withTownsOfSites(words: string, token: string): Promise<string> {
  const plates = platePlacesIn(words);
  const partOf = ({ to }: (typeof plates)[number], at: number) => words.slice(to, plates[at + 1]?.from);
  const isOfSite = plates.map((plate, at) => AT_SITE.test(partOf(plate, at)) && !namesTown(partOf(plate, at)));
  if (!isOfSite.includes(true) || words.includes('?') || hasQuestionWord(words)) return words;
  const routes = await readPostedRoutes(token).catch(() => []);
  const parts = plates.map((plate, at) => {
    const said = partOf(plate, at);
    const route = routes.find((row) => normTruckPlate(readTruckPlateFromRouteRow(row)) === normTruckPlate(plate.plate));
    const town = route ? townOf(readPostedPositionFromRoute(route)) : '';
    const [site = ''] = AT_SITE.exec(said) ?? [];
    // Of a truck that is at no border yet, nobody here knows which one it has reached.
    const isThere = isOfSite[at] && isTown(town) && (!BORDER.test(site) || isBorderText(town) !== undefined);
    const where = IN_LINE.test(site) || BORDER.test(site) ? town : `${town} ${site}`;
    return words.slice(plate.from, plate.to) + (isThere ? said.replace(AT_SITE, where) : said);
  });
  return words.slice(0, plates[0]?.from) + parts.join('');
}
