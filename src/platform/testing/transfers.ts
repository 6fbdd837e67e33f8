/*
 * Moves whole files between the test device and the test network, so progress is told once, at the
 * full size.
 */
import type { Transfers } from "../transfers";
import { contentOf } from "./files";
import { changing, currentDevice, reachDevice } from "./link";
import { reachNetwork } from "./network";

export const transfers: Transfers = {
  upload: async (file, address, { headers, onProgress, signal }) => {
    const content = contentOf(currentDevice(), file);
    const reply = await reachNetwork(
      new Request(address, { method: "PUT", headers, body: content, signal }),
    );
    onProgress(content.length, content.length);
    return { status: reply.status, body: await reply.text() };
  },
  download: (address, file, onProgress) => {
    let isPaused = false;
    return {
      run: async () => {
        // Clears an earlier pause, so the same download can be run again; it then starts over with
        // a new request.
        isPaused = false;
        const reply = await reachNetwork(new Request(address));
        if (!reply.ok) throw new Error(`download failed: ${reply.status}`);
        const content = new Uint8Array(await reply.arrayBuffer());
        // A pause during the request drops what has arrived: nothing is saved, no progress is
        // told, and run gives false.
        if (isPaused) return false;
        await reachDevice(changing(`save ${file}`), ({ files }) => void files.set(file, content));
        onProgress(content.length, content.length);
        return true;
      },
      pause: () => {
        isPaused = true;
      },
    };
  },
};
