import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { classifyDocumentText } from '@/records/documents/classifyDocument';
import {
  BLANK_INTAKE,
  buildDocumentIntake,
  type DocumentIntake,
  type DocumentKind,
} from '@/records/documents/documentIntake';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { isVehicleDocument } from '@/records/documents/fleetPlates';
import {
  type DocumentModule,
  type PendingDocument,
  setPendingFleetDocument,
  setPendingWorkflowDocument,
} from '@/records/documents/pendingDocuments';
import type { VehicleOption } from '@/records/documents/plateSuggestion';
import { applyShareReview, SHARED_DOCUMENT_KINDS } from '@/records/documents/shareCorrections';
import { parseSlipHintsFromText, slipKey } from '@/records/documents/slipHints';
import { isReversedSlip } from '@/records/documents/slipReversals';
import { formatSlipFacts, splitIntoSlips } from '@/records/documents/splitIntoSlips';
import { loadTruckList } from '@/records/trucks/truckList';

import { handoffSharedDocument, takeQueuedShare } from '../sharedDocuments';
import type { SharedInboxItem } from '../sharedInbox';
import { loadForwardedCards, saveForwardedCard, vehicleCardKey } from './forwardedCards';
import { unsuitableFormNote } from './unsuitableFormNote';
import { clearUnconfirmedVehicle, type VehicleLists, withSuggestedVehicle } from './vehicleMatch';

/** One document in the file, as it was read and corrected. A photo can show several. */
export interface SharedFileDocument {
  /** Doesn't change when the user corrects the fields. */
  readonly key: string;
  readonly intake: DocumentIntake;
  /** Everything that was read or typed, even if the chosen type has no field for it. Another type may have one. */
  readonly known: DocumentIntake;
}

interface SharedFileState {
  readonly isReading: boolean;
  /** No text could be read from the file. */
  readonly isUnread: boolean;
  /** One document, which may be blank, or several cards of vehicles on the same photo. */
  readonly papers: readonly SharedFileDocument[];
  readonly vehicles: Loaded<VehicleLists>;
  readonly handedOver: ReadonlySet<string>;
}

export interface SharedFileViewModel extends ViewModel<SharedFileState> {
  readonly file: SharedInboxItem;
  /** Sets the type of all documents in the file. */
  chooseKind(kind: DocumentKind): void;
  change(key: string, change: (intake: DocumentIntake) => DocumentIntake): void;
  remove(key: string): void;
  /** Opens the module that records this document, and fills in its form. Returns true if no other document is left. */
  handOver(moduleId: DocumentModule, key: string): boolean;
}

const NO_VEHICLES: VehicleLists = { trucks: [], trailers: [] };
const BLANK: SharedFileDocument = { key: '', intake: BLANK_INTAKE, known: BLANK_INTAKE };

/** Reads a shared file on the device, lets the user correct the result, and hands each document to its module. */
export function createSharedFileViewModel(token: string, file: SharedInboxItem): SharedFileViewModel {
  const viewModel = createViewModel<SharedFileState>({
    isReading: true,
    isUnread: false,
    papers: [BLANK],
    vehicles: LOADING,
    handedOver: new Set(),
  });
  const { store } = viewModel;
  autoLoadField(viewModel, 'vehicles', {
    dependsOn: ['/trucks', '/trailers'],
    load: async () => {
      const [trucks, trailers] = await Promise.all([
        loadTruckList(token),
        fetchAuthedResource('/trailers', token).then(normalizeApiListResponse),
      ]);
      return { trucks: trucks.flatMap(readVehicle), trailers: trailers.flatMap(readVehicle) };
    },
  });

  /** What the user has chosen and typed before the file was read. */
  let chosen: DocumentKind | null = null;
  let typed: Partial<DocumentIntake> = {};
  /**
   * A photo shows either cards of vehicles or a payment. If the user switches between the two, the other documents wait
   * here.
   */
  let aside: readonly SharedFileDocument[] = [];

  function ofKind(papers: readonly SharedFileDocument[], kind: DocumentKind): readonly SharedFileDocument[] {
    const areCards = papers.length > 1;
    const isOther = areCards ? isMoneyDocumentKind(kind) : aside.length > 1 && !isMoneyDocumentKind(kind);
    const next = isOther ? (aside.length > 0 ? aside : [BLANK]) : papers;
    if (isOther) aside = papers;
    return next.map((paper) => withKind(paper, kind));
  }

  async function read(): Promise<void> {
    const [text, handedOver] = await Promise.all([
      recognizeDocumentTextFromAsset({ uri: file.uri ?? '', name: file.name, file: file.file }).catch(() => ''),
      loadForwardedCards(),
    ]);
    const reading = applyShareReview(readPaper(text), file.shareReview);
    const cards = reading.parts ?? [reading];
    // Payments have no key, because several slips can name the same truck.
    const keys = cards.map((card) =>
      isMoneyDocumentKind(card.kind) || card.kind === 'uncertain' ? '' : vehicleCardKey(card),
    );
    const read = cards.map((card, index) => ({
      // Two cards can have the same details, so the second one gets a number.
      key: keys.indexOf(keys[index] ?? '') === index ? (keys[index] ?? '') : `${keys[index]} ${index}`,
      intake: card,
      known: card,
    }));
    const papers = chosen ? ofKind(read, chosen) : read;
    const [first = BLANK, ...others] = papers;
    const isTyped = Object.keys(typed).length > 0;
    // What the user has typed in the meantime stays. If the file shows several cards, it becomes a document of its own.
    const all =
      isTyped && others.length > 0
        ? [withFields({ ...BLANK, key: 'typed', intake: buildDocumentIntake(chosen ?? 'uncertain') }, typed), ...papers]
        : [withFields(first, typed), ...others];
    store.setState({ isReading: false, isUnread: text.trim() === '', papers: all, handedOver });
  }
  void read();

  return {
    ...viewModel,
    file,

    chooseKind(kind) {
      const { isReading, papers } = store.getState();
      if (isReading) chosen = kind;
      store.setState({ papers: ofKind(papers, kind) });
    },

    change(key, change) {
      const { isReading, papers } = store.getState();
      const next = papers.map((paper) =>
        paper.key === key ? withFields(paper, changedFields(paper.intake, change(paper.intake))) : paper,
      );
      if (isReading && next[0]) typed = changedFields(buildDocumentIntake(next[0].intake.kind), next[0].intake);
      store.setState({ papers: next });
    },

    remove: (key) =>
      store.setState(({ papers }) => ({
        papers: papers.length > 1 ? papers.filter((paper) => paper.key !== key) : papers,
      })),

    handOver(moduleId, key) {
      const { papers, vehicles } = store.getState();
      const paper = papers.find((one) => one.key === key);
      if (!paper) return false;
      const handedOver = new Set([...store.getState().handedOver, key]);
      store.setState({ handedOver });
      if (key) void saveForwardedCard(key);
      const waits = papers.some((one) => !handedOver.has(one.key));
      const { name, mime, uri, file: own } = file;
      const intake = withSuggestedVehicle(paper.intake, vehicles.value ?? NO_VEHICLES);
      const document: PendingDocument = { name, mime, uri, file: own, keepInbox: waits, intake };
      if (moduleId === 'truck-documents') setPendingFleetDocument(document);
      else setPendingWorkflowDocument(moduleId, document);
      // If a card is left, the next review continues with this file.
      if (waits) handoffSharedDocument({ authenticated: true, incoming: file });
      else takeQueuedShare();
      navigateCeoModuleOpen(moduleId);
      return !waits;
    },
  };
}

