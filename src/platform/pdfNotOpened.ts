/** Damaged, locked with a password, or out of reach: no other try of the same file helps. */
export class PdfNotOpened extends Error {}
