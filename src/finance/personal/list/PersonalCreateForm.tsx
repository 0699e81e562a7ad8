import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { RECORD_PAYMENT_LABEL } from '@/records/funding/expensePaymentTexts';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { createPersonalFinanceRecord } from '../forms/personalActions';
import { closePersonalForm, getNewPersonalForm, getPersonalForms, openPersonalForm } from '../forms/personalForms';
import { DRAFT_RECOVERY_TEXTS } from '../submission/personalSubmission';
import { discardLockedDraft, draftRecoverySlice, restoreUnownedDraft } from '../submission/restorePersonalDraft';
import { isPersonalRevenues, personalRecordLabel } from './personalLists';

const PersonalCreateFields = createLazyComponent(
  async () => (await import('../forms/PersonalCreateFields')).PersonalCreateFields,
);

const POST_LABELS = {
  unpaid: 'Post unpaid',
  request_payment: 'Post & Request payment',
  record_payment: RECORD_PAYMENT_LABEL,
};

export function PersonalCreateForm() {
  const list = useOpenList();
  const forms = useListState(getPersonalForms);
  const title = useListState((open) => personalRecordLabel(open.getSetup().flags));
  const isRevenue = useListState((open) => isPersonalRevenues(open.getSetup().flags));
  const intent = useListState((open) => getNewPersonalForm(open).state.draft.payment.intent);
  const mayCreate = useListState((open) => open.getSetup().rights.canMutate);
  if (!mayCreate) return null;
  return (
    <>
      <DraftNotice />
      <CreateForm
        forms={forms}
        title={`Ongeza ${title}`}
        openLabel={`+ Ongeza ${title}`}
        sendLabel={isRevenue ? `Hifadhi ${title}` : POST_LABELS[intent]}
        onOpen={() => openPersonalForm(list)}
        onLeave={() => closePersonalForm(list)}
        onSend={() => void createPersonalFinanceRecord(list)}
      >
        <PersonalCreateFields />
      </CreateForm>
    </>
  );
}

/** An older version of the app has saved a draft without its user's name. */
function DraftNotice() {
  const list = useOpenList();
  const { recovery } = useListState((open) => open.read(draftRecoverySlice));
  if (!recovery) return null;
  return (
    <View style={styles.notice}>
      <FormHelp text={DRAFT_RECOVERY_TEXTS[recovery]} />
      <View style={styles.buttons}>
        {recovery === 'offer_restore' && (
          <ActionButton label="Restore this draft" tone="plain" onPress={() => void restoreUnownedDraft(list)} />
        )}
        <ActionButton label="Discard locked draft" tone="plain" onPress={() => void discardLockedDraft(list)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});
