export { CardLayers, CardLayerView } from './CardLayers';
export { type CardLayer, type CardLayerStore, createCardLayerStore } from './cardLayerStore';
export { exitStep } from './exitStep';
export { Sheet, type SheetProps } from './Sheet';
export { SheetAside } from './SheetAside';
export { SheetPresence } from './SheetPresence';
export { BACKDROP, DISMISS_SHARE, PUSH_BACKDROP } from './sheetMeasures';
export type { ScrollMetrics } from './useSheetScroll';
export { registerVisibleSheet, useAnySheetVisible } from './visibleSheets';
