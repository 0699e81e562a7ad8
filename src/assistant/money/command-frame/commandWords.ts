import { buildVerbPattern } from '../../reading/buildVerbPattern';
import { isFillerWord } from '../../reading/findUnexplainedWords';
import { removePoliteWords } from '../../reading/removePoliteWords';

/** What a verb does with money. "earn" means that somebody pays the company. */
export type VerbSense = 'take' | 'spend' | 'pay' | 'give' | 'move' | 'put' | 'reduce' | 'make' | 'earn';
/** The kind of order that a noun names. */
export type CommandTopic =
  'withdrawal' | 'transfer' | 'topup' | 'balance' | 'personal' | 'revenue' | 'expense' | 'monthly' | 'bill' | 'debt';
export type Side = 'from' | 'to';
export type Method = 'check' | 'mobile' | 'atm' | 'cash';

export type CommandWordMeaning =
  | { readonly is: 'verb'; readonly sense: VerbSense }
  | { readonly is: 'topic'; readonly topic: CommandTopic }
  | { readonly is: 'side'; readonly side: Side }
  /** Tells what kind of record the next name is. */
  | { readonly is: 'label'; readonly sort: 'account' | 'supplier' | 'owner' | 'customer' | 'company' | 'truck' }
  | { readonly is: 'method'; readonly method: Method }
  /** "Kwa ajili ya" (for the sake of): the purpose follows. */
  | { readonly is: 'sake' }
  /** The full unpaid amount. */
  | { readonly is: 'whole' }
  /** Whether an amount is for each of several trucks or for all together. */
  | { readonly is: 'sharing'; readonly sharing: 'each' | 'whole' }
  /** As in "kama salio lao limeisha" (if their balance is used up). */
  | { readonly is: 'condition' }
  /** Forbids something: "tusitoe" (let's not withdraw). */
  | { readonly is: 'denial' }
  /** May change what its neighbours mean, such as "without", "half" or "later". */
  | { readonly is: 'turn' }
  /** After "kwa sababu" (because) comes a reason, not an order. */
  | { readonly is: 'reason' }
  /** A phrase without a special meaning, although single words in it have one. It may tell the purpose. */
  | { readonly is: 'plain' }
  /** Adds nothing, or only joins its neighbours. */
  | { readonly is: 'small' };

type Row = readonly [said: string, meaning: CommandWordMeaning];
type Labelled = Extract<CommandWordMeaning, { is: 'label' }>['sort'];

const topic = (said: string, each: CommandTopic): Row => [said, { is: 'topic', topic: each }];
const verb = (stems: string, sense: VerbSense): Row => [buildVerbPattern(stems), { is: 'verb', sense }];
const side = (said: string, each: Side): Row => [said, { is: 'side', side: each }];
const label = (said: string, sort: Labelled): Row => [said, { is: 'label', sort }];
const method = (said: string, each: Method): Row => [said, { is: 'method', method: each }];
const sharing = (said: string, each: 'each' | 'whole'): Row => [said, { is: 'sharing', sharing: each }];

const KIND =
  '(?:(?:cash|supplier|balance|bank) )?(?:top-?up|top up|transfer|withdraw(?:al)?|personal|matumizi|monthly|revenue|mapato|income|expense|gharama)(?!\\p{L})';
/** No conditions: "kama ile ya jana" (like yesterday's), "50k tu baada ya kazi" (just 50k after work). */
const CONDITION =
  'kama(?! (?:ile|hiyo|hizo|hii|ya|mwezi|wiki|jana|juzi)\\b)(?= )|if|ikiwa|endapo|iwapo|unless|only after|tu baada ya(?= (?:\\p{L}+ )?ku\\p{L}{4})';
