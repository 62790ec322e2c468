import { createContext, type ReactNode } from 'react';
import { createLayerStore, type LayerStore, topLayer } from '../panel/layerStore';

/** A page pushed inside a card; the pushed sheet writes it after every render. */
export interface CardLayer {
  id: symbol;
  key: string;
  open: boolean;
  node: ReactNode;
  /** Asks the page to go back. */
  onBack: () => void;
  /** To be called once the closed page has left. */
  onExited: () => void;
  backDisabled: boolean;
}

export type CardLayerStore = LayerStore<symbol, CardLayer>;

export const createCardLayerStore = (): CardLayerStore => createLayerStore();

/** The page on top goes first: closing the whole card would lose what is typed in it. */
export function leaveTopPage(store: CardLayerStore, leaveCard: () => void): void {
  const top = topLayer(store.get());
  if (!top) leaveCard();
  else if (!top.backDisabled) top.onBack();
}

/** The pages of the card that this lies in; none outside a card. */
export const CardLayersContext = createContext<CardLayerStore | null>(null);
