import { type AnswerFrame, ofList, saysAny, tell, tellOrSend, WHOM } from '../answerFrame';

/** Tasks, notifications, what users did in the system, and the boards with loads for trucks. */
export const DESK_FRAMES: readonly AnswerFrame[] = [
  ofList('tasks', { nouns: 'tasks', heeds: 'when staff', tells: `began expiring ${WHOM}` }),
  ofList('notices', { nouns: 'notices, offRoute', heeds: 'trucks when', tells: `wentOut underWay ${WHOM}` }),
  ofList('activity', {
    nouns: 'activity, deleted, added, edited, signedIn',
    heeds: 'amount when staff made changed',
    tells: `payments invoices trips ${WHOM}`,
    // What all users did has an answer of its own.
    answer: (asked) =>
      asked.names.length > 0 || asked.plate || saysAny(asked, 'deleted', 'added', 'edited', 'signedIn')
        ? tellOrSend('activity')(asked)
        : null,
  }),
  ofList('users', { nouns: 'roles', heeds: 'staff contact', tells: WHOM }),
  ofList('board', {
    nouns: 'allocated, waiting loading, noCustomer',
    heeds: 'trucks customers waiting when',
    tells: `began made isOpen ${WHOM}`,
  }),
  ofList('cargoJobs', { nouns: 'cargoJobs', heeds: 'trips amount balance perUnit customers', tells: `made ${WHOM}` }),
  // "Imefungwa" means both "closed" and "fitted". Said of tyres, it means "fitted".
  ofList('fittedTyres', {
    nouns: 'fitted, tyres fitted, tyres closed',
    heeds: 'trucks report where',
    tells: WHOM,
    answer: (asked) => tellOrSend('fittedTyres')({ ...asked, says: asked.says.filter((said) => said !== 'closed') }),
  }),
  ofList('borderStays', {
    nouns: 'atBorder longest, atBorder average, atBorder lasts, atBorder late',
    heeds: 'howLong trucks',
    answer: (asked) => (asked.plate || saysAny(asked, 'who', 'trucks') ? null : tell('borderStays')(asked)),
  }),
  ofList('personalRevenues', {
    nouns: 'personal income, personal received',
    heeds: 'money owners',
    tells: WHOM,
    // Without a period, the owner's summary answers this.
    answer: (asked) => (asked.period ? tellOrSend('personalRevenues')(asked) : null),
  }),
];
