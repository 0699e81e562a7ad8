import { wrapped } from '@/core/text/wrapped';

const HEAD_LINES = 4;

/** "RUSUMO BORDER SERVICES", "Transit Desk", "Clearing & forwarding": whoever gets loads across a border */
const BORDER_AGENT = wrapped`
  \b(?:
    (?:border|customs|transit|clearing)\W+(?:[a-z&]+\W+)?(?:services?|agents?|agency|desk|office|forwarding)|
    wakala wa forodha|transitaire
  )\b
`;
/** Whatever it lists, such an agent's paper is about a border. */
export const isOfBorderAgent = (paper: string) =>
  new RegExp(BORDER_AGENT, 'i').test(paper.split('\n').slice(0, HEAD_LINES).join('\n'));

const LONE_SEAL = /^(\W*(?:\d{1,2}[\s.x]+)?)(?:(?:bolt|cable|cargo|container|new)\s+)?(seals?)\b(?!\s*(?:kit|ring))/gim;

/** What such an agent sells as a "seal" closes a load, and is no part of a truck. */
export const withCustomsSeals = (paper: string) =>
  isOfBorderAgent(paper) ? paper.replace(LONE_SEAL, '$1Customs $2') : paper;
