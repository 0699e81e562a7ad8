import { anywhere } from '../language/phrases';

const IS_TILL = anywhere('cash, petty cash, taslimu');
/** It has neither cheques nor transfers, and nobody tops up a supplier from it. */
export const isTill = (account: string) => IS_TILL.test(account);
