import { type AnswerFrame, ofList, saysAny, tell, tellOrSend, WHOM } from '../answerFrame';

/** What somebody has to do, was told or did in the system, and the boards on which loads are given out. */
export const DESK_FRAMES: readonly AnswerFrame[] = [
  ofList('tasks', { nouns: 'tasks', heeds: 'when staff', tells: `began expiring ${WHOM}` }),
  ofList('notices', { nouns: 'notices, offRoute', heeds: 'trucks when', tells: `wentOut underWay ${WHOM}` }),
  ofList('activity', {
    nouns: 'activity, deleted, added, edited, signedIn',
    heeds: 'amount when staff made changed',
    tells: `payments invoices trips ${WHOM}`,
    // All that everybody did is the staff's activity, which has an answer of its own.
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
  // What is closed on a truck is fitted there.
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
    // Without days, the owner's summary has all of it.
    answer: (asked) => (asked.period ? tellOrSend('personalRevenues')(asked) : null),
  }),
];
