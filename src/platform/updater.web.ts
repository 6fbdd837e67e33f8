import type { TarvoUpdater } from "./updater";

/** A browser loads the newest version by itself. */
export const nativeUpdater: TarvoUpdater | null = null;
