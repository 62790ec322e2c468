import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback } from 'react';
import { dateLabel, t } from '@/i18n';
import { useCalendarNavigation } from '@/items';
import { announce } from '@/platform/announce';
import { useStableCallback } from '../useStableCallback';
import { announcedCount } from './landingHighlight';

const SHOWN_FOR = 3000;
/** Long enough for the screen to have come in, also where no end of a transition is ever reported. */
const ARRIVES_WITHIN = 650;
const AFTER_TRANSITION = 80;

interface StackNavigation {
  addListener(
    event: 'transitionEnd',
    listener: (event: { data?: { closing?: boolean } }) => void,
  ): () => void;
  getParent(): StackNavigation | undefined;
}

/** Plays a held landing once the screen has come in, and ends landings and focuses after a while. */
export function useLandingPhases(): void {
  const navigation = useNavigation<StackNavigation>();
  const { focus, landing, clearFocus, playLanding, clearLanding } = useCalendarNavigation();

  const focusRequest = focus?.request;
  useFocusEffect(
    useCallback(() => {
      if (focusRequest === undefined) return;
      const timer = setTimeout(() => clearFocus(focusRequest), SHOWN_FOR);
      return () => clearTimeout(timer);
    }, [focusRequest, clearFocus]),
  );

  const { request, phase } = landing ?? {};
  useFocusEffect(
    useCallback(() => {
      if (request === undefined || phase !== 'hold') return;
      const play = () => playLanding(request);
      let timer = setTimeout(play, ARRIVES_WITHIN);
      const unsubscribe = [navigation, navigation.getParent()].map((navigator) =>
        navigator?.addListener('transitionEnd', ({ data }) => {
          if (data?.closing) return;
          clearTimeout(timer);
          timer = setTimeout(play, AFTER_TRANSITION);
        }),
      );
      return () => {
        clearTimeout(timer);
        for (const stop of unsubscribe) stop?.();
      };
    }, [request, phase, navigation, playLanding]),
  );

  const announceLanding = useStableCallback(() => {
    if (!landing) return;
    const date = dateLabel(landing.anchor.displayDate, { weekday: 'long', month: 'long', day: 'numeric' });
    announce(t('schedule.landing.announce', { count: announcedCount(landing), date }));
  });
  useFocusEffect(
    useCallback(() => {
      if (request === undefined || phase !== 'play') return;
      announceLanding();
      const end = () => clearLanding(request);
      const timer = setTimeout(end, SHOWN_FOR);
      return () => {
        clearTimeout(timer);
        end();
      };
    }, [request, phase, announceLanding, clearLanding]),
  );
}
