import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { ffmpeg } from "@studio/studio";

type Team = [service: ReturnType<typeof createService>, token: string, teamId: number];

const made = new Map<string, Uint8Array<ArrayBuffer>>();

/** Through a file: what is written at once doesn't know its own length. */
function make(name: string, options: string): Uint8Array<ArrayBuffer> {
  const known = made.get(options);
  if (known) return known;
  const folder = mkdtempSync(join(tmpdir(), "avatar-"));
  execFileSync(ffmpeg, [
    ..."-v error -f lavfi -i".split(" "),
    ...options.split(" "),
    join(folder, name),
  ]);
  const file = Uint8Array.from(readFileSync(join(folder, name)));
  rmSync(folder, { recursive: true });
  made.set(options, file);
  return file;
}

/** A film that a talking avatar can be made from, as far as its measures go. */
export const addPerson = (...team: Team) => addFilm(team, "640x640", 3);

export const addFilm = ([service, token, teamId]: Team, size: string, seconds: number) =>
  addFile(service, token, teamId, {
    name: "人物.mp4",
    content: make("film.mp4", `color=size=${size}:rate=15:duration=${seconds} -preset ultrafast`),
  });

/** Sound without a voice in it: three seconds, or so many. */
export const addVoice = (...[service, token, teamId, seconds = 3]: [...Team, seconds?: number]) =>
  addFile(service, token, teamId, {
    name: "配音.wav",
    content: make("voice.wav", `anullsrc=r=24000:cl=mono -t ${seconds}`),
  });

/** A picture that a photo avatar can be made from, as far as its measures go. */
export const addPortrait = (
  ...[service, token, teamId, size = "400x600"]: [...Team, size?: string]
) =>
  addFile(service, token, teamId, {
    name: "角色.png",
    content: make("portrait.png", `color=size=${size} -frames:v 1`),
  });
