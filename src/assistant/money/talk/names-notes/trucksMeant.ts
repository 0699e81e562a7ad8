import { withWholePlates } from '@/assistant/lists/wholePlates';
import { exceptionsFirst, LEAVES_OUT } from '@/assistant/reading/left-out/leavesOut';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { readTruckList } from '@/records/trucks/truckList';

const PLATE = String.raw`T ?\d{3} ?[A-Z]{3}`;
const NO_AMOUNT = String.raw`(?![\d.,]*\d|\s*(?:k|m|elfu|laki|mil\p{L}*|tzs|usd)\b)`;
/** "La pili si T 537 DPK. Ni T 632 DFU", "sio T 160 DXJ ni T 928 DVC" */
const NOT_THIS_BUT = new RegExp(
  wrapped`
    (?:(?<=^|[,.;]\s*)(?:\p{L}+\s+){1,5})?(?<!\p{L})(?:sio|siyo|si|not)\s+(${PLATE})[\s,.;]+
    (?:(?:ni|iwe|bali|but|it['’]?s|it is)\s+)+(?=(T)? ?\d{3}${NO_AMOUNT})
  `,
  'iu',
);
/** "Sio T 160 DXJ, T 928 DVC", where only the first is in the draft */
const notThisBut = (plate: string) =>
  new RegExp(
    String.raw`(?<!\p{L})(?:sio|siyo|si|not|hapana|no)\s+(?:(?:kwa|[yl]a|for)\s+)?${plate}(?:\s+(?:na|and)|,)\s+(?=T \d{3})`,
    'iu',
  );
const withTrucksOut = exceptionsFirst(PLATE, 'ondoa');
/** "Sold T 783 DXA last month, take it out" */
const REASON_BEFORE = /(?<=^|[,.;]\s*)(?:[\p{L}’']+\s+){1,3}(?=ondoa T )/u;
/** "Toa 321", "aah 748 halijapita Rusumo", but not "321,000" or "kiasi 321" */
const ONLY_FIGURES = new RegExp(
  wrapped`
    (?<=(?:^|\s)(?:${LEAVES_OUT}|for|kwa|(?:lori|gari|truck)(?:\s+la)?)\s+)\d{3}${NO_AMOUNT}|
    (?<!
      [\p{L}\d.,]|
      (?:^|\s)(?:[a-z]|\d+|kiasi|amount|weka|iwe|fanya|ni|to|hadi|mpaka|elfu|laki|milioni|tzs|usd|invoice|no)\s
    )\d{3}(?=\s+(?!(?:tu|only|kila|each|per|kwa|badala)\b)\p{L}{2})${NO_AMOUNT}
  `,
  'giu',
);
/** "Only 403", "281 na 403 tu": of several trucks */
const ONLY_ONE = new RegExp(
  String.raw`(?<=(?:^|[\s,])(?:only|just)\s+)\d{3}(?!\d)${NO_AMOUNT}|(?<=^\W*(?:ni\s+)?)\d{3}(?=\s+(?:tu|only|pekee)(?!\p{L}))`,
  'giu',
);
const EACH_PLATE = /\bT (\d{3}) [A-Z]{3}\b/g;

/** A reply with the trucks of a draft as the records write them, and with one that takes the place of another. */
export function withTrucksMeant(reply: string, draft: JsonRecord): string {
  const plates = new Map([...JSON.stringify(draft).matchAll(EACH_PLATE)].map(([plate, figures]) => [figures, plate]));
  const plateOf = (figures: string) => plates.get(figures) ?? figures;
  const [only = '', another] = plates.values();
  if (only && !another && notThisBut(only).test(reply)) {
    return reply.replace(notThisBut(only), `badala ya ${only} iwe lori `);
  }
  return plates.size === 0
    ? reply
    : withTrucksOut(
        (plates.size > 1 ? reply.replace(ONLY_ONE, plateOf) : reply)
          .replace(ONLY_FIGURES, plateOf)
          .replace(
            NOT_THIS_BUT,
            (_, plate: string, letter?: string) => `badala ya ${plate} iwe ${letter ? '' : 'lori '}`,
          ),
      ).replace(REASON_BEFORE, '');
}

/** "Hold T 550 DMW for now", of several trucks or invoices: the others don't wait. */
export function withSomeHeldBack(reply: string, draft: JsonRecord): string {
  const { says, rest } = readOpening(reply);
  const held = JSON.stringify(draft);
  const isSome = [platesIn, invoiceRefsIn].some((read) => {
    const named = read(rest);
    return named.length > 0 && !read(held).every((each) => named.some((said) => each.startsWith(said)));
  });
  return says === 'wait' && isSome ? `ondoa ${rest}` : reply;
}

const OF_TRUCK = new RegExp(
  String.raw`(?<!\p{L})(?:[yl]a|gari|lori|truck)\s+\d{3}(?!\d)${NO_AMOUNT}(?:\s?\p{L}{3}(?!\p{L}))?`,
  'giu',
);

/** "DNG sio DQC": of trucks with the same figures, people say the letters. */
async function withLettersWhole(words: string, draft: JsonRecord, token: string): Promise<string> {
  const figures = [...JSON.stringify(draft).matchAll(EACH_PLATE)].map(([, digits]) => digits);
  if (figures.length === 0 || words.search(ONLY_LETTERS) < 0) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const plates = trucks.map(({ registration_number }) => fieldText(registration_number));
  return words.replace(ONLY_LETTERS, (letters) => {
    const [plate, another] = plates.filter((each) =>
      figures.some((digits) => each === `T ${digits} ${letters.toUpperCase()}`),
    );
    return plate && !another ? plate : letters;
  });
}
const ONLY_LETTERS = /(?<![\p{L}\d]|\d\s)[a-z]{3}(?![\p{L}\d])/giu;

/** "Mafuta ya 403" is for that truck, where the company has one, and no amount. */
export async function withTruckNamed(turn: Turn, draft: JsonRecord): Promise<Turn> {
  const token = turn.options.token ?? '';
  const said = turn.words.match(OF_TRUCK) ?? [];
  const whole = await Promise.all(said.map((each) => withWholePlates(each, token)));
  const named = said.reduce((words, each, at) => words.replace(each, whole[at] ?? each), turn.words);
  const words = await withLettersWhole(named, draft, token);
  return words === turn.words ? turn : { ...turn, words, text: words };
}
