import { Image, Text, View } from 'react-native';

import { parseApiError } from '@/core/http/errorSentences';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { documentCamera, type PictureSource } from '@/platform/documentCamera';
import { documentPicker, type PickedDocument } from '@/platform/documentPicker';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { validateDocumentFile } from './documentFile';
import type { OpenDocumentForm } from './documentFormInternals';
import { buildDocumentStyles } from './documentStyles';
import { useDocumentViewModels } from './documentViewModels';
import { TruckDocumentDropZone } from './TruckDocumentDropZone';

const REFUSED_ACCESS: Readonly<Record<PictureSource, readonly [title: string, message: string]>> = {
  camera: ['Camera', 'Camera permission is required to take a photo.'],
  gallery: ['Photos', 'Photo library permission is required.'],
};

export function AttachmentBox({ form }: { readonly form: OpenDocumentForm }) {
  const styles = useStyles(buildDocumentStyles);
  const { form: viewModel } = useDocumentViewModels();
  const { file, mode, values } = form;
  const isEdit = mode === 'edit';

  const take = async (chosen: PickedDocument | null) => {
    if (!chosen) return;
    const complaint = validateDocumentFile({ name: chosen.name, type: chosen.mime, size: chosen.size });
    if (complaint) await showAlert('Document', complaint);
    else await viewModel.chooseFile(chosen);
  };
  const browse = async () => {
    try {
      const unnamed = { name: `truck-document-${Date.now()}.pdf`, mime: '' };
      await take(await documentPicker.choose(['image/*', 'application/pdf'], unnamed));
    } catch (error) {
      await showAlert('Document', parseApiError(error, 'Could not pick file.'));
    }
  };
  const photograph = async (source: PictureSource) => {
    try {
      if (!(await documentCamera.requestAccess(source))) return await showAlert(...REFUSED_ACCESS[source]);
      const picture = await documentCamera.takePicture(source);
      if (picture) await viewModel.chooseFile(picture);
    } catch (error) {
      await showAlert('Photo', parseApiError(error, 'Could not pick photo.'));
    }
  };

  return (
    <TruckDocumentDropZone onDroppedFile={(dropped) => void take(dropped)}>
      <View style={styles.box}>
        <Text style={styles.strong}>{isEdit ? 'Upload Document — choose a file to replace' : 'Upload Document'}</Text>
        <View style={styles.row}>
          <ActionButton label="Browse" tone="plain" onPress={() => void browse()} />
          <ActionButton label="Scan / Camera" tone="plain" onPress={() => void photograph('camera')} />
          <ActionButton label="Choose existing" tone="plain" onPress={() => void photograph('gallery')} />
          {file && <ActionButton label="Clear" tone="danger" onPress={viewModel.clearFile} />}
        </View>
        {file ? (
          <View style={styles.row}>
            {file.mime.startsWith('image/') && file.uri !== '' && (
              <Image source={{ uri: file.uri }} accessible accessibilityLabel={file.name} style={styles.thumbnail} />
            )}
            <Text style={styles.text}>{`Selected: ${file.name}`}</Text>
          </View>
        ) : (
          <Text style={styles.muted}>{storedFileText(values.file, isEdit)}</Text>
        )}
      </View>
    </TruckDocumentDropZone>
  );
}

function storedFileText(file: string, isEdit: boolean): string {
  if (!file) return 'No file attached yet.';
  const ways = ' — use Browse, Scan / Camera, or Choose existing to replace';
  return `Current file: ${file}${isEdit ? ways : ''}`;
}
