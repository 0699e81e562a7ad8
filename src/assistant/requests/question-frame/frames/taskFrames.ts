import {
  type AnswerFrame,
  buildListFrame,
  COMMON_ROW_DETAILS,
  createAnswerOrFileBuilder,
  createRecordsActionBuilder,
  hasAnyMeaning,
} from '../answerFrame';

/** Tasks, notifications, what users did in the system, and the boards with loads for trucks. */
export const TASK_FRAMES: readonly AnswerFrame[] = [
  buildListFrame('tasks', { nouns: 'tasks', heeds: 'when staff', tells: `began expiring ${COMMON_ROW_DETAILS}` }),
  buildListFrame('notices', {
    nouns: 'notices, offRoute',
    heeds: 'trucks when',
    tells: `wentOut underWay ${COMMON_ROW_DETAILS}`,
  }),
  buildListFrame('activity', {
    nouns: 'activity, deleted, added, edited, signedIn',
    heeds: 'amount when staff made changed',
    tells: `payments invoices trips ${COMMON_ROW_DETAILS}`,
    // What all users did has an answer of its own.
    answer: (asked) =>
      asked.names.length > 0 || asked.plate || hasAnyMeaning(asked, 'deleted', 'added', 'edited', 'signedIn')
        ? createAnswerOrFileBuilder('activity')(asked)
        : null,
  }),
  buildListFrame('users', { nouns: 'roles', heeds: 'staff contact', tells: COMMON_ROW_DETAILS }),
  buildListFrame('board', {
    nouns: 'allocated, waiting loading, noCustomer',
    heeds: 'trucks customers waiting when',
    tells: `began made isOpen ${COMMON_ROW_DETAILS}`,
  }),
  buildListFrame('cargoJobs', {
    nouns: 'cargoJobs',
    heeds: 'trips amount balance perUnit customers',
    tells: `made ${COMMON_ROW_DETAILS}`,
  }),
  // "Imefungwa" means both "closed" and "fitted". Said of tyres, it means "fitted".
  buildListFrame('fittedTyres', {
    nouns: 'fitted, tyres fitted, tyres closed',
    heeds: 'trucks report where',
    tells: COMMON_ROW_DETAILS,
    answer: (asked) =>
      createAnswerOrFileBuilder('fittedTyres')({ ...asked, says: asked.says.filter((said) => said !== 'closed') }),
  }),
  buildListFrame('borderStays', {
    nouns: 'atBorder longest, atBorder average, atBorder lasts, atBorder late',
    heeds: 'howLong trucks',
    answer: (asked) =>
      asked.plate || hasAnyMeaning(asked, 'who', 'trucks') ? null : createRecordsActionBuilder('borderStays')(asked),
  }),
  buildListFrame('personalRevenues', {
    nouns: 'personal income, personal received',
    heeds: 'money owners',
    tells: COMMON_ROW_DETAILS,
    // Without a period, the owner's summary answers this.
    answer: (asked) => (asked.period ? createAnswerOrFileBuilder('personalRevenues')(asked) : null),
  }),
];
