import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View, type ViewInstance } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { driverRequestStatusLabel } from '@/core/language/driverTexts';
import { PanelOnView, useOnView } from '@/core/navigation/useOnView';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { formatShortDateTime } from '@/core/time/businessTime';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { openExternalUrl } from '@/platform/links';
import { watchViewVisibility } from '@/platform/watchViewVisibility';
import { breakdownPhotos } from '@/records/breakdowns/breakdownPhotos';
import type { BreakdownThread, FleetFaultMessage } from '@/records/breakdowns/breakdownThread';
import { readTimestamp } from '@/records/rowDates';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { Notice } from '@/ui/pages/Notice';

import {
  type BreakdownConversationViewModel,
  createBreakdownConversationViewModel,
} from './breakdownConversationViewModel';

interface BreakdownConversationProps {
  readonly token: string;
  readonly reportId: string;
  /** What the caller already has. Shown until the report has loaded. */
  readonly known: BreakdownThread;
  readonly canPost: boolean;
  /** The user may tell the driver not to drive on. */
  readonly canInstruct: boolean;
}

/** Tall buttons for a thumb in a truck's cab. Lower ones in the office, which sees many conversations at once. */
function useButtonStyle() {
  const { isWide } = useLayoutBreakpoint();
  return isWide ? layout.pointed : layout.pressed;
}

/** The messages between a driver and the office about one breakdown. */
export function BreakdownConversation({ token, reportId, known, canPost, canInstruct }: BreakdownConversationProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const button = useButtonStyle();
  const [viewModel] = useState(() => createBreakdownConversationViewModel(token, reportId));
  const { thread } = useStore(viewModel.store);
  const { messages, call, doNotDrive, helpingName } = thread.value ?? known;
  return (
    <View role="group" aria-label="Mazungumzo / Conversation" style={styles.thread}>
      <ReadWhenSeen viewModel={viewModel} />
      <Text style={styles.warning}>
        Stop safely before recording, typing or following instructions. Simama salama kwanza.
      </Text>
      {doNotDrive && (
        <Text role="alert" style={styles.stop}>
          Do not drive / Wait for assistance. Usiongoze — subiri msaada.
        </Text>
      )}
      <Text style={styles.text}>
        {helpingName
          ? `${t('Anayekusaidia sasa', 'Helping now')}: ${helpingName}`
          : t('Fundi bado hajapangwa.', 'Engineer not assigned yet.')}
      </Text>
      {call && (
        <ActionButton
          tone="plain"
          icon="call"
          label={call.label || t('Piga simu', 'Call')}
          style={button}
          onPress={() => void openExternalUrl(`tel:${call.number}`).catch(() => {})}
        />
      )}
      {messages.map((message) => (
        <Bubble key={message.id} message={message} />
      ))}
      {canPost ? (
        <Composer viewModel={viewModel} reportId={reportId} canInstruct={canInstruct} />
      ) : (
        <Text style={styles.muted}>
          {t(
            'Unaona maendeleo ya lori hili tu.',
            'You can view progress for this truck. Private numbers and other trucks stay hidden.',
          )}
        </Text>
      )}
    </View>
  );
}

/** Loads the report once it is on screen, because the office may have 200 of them on a page. */
function ReadWhenSeen({ viewModel }: { readonly viewModel: BreakdownConversationViewModel }) {
  const place = useRef<ViewInstance>(null);
  const isPageShown = useOnView();
  const [isInSight, setInSight] = useState(false);
  const [wasSeen, setSeen] = useState(false);
  useEffect(() => {
    if (!place.current) return;
    return watchViewVisibility(place.current, (next) => {
      setInSight(next);
      if (next) setSeen(true);
    });
  }, []);
  return (
    <View ref={place} collapsable={false} style={layout.extent}>
      {wasSeen && (
        <PanelOnView value={isPageShown && isInSight}>
          <Reader viewModel={viewModel} />
        </PanelOnView>
      )}
    </View>
  );
}

function Reader({ viewModel }: { readonly viewModel: BreakdownConversationViewModel }) {
  useAutoReload(viewModel);
  useEffect(() => void viewModel.restore(), [viewModel]);
  return null;
}

