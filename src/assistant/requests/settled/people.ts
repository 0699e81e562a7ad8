import { wrapped } from '@/core/text/wrapped';
import { LABELS } from '../followUp';
import { ASKS, KINDS_OF_PAPER, type Settling, saysAny, saysOnly } from './settling';

/** "Wateja wetu ni akina nani?" is about all of them, whatever was spoken of. */
export const EVERYBODY = /\b(?:a?kina nani|wetu|wote|our|all)\b/i;

/** Who it is, whose it is, and what people do and earn. */
export const OF_PEOPLE: readonly Settling[] = [
  // "Nani yuko free?", "which drivers are available?": whoever drives nothing now.
  ...(['drivers', 'noTrip'] as const).map(
    (adds): Settling => ({
      written: /\b(?:nani|who|(?:ma)?dereva|drivers?)\b/i,
      isSo: (says) => says.has('free') && saysOnly(says, ['free', 'drivers', 'noTrip', 'contact', ...ASKS]),
      adds,
    }),
  ),
  { written: /./, isSo: (says) => says.has('free') && says.has('drivers') && says.has('noTrip'), drops: 'free' },
  // "Who do I call there, nipe namba", "namba ya kuongea nao kuhusu malipo": why he is called chooses no number.
  ...(['call', 'payments'] as const).map(
    (drops): Settling => ({
      written: /./,
      isSo: (says) => says.has('contact') && saysOnly(says, ['contact', 'call', 'payments', 'that', ...ASKS]),
      drops,
    }),
  ),
  // "Total salaries for December" are everybody's, and not those of whoever asks.
  {
    written:
      /\b(?:total|jumla|all|overall)\b.*\b(?:salaries|mishahara|payroll|wages)\b|\b(?:mishahara|salaries)\s+(?:yote|zote)\b/i,
    isSo: (says) => says.has('salaries'),
    adds: 'staff',
  },
  // "Mishahara ya tarehe 15 bado wangapi hawajapata?"
  {
    written: /./,
    isSo: (says) => says.has('salaries') && says.has('notArrived'),
    drops: 'notArrived',
    adds: 'unpaid',
  },
  // "Nani ameomba pesa na bado hajapewa?"
  { written: /\bha\w*japewa\b/i, isSo: (says) => says.has('requests'), drops: 'without', adds: 'unpaid' },
  // "Madereva walioomba advance na hatujawalipa": what was asked for is still to be paid, and no debt.
  {
    written: /./,
    isSo: (says) => saysAny(says, ['requests', 'advance']) && says.has('owing'),
    drops: 'owing',
    adds: 'unpaid',
  },
  // "Amebeba mzigo wa nani?" asks for the customer.
  {
    written:
      /\b(?:mzigo|mizigo|cargo|load)\b[^,.?]*\s(?:[wy]a|of)\s+(?:nani|who)\b|\bwhose\s+(?:cargo|load)\b|\w*bebea\s+(?:mzigo\s+)?nani\b/i,
    isSo: (says) => says.has('who'),
    drops: 'who',
    adds: 'customers',
  },
  // They ask which ones there are.
  {
    written: EVERYBODY,
    isSo: (says) => says.has('who') && saysAny(says, LABELS) && saysOnly(says, ['who', ...LABELS]),
    drops: 'who',
    adds: 'which',
  },
  // "T 764 DHM ni ya nani?", "mwenye T 617 DAR nani", "inamilikiwa na nani?"
  {
    written: new RegExp(
      wrapped`
        \bmwenye\s+(?:gari\s+|lori\s+)?(?:hii\s+)?[a-z]\s?\d{3}\s?[a-z]{3}\b|
        (?:\b[a-z]\s?\d{3}\s?[a-z]{3}|\b(?:gari|lori|truck)\b.*)\s+(?:hii\s+)?(?:ni\s+)?[yl]a\s+nani\b
      `,
      'i',
    ),
    isSo: (says) => says.has('who') && saysOnly(says, ['who', 'trucks', 'drivers', 'that']),
    drops: 'who',
    adds: 'owners',
  },
  // "Madereva wenye gari" own none.
  ...(['trucks', 'hasDriver'] as const).map(
    (adds): Settling => ({
      written: /\b(?:ma)?dereva\b(?:\s+\p{L}+)?\s+w?enye\s+(?:ma)?(?:gari|lori)\b/iu,
      isSo: (says) => says.has('drivers') && (says.has('owners') || says.has('trucks')),
      drops: 'owners',
      adds,
    }),
  ),
  // "Madereva wote na gari zao" are the drivers, also those without a truck.
  {
    written: /\b(?:madereva|drivers)\b(?:\s+\p{L}+)?\s+(?:na|and|with)\s+(?:\p{L}+\s+[yz]ao|their\s+\p{L}+)\b/iu,
    isSo: (says) => says.has('drivers'),
    drops: 'trucks',
  },
  // "How many people work for us?" asks for no trucks at work.
  ...(['underWay', 'trips'] as const).map(
    (drops): Settling => ({
      written: /\b(?:people|persons?|watu|who)\b.*\b(?:works?|working|fany\p{L}* kazi)\b/iu,
      isSo: (says) => says.has(drops) && saysOnly(says, ['underWay', 'trips', 'staff', ...ASKS]),
      drops,
      adds: 'staff',
    }),
  ),
  // "Miadi yangu ni lini?"
  {
    written:
      /\b(?:meeting|mkutano|miadi|appointment)\b.*\b(?:lini?|when|saa ngapi|what time)\b|\b(?:when|what time)\b.*\b(?:meeting|appointment)\b/i,
    isSo: () => true,
    adds: 'tasks',
  },
  ...KINDS_OF_PAPER.map(
    (drops): Settling => ({
      written: /\b(?:meeting|mkutano|miadi|appointment)\b/i,
      isSo: (says) => says.has('tasks'),
      drops,
    }),
  ),
  // "Wateja tunaofanya nao kazi" are all of them, and drive nowhere.
  { written: /fanya\s+(?:nao|naye)\s+kazi\b/i, isSo: (says) => says.has('trips'), drops: 'trips' },
  // "Who earns the most?", but "who earns us the most?"
  {
    written: /\bwho earns(?! us\b)/i,
    isSo: (says) => says.has('income'),
    drops: 'income',
    adds: 'salaries',
  },
  // "Kazi gani imepitiliza tarehe kwangu?", "nina kazi gani?"
  {
    written: /\bkazi\b.*(?:\b(?:kwangu|zangu|yangu|nimepewa)|takiwa)\b/i,
    isSo: () => true,
    drops: 'trips',
    adds: 'tasks',
  },
  { written: /./, isSo: (says) => says.has('tasks') && says.has('expired'), drops: 'expired', adds: 'late' },
  // "Taarifa ambazo sijazisoma"
  {
    written: /\b(?:sija|haija|hazija)(?:zi|i)?som\w+|\bunread\b/i,
    isSo: (says) => says.has('report'),
    drops: 'report',
    adds: 'notices',
  },
  { written: /\bsija(?:zi|i)?som\w+/i, isSo: (says) => says.has('notices'), adds: 'began' },
  // "Halima analipwa ngapi?" asks what somebody earns.
  {
    written: /\b(?:ana|wana|nina|hu)(?:ye|o)?lipwa\b/i,
    isSo: (says) => says.has('paid') && saysOnly(says, ['paid', 'that', 'most', 'least', 'drivers', 'staff', ...ASKS]),
    drops: 'paid',
    adds: 'salaries',
  },
  // "Madereva hawajalipwa", "has everyone been paid for November?": nor does it ask for invoices.
  {
    written: new RegExp(
      wrapped`
        \b(?:(?:ma)?dereva|drivers?|(?:wa)?fanyakazi|staff|employees?|workers?|watu|kila mtu|people|every(?:one|body))\b
        .*(?:\b(?:ha)?(?:a|wa)?(?:ja|me(?:sha)?|li|ku)lipwa|\b(?:been|being|gets?|got|is|are|was|were|not) paid|\bhatujawalipa)\b
      `,
      'i',
    ),
    isSo: (says) =>
      saysAny(says, ['paid', 'unpaid', 'paidOut', 'owing']) &&
      saysOnly(says, ['paid', 'unpaid', 'paidOut', 'owing', 'why', 'that', 'drivers', 'staff', ...ASKS]),
    adds: 'salaries',
  },
  // Salaries are those of a month anyway.
  { written: /\b(?:a|per) month\b|\bkwa mwezi\b/i, isSo: (says) => says.has('salaries'), drops: 'monthly' },
  // Whoever has trucks owns them.
  {
    written: /\bnani\s+(?:ana|mwenye|anamiliki|anaongoza kwa)\b|\bwho\s+(?:has|owns)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['trucks', 'who', 'most', 'least', 'count']),
    drops: 'who',
    adds: 'owners',
  },
  // Who comes back to work was on leave: that day is asked for.
  { written: /\bkazini\b/i, isSo: (says) => says.has('returning'), drops: 'when', adds: 'leave' },
  // "Nani alichelewa kazini?": when people come to work, no record tells.
  {
    written: /\b(?:kazini|ofisini|(?:at|for|to) (?:the )?(?:work|office))\b/i,
    isSo: (says) => says.has('late') && !saysAny(says, ['trucks', 'trips']),
    adds: 'other',
  },
  // Who works here earns a salary.
  {
    written: /./,
    isSo: (says) =>
      says.has('income') &&
      saysAny(says, ['staff', 'office', 'drivers']) &&
      !saysAny(says, ['expenses', 'trucks', 'trips']),
    drops: 'income',
    adds: 'salaries',
  },
  // "Nani mfanyakazi bora?": no record tells.
  {
    written: /./,
    isSo: (says) =>
      saysAny(says, ['most', 'least']) && says.has('staff') && saysOnly(says, ['staff', 'most', 'least', ...ASKS]),
    adds: 'other',
  },
];
