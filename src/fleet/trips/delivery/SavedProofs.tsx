import { useState } from 'react';
import { Image, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useStyles } from '@/core/theme/useStyles';
import { bytesToBase64 } from '@/reports/writers/base64';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { createPremiumStyles } from '../screen/tripsStyles';
import type { DeliveryEvidenceFile, DeliveryProofForm } from './deliveryProof';

interface SavedProofsProps extends Pick<DeliveryProofForm, 'saved'> {
  readonly token: string;
  onFailure(message: string): void;
}

interface Preview {
  readonly name: string;
  readonly address: string;
}

/** The saved proofs of delivery for a route. Pictures open below the list, other files in another app. */
export function SavedProofs({ saved, token, onFailure }: SavedProofsProps) {
  const styles = useStyles(createPremiumStyles);
  const [preview, setPreview] = useState<Preview | null>(null);
  const [guard, isOpening] = useActionGuard();

  const view = (file: DeliveryEvidenceFile) =>
    guard(async () => {
      try {
        const { bytes, contentType } = await fetchAuthedBinary(apiPath`/delivery-evidence/file/${file.id}`, token);
        const mime = file.mime || contentType;
        const content = bytesToBase64(bytes);
        if (mime.startsWith('image/')) {
          setPreview({ name: file.originalFilename, address: `data:${mime};base64,${content}` });
        } else await shareAttachmentFromBase64(content, file.originalFilename, mime);
      } catch (error) {
        onFailure(parseApiError(error, 'Could not open the attachment.'));
      }
    });

  return (
    <>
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
            accessible
            accessibilityLabel={preview.name}
            resizeMode="contain"
            style={{ width: '100%', height: 240 }}
          />
        </View>
      )}
    </>
  );
}
