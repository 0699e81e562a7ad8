import { wrapped } from '@/core/text/wrapped';
import { loadAllRoutes, loadOpenRoutes } from '../answers/reading/companyLists';
import { normPlate } from '../answers/reading/plates';
import type { RouteFacts } from '../answers/reading/routeFacts';

/** "Wanadaiwa ngapi?", "tunawadai", "what do they owe?" */
export const OWES = /\b(?:w?anadaiwa|tuna(?:wa|m)?dai|(?:ma)?deni|owes?)\b/i;
const ITS_CUSTOMER = new RegExp(
  wrapped`
    \b(?:the\s+)?(?:mteja|customer)\s+(?:wake\b|(?:wa|of)\s+(?:(?:gari|lori|truck)\s+)?([a-z]\s?\d{3}\s?[a-z]{3})\b)|
    \bits\s+customer\b
  `,
  'i',
);

/** "Mteja wa T 742 DZG anadaiwa kiasi gani?": a truck has no debts, but the customer has whose load it carries, or brought last. */
export async function withCustomerOfTruck(words: string, spokenOf: string | undefined, token: string): Promise<string> {
  const [said, plate = spokenOf] = ITS_CUSTOMER.exec(words) ?? [];
  if (!said || !plate || !OWES.test(words)) return words;
  const isOfTruck = (route: RouteFacts) => normPlate(route.plate) === normPlate(plate);
  const open = (await loadOpenRoutes(token).catch(() => [])).find(isOfTruck);
  const ended = open ? [] : (await loadAllRoutes(token).catch(() => [])).filter(isOfTruck);
  const [last = open] = ended.sort((a, b) => b.began.localeCompare(a.began));
  const customer = last?.customer;
  return customer ? words.replace(said, customer) : words;
}
