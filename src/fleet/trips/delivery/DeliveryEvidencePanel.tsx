import { useEffect, useState } from 'react';
import { Image, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useStyles } from '@/core/theme/useStyles';
import { documentPicker } from '@/platform/documentPicker';
import { bytesToBase64 } from '@/reports/writers/base64';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { FormArea, FormButtons, FormField } from '../forms/FormArea';
import { writeForms } from '../forms/sendTripChange';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { createDeliveryDesk } from './deliveryDesk';
import {
  CARGO_CONDITIONS,
  type DeliveryEvidenceFile,
  EMPTY_PROOF,
  type ProofDraft,
  type ProofForm,
} from './deliveryProof';

interface Preview {
  readonly name: string;
  readonly address: string;
}

const FILE_TYPES = ['application/pdf', 'image/png', 'image/jpeg'];
const UNNAMED_PROOF = { name: 'delivery-proof', mime: 'application/pdf' };
const CONDITIONS = CARGO_CONDITIONS.map((id) => ({ id, label: id }));
const ABOUT =
  'A GPS arrival is not proof. Saving this record does not approve an invoice or create a payment. Branding on issued delivery notes uses the truck Registration Name.';

/** Who received the cargo of a route, and the papers that say so. */
export function DeliveryEvidencePanel({ routeId }: { readonly routeId: string }) {
  const trips = useTripsDesk();
  const styles = useStyles(createPremiumStyles);
  const form = useTrips(({ forms }) => forms.proofs.get(routeId) ?? EMPTY_PROOF);
  const [desk] = useState(() => createDeliveryDesk(trips.token, routeId));
  const [preview, setPreview] = useState<Preview | null>(null);
  const [guard, isOpening] = useActionGuard();
  const read = () => trips.read().forms.proofs.get(routeId) ?? EMPTY_PROOF;
  const change = (next: Partial<ProofForm>) =>
    writeForms(trips, { proofs: new Map(trips.read().forms.proofs).set(routeId, { ...read(), ...next }) });
  const type = (typed: Partial<ProofDraft>) => change({ ...typed, isSaved: false });
  const load = () =>
    desk.read().then(
      (saved) => change({ saved }),
      (error) => change({ message: parseApiError(error, 'Could not load delivery evidence.') }),
    );
  // biome-ignore lint/correctness/useExhaustiveDependencies: read once for each route
  useEffect(() => void load(), [desk]);

  const save = async (withFile: boolean) => {
    if (read().isSaving) return;
    change({ isSaving: true, isSaved: false, message: '' });
    const { isSaved, message } = await desk.save(
      read(),
      withFile ? () => documentPicker.choose(FILE_TYPES, UNNAMED_PROOF) : null,
    );
    if (isSaved) change({ receiver: '', note: '' });
    // Also after a failure: the record may be there all the same.
    await load();
    change({ isSaving: false, isSaved, ...(!isSaved && { message }) });
  };
  const view = (file: DeliveryEvidenceFile) =>
    guard(async () => {
      try {
        const { bytes, contentType } = await fetchAuthedBinary(
          apiPath`/delivery-evidence/file/${file.id}`,
          trips.token,
        );
        const mime = file.mime || contentType;
        const content = bytesToBase64(bytes);
        if (mime.startsWith('image/')) {
          setPreview({ name: file.originalFilename, address: `data:${mime};base64,${content}` });
        } else await shareAttachmentFromBase64(content, file.originalFilename, mime);
      } catch (error) {
        change({ message: parseApiError(error, 'Could not open the attachment.') });
      }
    });

  const { saved, isSaving } = form;
  const hasReceiver = form.receiver.trim().length >= 2;
  const editable = !isSaving;
  return (
    <View style={styles.innerCard}>
      <Text style={styles.title}>Trip documents / proof of delivery</Text>
      <Text style={styles.muted}>{ABOUT}</Text>
      {saved?.map((proof) => (
        <View key={proof.id}>
          <Text style={styles.text}>{proof.line}</Text>
          {proof.files.map((file) => (
            <View key={file.id} style={styles.buttons}>
              <Text style={styles.muted}>{`${file.originalFilename} (${file.byteSize} bytes)`}</Text>
              <ActionButton
                label="View / print"
                accessibilityLabel={`View / print ${file.originalFilename}`}
                tone="quiet"
                disabled={isOpening}
                onPress={() => void view(file)}
              />
            </View>
          ))}
        </View>
      ))}
      {saved?.length === 0 && <Text style={styles.muted}>No delivery evidence saved for this route.</Text>}
      {preview && (
        <View>
          <Text style={styles.text}>{preview.name}</Text>
          <Image
            source={{ uri: preview.address }}
            accessibilityLabel={preview.name}
            resizeMode="contain"
            style={{ width: '100%', height: 240 }}
          />
        </View>
      )}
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
            label="Without a file: what shows that it was delivered"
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
