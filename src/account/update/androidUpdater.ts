import * as v from "valibot";
import { allowsNativeUpdater, readMobileProduct } from "@/core/products";
import { wholeNumber } from "@/core/records";
import { configuration } from "@/platform/configuration";
import { nativeUpdater } from "@/platform/updater";

/** The updater of this very product, or nothing. */
export const androidUpdater =
  nativeUpdater && allowsNativeUpdater(readMobileProduct(configuration), nativeUpdater)
    ? nativeUpdater
    : undefined;

const progress = v.pipe(
  v.object({ downloaded: wholeNumber(), total: wholeNumber(1) }),
  v.check(({ downloaded, total }) => downloaded <= total),
);

/** Tells which part of a running download has arrived; gives a function that stops that. */
export function updateProgress(listener: (part: number) => void): () => void {
  const subscription = androidUpdater?.addListener("TarvoUpdateProgress", (event) => {
    if (v.is(progress, event)) listener(event.downloaded / event.total);
  });
  return () => subscription?.remove();
}

/** Whether a release is there to be installed. Without a connection, one already downloaded is. */
export async function hasUpdate(): Promise<boolean> {
  if (!androidUpdater) return false;
  try {
    return (await androidUpdater.checkForUpdate()).available;
  } catch {
    return androidUpdater.getInfo().then(
      ({ downloadReady }) => downloadReady,
      () => false,
    );
  }
}