function Bubble({ message }: { readonly message: FleetFaultMessage }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const { kind, body, senderName, senderRole, createdAt, status, seconds, bytes } = message;
  const time = readTimestamp(createdAt);
  const head = [
    senderName,
    senderRole,
    time === null ? '' : formatShortDateTime(time),
    t(driverRequestStatusLabel(status || 'sent').sw, status || 'sent'),
  ];
  return (
    <View style={styles.bubble}>
      <Text style={styles.muted}>{head.filter(Boolean).join(' · ')}</Text>
      <Text style={styles.text}>{body || kind}</Text>
      {kind === 'video' && <Text style={styles.muted}>{`${seconds}s · ${Math.round(bytes / 1024)} KB`}</Text>}
    </View>
  );
}

interface ComposerProps {
  readonly viewModel: BreakdownConversationViewModel;
  readonly reportId: string;
  readonly canInstruct: boolean;
}

function Composer({ viewModel, reportId, canInstruct }: ComposerProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const button = useButtonStyle();
  const { text, clip, message, busy } = useStore(viewModel.store);
  const { photos } = useStore(breakdownPhotos);
  const hasPhoto = photos.some(({ place }) => place === viewModel.place);
  const owed = photos.filter(({ place }) => place === `report ${reportId}`).length;
  const sending = busy.get('send');
  const isEmpty = text.trim() === '' && !hasPhoto && !clip;
  return (
    <>
      {(hasPhoto || clip) && (
        <View style={styles.row}>
          <Text style={[styles.text, styles.grows]}>
            {clip
              ? t(
                  `Video tayari · sekunde ${clip.seconds}. Jina la video pekee linatumwa.`,
                  `Ready to send video · ${clip.seconds}s. Playback is local until sent. Only the video's name is sent.`,
                )
              : t('Picha tayari kutumwa.', 'Ready to send photo. Playback is local until sent.')}
          </Text>
          <ActionButton tone="quiet" label="Ondoa / Remove" onPress={() => void viewModel.dropAttachment()} />
        </View>
      )}
      <FormTextField label="Type a message / Andika" multiline value={text} onChangeText={viewModel.type} />
      <Notice message={message} />
      {owed > 0 && (
        <ActionButton
          tone="plain"
          icon="cloud-upload"
          label={`Picha ${owed} hazijafika. Tuma tena / ${owed} photo(s) not sent. Send again`}
          busy={busy.has('photos')}
          style={button}
          onPress={() => void viewModel.sendPhotos()}
        />
      )}
      <ActionButton
        tone="plain"
        icon="send"
        label={sending === 'message' ? t('Inatuma…', 'Sending…') : 'Send / Tuma'}
        accessibilityLabel="Send / Tuma"
        disabled={isEmpty || sending !== undefined}
        style={button}
        onPress={() => void viewModel.send('message')}
      />
      <View style={styles.row}>
        <ActionButton
          tone="quiet"
          icon="camera"
          label="Photo / Picha"
          disabled={busy.has('camera')}
          onPress={() => void viewModel.takePhoto()}
        />
        <ActionButton
          tone="quiet"
          icon="videocam"
          label={t('Video fupi (sekunde 30)', 'Short video (30s / 12MB)')}
          disabled={busy.has('camera')}
          onPress={() => void viewModel.takeClip()}
        />
      </View>
      {canInstruct && (
        <ActionButton
          tone="danger"
          icon="hand-left"
          label="Do not drive / Wait for assistance"
          busy={sending === 'do_not_drive'}
          disabled={sending !== undefined}
          style={button}
          onPress={() => void viewModel.send('do_not_drive')}
        />
      )}
    </>
  );
}

const layout = StyleSheet.create({
  // As large as the conversation, so that any visible part of it stays up to date.
  extent: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  pressed: { minHeight: 56 },
  pointed: { minHeight: 40, paddingVertical: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    thread: { gap: PREMIUM_SPACE.sm },
    text: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
    muted: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    warning: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '700', color: palette.warning },
    stop: {
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: PREMIUM_TYPE.body,
      fontWeight: '800',
      // The same colours in dark mode, because white is readable on this red.
      color: '#FFFFFF',
      backgroundColor: '#B42318',
    },
    bubble: {
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    grows: { flexShrink: 1, flexGrow: 1 },
  });
