/*
 * Feeds orders for files to withoutUseOfFile and checks that words about what the file is for are
 * cut off, while words that choose its rows stay.
 */
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { withoutUseOfFile } from './useOfFile';

const OPTIONS = { token: 'none', role: 'Accountant', showAllModules: false } as const;
const EXCEL = 'give me an excel of their open invoices';

// "Nataka za dola" picks rows and stays; "that we have to pay" stays because no object such as
// "them" follows the verb. The last row names no file format, so nothing is cut.
test.each([
  [`${EXCEL} that I can mail them`, EXCEL],
  [`${EXCEL}, I want to send it to them`, EXCEL],
  [`${EXCEL}, their accountant says she never got them`, EXCEL],
  ['nipe hiyo list ya jana kwa pdf niitume kwa group la ops', 'nipe hiyo list ya jana kwa pdf'],
  ['statement yao pdf, bosi wao anataka kuiona kabla ya kutoa hela', 'statement yao pdf'],
  ['excel ya gharama za jana, nataka za dola', 'excel ya gharama za jana, nataka za dola'],
  ['excel of the bills that we have to pay', 'excel of the bills that we have to pay'],
  ['email them the excel', 'email them the excel'],
  ['tell me what I can give them', 'tell me what I can give them'],
])('"%s" orders "%s"', (words, order) => {
  expect(withoutUseOfFile(createTurn(words, emptyAssistantSession(), OPTIONS)).words).toBe(order);
});
