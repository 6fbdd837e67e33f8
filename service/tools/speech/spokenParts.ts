import { existsSync } from "node:fs";
import { readFile } from "node:fs/promises";
import type { Database } from "../../database";
import { type MediaStore, worksOf } from "../../mediaStore";

/** Why a speech rests: its phone has to ask for the rest, or to look again later. */
export type Rest = "awaiting_resume" | "blocked";

export interface Speech {
  teamId: number;
  requestId: string;
}

interface Parts {
  database: Database;
  media: MediaStore;
  now(): number;
}

const shortRest = 10_000;

/** What is spoken until now of speeches in the making, so that no part is ever spoken twice. */
export function createSpokenParts({ database, media, now }: Parts) {
  database.define(`
    create table if not exists spoken_parts (
      team_id integer not null references teams, request_id text not null, place integer not null,
      content text not null, primary key (team_id, request_id, place)
    );
    create table if not exists speech_rests (
      team_id integer not null references teams, request_id text not null, kind text not null,
      since integer not null, primary key (team_id, request_id)
    )`);

  const all = ({ teamId, requestId }: Speech) =>
    database.newest<{ place: number; content: string }>("spoken_parts", { teamId, requestId });

  /** Gives a part, which is spoken first if need be. */
  async function part(speech: Speech, place: number, speak: () => Promise<Buffer>) {
    const known = all(speech).find((one) => one.place === place);
    if (known && existsSync(media.pathOf(known.content)))
      return readFile(media.pathOf(known.content));
    const sound = await speak();
    const arrival = await media.receive([sound]);
    database.replace("spoken_parts", {
      teamId: speech.teamId,
      requestId: speech.requestId,
      place,
      content: media.keep(arrival, worksOf(speech.teamId)),
    });
    return sound;
  }

  /** Once the speech is whole, its parts need no room any more. */
  function drop(speech: Speech) {
    for (const { content } of all(speech)) media.remove(content);
  }

  const rest = ({ teamId, requestId }: Speech, kind: Rest) =>
    database.replace("speech_rests", { teamId, requestId, kind, since: now() });

  const goOn = ({ teamId, requestId }: Speech) =>
    database.remove("speech_rests", { teamId, requestId });

  const restOf = ({ teamId, requestId }: Speech) =>
    database.row<{ kind: Rest }>(
      `select kind from speech_rests
       where team_id = ? and request_id = ? and (kind = 'awaiting_resume' or since > ?)`,
      teamId,
      requestId,
      now() - shortRest,
    )?.kind;

  return { part, drop, rest, goOn, restOf, countOf: (speech: Speech) => all(speech).length };
}

export type SpokenParts = ReturnType<typeof createSpokenParts>;
