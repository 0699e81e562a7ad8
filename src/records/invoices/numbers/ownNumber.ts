/** Does a number look like those of the company's own invoices? */
export type IsOwnNumber = (number: string) => boolean;
