import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';

import { ChoiceRow } from '../ChoiceRow';
import { buildDriverStyles } from '../driverStyles';
import { KeptPicture } from '../KeptPicture';
import { confirmRemoval } from './confirmRemoval';
import { kindLabel, TRIP_DOCUMENT_KINDS } from './tripDocumentKinds';
import { changeTripPage, deleteTripPages, type TripDocumentPage } from './tripPages';

interface PageCardProps {
  readonly routeId: string;
  readonly page: TripDocumentPage;
  readonly number: number;
  /** The page has just been photographed. */
  readonly isNew: boolean;
  readonly isUploading: boolean;
}

/** A page on the phone. Many drivers take the photo first and choose the kind of paper afterwards. */
export function PageCard({ routeId, page, number, isNew, isUploading }: PageCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const own = useStyles(buildStyles);
  const [isChoosing, setChoosing] = useState(isNew);
  const [isToShow, setToShow] = useState(isNew);
  const card = useScrollIntoView(isToShow, () => setToShow(false));
  const { picture, rotate, kind, sentTo, isUnclear } = page;
  const title = t(`Ukurasa ${number}`, `Draft page ${number}`);
  const isSettled = sentTo !== '' || isUploading;
  const hasFixedKind = isSettled || isUnclear;
  const remove = async () => {
    if (await confirmRemoval(1, t)) await deleteTripPages(routeId, [page]);
  };
  return (
    <View ref={card} role="group" aria-label={title} style={own.page}>
      <View style={own.head}>
        <View style={own.frame}>
          <KeptPicture
            picture={picture}
            label={title}
            style={[own.thumbnail, { transform: [{ rotate: `${rotate}deg` }] }]}
          />
        </View>
        <View style={own.words}>
          <View style={own.facts}>
            <Text style={styles.muted}>{title}</Text>
            <Text style={styles.strong}>{kindLabel(kind, t)}</Text>
            {sentTo !== '' && <Text style={styles.muted}>{t('Umefika ofisini', 'Received by the office')}</Text>}
            {sentTo === '' && isUnclear && !isUploading && (
              <Text style={styles.muted}>
                {t(
                  'Hatuna uhakika kama ukurasa umefika. Utume tena.',
                  "We're not sure this page arrived. Upload it again.",
                )}
              </Text>
            )}
          </View>
          {!hasFixedKind && !isChoosing && (
            <ActionButton tone="quiet" label={t('Badilisha aina', 'Change kind')} onPress={() => setChoosing(true)} />
          )}
          <ActionButton
            tone="quiet"
            label={t('Zungusha', 'Rotate')}
            onPress={() => void changeTripPage(routeId, picture, { rotate: (rotate + 90) % 360 })}
          />
          {!isSettled && (
            <ActionButton tone="quiet" label={t('Ondoa ukurasa', 'Remove page')} onPress={() => void remove()} />
          )}
        </View>
      </View>
      {isChoosing && !hasFixedKind && (
        <>
          <Text style={styles.strong}>{t('Hii ni document gani?', 'What kind of paper is this?')}</Text>
          <ChoiceRow
            label={t('Aina ya document', 'Document kind')}
            choices={TRIP_DOCUMENT_KINDS.map((value) => ({ value, label: kindLabel(value, t) }))}
            chosen={kind}
            onChoose={(next) => {
              setChoosing(false);
              void changeTripPage(routeId, picture, { kind: next });
            }}
          />
        </>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    head: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    // Square, so that a rotated page fits too.
    frame: { width: 128, height: 128, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
    thumbnail: { width: 96, height: 128 },
    words: { flexShrink: 1, alignItems: 'flex-start' },
    // Aligns the text with the labels of the buttons.
    facts: { paddingHorizontal: PREMIUM_SPACE.sm },
  });
