/*
 * Gives fixed measures, so that layout in tests doesn't depend on a screen.
 */
import type { Box, Size } from "../frame";

export const useWindowSize = (): Size => ({ width: 390, height: 844 });

export const measureInFrame = async (): Promise<Box> => ({ x: 0, y: 0, width: 100, height: 100 });
