import { readRequest } from '../readRequest';
import { countQuestions } from './asksTwice';
import type { CutMessage } from './cutMessage';
import { isTold } from './story';
import type { Asked, Understand } from './understoodIn';

/** "T 355 DNJ: ilipo, dereva na simu yake, invoice": all that is listed is asked of that truck; null for no such list. */
export async function listedOfTruck<Question extends Asked>(
  { words, clauses, readPart }: CutMessage,
  understand: Understand<Question>,
): Promise<readonly Question[] | null> {
  if (countQuestions(words) > 1) return null;
  const head = Math.max(0, words.search(/:\s+\S/));
  const { plates } = readRequest(words.slice(0, head));
  const listed = clauses.filter(({ from }) => from > head);
  if (plates.length !== 1 || listed.length < 2) return null;
  const asked: Question[] = [];
  for (let at = 0; at < listed.length; ) {
    const rest = listed.slice(at);
    const ways = await Promise.all(rest.map((last) => readPart(rest[0] ?? last, last)));
    if (ways.some(isTold)) return null;
    const found = ways.map((read) => {
      const says = new Set([...read.says].filter((said) => said !== 'that'));
      return understand({ ...read, says, plates, pointsBack: false }, undefined);
    });
    // What one list tells stays together: a place isn't asked of invoices.
    const topics = found.map((each) => each?.topic);
    const [topic] = topics.filter(Boolean);
    const end = topics.findIndex((each) => each !== undefined && each !== topic);
    const longest = found.findLastIndex((each, last) => each !== null && (end < 0 || last < end));
    const question = found[longest];
    // Of the whole company, a part of the list isn't asked.
    if (!question) return at > 0 ? [] : null;
    asked.push(question);
    at += longest + 1;
  }
  return asked;
}