/**
 * Reads the first slip on the picture that was really paid, because the form takes only one. A note mentions the
 * others.
 */
function readPaper(text: string): DocumentIntake {
  const slips = isVehicleDocument(text) ? [text] : splitIntoSlips(text);
  const hints = slips.map(parseSlipHintsFromText);
  const paid = slips.filter((_, at) => !hints[at]?.isFailed && !isReversedSlip(hints[at] ?? {}, hints));
  // If no payment went through, we use the last slip, because it says why.
  const [first = '', ...others] = paid.length > 0 ? paid : slips.slice(-1);
  const intake = classifyDocumentText(first);
  // The shop's copy and the customer's copy show the same payment.
  const own = slipKey(parseSlipHintsFromText(first));
  const further = others.map(parseSlipHintsFromText).filter((slip) => !own || slipKey(slip) !== own);
  const told = joinFilled(further.map(formatSlipFacts), '; ');
  const notes = [
    told && `This picture shows another slip: ${told}. Record it separately.`,
    unsuitableFormNote(intake, first),
    intake.amountNote ?? '',
  ];
  return { ...intake, amountNote: joinFilled(notes, ' ') || undefined };
}

const MONEY_KINDS: readonly DocumentKind[] = ['balance_transfer', 'personal_expense', 'invoice', 'transaction_receipt'];

export function isMoneyDocumentKind(kind: DocumentKind): boolean {
  return MONEY_KINDS.includes(kind);
}

function withFields(paper: SharedFileDocument, fields: Partial<DocumentIntake>): SharedFileDocument {
  return { ...paper, intake: { ...paper.intake, ...fields }, known: { ...paper.known, ...fields } };
}

/** Changes the type of a document. It then shows only the details that this type has fields for. */
function withKind({ key, known }: SharedFileDocument, kind: DocumentKind): SharedFileDocument {
  const shared = SHARED_DOCUMENT_KINDS.find((each) => each === kind);
  const intake = shared ? applyShareReview(known, { kind: shared }) : { ...known, ...buildDocumentIntake(kind) };
  const { truckPlate, trailerPlate } = intake;
  const isOneOfTwo = Boolean(known.truckPlate && known.trailerPlate);
  const isForVehicle = Boolean(truckPlate || trailerPlate);
  // If only one plate was read, it moves to the field of the new type, truck or trailer.
  const moved = isForVehicle && !isOneOfTwo ? { truckPlate, trailerPlate } : {};
  return {
    key,
    intake: isForVehicle ? clearUnconfirmedVehicle(intake, isOneOfTwo) : intake,
    known: { ...known, ...moved },
  };
}

function changedFields(before: DocumentIntake, now: DocumentIntake): Partial<DocumentIntake> {
  const known: JsonRecord = { ...before };
  return Object.fromEntries(Object.entries(now).filter(([name, value]) => known[name] !== value));
}

const PLATE = fieldList('registration_number', 'registration_name', 'plate_number');

function readVehicle(row: JsonRecord): readonly VehicleOption[] {
  const vehicle = { id: fieldText(row.id), plate: firstFilledText(row, PLATE) };
  return vehicle.id && vehicle.plate ? [vehicle] : [];
}

let latest: { readonly token: string; readonly viewModel: SharedFileViewModel } | null = null;

/** If the same file is opened again, returns the same view model, so that all corrections are still there. */
export function getSharedFileViewModel(token: string, file: SharedInboxItem): SharedFileViewModel {
  const isSame =
    latest?.token === token && latest.viewModel.file.uri === file.uri && latest.viewModel.file.name === file.name;
  if (!latest || !isSame) latest = { token, viewModel: createSharedFileViewModel(token, file) };
  return latest.viewModel;
}

export function clearSharedFileViewModel(): void {
  latest = null;
}
