/*
 * Runs the chat that gives a truck another owner or another registration name. `kind` hands
 * createMoneyConversation the texts and the steps, while the draft's own rules come from
 * truckEditDraft. Words enter a draft through `start` and `merge`, `resolve` looks the names up in
 * the loaded lists, and `missing` with `prompt` asks for what is still open. executeTruckEdit
 * sends the result and relies on the ids that `resolve` has put into the draft.
 */
import { apiPath } from '@/core/http/apiPath';
import { fieldText } from '@/core/json/jsonRecord';
import { truckMatchHints } from '@/records/trucks/plateMatch';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { loadTruckList } from '@/records/trucks/truckList';
import { saveTruck } from '@/records/trucks/truckWrites';

import { createPhraseRegex } from '../../language/phrases';
import { isRecordViewRequest } from '../../language/questionChecks';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadPossibleOwners, loadRegistrationNames } from '../../lists/moneyLists';
import { invalidDateMessage } from '../../reading/readReplyDate';
import { readYesOrNo } from '../../reading/readYesOrNo';
import type { Turn } from '../../turn/turn';
import type { SendOnce } from '../confirmAndPost';
import { createMoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { ownerNameSuggestions } from '../personal/ownerNames';
import { canConfirmSuggestedPlate } from '../trucks';
import {
  draftMissingField,
  formatCurrentTruckDetails,
  formatTruckEditIntro,
  formatTruckEditSummary,
  isBareTruckEditStart,
  isChangeRequest,
  isTruckEditStart,
  mergeTruckEditFromText,
  promptForMissing,
  readTruckEditDraft,
  registrationNameChanged,
  resolveTruckEditDraft,
  startTruckEditDraft,
  TRUCK_EDIT_PHRASES,
  type TruckEditDraft,
} from './truckEditDraft';

type Draft = TruckEditDraft;

const CONFIRM =
  'Thibitisha? Jibu ndio (+ Face ID). Unaweza kubadilisha: "owner …" · "registration …" · "transfer date 2024-06-30" · "lori T 125 ABC".';
/** Records that may also name a truck. A change to them is no change to the truck. */
const OTHER_RECORDS = createPhraseRegex(
  'monthly, indirect, expense, expenses, gharama, matumizi, invoice, ankara, supplier, mteja, customer, position, dereva, driver, trailer',
);

const kind: MoneyConversationConfig<Draft> = {
  slot: 'truckEditDraft',
  action: 'truck_edit',
  modules: ['trucks'],
  texts: {
    signIn: 'Tafadhali ingia tena.',
    refusal: 'Huna ruhusa ya kubadilisha trucks.',
    cancelled: 'Ubadilishaji wa lori umeghairiwa.',
    failed: 'Imeshindikana.',
    refused: '✗ Truck haijasasishwa — imeshindikana.',
  },
  changeWords: [
    ...['owner', 'mmiliki', 'truck owner', 'registration', 'jina la usajili', 'transfer date', 'lori', 'truck', 'gari'],
  ],
  vocabulary: TRUCK_EDIT_PHRASES,
  read: readTruckEditDraft,
  // One of the two texts has to pass all three tests by itself. "Edit monthly expense truck T 103
  // DQC" has a change word and a truck, but "monthly" belongs to OTHER_RECORDS, so no truck edit
  // starts.
  starts: (turn) =>
    [turn.normalizedText, turn.typedText].some(
      (text) => isTruckEditStart(text) && isChangeRequest(text) && !OTHER_RECORDS.test(text),
    ) && !isRecordViewRequest(turn),
  isBareStart: ({ typedText }) => isBareTruckEditStart(typedText),
  start: ({ normalizedText, typedText }) => startTruckEditDraft(normalizedText, typedText),
  merge: (draft, { normalizedText, typedText }) => mergeTruckEditFromText(draft, normalizedText, typedText),
  // A yes accepts the first plate that was suggested.
  own: async (draft, { typedText }) => {
    // Merging "1" goes through readChosenPlate, which takes the first of `nearPlates` and clears
    // the list. Without suggested plates this is null, so a yes to the summary isn't mistaken for
    // the choice of a plate.
    const isYes = canConfirmSuggestedPlate(draft) && readYesOrNo(typedText) === 'yes';
    return isYes ? { draft: mergeTruckEditFromText(draft, '1') } : null;
  },
  async resolve(draft, { options }) {
    const token = options.token ?? '';
    const { ownerId, ownerLabel, registrationNameId, registrationNameLabel: typedName } = draft;
    // Owners and registration names are loaded only while a typed name still has no id. The trucks
    // are needed each time, because the plate is matched anew on every resolve.
    const [trucks, owners, registrationNames] = await Promise.all([
      loadRequiredList('trucks', loadTruckList(token)),
      ownerLabel && !ownerId ? loadRequiredList('truck owners', loadPossibleOwners(token)) : [],
      typedName && !registrationNameId ? loadRequiredList('registration names', loadRegistrationNames(token)) : [],
    ]);
    const resolved = resolveTruckEditDraft(draft, { trucks, owners, registrationNames });
    const { truckId, nearPlates = [] } = resolved.draft;
    // Once a name has its id there is nothing left to suggest for it.
    const companies = resolved.draft.registrationNameId ? [] : registrationNames.map(registrationNameLabel);
    const people = resolved.draft.ownerId ? [] : ownerNameSuggestions(owners, ownerLabel);
    // Only the first list with entries is offered. An unclear plate comes before people and
    // companies, as resolveTruckEditDraft looks up no names until the plate is settled.
    return {
      ...resolved,
      names: [nearPlates, people, companies].find(({ length }) => length > 0) ?? [],
      notes: truckId ? [] : [truckMatchHints(trucks)],
    };
  },
  missing: draftMissingField,
  prompt(field, { draft, notes }, isFirst) {
    const question = promptForMissing(field);
    // draftMissingField asks for this field only if the date is absent or invalid. A date that is
    // present here, such as 2026-02-31, is therefore an invalid one, and the user is told so
    // instead of getting the same question again.
    if (field === 'transfer_date' && draft.transferDate) return invalidDateMessage(draft.transferDate);
    if (field === 'owner') return `${formatCurrentTruckDetails(draft)}\n\n${question}`;
    return isFirst && field === 'truck' ? `${formatTruckEditIntro(notes.join(''))}\n\n${question}` : question;
  },
  summary: ({ draft }) => `${formatTruckEditSummary(draft)}\n${CONFIRM}`,
  // Another owner or date for the same truck gives false. Only another plate makes it true.
  isBeside: (sent, changed) => sent.truckQuery !== changed.truckQuery,
  deviceCheck: () => 'truck_edit',
  post: executeTruckEdit,
};

/** Sends only the changed fields. A colleague may have changed the others. */
async function executeTruckEdit(draft: Draft, { options }: Turn, sendOnce: SendOnce): Promise<BookingReceipt<Draft>> {
  const token = options.token ?? '';
  // `ownerName` goes into the change and not `ownerLabel`, which may have a phone number in it.
  const { truckId = '', truckLabel = '', ownerId, ownerName = '', registrationNameId } = draft;
  // Choosing the company that the truck already has is no transfer, so the date stays empty even
  // if one was typed.
  const lastDayBefore = registrationNameChanged(draft) ? (draft.transferDate ?? '') : '';
  // A missing id adds no key at all, so the value that the user left alone isn't part of the
  // change.
  const change = {
    ...(ownerId && { owner: { id: ownerId, label: ownerName, user: null } }),
    ...(registrationNameId && {
      registrationName: { id: registrationNameId, label: draft.registrationNameLabel ?? '', lastDayBefore },
    }),
  };
  await sendOnce.submit({
    path: apiPath`/trucks/${truckId}`,
    content: change,
    title: truckLabel,
    async send() {
      // The list is read again at the time of sending, so saveTruck gets the truck's row as it is
      // now and not as it was when the draft was resolved. If the truck is gone, the error stops
      // the work before anything is saved.
      const truck = (await loadTruckList(token)).find(({ id }) => fieldText(id) === truckId);
      if (!truck) throw new Error(`Sikupata lori ${truckLabel}.`);
      await saveTruck(token, truck, change);
      return {};
    },
    // `send` returns an empty object, so there is nothing in it to judge by.
    judge: () => 'booked',
  });
  return {
    message: '✓ Truck imesasishwa — imefanikiwa.',
    suggestions: [`Edit truck ${truckLabel}`, 'Fungua trucks', 'Salio la SELCOM?'],
  };
}

export const truckEditConversation = createMoneyConversation(kind);
