import { THEIRS } from '@/assistant/money/order-frame/namedBefore';

import { SHOPS } from '@/assistant/reading/ordinaryWords';
import type { SpokenSort } from '@/assistant/turn/spokenOf';
import { wrapped } from '@/core/text/wrapped';

const THAT = '(?:hiyo|hii|ile|hilo|hili|lile|huyo|huyu|yule|hao|wale)';
/** "Akaunti hiyo hiyo", "hiyo gari", "that account", "invoice yenyewe", but no "ile akaunti ya Tunduma" */
const that = (nouns: string) =>
  String.raw`(?<!\p{L})(?:(?:${nouns})\s+(?:${THAT}(?:\s?${THAT})?|yenyewe|itself)|${THAT}\s+(?:${nouns})|(?:the\s+same|that|this|same)\s+(?:${nouns}))(?!\p{L})(?!\s+(?:[ywlz]a|of|for)\s)`;

/** What people say in place of a name. */
export interface Pointer {
  readonly said: RegExp;
  /** The newest of these is meant. */
  readonly sorts: readonly SpokenSort[];
  readonly isOfQuestions?: true;
  /** "Tumia balance iliyoko kwao" says enough. */
  readonly isOfNoOrder?: true;
  /** While a draft is open, it is a reply. */
  readonly isOfOrders?: true;
  /** Later, something else is meant. */
  readonly isBelowPaper?: true;
  /** With its own amount, it is an order also below the lines of a file. */
  readonly isGift?: true;
  /** How the order says it with the name. Others may be named beside it. */
  as?(name: string, said: string): string;
}

const OUR_MONEY = String.raw`(?<!\p{L})(?:(?:hela|pesa|fedha|salio|akiba|cash|shilingi|dola)(?:\s(?:ngapi|kiasi gani))?\s[yzl]etu|our\s(?:money|cash|funds|balance|deposit))(?!\p{L})`;

