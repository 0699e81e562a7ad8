import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { CameraRefused, photoLeftFor, takePhotoFor } from '@/core/camera/photoFor';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { appRelease } from '@/core/release/appRelease';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { ChoiceRow } from '../ChoiceRow';
import { DriverNotice } from '../DriverNotice';
import type { TripDocumentsProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { KeptPicture } from '../KeptPicture';
import { RequestButton } from '../RequestButton';
import { DocumentPageCropEditor } from './DocumentPageCropEditor';
import {
  addTripPage,
  changeTripPages,
  DOCUMENT_KINDS,
  documentsOf,
  readTripPages,
  removeTripPages,
  type TripDocumentPage,
  tripDocuments,
} from './tripPages';
import { closedRoadWords, readRefusal, uploadTripPages } from './uploadTripPages';

/** Photographs the papers of a route and hands them in. Until the office has all pages, they stay on the phone. */
export function DriverTripDocumentsPanel(props: TripDocumentsProps) {
  return <TripDocuments key={`${props.token} ${props.routeId}`} {...props} />;
}

function TripDocuments(props: TripDocumentsProps) {
  const { routeId, onCroppingChange } = props;
  const { t } = useDriverLanguage();
  const [photo, setPhoto] = useState('');
  const [guard, isScanning] = useActionGuard();
  const tellCropping = useEffectEvent((isCropping: boolean) => onCroppingChange?.(isCropping));
  useEffect(() => tellCropping(photo !== ''), [photo]);
  useEffect(() => {
    void readTripPages(routeId);
    void photoLeftFor(`route ${routeId}`).then((left) => left && setPhoto(left.location));
  }, [routeId]);

  const scan = () =>
    guard(async () => {
      try {
        const taken = await takePhotoFor(`route ${routeId}`);
        if (taken) setPhoto(taken.location);
      } catch (error) {
        void showAlert(
          'Camera',
          error instanceof CameraRefused
            ? 'Allow camera to scan the signed note or receipt.'
            : t('Kamera haikufunguka. Jaribu tena.', 'The camera could not be opened. Try again.'),
        );
      }
    });

  if (photo) {
    return (
      <DocumentPageCropEditor
        key={photo}
        uri={photo}
        onRetake={() => {
          setPhoto('');
          void scan();
        }}
        onCancel={() => setPhoto('')}
        onSave={async (page) => {
          await addTripPage(routeId, page);
          setPhoto('');
        }}
      />
    );
  }
  return <Pages {...props} isScanning={isScanning} onScan={() => void scan()} />;
}

interface PagesProps extends TripDocumentsProps {
  readonly isScanning: boolean;
  onScan(): void;
}

function Pages({ token, routeId, routeStatus, tripStatus, isScanning, onScan }: PagesProps) {
  const styles = useStyles(buildDriverStyles);
  const { draft, isUploading, progress, told, confirmed } = documentsOf(routeId, useStore(tripDocuments));
  const [expenseId, setExpenseId] = useState('');
  const refusal = useRefusal(token, routeId, `${routeStatus} ${tripStatus}`);
  const blocked = closedRoadWords({ routeStatus, tripStatus }) || refusal;
  const { pages, kind } = draft;
  const count = (number: number) => `(${number} ${number === 1 ? 'page' : 'pages'})`;
  return (
    <FormScrollView contentContainerStyle={styles.column}>
      <View>
        <Text role="heading" style={styles.title}>
          Documents
        </Text>
        <Text style={styles.muted}>
          {`${appRelease().label}. Capture, crop, Save page, then Upload to trip. Drafts stay on this phone through retry and relaunch until upload is confirmed.`}
        </Text>
      </View>
      {pages.length > 0 && (
        <Text role="status" style={styles.warning}>
          {`On this phone — not uploaded yet / Ipo simu hii — bado haijapakiwa ${count(pages.length)}`}
        </Text>
      )}
      {confirmed > 0 && (
        <Text role="status" style={styles.text}>
          {`Uploaded to trip / Imepakiwa kwenye safari ${count(confirmed)}. This is not a local draft.`}
        </Text>
      )}
      <ChoiceRow
        label="Document kind"
        choices={DOCUMENT_KINDS.map((value) => ({ value, label: value.replaceAll('_', ' ') }))}
        chosen={kind}
        onChoose={(next) => void changeTripPages(routeId, (now) => ({ ...now, kind: next }))}
      />
      {kind === 'delivery_note_pod' ? (
        <Text style={styles.muted}>Receiver identity · Optional</Text>
      ) : (
        <LinkedExpense token={token} routeId={routeId} chosen={expenseId} onChoose={setExpenseId} />
      )}
      <ActionButton
        tone={pages.length === 0 ? 'primary' : 'plain'}
        icon="camera"
        label={pages.length === 0 ? 'Scan / Piga picha' : 'Add page / Ongeza ukurasa'}
        busy={isScanning}
        style={styles.big}
        onPress={onScan}
      />
      {pages.map((page, index) => (
        <DraftPage key={page.picture} routeId={routeId} page={page} number={index + 1} />
      ))}
      {blocked !== '' && (
        <Text role="alert" style={styles.warning}>
          {`${blocked} Drafts stay on this phone.`}
        </Text>
      )}
      {progress !== '' && <Text style={styles.text}>{progress}</Text>}
      <RequestButton
        testID="driver-documents-upload"
        label="Upload to trip / Pakia kwenye safari"
        sending="Uploading"
        busy={isUploading}
        disabled={pages.length === 0 || blocked !== ''}
        onPress={() => void uploadTripPages({ token, routeId, expenseId, blocked })}
      />
      <DriverNotice told={told} />
    </FormScrollView>
  );
}

/** Why the server takes nothing on this route; what it said last while it can't be asked. */
function useRefusal(token: string, routeId: string, status: string): string {
  const [refusal, setRefusal] = useState('');
  // biome-ignore lint/correctness/useExhaustiveDependencies: with another status the server may say something else.
  useEffect(() => {
    let isOver = false;
    void readRefusal(token, routeId).then((next) => {
      if (!isOver && next !== null) setRefusal(next);
    });
    return () => {
      isOver = true;
    };
  }, [token, routeId, status]);
  return refusal;
}

interface DraftPageProps {
  readonly routeId: string;
  readonly page: TripDocumentPage;
  readonly number: number;
}

function DraftPage({ routeId, page, number }: DraftPageProps) {
  const styles = useStyles(buildDriverStyles);
  const own = useStyles(buildStyles);
  const turn = (now: TripDocumentPage) =>
    now.picture === page.picture ? { ...now, rotate: (now.rotate + 90) % 360 } : now;
  return (
    <View role="group" aria-label={`Draft page ${number}`} style={own.page}>
      <View style={own.frame}>
        <KeptPicture
          picture={page.picture}
          label={`Draft page ${number}`}
          style={[own.thumbnail, { transform: [{ rotate: `${page.rotate}deg` }] }]}
        />
      </View>
      <View style={own.words}>
        <Text style={styles.text}>{`Draft page ${number}`}</Text>
        <View style={own.actions}>
          <ActionButton
            tone="quiet"
            label="Rotate"
            onPress={() => void changeTripPages(routeId, (draft) => ({ ...draft, pages: draft.pages.map(turn) }))}
          />
          <ActionButton tone="quiet" label="Remove page" onPress={() => void removeTripPages(routeId, [page])} />
        </View>
      </View>
    </View>
  );
}

interface LinkedExpenseProps {
  readonly token: string;
  readonly routeId: string;
  readonly chosen: string;
  onChoose(id: string): void;
}

/** A receipt may belong to an expense that the route has already. */
function LinkedExpense({ token, routeId, chosen, onChoose }: LinkedExpenseProps) {
  const [expenses, setExpenses] = useState<readonly { readonly value: string; readonly label: string }[]>([]);
  useEffect(() => {
    let isOver = false;
    fetchAuthedResource(apiPath`/delivery-evidence/${routeId}/expenses`, token).then(
      (reply) => {
        if (!isOver) setExpenses(recordsIn(isJsonRecord(reply) ? reply.items : []).map(expenseChoice));
      },
      () => {},
    );
    return () => {
      isOver = true;
    };
  }, [token, routeId]);
  const none = { value: '', label: chosen ? 'Clear expense link' : 'No expense linked' };
  return (
    <ChoiceRow
      label="Optional existing expense on this route"
      choices={[none, ...expenses]}
      chosen={chosen}
      onChoose={onChoose}
    />
  );
}

function expenseChoice({ id, type, date, amount }: Readonly<Record<string, unknown>>) {
  const tzs = Math.round(Number(amount) || 0).toLocaleString('en-US');
  return { value: fieldText(id), label: `${fieldText(type)} · ${fieldText(date) || 'no date'} · TZS ${tzs}` };
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    // A page that lies on its side needs the same room.
    frame: { width: 128, height: 128, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
    thumbnail: { width: 96, height: 128 },
    words: { flexShrink: 1 },
    actions: { flexDirection: 'row', flexWrap: 'wrap' },
  });
