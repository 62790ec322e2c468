import { useContext } from 'react';
import { createPublished, useStore } from '@/state';
import { type PanelLayer, type PanelStore, PaneRootContext } from './panelStore';

const noLayers = createPublished<readonly PanelLayer[]>([]);

/** The panel's records; the list changes with each of them. */
export const usePanelLayers = (store: PanelStore | null): readonly PanelLayer[] =>
  useStore(store ?? noLayers);

/** Whether the panel shows a page above its root. */
export const usePanelHasOpen = (store: PanelStore | null): boolean =>
  useStore(store ?? noLayers, (layers) => layers.some(({ open }) => open));

export const usePaneRoot = (): boolean => useContext(PaneRootContext);
