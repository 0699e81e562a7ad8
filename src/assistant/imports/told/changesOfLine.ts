import type { Fact } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { PAID_BY } from '../saidOfFile';
import { figuresTold } from './figuresOfLine';
import { CALLED, isOfLine, kindIn, newOf, recordIn, roleOf, truckIn } from './partsOfLine';

/** "Hizi ni za jana", but not "tumelipa leo": only a date in figures says of itself that it is that of the cost. */
const IS_ITS_DAY = /(?<!\p{L})(?:ya|za|ni|iwe|tarehe|siku|date|on|of)\s+$/iu;

function dayIn(facts: readonly Fact[], words: string, { file }: ExpenseImportRow): string | undefined | null {
  const days = facts.flatMap((fact) => {
    if (fact.is !== 'day') return [];
    const isInFigures = /\d/.test(words.slice(fact.from, fact.to));
    return isInFigures || IS_ITS_DAY.test(words.slice(0, fact.from)) ? [{ day: fact.day, isInFigures }] : [];
  });
  const inFigures = days.filter(({ isInFigures }) => isInFigures);
  const meant = inFigures.length > 0 ? inFigures : days;
  return newOf(
    meant.map(({ day }) => day),
    (day) => day === file.expenseDate,
  );
}

/** Who or what has paid, as commands say it. */
function paymentIn(facts: readonly Fact[], row: ExpenseImportRow, part: number | undefined): string | undefined | null {
  const says = (is: Fact['is']) => facts.some((fact) => fact.is === is);
  const account = recordIn(facts, row, 'account');
  if (account === null) return null;
  if (part) return account ? `${PAID_BY}${part} kutoka ${account.label}, iliyobaki ni deni` : null;
  if (account) return account.row.id === row.paidBy?.id ? undefined : account.label;
  if (says('funds')) return 'kutoka salio letu';
  if (says('owed')) return 'ni deni';
  return undefined;
}

const NAMES_LINE: readonly Fact['is'][] = ['line', 'truck', 'cost', 'figure'];

/** "Ondoa parking, dereva alilipa": whatever the reason. Null where the sentence speaks of another line, too. */
const leftOut = (said: readonly Fact[], row: ExpenseImportRow, line: number) =>
  said.some((fact) => NAMES_LINE.includes(fact.is) && !isOfLine(fact, row, line)) ? null : ['ruka'];

/** What facts change in a line, as commands for it; null where they can't all be true of one line. */
export function changesOfLine(
  facts: readonly Fact[],
  words: string,
  row: ExpenseImportRow,
  line: number,
): readonly string[] | null {
  const said = facts.filter(({ isDenied }) => !isDenied);
  const account = said.find((fact) => fact.is === 'party' && roleOf(fact, row) === 'account');
  const out = said.find((fact) => fact.is === 'out');
  if (out && !account) return leftOut(said, row, line);
  if (out && !out.mayPay) return null;
  const figures = figuresTold(facts, words, row, said.some(({ is }) => is === 'owed') ? account : undefined);
  const [truck, supplier, kind, day] = [
    truckIn(said, row),
    recordIn(said, row, 'supplier'),
    kindIn(said, words, row),
    dayIn(said, words, row),
  ];
  const payment = figures && paymentIn(said, row, figures.part);
  if (!figures || [truck, supplier, kind, day, payment].includes(null)) return null;
  const isNewSupplier = supplier && supplier.row.id !== row.supplierId;
  return [
    ...(truck ? [`lori ${truck}`] : []),
    ...(kind ? [`aina ${CALLED[kind]}`] : []),
    ...(day ? [`tarehe ${day}`] : []),
    ...(figures.order ? [figures.order] : []),
    ...(isNewSupplier ? [`supplier ${supplier.label}`] : []),
    ...(payment ? [payment.startsWith(PAID_BY) ? payment : `malipo ${payment}`] : []),
    ...(row.isSkipped && said.some(({ is }) => is === 'back') ? ['rudisha'] : []),
  ];
}
