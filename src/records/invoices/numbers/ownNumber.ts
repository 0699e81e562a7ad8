/** Does a number look like those of the company's own invoices? */
export interface IsOwnNumber {
  (number: string): boolean;
  /** Did the company make out that invoice on that day? What a ledger has beside it then is what was billed. */
  readonly isBilled?: (number: string, day: string) => boolean;
}
