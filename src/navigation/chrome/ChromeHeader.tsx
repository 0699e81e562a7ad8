import { useRef, useState } from 'react';
import { StyleSheet, Text, View, type ViewInstance } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useAuth } from '@/core/session/useAuth';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { NoticeBell } from '@/navigation/notifications/NoticeBell';
import { navigateCeoProfile } from '@/navigation/opening/openModule';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { tooltipProps } from '@/platform/tooltipProps';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Icon } from '@/ui/icons/Icon';
import { useIsScreenCrowded } from '@/ui/keyboard/useIsScreenCrowded';

import { ChromeIconButton } from './ChromeIconButton';
import { ChromePressable } from './ChromePressable';
import { CHROME_SEARCH_LABEL, ChromeSearchField } from './ChromeSearchField';
import { ChromeSearchOverlay } from './ChromeSearchOverlay';
import { ChromeSearchResults } from './ChromeSearchResults';
import { CHROME_ON_ACCENT, chromeInk, chromeMuted, chromeSurface } from './chromeColours';
import { displayFirstName } from './displayFirstName';
import { HarboBrandMark } from './HarboBrandMark';
import { useChromeSearch } from './useChromeSearch';

const INLINE_SEARCH_WIDTH = 720;
const COMPANY_NAME_WIDTH = 380;
const LARGER_LOGO_WIDTH = 360;
/** Width of the parts left and right of the search field. It is the same for both, to centre the field. */
const SIDE_WIDTH = 196;

interface ChromeHeaderProps {
  readonly unreadNotices: number;
  readonly noticesOpen: boolean;
  onToggleNotices(): void;
  onOpenMenu(): void;
}

export function ChromeHeader({ unreadNotices, noticesOpen, onToggleNotices, onOpenMenu }: ChromeHeaderProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { isWide, width } = useLayoutBreakpoint();
  const statusBarHeight = useSafeAreaInsets().top;
  const top = statusBarHeight + 8;
  const firstName = displayFirstName(useAuth().user);
  const [overlayOpen, setOverlayOpen] = useState(false);
  const search = useChromeSearch(() => setOverlayOpen(false));
  const narrow = !isWide && width < INLINE_SEARCH_WIDTH;
  const [searching, setSearching] = useState(false);
  const header = useRef<ViewInstance>(null);
  const field = useRef<ViewInstance>(null);
  const [resultsPlace, setResultsPlace] = useState({ top: 0, left: 0, width: 0 });
  // The search window is part of the header, and would disappear with it.
  const givesWay = useIsScreenCrowded() && !searching && !overlayOpen;
  useBackToClose(search.hide, !narrow && search.open);

  return (
    <>
      {/* Without the header, the page would begin under the status bar. */}
      {givesWay && <View style={{ height: statusBarHeight }} />}
      <View
        ref={header}
        // The search field's own `onLayout` isn't enough. Browsers don't call it when the field only moves.
        onLayout={() => {
          if (!header.current) return;
          field.current?.measureLayout(header.current, (fieldLeft, fieldTop, fieldWidth, fieldHeight) =>
            setResultsPlace({ top: fieldTop + fieldHeight, left: fieldLeft, width: fieldWidth }),
          );
        }}
        style={[styles.header, { paddingTop: top }, givesWay && styles.away]}
      >
        {isWide ? (
          <Text {...tooltipProps(firstName)} numberOfLines={1} style={styles.greeting}>
            {`Hello, ${firstName}`}
          </Text>
        ) : (
          <View style={[styles.start, narrow && styles.wideStart]}>
            <ChromeIconButton icon="menu" label="Open menu" onPress={onOpenMenu} />
            <HarboBrandMark
              size={width < LARGER_LOGO_WIDTH ? 30 : 36}
              showName={width >= COMPANY_NAME_WIDTH}
              nameColor={chromeInk(palette)}
            />
          </View>
        )}
        {narrow ? (
          <ChromeIconButton
            icon="search"
            label={CHROME_SEARCH_LABEL}
            onPress={() => {
              search.show();
              setOverlayOpen(true);
            }}
          />
        ) : (
          <View ref={field} style={styles.search}>
            <ChromeSearchField
              search={search}
              onFocus={() => {
                setSearching(true);
                search.show();
              }}
              onBlur={() => {
                setSearching(false);
                // On phones, the field loses the focus when the keyboard closes to show the results.
                if (getDeviceInfo().os === 'web') search.hide();
              }}
              onSubmit={() => search.enter() || search.searchModules()}
            />
          </View>
        )}
        <View style={[styles.end, isWide && styles.wideEnd]}>
          <NoticeBell unread={unreadNotices} open={noticesOpen} onToggle={onToggleNotices} />
          <ChromePressable
            aria-label={`Profile ${firstName}`}
            {...tooltipProps(firstName)}
            onPress={navigateCeoProfile}
            style={styles.profile}
          >
            <View style={styles.avatar}>
              <Text style={styles.initial}>{firstName.charAt(0).toUpperCase()}</Text>
            </View>
            {isWide && (
              <>
                <Text numberOfLines={1} style={styles.name}>
                  {firstName}
                </Text>
                <Icon name="chevron-down" size={16} color={chromeMuted(palette)} />
              </>
            )}
          </ChromePressable>
        </View>
        {narrow && overlayOpen && (
          <ChromeSearchOverlay
            search={search}
            top={top}
            onClose={() => {
              search.hide();
              setOverlayOpen(false);
            }}
          />
        )}
      </View>
      {/* Not inside the header, because Android only scrolls lists that are inside all views around them. */}
      {!narrow && !givesWay && search.open && (
        <View style={[styles.results, resultsPlace]}>
          <ChromeSearchResults search={search} />
        </View>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: {
      minHeight: 48,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingBottom: PREMIUM_SPACE.sm,
      borderBottomWidth: 1,
      borderBottomColor: palette.line,
      backgroundColor: chromeSurface(palette),
    },
    away: { display: 'none' },
    greeting: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: SIDE_WIDTH,
      paddingLeft: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.section,
      fontWeight: '700',
      color: chromeInk(palette),
    },
    start: {
      flexShrink: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.xs,
      paddingRight: PREMIUM_SPACE.xs,
    },
    wideStart: { flex: 1 },
    search: { flexGrow: 2, flexShrink: 1, flexBasis: 440, minWidth: 120, maxWidth: 560, marginHorizontal: 'auto' },
    results: {
      position: 'absolute',
      zIndex: 1,
      marginTop: PREMIUM_SPACE.xs,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: chromeSurface(palette),
      boxShadow: '0 12px 32px rgba(7, 14, 26, 0.20)',
    },
    end: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: PREMIUM_SPACE.xs },
    wideEnd: { flexGrow: 1, flexBasis: SIDE_WIDTH },
    profile: {
      minWidth: 44,
      minHeight: 44,
      flexShrink: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: 6,
      borderRadius: 22,
    },
    avatar: {
      width: 32,
      height: 32,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 16,
      backgroundColor: palette.accent,
    },
    initial: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: CHROME_ON_ACCENT },
    name: { maxWidth: 88, fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: chromeInk(palette) },
  });
