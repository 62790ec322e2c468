export { InPanel } from './InPanel';
export { outOfReach } from './outOfReach';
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
