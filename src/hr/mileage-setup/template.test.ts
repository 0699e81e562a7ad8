/*
 * Checks the rules for stages, the request body, the reading of a reply and the merging of a
 * colleague's changes. Most tests call the template functions directly, with drafts built from the
 * shared constants. One runs the whole view model with faked HTTP answers, to follow a template
 * from opening to a refused and then a successful save. The merge cases write stages as short
 * text, and the result is turned back into that form for comparison.
 */
import { ready } from '@/core/actions/loaded';
import { mergeFormWithLatest } from '@/core/view-models/mergeFormWithLatest';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';

import { createMileageSetupViewModel } from './mileageSetupViewModel';
import { type MileageStageDraft, makeStage } from './stageCards';
import { buildTemplateBody, emptyDraft, readMileageTemplateDraft } from './template';
import { validateMileageTemplate } from './templateChecks';
import { TEMPLATE_FORM_PARTS } from './templateFormParts';

const stage = (name: string, value: string, mode: MileageStageDraft['mode'] = 'fixed') => ({
  ...makeStage(mode),
  name,
  value,
});
const PLACES = [
  { id: 'a', label: 'A' },
  { id: 'b', label: 'B' },
];
const PAIR = { key: 'a>b', originName: 'A', destinationName: 'B', excluded: false };
/**
 * Complete except for its stages, so an issue in a case below comes from the stages or total of
 * that case.
 */
const draft = {
  ...emptyDraft('draft'),
  name: 'Route',
  originIds: ['a'],
  destinationIds: ['b'],
  supplier: { id: 's', label: 'S' },
};

// An undefined message means that no issue is expected. Percentages may miss 100 by a little: 50 +
// 49.9995 passes, while 50 + 49.99 = 99.99 doesn't. '?50.000' can't be read as an amount and is
// reported like a missing one.
it.each([
  [[stage('A', '100.4'), stage('B', '200.6')], '', undefined],
  [[stage('A', '50', 'percent'), stage('B', '49.9995', 'percent')], '900', undefined],
  [[stage('A', '50', 'percent'), stage('B', '49.99', 'percent')], '900', 'Percentage stages must add up to 100%.'],
  [[stage('A', '100', 'percent')], '', 'Template total is required for percentage stages.'],
  [[stage('A', '50', 'percent'), stage('B', '50')], '900', /^Use Amount or Percentage/],
  [[stage('A', '0'), stage('B', '0')], '', 'Stage amounts must add up to more than zero.'],
  [[stage('A', '?50.000')], '', 'Every added stage needs an amount or percentage.'],
  [[stage('', '500')], '', 'Every added stage needs a location name.'],
  [[stage('', '')], '', /^Add at least one stage/],
])('checks the stages', (stages, total, message) => {
  const [issue] = validateMileageTemplate({ ...draft, stages, total }, [PAIR]);
  // Without an issue the text is '', which `/^$/` matches. An unexpected issue therefore fails the
  // case.
  expect(issue?.message ?? '').toMatch(message ?? /^$/);
});

it('saves the filled cards in their order, and rounds each amount of the total', () => {
  const stages = [stage('A', '100.4'), stage('', ''), stage(' B ', '200.6')];
  const body = buildTemplateBody({ ...draft, stages }, PLACES, false);
  // The total is 100 + 201 = 301, while the stages below keep 100.4 and 200.6. The empty card
  // between them leaves no gap in the sequence.
  expect([body.total_amount, body.edit_mode, body.origin_label]).toEqual([301, null, 'A']);
  expect(body.stages.map(({ sequence, name, value }) => [sequence, name, value])).toEqual([
    [1, 'A', 100.4],
    [2, 'B', 200.6],
  ]);
});

it('opens a template with nothing of the one before', () => {
  const opened = readMileageTemplateDraft(
    { id: 7, pairs: [{ ...PAIR, excluded: true }], stages: [{ name: 'A', value: 5 }] },
    '7',
    'x',
  );
  expect(opened).toMatchObject({ id: '7', excluded: ['a>b'], originSearch: '', saved: '' });
  // A stage without a mode counts as fixed. Without `requiresApproval` it needs no approval,
  // although a card from `makeStage` starts with true.
  expect(opened.stages).toMatchObject([{ name: 'A', mode: 'fixed', value: '5', requiresApproval: false }]);
});

