import { isTown } from '@/assistant/answers/logistics/places';
import { anywhere } from '@/assistant/language/phrases';

/** What belongs to a town: "Tunduma border", "Mbeya mjini", "Dar port". */
export const OF_TOWN = anywhere(
  'border, boda, mpaka, mpakani, mjini, town, city, port, bandari, bandarini, yard, yadi, parking, mizani, ' +
    'weighbridge, checkpoint, station, stendi, depot, tanzania, zambia, congo, drc, malawi, rwanda, burundi, uganda, kenya',
);

/** What leads to the town where somebody or something is: the first of these that does so tells it. */
const LEADS_THERE = [
  String.raw`position(?:\s+(?:yake|ni|iwe|kuwa|is|to))*`,
  "(?:yu|i|li)[kp]o|(?:(?:he|she|it|truck)(?:['’]s| is)|is|now) (?:(?:still|now|already) )?(?:at|in)",
  '(?:ame|ime|lime|ka)(?:sha)?(?:fika|ingia|wasili|lala|simama|haribika|paki)|(?:reached|(?:arrived|broke|broken down) (?:at|in))',
].map(
  (form) =>
    new RegExp(
      String.raw`(?<!\p{L})(?:${form})\s+(?:(?:hapa|huko|pale|kwenye|mpaka|border|salama|safely)\s+)?(?=\p{L})`,
      'giu',
    ),
);

function beginsWithTown(said: string): boolean {
  const [first = '', second = ''] = said.split(/[\s,.;!]+/);
  return isTown(first) || isTown(`${first} ${second}`);
}

/** The town in which a truck or its driver is told to be: "… amesema yupo Singida". */
export function toldTownIn(words: string): { readonly from: number; readonly town: number } | null {
  for (const form of LEADS_THERE) {
    const all = [...words.matchAll(form)].map(({ 0: lead, index }) => ({ from: index, town: index + lead.length }));
    const told = all.findLast(({ town }) => beginsWithTown(words.slice(town)));
    if (told) return told;
  }
  return null;
}
