import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import type { EmployeeDocumentsPanelProps } from '@/hr/shell/hrPanelProps';
import { openExternalUrl } from '@/platform/links';
import { callableTanzanianPhone } from '@/records/users/callablePhone';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction, confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose, useCloseIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { NOTHING_TOLD, Notice } from '@/ui/pages/Notice';
import { createDocumentUploadViewModel, type DocumentUploadViewModel } from './documentUploadViewModel';
import { EmployeePhoto } from './EmployeePhoto';
import { createEmployeeDocumentsViewModel } from './employeeDocumentsViewModel';
import {
  documentCountLabel,
  documentExpiryLabel,
  documentTypeLabel,
  type EmployeeDocument,
  readEmployeeDocument,
} from './hrDocuments';
import { PaperFacts } from './PaperFacts';

export function EmployeeDocumentsPanel(props: EmployeeDocumentsPanelProps) {
  return <Papers key={`${props.token} ${props.employee.id}`} {...props} />;
}

function Papers(props: EmployeeDocumentsPanelProps) {
  const { token, employee, mode, canUpload, canManagePhoto, onClose, onChanged, onFailed } = props;
  const styles = useStyles(buildCardPageStyles);
  const { id, fullName, hasPhoto } = employee;
  const [told, setTold] = useState(NOTHING_TOLD);
  const tell = (text: string, isError: boolean) => {
    setTold({ text, isError });
    if (isError) onFailed(text);
  };
  const [viewModel] = useState(() => createEmployeeDocumentsViewModel(token, employee, tell, onChanged));
  const [upload] = useState(() => {
    const created = createDocumentUploadViewModel(token, tell, onChanged);
    created.showEmployee(id);
    return created;
  });
  // An upload goes on after the panel has closed, but its file is no longer selected.
  useEffect(() => () => upload.store.setState({ paper: null }), [upload]);
  const { busy } = useStore(viewModel.store);
  const close = useCloseIfAllowed(onClose);
  const changing = busy.get('change');
  const isUploading = useStore(upload.store, (state) => state.busy.has('upload'));
  const isBusy = changing !== undefined || isUploading;
  const documents = employee.documents.map(readEmployeeDocument);

  async function remove(document: EmployeeDocument) {
    const isSure = await confirmAction(
      `Delete ${document.name}?`,
      `It will be deleted from ${fullName}'s documents. You can't undo this.`,
      { confirmText: 'Delete', destructive: true },
    );
    if (isSure) await viewModel.remove(document);
  }

  return (
    <>
      <FormScrollView style={styles.screen} contentContainerStyle={[styles.content, styles.form]}>
        <View style={styles.links}>
          <ActionButton tone="quiet" icon="arrow-back" label="Back to employees" onPress={close} />
        </View>
        <View style={own.person}>
          <EmployeePhoto token={token} employeeId={id} fullName={fullName} hasPhoto={hasPhoto} />
          <View style={own.facts}>
            <Text role="heading" style={styles.heading}>
              {fullName}
            </Text>
            <Text style={styles.hint}>{employee.employeeCode || 'No employee number'}</Text>
            <Phone saved={employee.phone} />
          </View>
          {canManagePhoto && (
            <ActionButton
              tone="plain"
              label={hasPhoto ? 'Replace photo' : 'Add photo'}
              busy={changing === 'photo'}
              disabled={isBusy}
              onPress={() => void viewModel.choosePhoto()}
            />
          )}
        </View>
        <Text role="heading" style={styles.heading}>
          {`${mode === 'add' ? 'Add document' : 'Documents'} · ${documentCountLabel(documents.length)}`}
        </Text>
        {employee.requirementsConfigured && employee.missingDocuments.length > 0 && (
          <Text style={styles.error}>{`Missing: ${employee.missingDocuments.map(documentTypeLabel).join(', ')}`}</Text>
        )}
        {mode === 'add' && canUpload && <SaveDocument viewModel={upload} fullName={fullName} isBusy={isBusy} />}
        {documents.length === 0 && <Text style={styles.hint}>No documents</Text>}
        {documents.map((document) => (
          <DocumentLine
            key={document.id}
            document={document}
            onView={() => void viewModel.open(document, 'view')}
            onDownload={() => void viewModel.open(document, 'download')}
            onDelete={canUpload ? () => void remove(document) : undefined}
            isBusy={isBusy}
            opening={busy.get(`open ${document.id}`)}
          />
        ))}
        {mode === 'view' && canUpload && <SaveDocument viewModel={upload} fullName={fullName} isBusy={isBusy} />}
        {!canUpload && <Text style={styles.error}>You can view documents. You cannot upload or delete them.</Text>}
      </FormScrollView>
      {/* Below the scrolling page, so that the message is visible wherever the pressed button is. */}
      {told.text !== '' && (
        <View style={styles.banner}>
          <Notice message={told} />
        </View>
      )}
    </>
  );
}

