import { requireOptionalNativeModule } from "expo";

export interface UpdateRelease {
  version: string;
  versionCode: number;
  /** In bytes. */
  size: number;
  sha256: string;
  notes: string;
}

interface Held {
  release?: UpdateRelease | null;
  /** The whole release is on the device and was found genuine. */
  downloadReady: boolean;
  downloadedBytes: number;
}

/**
 * The part of the app that replaces it by a newer release: it finds, downloads and checks one and
 * hands it to the system. A download that is paused fails with the code "E_CANCELLED".
 */
export interface TarvoUpdater {
  checkForUpdate(): Promise<Held & { available: boolean }>;
  /** Of the installed app, and of the release that the last check found. */
  getInfo(): Promise<Held & { version: string }>;
  downloadRelease(sha256: string, versionCode: number): Promise<UpdateRelease>;
  /** Gives "permission" when the user has to allow this app to install others first. */
  installRelease(sha256: string, versionCode: number): Promise<string>;
  pauseDownload(): Promise<void>;
  addListener(event: "TarvoUpdateProgress", listener: (event: unknown) => void): { remove(): void };
}

/** The module in `modules/`; an older package may lack it. */
export const nativeUpdater = requireOptionalNativeModule<TarvoUpdater>("TarvoUpdater");
