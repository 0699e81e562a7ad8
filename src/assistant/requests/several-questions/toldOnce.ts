const headOf = (message: string) => message.split('\n', 1)[0] ?? '';
const linesIn = (message: string) => message.split('\n').length;
/** "Safari zilizo wazi: 12": these rows, and no others. */
const COUNTED = /: \d/;

/** "Zipo ngapi, na zimefika wapi?" asks twice of the same rows: the longer list tells both. */
export function toldOnce(messages: readonly string[]): readonly string[] {
  const each = [...new Set(messages)];
  const isLongerSame = (message: string) => (other: string) =>
    headOf(other) === headOf(message) && linesIn(other) > linesIn(message);
  return each.filter((message) => !(COUNTED.test(headOf(message)) && each.some(isLongerSame(message))));
}