function Phone({ saved }: { readonly saved: string }) {
  const styles = useStyles(buildCardPageStyles);
  const phone = callableTanzanianPhone(saved);
  if (phone.error !== undefined) return <Text style={styles.error}>{phone.error}</Text>;
  return (
    <View style={styles.links}>
      <ActionButton
        tone="quiet"
        icon="call-outline"
        label={`Call ${phone.display}`}
        onPress={() => void openExternalUrl(`tel:${phone.tel}`).catch(() => {})}
      />
    </View>
  );
}

interface DocumentLineProps {
  readonly document: EmployeeDocument;
  readonly isBusy: boolean;
  /** The button, "view" or "download", that is loading the file. */
  readonly opening: string | undefined;
  onView(): void;
  onDownload(): void;
  /** Undefined if the user may only view documents. */
  readonly onDelete: (() => void) | undefined;
}

function DocumentLine({ document, isBusy, opening, onView, onDownload, onDelete }: DocumentLineProps) {
  const styles = useStyles(buildCardPageStyles);
  const today = useCurrentDay(businessDay);
  const { name, type, uploadedOn, expiryDate } = document;
  const facts = [
    documentTypeLabel(type),
    `uploaded ${uploadedOn || 'date not recorded'}`,
    documentExpiryLabel(expiryDate, today),
  ];
  return (
    <View role="group" aria-label={name} style={[styles.card, own.line]}>
      <View style={own.facts}>
        <Text style={styles.strong}>{name}</Text>
        <Text style={styles.hint}>{facts.join(' · ')}</Text>
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="quiet"
          label="View"
          accessibilityLabel={`View ${name}`}
          busy={opening === 'view'}
          onPress={onView}
        />
        <ActionButton
          tone="quiet"
          label="Download"
          accessibilityLabel={`Download ${name}`}
          busy={opening === 'download'}
          onPress={onDownload}
        />
        {onDelete && (
          <ActionButton
            tone="danger"
            label="Delete"
            accessibilityLabel={`Delete ${name}`}
            disabled={isBusy}
            onPress={onDelete}
          />
        )}
      </View>
    </View>
  );
}

interface SaveDocumentProps {
  readonly viewModel: DocumentUploadViewModel;
  readonly fullName: string;
  readonly isBusy: boolean;
}

function SaveDocument({ viewModel, fullName, isBusy }: SaveDocumentProps) {
  const styles = useStyles(buildCardPageStyles);
  const { paper, problem, busy } = useStore(viewModel.store);
  useBeforeClose(() => !paper || busy.has('upload') || confirmDiscard('document'));
  return (
    <View role="group" aria-label="Save a document" style={styles.card}>
      <Text role="heading" style={styles.strong}>{`Save a document for ${fullName}`}</Text>
      <PaperFacts viewModel={viewModel} />
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label={paper ? `Selected · ${paper.name}` : 'Choose PDF or photo'}
          onPress={() => void viewModel.pick('files')}
        />
      </View>
      <FieldError message={problem} />
      {paper && <Text style={styles.hint}>{`${paper.name} is selected for ${fullName}. It is not saved yet.`}</Text>}
      <ActionButton
        label="Save document"
        busy={busy.has('upload')}
        disabled={isBusy || !paper}
        onPress={() => void viewModel.upload(fullName)}
        style={styles.send}
      />
    </View>
  );
}

const own = StyleSheet.create({
  person: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.md },
  facts: { flexGrow: 1, flexBasis: 200, maxWidth: '100%' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
});
