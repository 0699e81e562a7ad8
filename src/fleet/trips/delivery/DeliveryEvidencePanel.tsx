import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { FormArea, FormButtons, FormField } from '../forms/FormArea';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsViewModel } from '../screen/useTripsState';
import { CARGO_CONDITIONS } from './deliveryProof';
import { SavedProofs } from './SavedProofs';
import { useDeliveryProofForm } from './useDeliveryProofForm';

const CONDITIONS = CARGO_CONDITIONS.map((id) => ({ id, label: id }));
const ABOUT =
  'A GPS arrival is not proof. Saving this record does not approve an invoice or create a payment. Branding on issued delivery notes uses the truck Registration Name.';

export function DeliveryEvidencePanel({ routeId }: { readonly routeId: string }) {
  const { token } = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const { form, type, save, fail } = useDeliveryProofForm(routeId);
  const { saved, isSaving } = form;
  const hasReceiver = form.receiver.trim().length >= 2;
  const editable = !isSaving;
  return (
    <View style={styles.innerCard}>
      <Text style={styles.title}>Trip documents / proof of delivery</Text>
      <Text style={styles.muted}>{ABOUT}</Text>
      <SavedProofs saved={saved} token={token} onFailure={fail} />
      <FormArea>
        <FormField wide>
          <FormTextField
            label="Receiver identity"
            value={form.receiver}
            editable={editable}
            onChangeText={(receiver) => type({ receiver })}
          />
        </FormField>
        <FormField>
          <FormTextField
            label="Received quantity"
            value={form.received}
            editable={editable}
            number="quantity"
            onChangeText={(received) => type({ received })}
          />
        </FormField>
        <FormField>
          <FormTextField
            label="Loaded quantity"
            value={form.loaded}
            editable={editable}
            number="quantity"
            onChangeText={(loaded) => type({ loaded })}
          />
        </FormField>
        <FormField wide>
          <CompactChoiceRow
            label="Condition"
            value={form.condition}
            options={CONDITIONS}
            onChange={(condition) => editable && type({ condition })}
          />
        </FormField>
        <FormField wide>
          <FormTextField
            label="No file? Describe what proves the delivery"
            value={form.note}
            editable={editable}
            onChangeText={(note) => type({ note })}
          />
        </FormField>
        {form.message !== '' && (
          <Text role="alert" style={[styles.text, styles.failureText, { flexBasis: '100%' }]}>
            {form.message}
          </Text>
        )}
        <FormButtons>
          <ActionButton
            label="Save signature and file"
            busy={isSaving}
            disabled={!hasReceiver || !form.received.trim()}
            onPress={() => void save(true)}
          />
          <ActionButton
            label="Save without a file"
            tone="plain"
            busy={isSaving}
            disabled={!hasReceiver || form.note.trim().length < 3}
            onPress={() => void save(false)}
          />
          {form.isSaved && (
            <Text role="status" style={[styles.text, styles.good, { alignSelf: 'center' }]}>
              Saved
            </Text>
          )}
        </FormButtons>
      </FormArea>
    </View>
  );
}
