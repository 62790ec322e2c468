import { useContext, useSyncExternalStore } from 'react';
import { type PanelLayer, type PanelStore, PaneRootContext } from './panelStore';

const noLayers: readonly PanelLayer[] = [];
const noStore = { subscribe: () => () => undefined, get: () => noLayers };

/** The panel's records; the list changes with each of them. */
export const usePanelLayers = (store: PanelStore | null): readonly PanelLayer[] => {
  const { subscribe, get } = store ?? noStore;
  return useSyncExternalStore(subscribe, get, get);
};

/** Whether the panel shows a page above its root. */
export const usePanelHasOpen = (store: PanelStore | null): boolean => {
  const { subscribe, get } = store ?? noStore;
  const hasOpen = () => get().some(({ open }) => open);
  return useSyncExternalStore(subscribe, hasOpen, hasOpen);
};

export const usePaneRoot = (): boolean => useContext(PaneRootContext);
