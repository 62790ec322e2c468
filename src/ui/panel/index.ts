export { InPanel } from './InPanel';
export { topLayer } from './layerStore';
export { outOfReach, reachOf } from './outOfReach';
export { PanelOutlet } from './PanelOutlet';
export { PanelPage } from './PanelPage';
export {
  createPanelStore,
  PanelCaptureContext,
  type PanelLayer,
  PanelLayerContext,
  type PanelStore,
  PanelStoreContext,
  PaneRootContext,
} from './panelStore';
export { usePanelHasOpen, usePanelLayers, usePaneRoot } from './usePanel';
