import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useContext, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { NewVisitContext } from '@/core/navigation/newVisit';
import { canMutateByRole, isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { canDeleteRecords, canEditRecords } from '@/navigation/roles/recordRights';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { getBuildSetting } from '@/platform/buildConfig';
import { openWebPage } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { BatchRenewalSheet } from './BatchRenewalSheet';
import { DocumentCard } from './DocumentCard';
import { DocumentForm } from './DocumentForm';
import {
  type DocumentListRow,
  type DocumentListView,
  documentListMessages,
  documentListRowId,
  useDocumentListView,
} from './documentListView';
import { canRenewDocument } from './documentRules';
import { exportDocuments } from './documentSheets';
import { buildDocumentStyles } from './documentStyles';
import { CHECKING_DOCUMENTS } from './documentsState';
import {
  createDocumentViewModels,
  DocumentViewModelsContext,
  useDocumentsState,
  useDocumentViewModels,
} from './documentViewModels';
import { FleetSummary } from './FleetSummary';
import { MasterSheet } from './MasterSheet';
import { ComplianceTruckCard, MissingDocumentsCard } from './MissingCards';
import { openFormFromSharedDocument } from './openFormFromSharedDocument';
import { WaitingCards } from './WaitingCards';

type ModuleProps = AppScreenProps['TruckDocumentsModule'];

const FILTERS = [
  { value: 'all', label: 'All' },
  { value: 'expiring', label: 'Expiring 30d' },
  { value: 'expired', label: 'Expired' },
  { value: 'missing', label: 'Missing' },
] as const;

/** The button to highlight, if another screen has opened this one for a certain action. */
type PointedAction = 'batch-renew-preview' | 'tiramis-check' | 'verify-tiramis' | '';

/** The documents of trucks and trailers: which ones expire, which are missing, and the form to add them. */
export function TruckDocumentsModule({ initialTruckId = '', ...props }: ModuleProps) {
  const { token } = useAuth();
  if (!token) return null;
  return <Papers key={`${token} ${initialTruckId}`} token={token} truckId={initialTruckId} {...props} />;
}

interface PapersProps extends Omit<ModuleProps, 'initialTruckId'> {
  readonly token: string;
  readonly truckId: string;
}

function Papers({
  token,
  truckId,
  initialTruckLabel,
  initialTruckDocumentFilter = 'all',
  initialOpenAction = '',
  initialQuery = '',
  opening,
  isModuleTabActive = true,
}: PapersProps) {
  const styles = useStyles(buildDocumentStyles);
  const newVisit = useContext(NewVisitContext);
  const [viewModels] = useState(() =>
    createDocumentViewModels(token, truckId, initialTruckDocumentFilter, initialTruckLabel),
  );
  const [pointed, setPointed] = useState<PointedAction>('');
  useAutoReload(viewModels.list);
  // A document shared from another app opens here only if this tab is visible and shows the whole fleet.
  const takesShared = isModuleTabActive && !truckId;
  useFocusEffect(
    useCallback(() => {
      if (takesShared) void openFormFromSharedDocument(viewModels.form);
    }, [viewModels, takesShared]),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: each opening counts once
  useEffect(() => {
    if (!newVisit && initialQuery.trim() === '') return;
    viewModels.list.setFilter(initialTruckDocumentFilter, '');
    viewModels.list.store.setState({ search: initialQuery });
  }, [viewModels, opening]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another action or a new visit counts
  useEffect(() => {
    const action = initialOpenAction.trim();
    if (action === 'missing-document-only') {
      viewModels.list.setFilter('missing');
      setPointed('');
    } else if (isPointed(action)) {
      viewModels.list.setFilter(initialTruckDocumentFilter === 'expiring' ? 'expiring' : 'expired');
      setPointed(action);
    }
    // `initialTruckDocumentFilter` isn't a dependency: if only this filter changes, the user's own filter stays.
  }, [viewModels, initialOpenAction, newVisit]);

  return (
    <DocumentViewModelsContext value={viewModels}>
      <View style={truckId ? undefined : styles.screen}>
        <PapersList truckLabel={initialTruckLabel} pointed={pointed} />
        <BatchRenewalSheet />
        <MasterSheet />
      </View>
    </DocumentViewModelsContext>
  );
}

function isPointed(action: string): action is PointedAction {
  return ['batch-renew-preview', 'tiramis-check', 'verify-tiramis'].includes(action);
}

interface PapersListProps {
  readonly truckLabel?: string;
  readonly pointed: PointedAction;
}

function PapersList({ truckLabel, pointed }: PapersListProps) {
  const styles = useStyles(buildDocumentStyles);
  const { currentRole } = useAuth();
  const { list, form: formViewModel } = useDocumentViewModels();
  const viewport = useRef<RowListHandle>(null);
  const opening = useStore(formViewModel.store, ({ form }) => form?.opening);
  const shown = useDocumentListView();
  const mayMutate = canMutateByRole(currentRole);
  const isOwner = isTruckOwnerRole(currentRole);
  const canEdit = !isOwner && canEditRecords(currentRole, mayMutate);
  const canDelete = !isOwner && canDeleteRecords(currentRole, mayMutate);
  const renewable = canEdit ? shown.renewable : [];
  // The form opens above the list, so scroll up to it.
  useEffect(() => {
    if (opening) viewport.current?.scrollToTop();
  }, [opening]);

  const { papers } = shown;
  const card = (index: number) => {
    if (papers.kind === 'summary') {
      const truck = papers.rows[index];
      return truck ? <ComplianceTruckCard key={truck.truckId} truck={truck} /> : null;
    }
    if (papers.kind === 'missing') {
      const row = papers.rows[index];
      return row ? <MissingDocumentsCard key={row.truck.id} row={row} canIgnore={!isOwner} /> : null;
    }
    const document = papers.rows[index];
    return document ? (
      <DocumentCard
        key={document.id}
        document={document}
        truckPlate={shown.trucks.get(document.truckId)?.plate}
        canEdit={canEdit}
        canDelete={canDelete}
        isSelectable={shown.isRenewalList && canEdit && canRenewDocument(document)}
      />
    ) : null;
  };
  const rows: readonly DocumentListRow[] = papers.rows;
  const head = <PapersHead shown={shown} truckLabel={truckLabel} pointed={pointed} renewable={renewable} />;
  const verdict = documentListMessages(shown, list.truckId);
  const empty = <Text style={[styles.muted, styles.waiting]}>{verdict.empty}</Text>;

  // A truck's own page scrolls as a whole, so this list must not scroll by itself.
  if (list.truckId) {
    return (
      <View>
        {head}
        {rows.length > 0 ? rows.map((_row, index) => card(index)) : empty}
      </View>
    );
  }
  return (
    <RowList
      ref={viewport}
      items={rows}
      keyOf={(row, index) => documentListRowId(row) || String(index)}
      renderItem={(_row, index) => card(index)}
      header={head}
      empty={empty}
      bottomSpace={24}
    />
  );
}

interface PapersHeadProps extends PapersListProps {
  readonly shown: DocumentListView;
  readonly renewable: DocumentListView['renewable'];
}

function PapersHead({ shown, truckLabel, pointed, renewable }: PapersHeadProps) {
  const styles = useStyles(buildDocumentStyles);
  const { isWide } = useLayoutBreakpoint();
  const { list, form: formViewModel } = useDocumentViewModels();
  const form = useStore(formViewModel.store, (state) => state.form);
  const { filter, search, compliance, documents, tiramisResults } = useDocumentsState((state) => ({
    filter: state.filter,
    search: state.search,
    compliance: state.compliance.value,
    documents: state.documents,
    tiramisResults: state.tiramisResults,
  }));
  const [isExporting, setExporting] = useState(false);
  const { papers, trucks, isKnown } = shown;
  const leave = async (format: 'pdf' | 'xlsx') => {
    setExporting(true);
    const plate = list.truckId ? truckLabel || trucks.get(list.truckId)?.plate || '' : null;
    await exportDocuments(format, { filter, shown: papers, trucks, truckPlate: plate });
    setExporting(false);
  };
  const exportButton = (label: string, format: 'pdf' | 'xlsx') => (
    <ExportButton
      label={isExporting ? 'Export…' : label}
      busy={isExporting}
      disabled={!isKnown || papers.rows.length === 0}
      onPress={() => void leave(format)}
    />
  );
  const exports = (
    <View style={styles.row}>
      {exportButton('Export PDF', 'pdf')}
      {exportButton('Export Excel', 'xlsx')}
    </View>
  );
  const verdict = documentListMessages(shown, list.truckId);
  return (
    <View style={styles.head}>
      <WaitingCards />
      {compliance && <FleetSummary compliance={compliance} />}
      <FilterChips<TruckDocumentFilter>
        label="Documents shown"
        choices={FILTERS}
        chosen={filter}
        onChoose={(next) => list.setFilter(next)}
      />
      {filter !== 'all' && (
        <Text style={[styles.muted, styles.inset]}>
          Expiring, expired, and missing reminders include active trucks only. Use All to see documents on inactive
          trucks.
        </Text>
      )}
      <View style={[styles.row, styles.inset]}>
        {!form && !list.truckId && (
          <SearchTextField
            value={search}
            onChangeText={(text) => list.store.setState({ search: text })}
            placeholder="Search truck/trailer plate, chassis, or document number…"
            autoCapitalize="none"
            autoCorrect={false}
            containerStyle={isWide ? { flex: 1 } : styles.wide}
          />
        )}
        {isWide && exports}
        {!form && (
          <ActionButton label="+ Add document" onPress={formViewModel.openNew} style={!isWide && styles.wide} />
        )}
        {!isWide && exports}
      </View>
      {search.trim() !== '' && (
        <Text style={[styles.muted, styles.inset]}>{`Showing documents matching: ${search.trim()}`}</Text>
      )}
      {form && <DocumentForm form={form} />}
      {!form && renewable.length > 0 && <BatchBar renewable={renewable} pointed={pointed} />}
      {tiramisResults.length > 0 && (
        <View role="status" style={[styles.card, { marginBottom: 0 }]}>
          <Text style={styles.strong}>TIRAMIS check results</Text>
          {tiramisResults.map(({ id, line }) => (
            <Text key={id || line} style={styles.text}>
              {line}
            </Text>
          ))}
        </View>
      )}
      {documents.status === 'loading' && <Spinner style={styles.waiting} />}
      <ReadFailure message={shown.failure} style={styles.inset} onRetry={list.load} />
      {verdict.lines.map((line) => (
        <Text key={line} style={[styles.text, styles.inset]}>
          {line}
        </Text>
      ))}
    </View>
  );
}

function BatchBar({ renewable, pointed }: Pick<PapersHeadProps, 'renewable' | 'pointed'>) {
  const styles = useStyles(buildDocumentStyles);
  const { list, renewals } = useDocumentViewModels();
  const selection = useDocumentsState((state) => state.selected);
  const selected = renewable.filter(({ id }) => selection.has(id));
  const isChecking = useDocumentsState(({ busy }) => busy.has(CHECKING_DOCUMENTS));
  const portal = getBuildSetting('tiramisPortal');
  const point = (action: PointedAction) => pointed === action && styles.highlighted;
  return (
    <View style={[styles.row, styles.inset]}>
      <ActionButton
        label={`Select all in this list (${renewable.length})`}
        tone="plain"
        onPress={() => list.store.setState({ selected: new Set(renewable.map(({ id }) => id).filter(Boolean)) })}
      />
      <ActionButton
        label={`Review renewals (${selected.length})`}
        disabled={selected.length === 0}
        onPress={() => renewals.open(renewable)}
        style={point('batch-renew-preview')}
      />
      <ActionButton
        label={isChecking ? 'Checking…' : 'Check now'}
        tone="plain"
        disabled={isChecking || selected.length === 0}
        onPress={() => void list.checkInTiramis(selected.map(({ id }) => id))}
        style={point('tiramis-check')}
      />
      {portal !== '' && (
        <ActionButton
          label="Verify in TIRAMIS"
          tone="plain"
          onPress={() => void openWebPage(portal)}
          style={point('verify-tiramis')}
        />
      )}
    </View>
  );
}
