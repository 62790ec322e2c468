import { type PropsWithChildren, useContext } from 'react';
import { PanelCaptureContext, PanelStoreContext } from './panelStore';

/** The sheets inside open as pages of the side panel, where there is one. */
export const InPanel = ({ children }: PropsWithChildren) => {
  const hasPanel = useContext(PanelStoreContext) !== null;
  return <PanelCaptureContext value={hasPanel}>{children}</PanelCaptureContext>;
};
