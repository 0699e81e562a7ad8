/** Does a number look like those of the company's own invoices? */
export type IsOwnNumber = (number: string) => boolean;

interface NumbersOfList {
  readonly isOwnNumber: IsOwnNumber;
  /** Some of its lines have numbers of ours. */
  readonly hasOwnNumbers: boolean;
  /** Nothing above them says that the numbers are those of invoices. */
  readonly mayBeTheirs: boolean;
}

/**
 * "PO 66415" of a truck, beside numbers of ours, is the customer's own: our invoice is known by the truck. "0384" may be ours
 * without its letters.
 */
export function theirNumberTest({ isOwnNumber, hasOwnNumbers, mayBeTheirs }: NumbersOfList) {
  return (number: string, truck = '') =>
    !isOwnNumber(number) && (mayBeTheirs || (hasOwnNumbers && truck !== '' && /^[a-z]/i.test(number)));
}
