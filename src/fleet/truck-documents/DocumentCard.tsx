import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { openWebPage } from '@/platform/links';
import { documentSubjectLabels, type TruckDocument, trailerPlateNeedsReview } from '@/records/trucks/truckDocument';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { Spinner } from '@/ui/icons/Spinner';
import { canRenewDocument, expiryBadge } from './documentRules';
import { badgeColours, buildDocumentStyles } from './documentStyles';
import { CHANGING_DOCUMENTS, CHECKING_DOCUMENTS } from './documentsState';
import { useDocumentsState, useDocumentViewModels } from './documentViewModels';
import { isInsurance } from './renewals';

interface DocumentCardProps {
  readonly document: TruckDocument;
  readonly truckPlate?: string;
  readonly canEdit: boolean;
  readonly canDelete: boolean;
  /** The document can be renewed together with others. */
  readonly isSelectable: boolean;
}

export const DocumentCard = memo(function DocumentCard({
  document,
  truckPlate,
  canEdit,
  canDelete,
  isSelectable,
}: DocumentCardProps) {
  const styles = useStyles(buildDocumentStyles);
  const { palette } = usePremiumTheme();
  const { isWide } = useLayoutBreakpoint();
  const { list, form } = useDocumentViewModels();
  const isChecking = useDocumentsState(({ busy }) => busy.has(CHECKING_DOCUMENTS));
  const isChanging = useDocumentsState(({ busy }) => busy.has(CHANGING_DOCUMENTS));
  const hasHistory = useDocumentsState((state) => state.history?.documentId === document.id);
  const badge = expiryBadge(document);
  const { titlePlate, lines } = documentSubjectLabels(document, truckPlate);
  const { typeName, issuedDate, expiryDate, documentNumber } = document;
  const money = joinFilled([document.providerName, document.supplierName, amountText(document.amount)], ' · ');
  return (
    <View style={styles.card}>
      <View style={isWide && styles.line}>
        <View style={styles.column}>
          {isSelectable && <RenewalChoice document={document} />}
          <View style={styles.row}>
            <Text style={styles.title}>{keepFactsTogether(`${typeName || 'Document'} · ${titlePlate}`)}</Text>
            <Text style={[styles.badge, badgeColours(palette, badge)]}>{badge}</Text>
          </View>
          {lines.map((line) => (
            <Text key={line} style={styles.muted}>
              {line}
            </Text>
          ))}
        </View>
        <View style={[styles.column, isWide && { flex: 1.5 }]}>
          {trailerPlateNeedsReview(document) && (
            <Text style={styles.warning}>
              Needs review: Confirm trailer plate before treating this as current trailer cover.
            </Text>
          )}
          <Text style={styles.text}>
            {`Issued ${issuedDate || '—'} → ${expiryDate ? `Expires ${expiryDate}` : 'No expiry date'}`}
          </Text>
          {badge === 'Starts later' && <Text style={styles.muted}>{`Validity starts on ${issuedDate}`}</Text>}
          {documentNumber !== '' && <Text style={styles.muted}>{`Document number: ${documentNumber}`}</Text>}
          {money !== '' && <Text style={styles.muted}>{keepFactsTogether(money)}</Text>}
          {document.expenseId === '' && <Text style={styles.muted}>Document only — no new expense posted</Text>}
          {document.notes !== '' && <Text style={styles.muted}>{`Notes: ${document.notes}`}</Text>}
        </View>
        <View style={[styles.actions, isWide && { width: 400, justifyContent: 'flex-end' }]}>
          {document.fileLink !== '' && (
            <SmallButton label="View file" onPress={() => void openWebPage(document.fileLink)} />
          )}
          {canEdit && <SmallButton label="Edit" onPress={() => form.startEdit(document)} />}
          {canEdit && canRenewDocument(document) && (
            <SmallButton label="Renew Document" onPress={() => form.startRenew(document)} />
          )}
          {canEdit && isInsurance(typeName) && (
            <SmallButton
              label="Check now"
              disabled={isChecking}
              onPress={() => void list.checkInTiramis([document.id])}
            />
          )}
          <SmallButton label="History" onPress={() => void list.loadHistory(document.id)} />
          {canDelete && (
            <SmallButton
              label="Delete"
              destroys
              disabled={isChanging}
              onPress={() => void list.deleteDocument(document)}
            />
          )}
        </View>
      </View>
      {hasHistory && <HistoryBox />}
    </View>
  );
});

/** If the server's amount isn't a number, we show it unchanged. */
function amountText(amount: string): string {
  const value = amountValue(amount);
  return amount && (Number.isNaN(value) ? `TZS ${amount}` : formatMoney(value));
}

function RenewalChoice({ document }: { readonly document: TruckDocument }) {
  const styles = useStyles(buildDocumentStyles);
  const { store } = useDocumentViewModels().list;
  const isSelected = useStore(store, ({ selected }) => selected.has(document.id));
  const toggle = () =>
    store.setState(({ selected }) => {
      const next = new Set(selected);
      if (!next.delete(document.id)) next.add(document.id);
      return { selected: next };
    });
  return (
    <CheckPressable aria-label="Include in batch renewal" checked={isSelected} onPress={toggle} style={styles.checkbox}>
      <View style={styles.tick}>{isSelected && <Text style={styles.tickMark}>✓</Text>}</View>
      <Text style={styles.text}>Include in batch renewal</Text>
    </CheckPressable>
  );
}

function HistoryBox() {
  const styles = useStyles(buildDocumentStyles);
  const history = useDocumentsState((state) => state.history);
  if (!history) return null;
  const { entries } = history;
  return (
    <View style={styles.box}>
      <Text style={styles.strong}>Change history</Text>
      {entries.status === 'loading' && <Spinner />}
      {entries.status === 'failed' && <Text style={styles.error}>{entries.message}</Text>}
      {entries.value?.length === 0 && <Text style={styles.muted}>No history yet.</Text>}
      {entries.value?.map(({ id, line, fileLink, isPrevious }) => (
        <View key={id} style={styles.row}>
          <Text style={styles.text}>{line}</Text>
          {fileLink !== '' && (
            <ActionButton
              label={isPrevious ? 'Open previous attachment' : 'Open attachment'}
              tone="quiet"
              onPress={() => void openWebPage(fileLink)}
            />
          )}
        </View>
      ))}
    </View>
  );
}