const DENIAL = "(?:u|tu|ni|m|wa|a)si(?:to|lip|tum|hamish|wek|ongez|jaz|rekodi|andik|wap|mp)\\p{L}*|don'?t|do not";
/** Words that leave something out, take something back, or say when. */
const TURNS = [
  'bila|without|lakini|ila|but|sio|siyo|si|not|isipokuwa|ispokuwa|except|excluding|minus|kasoro|wala|uki(?:ondo|ach|to)a|kila|every',
  'au|or|ama|badala|instead|kama|nusu|half|robo|quarter|mara|twice|double|hapana|no|never|cancel|skip|ghairi|sitisha|futa|acha|stop',
  // Currencies that belong neither to an amount nor to an account's name.
  'usd|dola|dollars?',
  'wait|subiri|ngoja|already|bado|later|baadaye|badae|ijayo|ujao|next|kabla|before|until',
  // As in "hatujalipa" (we haven't paid), "atalipa" (he will pay) and "tungelipa" (we would pay).
  'ha(?:tu|wa|i|zi|ja|u|ku)?(?:ja|ta)\\p{L}{3,}|(?:ni|tu|wa|a|u)ta(?!fadhali|tu\\b)\\p{L}{3,}|(?:ni|u|a|tu|m|wa|i|zi)(?:si)?nge(?:li)?\\p{L}{3,}',
].join('|');
const RECORDS = `${buildVerbPattern('rekodi, andik-, sahihish-, rekebish-')}|(?:i|zi|ya|li)(?:wek(?:e|we)|ingiz(?:e|we)|rekodiwe|fany(?:e|we|ike))`;
/** Words that add nothing to an order. `isFillerWord` knows more of them. */
const SMALL = [
  RECORDS,
  'kwa hiyo|in order to|hebu|pia|naye|nao|so|tena|only|just|over|out(?! of)|shs?|please|u?nisaidie|namba|nambari|number|(?:no|nr)\\.?(?=\\s*$)',
  'kwa niaba y(?:etu|ake|ao)|on (?:our|his|her|their) behalf|zetu|letu|nadhani|nafikiri|i think|between|kidogo|a bit|wire(?= )|value(?=\\s*$)|(?:anza|tuanze) (?:upya|tena)|start (?:over|again|afresh)|(?:i|zi|li|ya)li(?:yo|zo|lo)(?:ko|po|mo)',
  '(?:weka|andika|ingiza|record|add) (?:hii|hiyo|hizi|this|these)',
  'mwingine|another|kuna|pale|hapo|huko|kule|haya|hizi|hayo|yafuatayo|get|as|him|kaomba|charge(?: it| this)?(?: to)?|ile|(?:i|li|zi|ya)we|own|kwetu|them|lao|yao|wao|zao|lake|yake|zake|wake|her|his|their|they|he|she|it|i|one|yes|has|have|had|been|was|went|came|think|wants?|needs?',
  '(?:a|wa|i)(?:na|me|li)(?:tu)?(?:toz|chaj)\\p{L}+|charg(?:es?|ed|ing) us',
  '(?:milioni |laki |elfu |pesa |hela |fedha )?(?:(?:hizo|hiyo) (?:zote|yote|hizo|hiyo)|(?:zote|yote) (?:hizo|hiyo))|all of (?:it|that)|humo|(?:i|zi)tumike|should(?: come| be| go)?|asked(?= for)|chap ?chap|fasta',
  '(?:a|wa|i|zi)na(?:taka|hitaji|omba)|(?:a|wa)(?:me|li)(?:omba|kubali)|agreed to|ni(?:li|me|ka)sahau|mapema|kwanza|first|against|kwake|kwao',
  'ni?nge(?:omba|penda)|tunge(?:omba|penda)|(?:ni|tu)na(?:omba|taka|hitaji)|angalia|hakikisha|kwa usawa|sawa(?: kwa sawa)?|equally|evenly|hi+|hello|hallo|hey|mambo|shikamoo|niaje|mbona|anyway|by the way|btw|aisee|oya|bro|could|would|kindly|(?:may|can) (?:i|we|you)|funds|wale(?: wa)?|(?:i|u|li|ya|zi|wa)(?:po|ko|mo)',
  'asubuhi|mchana|jioni|morning|afternoon|evening',
  // As in "T 632 DFU lina bima ya mwezi" (… has monthly insurance), "5m kati ya hizo" (5m of those) and "yaani 240,000"
  // (that is 240,000).
  '(?:li|i|zi|a|wa|tu|ni)na|kati ya hi(?:zo|yo)|yaani|both',
  'sikiliza(?:ni)?|listen|(?:yule|huyu) (?:mama|mzee|bwana|dada|kaka)(?=\\s*$)|(?:a|wa)(?:me|li)(?:ni|tu)?pigi?a simu',
].join('|');

