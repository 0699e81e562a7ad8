/*
 * Adds, edits and deletes the shared costs of one group for the default payroll month. The list,
 * the two forms and the delete confirmation all live in the group's store, and the requests run
 * through runAction under one busy key. An edit is merged with the latest stored cost before it is
 * sent, and a deletion needs two calls of removeCost with the same id.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { saveOnce } from '@/core/http/saveOnce';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatWholeAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { type FormPart, mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';

import {
  EMPTY_SHARED_COST,
  MONTH_GROUP_BUSY_KEY,
  type MonthControlGroupInternals,
  type SharedCost,
  type SharedCostDraft,
  type SharedCostEditDraft,
} from './monthControlGroupInternals';

const COSTS = '/hr/payroll-shared-costs';
/**
 * The name and the amount are separate parts of the merge. The name's text is trimmed, so spaces
 * around it don't make it a different text.
 */
const COST_PARTS: readonly FormPart<SharedCostEditDraft>[] = [
  { label: 'Cost name', fields: ['name'], formatText: ({ name }) => name.trim() },
  { label: 'Amount', fields: ['amount'], formatText: ({ amount }) => amount },
];

export function createSharedCostActions({ token, group, viewModel }: MonthControlGroupInternals) {
  // Fixed when the actions are created, so loading and adding use the same month. A start of
  // 2031-04-01 gives 2031-04.
  const month = getDefaultPayrollMonth().start.slice(0, 7);
  const { getState, setState } = viewModel.store;

  async function askCosts(): Promise<readonly SharedCost[]> {
    const reply = await fetchAuthedResource(
      `${COSTS}?${new URLSearchParams({ month, destination: group.name })}`,
      token,
    );
    // A reply that is not a JSON object counts as an empty list, and a null from amountOrNull
    // becomes 0.
    return readRecords(isJsonRecord(reply) ? reply.costs : []).map((row) => ({
      id: fieldText(row.id),
      name: fieldText(row.name),
      amount: amountOrNull(row.amount) ?? 0,
    }));
  }

  const readCosts = autoLoadField(viewModel, 'costs', {
    dependsOn: [COSTS],
    load: askCosts,
    failure: "Couldn't load the shared costs.",
  });

  async function readCostsAgain(): Promise<void> {
    const { status, message } = await readCosts();
    // readCosts reports a failure in its result. It is thrown here so that saveOnce doesn't take a
    // failed reload for a fresh list.
    if (status === 'failed') throw new Error(message);
  }

  async function add(): Promise<string> {
    const { newCost } = getState();
    const cost = wholeCost(newCost);
    const content = { ...cost, destination: group.name, payroll_month: month };
    const end = await saveOnce<SharedCost>(
      token,
      { path: COSTS, content, form: `shared cost of ${group.name}`, title: `The cost ${cost.name}` },
      {
        // Searches the loaded costs, which belong to this group and month only. A match needs both
        // the same name and the same amount.
        findSimilar: ({ name, amount, destination, payroll_month }) =>
          destination === group.name && payroll_month === month
            ? (getState().costs.value ?? []).filter((known) => known.name === name && known.amount === amount)
            : [],
        readId: ({ id }) => id,
        reload: readCostsAgain,
      },
    );
    // Returning here leaves the form filled in, because the message asks the user to press again.
    if (end.status === 'found' && !end.isAsSent) {
      return `${end.row?.name ?? 'The earlier cost'} was already added, although the connection dropped. Press again to add ${cost.name} as well.`;
    }
    // Compares object references: anything typed during the save has replaced newCost, and that
    // newer text is kept.
    setState((now) => ({ armed: '', newCost: now.newCost === newCost ? EMPTY_SHARED_COST : now.newCost }));
    return `${cost.name} added to ${group.name}. No salary payment was recorded.`;
  }

  /** Returns the cost to send, or undefined if the user has closed the form meanwhile. */
  async function costOverLatest({ opened }: SharedCostEditDraft): Promise<Omit<SharedCost, 'id'> | undefined> {
    const latest = (await requireLatestRecord(askCosts())).find(({ id }) => id === opened.id);
    if (!latest) throw new Error(`A colleague has deleted ${opened.name}. Nothing was saved.`);
    // Read again after the request, because the user may have closed the form or opened another
    // cost meanwhile. The opened cost is compared by reference.
    const typed = getState().editedCost;
    if (typed?.opened !== opened) return undefined;
    const versions = { opened: buildSharedCostEditDraft(opened), typed, latest: buildSharedCostEditDraft(latest) };
    const { form, requireNoClash } = mergeFormWithLatest(COST_PARTS, versions);
    // Stored before the clash check, so the merged form stays even if that check throws. The next
    // save then starts from the version just loaded.
    setState({ editedCost: { ...form, opened: latest } });
    requireNoClash();
    const { name, amount } = wholeCost(form);
    // The form shows whole shillings, but the stored amount may have cents.
    return { name, amount: form.amount === versions.latest.amount ? latest.amount : amount };
  }

  return {
    async addCost(): Promise<void> {
      await viewModel.runAction(MONTH_GROUP_BUSY_KEY, add, 'The cost was not saved.', 'new');
    },
    async saveCost(): Promise<void> {
      await viewModel.runAction(
        MONTH_GROUP_BUSY_KEY,
        async () => {
          const { editedCost } = getState();
          if (!editedCost) return undefined;
          // Called only for its check, so that an invalid form fails before any request.
          wholeCost(editedCost);
          const cost = await costOverLatest(editedCost);
          if (!cost) return undefined;
          await mutateAuthedResource('PUT', apiPath`/hr/payroll-shared-costs/${editedCost.opened.id}`, token, cost);
          setState({ editedCost: null, armed: '' });
          return `${cost.name} updated. No salary payment was recorded.`;
        },
        'The cost was not saved.',
        'edited',
      );
    },
    async removeCost({ id, name }: SharedCost): Promise<void> {
      // The first press only marks this id. Pressing Delete on another cost moves the mark there,
      // so that one needs its own second press.
      if (getState().armed !== id) {
        const text = `Press Delete again to remove ${name}. No salary payment will be recorded.`;
        setState({ armed: id, message: { text, isError: false }, toldBelow: 'costs' });
        return;
      }
      await viewModel.runAction(
        MONTH_GROUP_BUSY_KEY,
        async () => {
          await mutateAuthedResource('DELETE', apiPath`/hr/payroll-shared-costs/${id}`, token);
          setState({ armed: '' });
          return `${name} removed. No salary payment was recorded.`;
        },
        'The cost was not removed.',
        id,
      );
    },
  };
}

export function buildSharedCostEditDraft(cost: SharedCost): SharedCostEditDraft {
  // opened must stay the same object, since costOverLatest uses it to recognise the form.
  return { opened: cost, name: cost.name, amount: formatWholeAmountTyping(String(cost.amount)) };
}

function wholeCost({ name: typed, amount: text }: SharedCostDraft) {
  const name = typed.trim();
  const amount = parseWholeAmountInput(text);
  // The negated comparison also rejects NaN, which amount <= 0 would let through.
  if (!name || !(amount > 0)) throw new Error('Enter the cost name and an amount greater than zero.');
  return { name, amount };
}
