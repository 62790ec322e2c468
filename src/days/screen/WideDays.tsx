import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Loading, motion, Page, PageHeader, PanelPage, reduceMotionFor } from '@/ui';
import { DayList } from '../list/DayList';
import { DaysHeader } from '../list/DaysHeader';
import { shownDay } from '../list/listFor';
import { DayPage } from '../page/DayPage';
import { MARGINS } from './columnWidth';
import { DaysBanner } from './DaysBanner';
import type { DaysView } from './useDaysScreen';

const PAGE_WIDTH = 480;

/** The width of the list beside a day's page. */
export const listWidth = (width: number): number => Math.round(Math.min(400, Math.max(320, 0.45 * width)));

/** The list or the archive, and beside it the chosen day. */
export const WideDays = ({ view }: { view: DaysView }) => {
  const { colors } = usePreferences();
  const [width, setWidth] = useState(0);
  const list = listWidth(width);
  const day = shownDay(view.archiveShown ? view.archiveList : view.mainList, view.selectedId);
  const lists = { view, width: list - MARGINS, shownId: day?.id };
  return (
    <Page fullWidth>
      <View
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={{ flex: 1, flexDirection: 'row' }}
      >
        <View
          style={{
            width: list,
            borderEndWidth: StyleSheet.hairlineWidth,
            borderEndColor: colors.line,
          }}
        >
          <PanelPage visible={!view.archiveShown} animateMount={false}>
            <DaysHeader view={view} />
            <DaysBanner view={view} />
            {view.ready ? <DayList {...lists} archived={false} /> : <Loading />}
          </PanelPage>
          <PanelPage visible={view.archiveShown} animateMount={false}>
            <PageHeader title={t('days.archived.title')} onBack={view.closeArchive} />
            <DayList {...lists} archived />
          </PanelPage>
        </View>
        {width > 0 && day && (
          <Animated.View
            key={day.id}
            entering={FadeIn.duration(motion.appear).reduceMotion(reduceMotionFor(false))}
            style={{ flex: 1, paddingTop: spacing.md }}
          >
            <DayPage view={view} day={day} width={Math.min(width - list - MARGINS, PAGE_WIDTH)} />
          </Animated.View>
        )}
      </View>
    </Page>
  );
};
