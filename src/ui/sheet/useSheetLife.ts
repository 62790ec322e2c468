import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import { useStore } from '@/state';
import { PresenceContext } from './SheetPresence';
import { ChildReportContext, ParentSheetContext } from './sheetContexts';
import type { SheetSurface } from './sheetLayout';
import { createSheetLife } from './sheetLife';
import { registerVisibleSheet } from './visibleSheets';

/** Brings a sheet onto the screen when it may come, and tells everyone concerned where it stands. */
export const useSheetLife = (visible: boolean, surface: SheetSurface, onExited?: () => void) => {
  const [life] = useState(() => createSheetLife());
  const state = useStore(life);
  const presence = useContext(PresenceContext);
  const topLevel = useContext(ParentSheetContext) === null;
  const reportToParent = useContext(ChildReportContext);

  const open = visible && (presence?.present ?? true) && surface !== 'embedded';
  const hasWindow = surface === 'overlay' || surface === 'card';
  const waitsItsTurn = topLevel && surface !== 'panel';
  const { shown, awaitsDismissal } = state;
  const onScreen = shown || awaitsDismissal;
  const track = presence?.track;

  // Closing sheets are known after this commit's layout effects; opening ones look only later.
  useLayoutEffect(() => {
    life.follow({
      open,
      topLevel,
      surface: hasWindow ? surface : 'inline',
      onFinished: () => {
        track?.(life.id, true);
        onExited?.();
      },
    });
  });
  useEffect(() => (open && !shown ? life.come(waitsItsTurn) : undefined), [life, open, shown, waitsItsTurn]);

  useLayoutEffect(() => {
    if (!onScreen || !hasWindow || !reportToParent) return;
    reportToParent(life.id, true);
    return () => reportToParent(life.id, false);
  }, [life, onScreen, hasWindow, reportToParent]);
  useEffect(() => (shown ? registerVisibleSheet() : undefined), [shown]);

  useEffect(() => track?.(life.id, !open && !onScreen), [life, track, open, onScreen]);
  useEffect(() => () => track?.(life.id), [life, track]);
  useEffect(() => life.end, [life]);

  return { life, open, shown, childrenOnScreen: state.childrenOnScreen };
};
