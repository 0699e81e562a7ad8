import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildDocumentStyles } from './documentStyles';
import { useDocumentsState, useDocumentViewModels } from './documentViewModels';
import type { BatchRenewalRow } from './renewals';
import { SAVING_RENEWALS } from './renewalViewModel';

/** Renews several documents together. Each has fields for its new number and dates. */
export function BatchRenewalSheet() {
  const styles = useStyles(buildDocumentStyles);
  const { renewals: viewModel } = useDocumentViewModels();
  const { isOpen, rows, results } = useStore(viewModel.store);
  const isSaving = useDocumentsState(({ busy }) => busy.has(SAVING_RENEWALS));
  if (!isOpen) return null;
  const unsent = rows.filter(({ isSent }) => !isSent).length;
  return (
    <SheetWindow title="Review renewals" maxWidth={1080} onClose={() => void viewModel.leave()}>
      <Text style={styles.muted}>
        Document only — no new expense or payment. Edit or remove a row before Save. Rows with conflicts stay Needs
        review; others continue.
      </Text>
      {results.length > 0 && (
        <View role="status" style={styles.box}>
          <Text style={styles.strong}>Save results</Text>
          {results.map(({ id, line }) => (
            <Text key={id || line} style={styles.text}>
              {line}
            </Text>
          ))}
        </View>
      )}
      {rows.map((row) => (
        <RenewalRow key={row.document.id} row={row} />
      ))}
      <SheetFooter>
        <ActionButton
          label="Save renewals"
          accessibilityLabel={isSaving ? 'Saving…' : undefined}
          busy={isSaving}
          disabled={unsent === 0}
          onPress={() => void viewModel.save()}
        />
        <ActionButton
          label={results.length > 0 ? 'Close' : 'Cancel'}
          accessibilityLabel={results.length > 0 ? 'Close renewals' : undefined}
          tone="plain"
          disabled={isSaving}
          onPress={viewModel.close}
        />
      </SheetFooter>
    </SheetWindow>
  );
}

function RenewalRow({ row }: { readonly row: BatchRenewalRow }) {
  const styles = useStyles(buildDocumentStyles);
  const { renewals: viewModel } = useDocumentViewModels();
  const change = (changes: Partial<BatchRenewalRow>) => viewModel.change(row, changes);
  const day = (label: string, value: string, onChange: (date: string) => void) => (
    <View style={styles.field}>
      <DatePickField label={label} value={value} allowEmpty onChange={onChange} />
    </View>
  );
  return (
    <View role="group" aria-label={`${row.plate} · ${row.typeName}`} style={[styles.card, { marginHorizontal: 0 }]}>
      <View style={[styles.row, { justifyContent: 'space-between' }]}>
        <Text style={styles.title}>{`${row.plate} · ${row.typeName}`}</Text>
        <ActionButton label="Remove from batch" tone="danger" onPress={() => viewModel.remove(row)} />
      </View>
      <Text style={styles.muted}>{`Current expiry: ${row.document.expiryDate || '—'}`}</Text>
      {row.reviewReason !== '' && <Text style={styles.error}>{`Needs review: ${row.reviewReason}`}</Text>}
      <View style={styles.fields}>
        <FormTextField
          label={row.isInsurance ? 'Cover note reference' : 'Document number'}
          placeholder={row.isInsurance ? 'Cover note / policy number' : undefined}
          value={row.documentNumber}
          onChangeText={(documentNumber) => change({ documentNumber })}
          containerStyle={styles.field}
        />
        {row.isInsurance ? (
          <>
            <FormTextField
              label="Insurer"
              value={row.insurerName}
              onChangeText={(insurerName) => change({ insurerName })}
              containerStyle={styles.field}
            />
            {day('Issue date', row.issuedDate, (issuedDate) => change({ issuedDate }))}
            {day('Cover start date', row.coverStartDate, (coverStartDate) => change({ coverStartDate }))}
          </>
        ) : (
          day('Issued date', row.issuedDate, (date) => change({ issuedDate: date, coverStartDate: date }))
        )}
        {day('Expiry date', row.expiryDate, (expiryDate) => change({ expiryDate }))}
      </View>
    </View>
  );
}
