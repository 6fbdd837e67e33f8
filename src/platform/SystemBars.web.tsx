import type { SystemBarsProps } from "./SystemBars";

/** A browser's window has its own. */
export const SystemBars = (_: SystemBarsProps) => null;
