import { businessDay } from '@/core/time/businessTime';

import { sumOf, truncateLines } from '../reading/answerTexts';
import { loadAllRoutes } from '../reading/companyLists';
import { daysBetween } from '../reading/days';
import { countTrips, isOpenRoute, type RouteFacts } from '../reading/routeFacts';
import { groupRowsBySubject } from './recordGroups';
import { loadMatchingRows, type RecordList } from './recordList';
import { buildAnswerRows, formatQuestionScope, type RecordQuestionHandler } from './recordsAnswer';

const daysAt = ({ reachedBorder, leftBorder }: RouteFacts) => daysBetween(reachedBorder, leftBorder || businessDay());

/** How long trucks have waited at borders. */
export const borderStays: RecordList<RouteFacts> = {
  title: 'Siku za kusubiri mpakani',
  moduleId: 'trips',
  // Leaves out completed trips if nobody entered when the truck left the border.
  read: async (token) =>
    (await loadAllRoutes(token)).filter(
      (route) => route.reachedBorder !== '' && (route.leftBorder !== '' || isOpenRoute(route)),
    ),
  of: {
    place: ({ border }) => [border],
    customer: ({ customer, customerId }) => [customer, customerId],
    truck: ({ truck }) => [truck],
  },
  dayOf: ({ reachedBorder }) => reachedBorder,
  daysOf: daysAt,
  lineOf: (route) =>
    `${route.truck} · ${route.border} · ${route.reachedBorder} → ${route.leftBorder || 'bado ipo'} · siku ${daysAt(route)}`,
  cellsOf: (route) => ({
    truck: route.truck,
    border: route.border,
    arrived: route.reachedBorder,
    left: route.leftBorder,
    days: daysAt(route),
  }),
};

const MOST_BORDERS = 10;

/** Average waiting time at each border, the longest first. */
export const answerBorderStayQuestion: RecordQuestionHandler = async (token, asked) => {
  const stays = await loadMatchingRows(borderStays, token, asked);
  const title = [borderStays.title, formatQuestionScope(asked)].filter(Boolean).join(' — ');
  const groups = groupRowsBySubject(borderStays, stays, 'place', [])
    .map(({ name, rows }) => ({ border: name, own: rows, mean: sumOf(rows, daysAt) / rows.length }))
    .sort((a, b) => b.mean - a.mean);
  if (groups.length === 0) return { message: `${title}: hakuna.` };
  const lines = groups.map(({ border, own, mean }) => {
    const longest = Math.max(...own.map(daysAt));
    return `• ${border}: wastani siku ${mean.toFixed(1)} · safari ${countTrips(own)} · ndefu zaidi siku ${longest}`;
  });
  return {
    message: [`${title}:`, ...truncateLines(lines, MOST_BORDERS)].join('\n'),
    ...buildAnswerRows(borderStays.moduleId, title, stays.map(borderStays.cellsOf)),
  };
};
