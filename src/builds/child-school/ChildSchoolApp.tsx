/*
 * Puts a school diary together from a header and five tabs, under a palette of its own. The stored
 * data comes from one hook and goes down to the tabs, which send changes back as functions from
 * the old data to the new. The chosen tab, the brush and the half-filled forms are kept here too,
 * because only the chosen tab is mounted. Until the data is there, only the background is shown.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { PremiumThemeContext, usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { IconName } from '@/ui/icons/Icon';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { useKeyboardOverlap } from '@/ui/keyboard/overlapStore';

import { DiaryTab } from './DiaryTab';
import { DrawingTab } from './DrawingTab';
import { type Brush, DRAWING_COLOURS } from './drawing';
import { NotesTab } from './NotesTab';
import { ProfileTab } from './ProfileTab';
import { SchoolHeader } from './SchoolHeader';
import { DEFAULT_DISPLAY_NAME, type SchoolProfile } from './schoolData';
import { SCHOOL_PALETTES } from './schoolPalette';
import { TabButton } from './TabButton';
import { TimetableTab } from './TimetableTab';
import { useEntryForm } from './useEntryForm';
import { useProfilePhoto } from './useProfilePhoto';
import { useSchoolData } from './useSchoolData';

type TabId = 'profile' | 'timetable' | 'notes' | 'diary' | 'drawing';

/**
 * The order is that of the buttons. SchoolDiary compares each `id` by hand to pick the content, so
 * a new tab without a branch there compiles but opens an empty page.
 */
const TABS: readonly { readonly id: TabId; readonly icon: IconName; readonly label: string }[] = [
  { id: 'profile', icon: 'person', label: 'Profile' },
  { id: 'timetable', icon: 'calendar', label: 'Timetable' },
  { id: 'notes', icon: 'create', label: 'Notes' },
  { id: 'diary', icon: 'book', label: 'Diary' },
  { id: 'drawing', icon: 'color-palette', label: 'Draw' },
];

/**
 * The keys of these blank values become the field names of the forms. A blank diary date is
 * allowed, as DiaryTab fills in today when it saves.
 */
const NO_LESSON = { day: '', time: '', subject: '', room: '' };
const NO_NOTE = { title: '', body: '' };
const NO_DIARY = { date: '', body: '' };
/**
 * Size 2 is the one DrawingTab labels Medium, so that button is marked at the start.
 */
const FIRST_BRUSH: Brush = { colour: DRAWING_COLOURS[0], size: 2 };

/** In points. With more space for the keyboard, little of a form would be visible. */
const GREATEST_KEYBOARD_SPACE = 220;

/** In points. In a lower window, the header and the tabs scroll away with the content. */
const TALL_WINDOW = 600;

/**
 * The provider has to be in a component above SchoolDiary, since a component can't read a context
 * that it provides itself. Only the palette is replaced, by the one for the same scheme; the rest
 * of the theme passes through.
 */
export function ChildSchoolApp() {
  const theme = usePremiumTheme();
  return (
    <PremiumThemeContext value={{ ...theme, palette: SCHOOL_PALETTES[theme.palette.scheme] }}>
      <SchoolDiary />
    </PremiumThemeContext>
  );
}

function SchoolDiary() {
  const styles = useStyles(buildStyles);
  const [data, update] = useSchoolData();
  const [tab, setTab] = useState<TabId>('profile');
  const [brush, setBrush] = useState(FIRST_BRUSH);
  // True while a finger is on the drawing. The page doesn't scroll during that time, or a stroke
  // would move it.
  const [drawing, setDrawing] = useState(false);
  // Kept here and not in the tabs, so that typed text and the id of an edited entry outlast a
  // change of tab.
  const lessonForm = useEntryForm(NO_LESSON);
  const noteForm = useEntryForm(NO_NOTE);
  const diaryForm = useEntryForm(NO_DIARY);
  // An overlap of 300 points counts as 220, one of 100 stays 100. The content gets 48 points more
  // below it, so 268 and 148, or 48 without a keyboard.
  const keyboardSpace = Math.min(useKeyboardOverlap(), GREATEST_KEYBOARD_SPACE);

  // Merges the fields into the profile that `update` passes in, not the rendered one, so a change
  // made in between isn't overwritten.
  const changeProfile = (fields: Partial<SchoolProfile>) =>
    update((before) => ({ ...before, profile: { ...before.profile, ...fields } }));
  // Runs before the data has loaded as well, when there is no picture address yet.
  const [photo, choosePhoto] = useProfilePhoto(data?.profile.photoUri, (photoUri) => changeProfile({ photoUri }));

  const { height } = useWindowDimensions();

  // Must stay below the last hook, because React needs the same hooks in the same order in each
  // render.
  if (!data) return <View style={styles.screen} />;

  const top = (
    <>
      <SchoolHeader name={data.profile.name || DEFAULT_DISPLAY_NAME} photo={photo} onChoosePhoto={choosePhoto} />
      <View role="tablist" style={styles.tabs}>
        {TABS.map(({ id, icon, label }) => (
          <TabButton key={id} icon={icon} label={label} active={id === tab} onPress={() => setTab(id)} />
        ))}
      </View>
    </>
  );
  // At 600 points the header and tabs stand above the scroll view, at 599 they are the first thing
  // inside it.
  const topStays = height >= TALL_WINDOW;
  // The `key` makes a new scroll view for each tab, so a tab opens at its top and not at the
  // offset of the one before.
  return (
    <SafeAreaView style={styles.screen}>
      {topStays && <View style={styles.top}>{top}</View>}
      <FormScrollView
        key={tab}
        keyboardInsetTail={false}
        scrollEnabled={!drawing}
        contentContainerStyle={[styles.content, { paddingBottom: keyboardSpace + 48 }]}
      >
        {!topStays && top}
        {tab === 'profile' && (
          <ProfileTab profile={data.profile} onChange={changeProfile} onChoosePhoto={choosePhoto} />
        )}
        {tab === 'timetable' && <TimetableTab timetable={data.timetable} form={lessonForm} update={update} />}
        {tab === 'notes' && <NotesTab notes={data.notes} form={noteForm} update={update} />}
        {tab === 'diary' && <DiaryTab diary={data.diary} form={diaryForm} update={update} />}
        {tab === 'drawing' && (
          <DrawingTab
            cells={data.drawingCells}
            brush={brush}
            onBrushChange={setBrush}
            onHold={setDrawing}
            update={update}
          />
        )}
      </FormScrollView>
    </SafeAreaView>
  );
}

/**
 * Shared by the fixed top and the content so that their edges line up: in a window 1000 points
 * wide, both are 720 wide and centred.
 */
const COLUMN = { width: '100%', maxWidth: 720, alignSelf: 'center' } as const;

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    top: { ...COLUMN, gap: PREMIUM_SPACE.md, paddingHorizontal: PREMIUM_SPACE.lg, paddingTop: PREMIUM_SPACE.md },
    // All five tabs fit into one row of a window that is 360 points wide.
    tabs: { flexDirection: 'row', flexWrap: 'wrap', rowGap: PREMIUM_SPACE.sm, columnGap: 2 },
    content: { ...COLUMN, gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.lg },
  });