/** The first entry that matches decides, so phrases stand above their single words. */
const WORDS = [
  ['kwa ajili ya', { is: 'sake' }],
  [
    'because(?: of)?|coz|cos|cuz|kwa sababu(?: ya)?|maana|kwani|kwa kuwa|since(?= (?:the|we|they|he|she)\\b)',
    { is: 'reason' },
  ],
  // Only tells how the money came. It doesn't order a transfer.
  ['(?:by|via|through|kwa) (?:bank |wire |cash )?transfer|kwa njia ya (?:benki?|bank)', { is: 'small' }],
  ['(?:ila|lakini|but)(?= (?:the )?(?:tarehe|date)\\b)', { is: 'small' }],
  // In "need to withdraw", "to" names no recipient.
  ['to(?= (?:with?draw|take|pay|buy|send|top|move|transfer|record|add|make|get|put|book)\\b)', { is: 'small' }],
  ['receipt(?= of )|payment(?= from )', { is: 'verb', sense: 'earn' }],
  ['bank (?:charges?|fees?|levy|commission)|(?:makato|ada|tozo|gharama) ya (?:benki?|bank)', { is: 'plain' }],
  ['(?:need|want|nahitaji|nataka) (?:some )?(?:cash|money|hela|pesa)', { is: 'verb', sense: 'take' }],
  ['cash(?= (?:from|out of|ku?toka) )', { is: 'verb', sense: 'take' }],
  // "Ankara ya umeme" (an electricity bill) has to be paid. It isn't an invoice that the company writes.
  [
    '(?:ankara|invoices?|bili) (?:[yz]a|for) (?:umeme|maji|simu|internet|intaneti|electricity|water|phone)',
    { is: 'plain' },
  ],
  // The boss has done something, as in "boss amesema" (the boss has said). Elsewhere, "boss" is just a polite address.
  ['(?:boss|bosi|mkuu) (?:ame|ali|ka)\\p{L}{3,}', { is: 'plain' }],
  ['(?:can|could) (?:spare|afford)', { is: 'small' }],
  ['(?:ku)?fanya|(?:make|do)(?= (?:a|the) )', { is: 'small' }],
  // "Kama" often means "if", but not in "weka kama topup" (enter it as a top-up).
  [`kama(?= ${KIND})`, { is: 'small' }],
  [`(?:weka|ingiza|ongeza|andaa|tayarisha|add|put|prepare)(?= (?:an? )?${KIND})`, { is: 'small' }],
  // Only a supplier's balance can be increased without an account.
  ['(?:bila|without)(?: an?)? (?:benki?|bank|akaunti|account)(?=\\s*(?:$|[,.;]))', { is: 'topic', topic: 'balance' }],
  ['remove(?= (?:some )?(?:cash|money))', { is: 'verb', sense: 'take' }],
  // "Walitutoza mara mbili" (they charged us twice) doesn't double the amount.
  ['(?:a|wa|i|zi)(?:me|li)(?:tu)?(?:toz|kat)\\p{L}* mara (?:mbili|tatu)', { is: 'small' }],
  // "Kama tulivyokubaliana" (as we agreed) is no condition.
  ['kama (?:kawaida|\\p{L}+vyo\\p{L}*)', { is: 'plain' }],
  [CONDITION, { is: 'condition' }],
  [DENIAL, { is: 'denial' }],
  sharing('(?:kwa )?kila (?:mmoja|moja|gari|lori|truck)|each(?: (?:one|truck))?|apiece|(?:per|every) truck', 'each'),
  sharing(
    '(?:kwa )?(?:jumla|pamoja)|(?:ku|i|u|wa|tu|zi|ya)?gaw(?:a|e|ana|ane|anye|anywe|anya)|split|shared|share (?:it|this|them|equally|over|across|among|between)(?: (?:over|across|among|between))?|total|in all|altogether|together(?! with)',
    'whole',
  ),
  topic(
    '(?:monthly|indirect)(?: (?:expenses?|costs?|exp))?|(?:gharama )?(?:ya|za|wa|kila|per|every|for the|of the) (?:mwezi|month)|a month(?! ago)|kwa mwezi(?! wa)|mwezi(?=\\s*$)',
    'monthly',
  ),
  // Unpaid bills in the books: "bado haijalipwa" (not paid yet), "deni la weighbridge" (the weighbridge debt).
  topic(
    '(?:bado )?(?:ha(?:i|zi|li|ya)ja(?:sha)?lipwa|hatuja(?:sha)?(?:i|zi|li|m|wa)?lip(?:a|ia)|(?:tu|i|li|zi)na(?:yo|lo|zo)?daiwa)|' +
      '(?:ambayo |ambalo |ambazo )?(?:bado )?(?:i|li|zi)(?:ko|po|liyo|lilo|lizo) wazi|(?:that is |which is )?(?:still )?(?:unpaid|outstanding|open(?=\\s*(?:$|[,.;])))|deni(?= [ly]a(?!\\p{L}))',
    'debt',
  ),
  [SMALL, { is: 'small' }],
  [TURNS, { is: 'turn' }],
  topic('(?:cash |bank )?(?:with?dra(?:w(?:als?)?)|wd|widraw|withraw)', 'withdrawal'),
  topic('(?:balance )?(?:transfers?|trasfer|trf|tfr)|uhamisho', 'transfer'),
  topic('(?:supplier )?(?:top[ -]?up|tpup)|recharge', 'topup'),
  // As in "nataka kuongeza hela kwa supplier" (I want to add money for a supplier).
  topic(
    '(?:ku|tu|u)?(?:ongez|wek|jaz)[ae] (?:hela|pesa|fedha|salio) (?:kwa|la|kwenye) (?:supplier|msambazaji)(?=\\s*$)',
    'topup',
  ),
  topic('(?:salio|balances?|opening balance)(?: entry)?', 'balance'),
  // As in "gharama ya mmiliki" (an owner's expense) and "on his owner account".
  topic("(?:truck )?owner(?:s?['’]s?|s)? (?:revenues?|income|earnings)|mapato ya (?:m|wa)miliki", 'revenue'),
  topic(
    "(?:truck )?owner(?:s?['’]s?|s)? (?:personal )?(?:expenses?|exp|costs?)|(?:gharama|matumizi) (?:(?:y|z)(?:ake|ao) )?[yz]a (?:m|wa)miliki|" +
      "(?:his|her|their) (?:truck )?owner(?:['’]s)? account|akaunti y(?:ake|ao) ya (?:m|wa)miliki",
    'personal',
  ),
  topic('(?:kodi ya )?(?:revenues?|rev|mapato|income|kipato|pato)(?: binafsi)?', 'revenue'),
  topic('personal(?: (?:expenses?|exp|costs?))?|(?:matumizi |gharama )?binafsi|p exp(?:ense)?', 'personal'),
  topic("(?:the )?trucks?['’]?s? (?:costs?|expenses?)", 'expense'),
  topic('expenses?|exp|matumizi|gharama', 'expense'),
  topic('(?:new )?(?:invoices?|ankara|inv)(?: mpya)?', 'bill'),
  side(
    '(?:ku)?to?ka|kutok|(?:i|zi|li|ya)toke|from|out of|via|kupitia|through|chanzo|source|us(?:e|ing)|kutumia|(?:i|zi)?kat(?:a|we)|deduct(?:ed)?',
    'from',
  ),
  side(
    '(?:(?:a|wa)na(?:ye|o)(?:toa|tuma|lipa)|mtoaji|mtumaji|(?:the )?(?:sender|giver|payer))(?: (?:ni|awe|is|should be))?',
    'from',
  ),
  side(
    '(?:(?:a|wa)na(?:ye|o)(?:pewa|pokea|pata|lipwa|tumiwa|ongezewa)|mpokeaji|(?:the )?(?:receiver|recipient|payee))(?: (?:ni|awe|is|should be))?',
    'to',
  ),
  side('kwe?nda|kuelekea|to|into|onto|(?:li|i|zi|ya|u)ende|>+|->|→', 'to'),
  label('(?:benki?|bank|akaunti?|account|acc)(?: ya)?', 'account'),
  label('suppliers?|wasambazaji|msambazaji', 'supplier'),
  label('truck owners?|owners?|mmiliki|mwenye (?:gari|lori|magari|malori)', 'owner'),
  label('wateja|mteja|customers?|client', 'customer'),
  // As in "magari ya Mariam Shayo yaliyo chini ya QIM TRANSPORT" (Mariam Shayo's trucks that run under QIM TRANSPORT).
  label(
    '(?:ya|i|zi|li)li(?:yo|zo|lo)(?:(?:sajiliwa|andikishwa)(?: (?:chini ya|kwa jina la|kwa|kwenye|na))?| (?:chini ya|kwa jina la|kwenye))|registered(?: (?:under|to|with))?|(?:that are |which are )?under(?= \\p{L})',
    'company',
  ),
  label('(?:invoice )?person|registration(?: name)?|reg name|jina', 'company'),
  label('magari|malori|gari|lori|trucks?', 'truck'),
  method('cheque|check|cheki|chaki|hundi', 'check'),
  method('mobile|m-?pesa|tigo ?pesa|airtel money|(?:kwa |njia ya )simu', 'mobile'),
  method('atm', 'atm'),
  method('cash|taslimu', 'cash'),
  [
    '(?:the )?(?:whole|full)(?: amount)?|in full|what (?:was|is) left|(?:the )?rest(?= of )|all(?=\\s*$| (?:the )?trucks)|yote|lote|zote|iliyobaki|kilichobaki|remaining',
    { is: 'whole' },
  ],
  verb('to-, tok-, chuku-, chomo-, kop-, take, took, taken, borrow(?:ed)?', 'take'),
  // "Tumewatumia Gurudumu" (we sent Gurudumu money) gives, "tumetumia" (we have used) spends.
  [`(?:ni|tu|u|a|wa)?(?:me|li|na)?(?:wa|mu?)tumi[ae](?:ni)?`, { is: 'verb', sense: 'give' }],
  verb('nunu-, tumi-, spent, spend, used, bought, buy', 'spend'),
  verb('punguz-, ondo-, reduce', 'reduce'),
  ['(?:put|note|write) down', { is: 'verb', sense: 'put' }],
  ['fungua(?= (?:invoice|ankara) mpya)', { is: 'verb', sense: 'make' }],
  ['pokea|earned', { is: 'verb', sense: 'earn' }],
  verb('hamishi[ae], wek-, wekee-, ongez-, jaz-, ingi-, ingiz-, add, increase, deposit, put, fund', 'put'),
  verb('hamish-, rudish-, rejesh-, moved?, shift(?:ed)?', 'move'),
  verb('lip-, maliz-, pay, paid, settled?, cleared?', 'pay'),
  verb('p-, pati-, hami-, tum-, pelek-, pelekee-, give, gave, send, sent', 'give'),
  verb('und-, tengenez-, anda-, create, make, prepare, raise, issue', 'make'),
] satisfies readonly Row[];
/** Matches whole words only. After a sign such as ">", the next word may follow without a space. */
const EACH = WORDS.map(([said, meaning]) => ({
  said: new RegExp(`(?:${said})(?!(?<=[\\p{L}\\d])[\\p{L}\\d])`, 'iuy'),
  meaning,
}));

