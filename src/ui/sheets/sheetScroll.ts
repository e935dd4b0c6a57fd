import { createContext, createRef } from 'react';
import type { View } from 'react-native';

/** What scrolls in a sheet, and those who want to know how far it has gone. */
export const newSheetScroll = () => ({ content: createRef<View>(), listeners: new Set<(offset: number) => void>() });

export const SheetScroll = createContext<ReturnType<typeof newSheetScroll> | undefined>(undefined);
