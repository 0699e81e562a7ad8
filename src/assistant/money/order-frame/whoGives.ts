const IS = String.raw`(?:(?:a|wa|i)badil\p{L}+\s+)?(?:ni|(?:a|wa|i)we|is|should be|to)\s+`;
const GIVER = String.raw`(?:(?:ana|wana|ina|ali|wali)(?:ye|o|yo)?(?:to[al]|lipa)\p{L}*|mtoaji|giver|sender)`;
const RECEIVER = String.raw`(?:(?:ana|wana|ina|ali|wali)(?:ye|o|yo)?(?:poke|pew)\p{L}*|mpokeaji|receiver)`;
/** "Anayetoa abadilike awe Nuru Isaka", "wanaopokea ni Ulinzi" */
const GIVER_IS = new RegExp(`^${GIVER}\\s+${IS}(?=\\S)`, 'iu');
const RECEIVER_IS = new RegExp(`^${RECEIVER}\\s+${IS}(?=\\S)`, 'iu');

const NAME = String.raw`(?<name>\p{L}[^\s,]*(?:\s+\p{L}[^\s,]*){0,3}?)`;
const GIVES = '(?<gives>(?:a|wa|i|zi)(?:na|ta)?(?:to|lip)[ea]|(?:gives?|pays?|sends?)(?: it)?)';
const RECEIVES = '(?:(?:a|wa|i)(?:na|ta)?(?:pok[ea]{2}|pew[ea]|pat[ea])|(?:gets?|receives?)(?: it)?)';
/** "Mizani ndo watoe", "collections ndio ilipe", "Gurudumu gives, Fundi gets" */
const DOES = new RegExp(
  String.raw`${NAME}\s+(?:nd(?:o|io|iyo|iye|izo)\s+)?(?:${GIVES}|${RECEIVES})(?!\p{L})[\s,.]*(?:(?:na|and)\s+)?`,
  'giu',
);

/** "Inatoka Ulinzi inaenda Mizani" */
const LEAVES = /(?<!\p{L})(?:i|zi)(?:na|ta)toka(?=\s)/giu;
const GOES = /(?<!\p{L})(?:i|zi)(?:na|ta)(?:kw)?enda(?=\s)/giu;

/** A reply that only says who gives and who receives, in the words that are read: "kutoka Mizani kwenda Ulinzi". */
export function withGiverNamed(reply: string): string {
  const named = reply
    .replace(GIVER_IS, 'kutoka ')
    .replace(RECEIVER_IS, 'kwenda ')
    .replace(LEAVES, 'kutoka')
    .replace(GOES, 'kwenda');
  if (named.replace(DOES, '').trim() !== '') return named;
  return [...named.matchAll(DOES)]
    .map(({ groups: { name = '', gives } = {} }) => `${gives ? 'kutoka' : 'kwenda'} ${name}`)
    .join(' ');
}