/** Whether a text has a verb or a noun for recording money. */
export function mentionsMoneyAction(words: string): boolean {
  return [...words.matchAll(/(?<![\p{L}\d])\p{L}/gu)].some(({ index }) => {
    const is = findCommandWordAt(words, index)?.meaning.is;
    return is === 'verb' || is === 'topic' || is === 'sake';
  });
}

const DEEDS = 'to[ae]|hamish|tum|lip|ongez|wek|jaz|ingiz|rekodi|andik|fanya';
/** An order even if its facts are still missing: "nataka kutoa cash" (I want to withdraw cash), "I need cash". */
const WANTS_DEED = new RegExp(
  [
    String.raw`^(?:\p{L}+[\s,]+){0,3}?(?:nataka|tunataka|naomba|tunaomba|nahitaji|tunahitaji|ningependa)(?:\s+u?nisaidie)?\s+ku(?:${DEEDS})`,
    String.raw`^(?:ni|u|tu)to[ae]\s+(?:pesa|hela|fedha|cash)(?!\p{L})`,
    String.raw`^(?:andaa|tayarisha|fanya|prepare)\s+(?:an?\s+)?(?:top-? ?up|transfer|withdraw)`,
    String.raw`^cash\s+(?:from|out of|ku?toka)(?!\p{L})`,
    String.raw`\b(?:i|we)\s+(?:need|want|would like)\s+(?:(?:some\s+)?(?:cash|money)|to\s+(?:make|do|move|transfer|pay|withdraw|add|top|record|book))(?!\p{L})`,
  ].join('|'),
  'iu',
);

export function isMoneyActionRequest(words: string): boolean {
  return WANTS_DEED.test(removePoliteWords(words).trim());
}

/** The meaning of the word or phrase at `from`. Null for ordinary words. */
export function findCommandWordAt(
  words: string,
  from: number,
): { readonly to: number; readonly meaning: CommandWordMeaning } | null {
  for (const { said, meaning } of EACH) {
    said.lastIndex = from;
    const found = said.exec(words);
    if (found) return { to: from + found[0].length, meaning };
  }
  const [word = ''] = /^[\p{L}\d'’]+/u.exec(words.slice(from)) ?? [];
  return isFillerWord(word) ? { to: from + word.length, meaning: { is: 'small' } } : null;
}
