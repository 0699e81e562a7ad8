import type { AssistantAction } from '../../requests/assistantAction';

/** Builds the question for the server's assistant when the user wants an analysis and not just a figure. */
export function enrichResearchQuestion({
  question,
  compare,
  periodHint,
}: Omit<AssistantAction<'research_query'>, 'kind'>): string {
  return [
    '[RESEARCH MODE — tumia data halisi ya QIM, eleza kwa Kiswahili/English, pendekeza hatua.]',
    question,
    ...(compare ? ['Linganisha vipindi vinavyohusika na toa tofauti kuu + sababu zinazowezekana.'] : []),
    ...(periodHint ? [`Kipindi: ${periodHint}.`] : []),
    'Toa muhtasari, namba muhimu, na mapendekezo ya hatua (kama yanafaa).',
  ].join('\n');
}
