/*
 * Answers a question about one truck's trip costs by setting them against other trips on the same
 * route. Open routes and grouped expenses load together, the typed plate picks one route id out of
 * them, and the comparison for that id is turned into text. The early returns are ready replies
 * for the user, whereas a failed load rejects the whole answer, since nothing here catches it.
 */
import { businessDay } from '@/core/time/businessTime';

import { tzs } from '../reading/answerTexts';
import { loadOpenRoutes, loadRecentExpenses } from '../reading/companyLists';
import { isoDaysAgo } from '../reading/days';
import { normPlate, plateMatches } from '../reading/plates';
import type { RouteFacts } from '../reading/routeFacts';
import { type ComparedCost, compareRouteWithPeers } from '../trip-costs/costDetectors';
import type { RouteGroups } from '../trip-costs/routeGroups';

const COMPARED_DAYS = 180;
const FLAGS: Readonly<Record<ComparedCost['flag'], string>> = {
  high: ' ⬆ juu',
  low: ' ⬇ chini',
  extra: ' ⚠ si kawaida kwa njia hii',
  ok: '',
};

/** Compares the cost of a truck's trip with other trips between the same places. */
export async function answerTripCompare(token: string, query: string): Promise<string> {
  if (!query) return 'Sema lori — mfano "Linganisha gharama za safari ya T 123 ABC".';
  const [openRoutes, { groups }] = await Promise.all([
    loadOpenRoutes(token),
    loadRecentExpenses(token, isoDaysAgo(businessDay(), COMPARED_DAYS)),
  ]);
  const routeId = routeOf(normPlate(query), openRoutes, groups);
  if (!routeId) return `Sijapata gharama za safari ya ${query} ndani ya siku ${COMPARED_DAYS}.`;
  const comparison = compareRouteWithPeers(groups, routeId);
  if (!comparison) return 'Safari hii haina njia (from/to) ya kulinganisha.';

  const { route, peers, totalMedian, lines, missing } = comparison;
  const head = [
    `Linganisho: ${route.truck || query} · ${route.routeNumber || 'route'} · ${route.corridorLabel}`,
    `• Safari hii: ${tzs(route.total)}`,
  ];
  // The median of a single trip is just that trip, so below two peers the reply stops after the
  // head and the peer count.
  if (peers < 2) {
    return [...head, `• Safari ${peers} tu za njia hii ndani ya siku ${COMPARED_DAYS} — hazitoshi kulinganisha.`].join(
      '\n',
    );
  }
  // A total of 1,150,000 against a median of 1,000,000 gives 15, shown as +15%. A median of 0
  // gives 0 and avoids a division by zero.
  const percent = totalMedian > 0 ? Math.round(((route.total - totalMedian) / totalMedian) * 100) : 0;
  return [
    ...head,
    `• Kawaida (median ya safari ${peers}): ${tzs(totalMedian)} · ${percent >= 0 ? '+' : ''}${percent}%`,
    '',
    'Kwa aina:',
    ...lines.slice(0, 10).map(({ label, amount, median, flag }) => {
      const usual = median > 0 ? ` (kawaida ${tzs(median)})` : '';
      return `• ${label}: ${tzs(amount)}${usual}${FLAGS[flag]}`;
    }),
    ...(missing.length > 0 ? ['', `Hazijaandikwa (kawaida zipo): ${missing.join(', ')}`] : []),
  ].join('\n');
}

/** Id of the truck's open route if it has costs, otherwise of its latest route with costs. */
function routeOf(plate: string, openRoutes: readonly RouteFacts[], groups: RouteGroups): string | undefined {
  const open = openRoutes.find((route) => plateMatches(plate, route.plate));
  // An open route without expenses in the loaded period isn't in `groups`, so the search goes on
  // to other trips of the same plate.
  if (open && groups.has(open.id)) return open.id;
  const own = [...groups.values()].filter((group) => plateMatches(plate, group.plate));
  // The latest `firstDate` comes first. Without a group for this plate the result is undefined,
  // which the caller reports as no costs found.
  return own.sort((a, b) => (a.firstDate > b.firstDate ? -1 : Number(a.firstDate < b.firstDate)))[0]?.routeId;
}
