import { createContext, type ReactNode } from 'react';
import { createLayerStore, type LayerStore } from './layerStore';

/** A sheet shown as a page of the side panel; the sheet writes it after every render. */
export interface PanelLayer {
  id: symbol;
  key: string;
  title: string;
  open: boolean;
  node: ReactNode;
  /** Asks the page to close, as its own close button does. */
  onBack: () => void;
  /** The phone's back key: leaves the topmost page pushed inside this one first. */
  onBackKey: () => void;
  /** To be called once the closed page has left. */
  onExited: () => void;
  /** A sheet opened from this one is on screen. */
  asking: boolean;
}

export type PanelStore = LayerStore<symbol, PanelLayer>;

export const createPanelStore = (): PanelStore => createLayerStore();

export const PanelStoreContext = createContext<PanelStore | null>(null);

/** Whether sheets become pages of the panel here. */
export const PanelCaptureContext = createContext(false);

/** The place of the enclosing page: 0 for the panel's first open page, 1 for those above it. */
export const PanelLayerContext = createContext<{ depth: 0 | 1 } | null>(null);

export const PaneRootContext = createContext(false);
