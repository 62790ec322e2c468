import type { ReactNode } from 'react';
import { View } from 'react-native';
import { clipped } from '@/platform/clipped';
import { topLayer } from './layerStore';
import { PanelPage } from './PanelPage';
import { PanelCaptureContext, type PanelLayer, PanelLayerContext, type PanelStore } from './panelStore';
import { usePanelLayers } from './usePanel';

// Constant, so that drawing the outlet again leaves the pages' content alone.
const FIRST = { depth: 0 } as const;
const ABOVE = { depth: 1 } as const;

const isOpen = ({ open }: PanelLayer) => open;

/** The panel's pages: its root, or the open page on top. */
export const PanelOutlet = ({ store, root }: { store: PanelStore | null; root: ReactNode }) => {
  const layers = usePanelLayers(store);
  const top = topLayer(layers);
  return (
    <View style={[{ flex: 1 }, clipped]}>
      <PanelPage visible={!top} animateMount={false}>
        {root}
      </PanelPage>
      {layers.map((layer, index) => (
        <PanelPage
          key={layer.key}
          visible={layer === top}
          open={layer.open}
          onExited={layer.open ? undefined : layer.onExited}
        >
          {/* A page on its way out keeps its place, and so its header. */}
          <PanelLayerContext value={layers.slice(0, index).some(isOpen) ? ABOVE : FIRST}>
            <PanelCaptureContext value={false}>{layer.node}</PanelCaptureContext>
          </PanelLayerContext>
        </PanelPage>
      ))}
    </View>
  );
};