it("saves a template with a colleague's corrections, and asks before it replaces one", async () => {
  setBuildConfig({ settings: {} });
  const stored = {
    id: 't',
    name: 'Route',
    origin_ids: ['a'],
    destination_ids: ['b'],
    pairs: [PAIR],
    supplierId: 's',
    effectiveFrom: '2027-01-01',
    totalAmount: 100.55,
    stages: [{ name: 'A', mode: 'fixed', value: 100.55 }],
  };
  const onMessage = jest.fn();
  // All GET requests return the same `stored` object, so changing it later acts as a colleague's
  // save. The PUT reply has no id, so the template keeps the one it had.
  answerRequests(({ method }) => ({ data: { data: method === 'GET' ? stored : {} } }));
  const viewModel = createMileageSetupViewModel('token', { onMessage, goTo: () => undefined });
  // Pairs are built from known locations only, and without a pair the save would be refused.
  viewModel.store.setState({ locations: ready(PLACES) });
  await viewModel.openTemplate('t');
  // The colleague changes name and start date, the user only the name. That makes the name a clash
  // and lets the date be merged.
  Object.assign(stored, { name: 'Road', effectiveFrom: '2027-02-01' });
  viewModel.change({ name: 'Way' });
  const sent = () => sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []));
  await viewModel.saveTemplate();
  // The first save stops at the clash between 'Way' and 'Road' and sends nothing.
  expect(onMessage).toHaveBeenLastCalledWith(expect.stringContaining('Template name (Road)'), 'err');
  expect(sent()).toEqual([]);
  await viewModel.saveTemplate();
  // The second save compares with 'Road', so 'Way' now goes through together with the colleague's
  // date. The total is still the exact 100.55, as neither it nor a stage was changed.
  expect(sent()).toMatchObject([{ name: 'Way', effective_from: '2027-02-01', total_amount: 100.55 }]);
});

// "+" is a stage with extra approval.
it.each([
  ['takes what each has changed', 'A 6, B 3, C 2', 'C 2, A 5, B 1+', 'C 2, A 6, B 1+', ''],
  [
    'shows all stages of the colleague if both have changed the same one',
    'A 6, B 3, C 2',
    'A 7+, B 1, C 2',
    'A 6, B 3, C 2',
    'A: TZS 7, extra approval; B: TZS 1, no extra approval',
  ],
  [
    'changes the total only as both wanted',
    'A 4, B 4, C 2',
    'A 4, B 3, C 3',
    'A 4, B 4, C 2',
    'C: TZS 3, no extra approval',
  ],
  ['pays no renamed stage twice', 'A 6, B 3, C 2', 'D 5, B 3, C 2', 'A 6, B 3, C 2', 'D: TZS 5, no extra approval'],
])('%s', (_case, mine, theirs, merged, question) => {
  // Reads 'B 1+' as name 'B', value '1' and extra approval, so names and values must be one
  // character long. Each stage gets a new id, which means that the three versions can't be matched
  // by id.
  const read = (text: string) => ({
    ...draft,
    stages: text
      .split(', ')
      .map((each) => ({ ...stage(each.slice(0, 1), each.slice(2, 3)), requiresApproval: each.endsWith('+') })),
  });
  // All cases start from the same opened version. In the first one, the user's A 6 is combined
  // with the colleague's B 1+ and order.
  const versions = { opened: read('A 5, B 3, C 2'), typed: read(mine), latest: read(theirs) };
  const { form, requireNoClash } = mergeFormWithLatest(TEMPLATE_FORM_PARTS, versions);
  const stages = form.stages.map(
    ({ name, value, requiresApproval }) => `${name} ${value}${requiresApproval ? '+' : ''}`,
  );
  expect(stages.join(', ')).toBe(merged);
  if (question) expect(requireNoClash).toThrow(question);
  else requireNoClash();
});