export const POINTERS: readonly Pointer[] = [
  // "Wana hela yetu kiasi gani?", "how much of our money do they hold?": suppliers do
  {
    said: new RegExp(
      String.raw`(?<!\p{L})(?:wana|wanayo|wanazo|wamebaki na|wameshika|they)(?!\p{L})(?:(?=.*${OUR_MONEY})|(?<=${OUR_MONEY}.*))`,
      'iu',
    ),
    sorts: ['supplier'],
    isOfQuestions: true,
    as: (name, said) => (/^they$/i.test(said) ? name : `${name} wana`),
  },
  // "Tuna balance ngapi kwao?", "how much do we still have with them?", "wana salio gani kwetu?"
  {
    said: /(?<=(?<!\p{L})(?:balance|salio|hela|pesa|fedha|deposit|funds|money|how much|\p{L}*baki\p{L}*)(?!\p{L})[^,;.?]*)(?<!\p{L})(?:kwao|with them|(?<=(?<!\p{L})(?:wana|wanayo|they)(?!\p{L})[^,;.?]*)(?:kwetu|with us))(?!\p{L})/iu,
    sorts: ['supplier'],
    isOfQuestions: true,
    isOfNoOrder: true,
    as: (name) => `kwa ${name}`,
  },
  {
    said: new RegExp(that('akaunti|account|acct?|benki?|bank|petty cash'), 'iu'),
    sorts: ['account'],
    isOfQuestions: true,
  },
  { said: new RegExp(that('gari|lori|truck|lorry'), 'iu'), sorts: ['truck'], isOfQuestions: true },
  { said: new RegExp(that(`supplier|${SHOPS}`), 'iu'), sorts: ['supplier'], isOfQuestions: true },
  { said: new RegExp(that('invoice|ankara'), 'iu'), sorts: ['invoice'], isOfQuestions: true },
  { said: new RegExp(that('order|oda'), 'iu'), sorts: ['order'], isOfQuestions: true },
  // "Ile ya zamani iliisha lini?", "when did the previous one expire?", below a truck's new paper
  {
    said: new RegExp(
      wrapped`
        (?<=^\W*(?:(?:na|and|je|sawa|ok|when|lini|did|does|was|what|which)\s+)*)
        (?:(?:i?le|hiyo|the|its|hati|leseni|latra|bima|comesa|kadi|licen[cs]e|card)\s+)*
        (?:(?:[yl]a\s+(?:zamani|awali|kwanza|mwanzo)|iliyopita|iliyotangulia)(?!\s+(?:zaidi|kabisa))|(?:old|previous|last|former)
        (?:\s+(?:one|licen[cs]e|card|cover|insurance|paper))?)(?!\p{L})
      `,
      'iu',
    ),
    sorts: ['paper'],
    isOfQuestions: true,
    isBelowPaper: true,
  },
  // "Lipa iliyobaki ya hiyo", "pay the rest of it", below an order or an invoice
  {
    said: /(?<=(?:baki\p{L}*|rest|remainder|balance|deni)\s+(?:[yl]a|of|on)\s+)(?:hiyo|hii|ile|hilo|that(?:\s+one)?|it)(?=\W*(?:$|[,.;]|(?:ku)?toka\s|from\s))/iu,
    sorts: ['order', 'invoice'],
  },
  // "Pwani 2,000 ni ya hiyo", below an invoice
  {
    said: /(?<=\d\S*\s+(?:ni|is|was)\s+(?:[yz]a|for|of)\s+)(?:hiyo|hii|ile|that(?:\s+one)?|it)(?=\W*$)/iu,
    sorts: ['invoice'],
  },
  // "Mmiliki huyo huyo", "mapato yake", "his revenue"
  {
    said: new RegExp(
      wrapped`
        ${that('mmiliki|owner')}|(?<!\p{L})huyo\s?huyo(?!\p{L})|
        (?<=\b(?:mapato|matumizi|revenue|expense)\s+)yake(?!\p{L})|
        \b(?:his|her)\s+(?=(?:personal\s+)?(?:revenue|income|expense))
      `,
      'iu',
    ),
    sorts: ['owner'],
  },
  // "Hapo hapo", "the same place"
  { said: /(?<!\p{L})(?:hapo\s?hapo|(?:the\s+)?same\s+place)(?!\p{L})/iu, sorts: ['account'] },
  // "How much is left in there?", "imebaki ngapi humo?"
  {
    said: new RegExp(
      wrapped`
        (?<=(?:left|remain\p{L}*|balance|how much|\p{L}*baki\p{L}*|salio|kiasi gani|ngapi)\s(?:\S+\s+){0,3}?)
        (?:(?:in )?there|humo|hapo)(?!\p{L})|(?<!\p{L})humo(?=\s+\p{L}*(?:tok|ingi|bak|wek)\p{L}*)|
        (?<=\p{L}*(?:toka|tolewa|ingia|wekwa)\s(?:\S+\s+){0,3}?)humo(?!\p{L})
      `,
      'iu',
    ),
    sorts: ['account', 'supplier'],
    isOfQuestions: true,
  },
  // "Hela iliyotoka mwisho hapo", "the latest payment out of there", "nani alichukua pesa jana pale?"
  {
    said: new RegExp(
      wrapped`
        (?<=(?<!\p{L})(?:pesa|hela|fedha|cash|money|amount|malipo|payments?|muamala|miamala|transactions?)(?!\p{L}).*)
        (?<=
          (?<!\p{L})(?:\p{L}*(?:toka|ingia)|\p{L}+chuku(?:a|liwa)|took|from|out of|into)\s(?:\S+\s+){0,2}?
        )(?:hapo|humo|pale|there)(?!\p{L})
      `,
      'iu',
    ),
    sorts: ['account', 'supplier'],
    isOfQuestions: true,
  },
  // "Toa hapo 80,000", "take it from there", "hamisha 500k hapo kwenda Kibaha"
  {
    said: new RegExp(
      wrapped`
        (?<=\d\S*\s+)(?:hapo|humo|there)(?=\s+(?:kwenda|to)\s)|
        (?:(?<=(?<!\p{L})(?:toa|chukua|tumia|take|withdraw)\s+(?:\S+\s+){0,2}?)|(?:kutoka|toka|kwenye|from|out of)\s+)
        (?:hapo|humo|huko|there)(?!\p{L})
      `,
      'iu',
    ),
    sorts: ['account', 'supplier'],
    as: (name) => `kutoka ${name}`,
  },
  // "Toa 500,000 kwenye salio lao"
  { said: THEIRS, sorts: ['supplier'], isOfOrders: true, as: (name) => `kutoka ${name}` },
  // "Ongeza 2m hapo kutoka operations", "hamishia 1m kwao"
  {
    said: new RegExp(
      wrapped`
        (?<=(?<!\p{L})(?:weka|ongeza|jaza|add|put)\s+(?:\S+\s+){0,2}?)(?:hapo|humo|huko|there)(?!\p{L})|
        (?<=(?<!\p{L})(?:hamishi?a|tuma|peleka|move|send|transfer)\s+(?:\S+\s+){0,2}?)(?:hapo|humo|huko|there)
        (?=\s(?:.*\s)?(?:kutoka|toka|from)\s)|(?<!\p{L})(?:kwao|kwake|to them)(?!\p{L})
      `,
      'iu',
    ),
    sorts: ['supplier'],
    isOfOrders: true,
    as: (name) => `kwenda ${name}`,
  },
  // "Waongezee laki 5", "give them 2m"
  {
    said: /(?<!\p{L})(?:u|tu|ni)?wa(?:(?:ongeze|weke|jazi|tumi)[ea]|pe|ongeze)(?!\p{L})|(?<!\p{L})(?:give|send|add)\s+them(?!\p{L})/iu,
    sorts: ['supplier'],
    isOfOrders: true,
    isGift: true,
    as: (name, said) => `${said.replace(/\s+them$/i, '')} ${name}`,
  },
  // "Add 2m to that"
  {
    said: /(?<=(?<!\p{L})(?:weka|ongeza|jaza|add|put)\s+(?:\S+\s+){1,4}?)(?:in|to|on|into|onto)\s+(?:it|that|there|their (?:account|balance))(?!\p{L})/iu,
    sorts: ['supplier', 'account'],
    isOfOrders: true,
    as: (name) => `kwenda ${name}`,
  },
  // "Top it up with 2m", "liongeze 2m": the balance that was told
  {
    said: new RegExp(
      wrapped`
        (?<!\p{L})(?:
          (?:top|fill|bump)\s+(?:it|them|that|this)\s+up|
          (?:top\s?up|refill|replenish|boost|fund|load|credit|increase|raise)\s+(?:it|them|that|this)|
          (?:u|tu)?(?:i|li)(?:ongez|jaz)(?:e|ee|we|wee)
        )(?!\p{L})(?:\s+(?:with|by)(?!\p{L}))?
      `,
      'iu',
    ),
    sorts: ['supplier', 'account'],
    isOfOrders: true,
    as: (name) => `ongeza ${name}`,
  },
  // "Kazi ni ile ile geti", "for the same reason"
  {
    said: new RegExp(
      wrapped`
        (?<!\p{L})(?:
          (?:kazi|sababu|maelezo|lengo|matumizi)\s+(?:ni\s+)?(?:(?:ile|hiyo|lile|hilo|yale|hayo)\s?){2}
          (?:\s*(?:[yl]a\s+)?\p{L}+)?|(?:for\s+)?(?:the\s+)?same\s+(?:reason|purpose|job|work|thing)
        )(?=\s*(?:$|[,.;]))
      `,
      'iu',
    ),
    sorts: ['purpose'],
    as: (name) => `maelezo ${name}`,
  },
  // "Mwandikie mapato 400,000"
  {
    said: new RegExp(
      wrapped`
        (?<!\p{L})(?:u|tu|ni)?(?:mwandikie|mwekee|mlipe|mpe|msaidie|mkopeshe)(?!\p{L})|
        (?<!\p{L})(?:give|send|pay|lend|help|reimburse)\s+(?:him|her)(?!\p{L})|
        (?<!\p{L})(?:for|to)\s+(?:him|her)(?=\s*(?:$|[,.;]|(?:for|from)\s))
      `,
      'iu',
    ),
    sorts: ['owner'],
    isOfOrders: true,
    as: (name, said) => `${said.replace(/\s+(?:him|her)$/i, '')} ${name}`,
  },
];
