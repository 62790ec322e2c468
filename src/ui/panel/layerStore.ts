import { createPublished, type Readable } from '@/state';

/** A sheet's content that another view draws: a page of the side panel or of a card. */
export interface Layer<Id> {
  id: Id;
}

export interface LayerStore<Id, L extends Layer<Id>> extends Readable<readonly L[]> {
  /** Adds a record, or puts it in the place of the one with the same id. */
  set(layer: L): void;
  remove(id: Id): void;
  /** The same as `snapshot`. */
  get(): readonly L[];
}

/** Records in the order in which their ids first came. */
export const createLayerStore = <Id, L extends Layer<Id>>(): LayerStore<Id, L> => {
  const layers = createPublished<readonly L[]>([]);
  return {
    set(layer) {
      const list = layers.snapshot();
      const isKnown = list.some(({ id }) => id === layer.id);
      layers.set(isKnown ? list.map((old) => (old.id === layer.id ? layer : old)) : [...list, layer]);
    },
    remove(id) {
      const list = layers.snapshot();
      const left = list.filter((layer) => layer.id !== id);
      if (left.length < list.length) layers.set(left);
    },
    subscribe: layers.subscribe,
    snapshot: layers.snapshot,
    get: layers.snapshot,
  };
};

/** The open layer that lies above the others. */
export const topLayer = <L extends { open: boolean }>(layers: readonly L[]): L | undefined =>
  layers.filter(({ open }) => open).at(-1);
