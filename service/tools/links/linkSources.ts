import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { Painter } from "../../../studio/studio";
import type { Account } from "../../account/accounts";
import type { Database } from "../../database";
import { lengthOf } from "../../films/recording";
import type { Library } from "../../library/library";
import type { Quotes } from "../../orders/quotes";
import type { TaskStore } from "../../orders/taskStore";
import { refusalOf, refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { createLinkRows, type Link, type LinkRow, type Owner } from "./linkRows";
import { videoAt } from "./video";

interface Parts {
  database: Database;
  library: Library;
  painter: Painter;
  quotes: Quotes;
  store: TaskStore;
  now(): number;
}

export type LinkSources = ReturnType<typeof createLinkSources>;

/** Phones see a link being read for at least so long, and wait no longer than this for an answer. */
const shortestWork = 1500;
const patience = 8000;
const soundPath = "mobile/link-audio";
const unknown = { source: null, duration: null, bytes: null, sha256: null };

/** Finds out what is behind links, and saves the sound for whom it was read. */
export function createLinkSources({ database, library, painter, quotes, store, now }: Parts) {
  const rows = createLinkRows(database, now);
  const underway = new Map<string, Promise<void>>();

  /** Takes a link as far as it can go now, once, however many ask. */
  function goOn(link: Link): Promise<void> {
    const key = `${link.teamId} ${link.requestId}`;
    const running = underway.get(key);
    if (running) return running;
    const going = carryOut(link)
      .catch((error) => {
        const refusal = refusalOf(error);
        if (!refusal) console.error(error);
        const reason = refusal?.message ?? "链接暂时无法读取，请稍后重试";
        rows.change(link, rows.read(link).proof ? { saveProblem: reason } : { failure: reason });
      })
      // Its row may be gone: the service can be reset at any time.
      .catch(console.error)
      .finally(() => underway.delete(key));
    underway.set(key, going);
    return going;
  }

  async function carryOut(link: Link) {
    const { purpose, url, proof, failure, fileId, isClosed } = rows.read(link);
    const isDone = proof !== "" && (purpose === "text" || fileId !== null);
    if (isClosed || failure || isDone) return;
    const { title, words, voice, ...video } = videoAt(url);
    const sound = await painter.draw({ kind: "speech", text: words, voice, format: "wav" });
    const whole = Buffer.concat([Buffer.from(title + words), sound]);
    const source = {
      ...video,
      url,
      title,
      videoBytes: whole.length,
      videoSha256: sha256Of(whole),
    };
    const track = { duration: lengthOf(sound), bytes: sound.length, sha256: sha256Of(sound) };
    rows.change(link, { proof: JSON.stringify({ source, ...track }) });
    const isWanted = purpose === "audio" && !rows.read(link).isClosed;
    if (isWanted) await save(link, `${title}.wav`, sound);
  }

  /** The request's id goes with the sound, so the library gets it once. */
  async function save(link: Link, name: string, sound: Uint8Array) {
    const requestId = `link ${link.requestId}`;
    const { record } = await library.add(link.teamId, { name, content: [sound], requestId });
    database.whole(() => {
      rows.change(link, { fileId: record.id, saveProblem: "" });
      register(link, record.id);
    });
  }

  /** The sound is a work like those that are paid for. */
  function register(link: Link, fileId: number) {
    const { teamId, requestId, accountId, profileId, proof } = rows.read(link);
    const tool = JSON.stringify({ profileId });
    const made = { record: { source: JSON.parse(proof) }, request: {}, fileIds: [], prices: [] };
    const { quoteToken } = quotes.keep(accountId, teamId, { path: soundPath, tool, ...made });
    const order = { teamId, requestId, accountId, path: soundPath, tool, quoteToken };
    const task = store.add({ ...order, seed: 0, preparedAt: now() });
    store.change(task, {
      id: randomUUID(),
      end: "completed",
      toldAt: now(),
      type: "wav",
      savingAt: now(),
      fileId,
    });
  }

  function statusOf(row: LinkRow) {
    const { teamId, purpose, createdAt, proof, failure, fileId, saveProblem, isClosed } = row;
    if (fileId !== null)
      return library.items.isOpen(library.items.read(teamId, fileId)) ? "ready" : "removed";
    if (failure) return "failed";
    if (isClosed) return purpose === "text" && proof ? "closed" : "cancelled";
    if (saveProblem) return "save_pending";
    const isTold = proof !== "" && now() >= createdAt + shortestWork;
    return isTold && purpose === "text" ? "prepared" : "processing";
  }

  /** A link as phones are told of it. */
  function recordOf(link: Link) {
    const row = rows.read(link);
    const { teamId, requestId, profileId, purpose, url, proof, failure, fileId } = row;
    const status = statusOf(row);
    return {
      ...{ teamId, profileId, purpose, requestId, url },
      ...{ points: 0, bucket: "basic", status, message: failure || row.saveProblem },
      ...(proof && status !== "processing" ? JSON.parse(proof) : unknown),
      file: status === "ready" && fileId !== null ? library.file(teamId, fileId).record : null,
    };
  }

  return {
    submit(account: Account, link: Link) {
      const row = rows.add(account, link);
      goOn(row);
      return recordOf(row);
    },

    async read(
      { id: accountId }: Account,
      { teamId, requestId }: Pick<Link, "teamId" | "requestId">,
    ) {
      const row = rows.own({ teamId, accountId }, requestId);
      const going = goOn(row);
      if (now() >= row.createdAt + shortestWork)
        await Promise.race([going, wait(patience, undefined, { ref: false })]);
      return recordOf(row);
    },

    /** What never arrived is closed as well, so that it isn't read when it comes late. */
    cancel(account: Account, link: Link) {
      const row = rows.add(account, link);
      rows.change(row, { isClosed: 1 });
      return recordOf(row);
    },

    /** What words are priced by, and what they are. */
    wordsOf(owner: Owner, requestId: string) {
      const { profileId, purpose, url, proof } = rows.own(owner, requestId);
      if (purpose !== "text" || !proof) refuse(409, "原链接完整音轨尚未准备好");
      const found = JSON.parse(proof);
      const source = { requestId, profileId, url, ...found };
      return { source, seconds: Number(found.duration), words: videoAt(url).words };
    },
  };
}
