import { createContext } from 'react';

/** The sheet whose window this is; none outside any window of a sheet. */
export const ParentSheetContext = createContext<symbol | null>(null);

/** By which a sheet tells the one that it lies in whether it is on screen. */
export const ChildReportContext = createContext<((sheet: symbol, onScreen: boolean) => void) | null>(null);
