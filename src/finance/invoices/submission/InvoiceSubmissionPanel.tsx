import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { invoiceSubmissionBadge } from '@/records/invoices/submissionBadge';
import type { OpenList } from '@/resource-list/contract/openList';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';

import { FollowUpForm } from './FollowUpForm';
import { SubmissionInputs } from './InvoiceSubmissionFields';
import { formatInvoiceSubmission, type InvoiceSubmission, type InvoiceSubmissionListPatch } from './invoiceSubmission';
import { createInvoiceSubmissionViewModel, type InvoiceSubmissionViewModel } from './invoiceSubmissionViewModel';

interface InvoiceSubmissionPanelProps {
  readonly token: string;
  readonly invoiceId: string;
  readonly item: JsonRecord;
  readonly canEdit: boolean;
  /** Called after every save with the changed fields of the invoice's row. */
  onSaved(patch: InvoiceSubmissionListPatch): void;
}

/** Kept while the list is open, so that typed dates are still there after an invoice's details were hidden. */
const viewModelsOf = memoizeByObject((_list: OpenList) => new Map<string, InvoiceSubmissionViewModel>());

function getViewModel(
  list: OpenList,
  { token, invoiceId, onSaved }: InvoiceSubmissionPanelProps,
): InvoiceSubmissionViewModel {
  const viewModels = viewModelsOf(list);
  const key = `${token} ${invoiceId}`;
  const viewModel = viewModels.get(key) ?? createInvoiceSubmissionViewModel(token, invoiceId, onSaved);
  viewModels.set(key, viewModel);
  return viewModel;
}

/** How an invoice and its documents were delivered, and when to remind the customer to pay. */
export function InvoiceSubmissionPanel(props: InvoiceSubmissionPanelProps) {
  const { token, invoiceId } = props;
  return <Panel key={`${token} ${invoiceId}`} {...props} />;
}

function Panel(props: InvoiceSubmissionPanelProps) {
  const { item, canEdit } = props;
  const styles = useStyles(buildStyles);
  const list = useOpenList();
  const [viewModel] = useState(() => getViewModel(list, props));
  const { view, isSaving, error, success } = useStore(viewModel.store);
  useEffect(() => void viewModel.load(), [viewModel]);
  return (
    <View style={styles.panel}>
      <Text role="heading" style={styles.title}>
        {joinFilled(['Submission', badgeOf(item, view)], ' · ')}
      </Text>
      <Text style={styles.text}>
        Submitted is not Paid. Invoice date, invoice submitted date, and documents submitted date stay separate.
        Follow-up is an internal reminder on the date you choose. It does not change payment terms or email the
        customer.
      </Text>
      {view && <Submission viewModel={viewModel} view={view} canEdit={canEdit} />}
      {!view && !error && <Spinner />}
      {canEdit && view && (
        <>
          <ActionButton
            label="Save submission"
            accessibilityLabel={isSaving ? 'Saving...' : undefined}
            busy={isSaving}
            onPress={() => void viewModel.saveSubmission()}
            style={styles.save}
          />
          <FollowUpForm viewModel={viewModel} view={view} />
        </>
      )}
      {success !== '' && (
        <Text accessibilityLiveRegion="polite" style={[styles.text, styles.good]}>
          {success}
        </Text>
      )}
      <FieldError message={error} />
    </View>
  );
}

/** The status label from the server, or else one worked out from the row. */
function badgeOf(item: JsonRecord, view: InvoiceSubmission | null): string | null {
  if (view && view.label !== null) return view.label;
  return invoiceSubmissionBadge({
    ...item,
    invoice_submitted_on: view?.fields.invoice_submitted_on || item.invoice_submitted_on,
    follow_up_on: view?.followUpOn || item.follow_up_on,
  });
}

interface SubmissionProps {
  readonly viewModel: InvoiceSubmissionViewModel;
  readonly view: InvoiceSubmission;
  readonly canEdit: boolean;
}

function Submission({ viewModel, view, canEdit }: SubmissionProps) {
  const styles = useStyles(buildStyles);
  const form = useStore(viewModel.store, (state) => state.form);
  const isSaving = useStore(viewModel.store, (state) => state.isSaving);
  const { contactedOn, followUpOn, reminderWarning, documents } = view;
  return (
    <>
      <Text style={styles.strong}>{formatInvoiceSubmission(view)}</Text>
      {reminderWarning !== '' && <Text style={[styles.text, styles.bad]}>{reminderWarning}</Text>}
      <SubmissionInputs value={form} onChange={viewModel.change} readOnly={!canEdit} />
      <View>
        <Text style={styles.text}>
          {`Actual invoice submission date: ${view.fields.invoice_submitted_on || 'Not recorded'}`}
        </Text>
        <Text style={styles.text}>{`Date the customer was contacted: ${contactedOn || 'Not recorded'}`}</Text>
        <Text style={styles.text}>{`Next follow-up date: ${followUpOn || 'Not started'}`}</Text>
      </View>
      {documents.map(({ routeDocumentId, label, submittedOn }) => (
        <DatePickField
          key={routeDocumentId}
          label={`${label} submitted`}
          value={submittedOn}
          onChange={(day) => void viewModel.saveDocument(routeDocumentId, day)}
          allowEmpty
          disabled={!canEdit || isSaving}
        />
      ))}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    strong: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '600', color: palette.ink },
    save: { alignSelf: 'flex-start' },
    good: { color: palette.success },
    bad: { color: palette.danger },
  });
