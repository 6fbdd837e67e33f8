import { randomUUID } from "node:crypto";
import { linkSync } from "node:fs";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import type { Asker } from "./capabilities";
import type { Desktop } from "./desktop";

interface Parts {
  desktop: Desktop;
  library: Library;
  media: MediaStore;
}

/** What all files of the team have in common that go to the desktop client. */
export function createSending({ desktop, library, media }: Parts) {
  const { computer, pairing } = desktop;
  return {
    /** Interrupted work waits for the user; other mishaps are left to whom they can happen. */
    firstState(asker: Asker): "working" | "retry" | "not_started" {
      if (pairing.expiryOf(asker) === undefined) return "not_started";
      if (computer.nextMishap() !== "interrupted") return "working";
      computer.takeMishap();
      return "retry";
    },
    /** The computer keeps the content, whatever becomes of the file in the library. Gives its key. */
    keep(teamId: number, fileId: number): string {
      const { record, path, sha256 } = library.file(teamId, fileId);
      const copy = { path: `${path}.${randomUUID()}`, size: record.size, sha256 };
      linkSync(path, copy.path);
      return media.keep(copy, `desktop ${teamId}`);
    },
  };
}
