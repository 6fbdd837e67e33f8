import { createHash, createHmac, randomBytes, randomUUID, timingSafeEqual } from "node:crypto";
import { createWriteStream, mkdirSync, renameSync, rmSync } from "node:fs";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import { serveStatic } from "@hono/node-server/serve-static";
import { type Context, Hono } from "hono";
import { refuse } from "./refusal";
import { sha256Of } from "./sha256";
import { temporaryFolder } from "./temporaryFolder";

export type MediaStore = ReturnType<typeof createMediaStore>;
/** Piece by piece, so that a film is never in memory as a whole. */
export type Content = AsyncIterable<Uint8Array> | Iterable<Uint8Array>;

/** Content that has come in whole. It stays when it is kept. */
export interface Arrival {
  path: string;
  size: number;
  sha256: string;
}

export const mediaHost = "team.media-local.tarvo.test";

/** Whose the results of a team's tools are, apart from their copies in its library. */
export const worksOf = (teamId: number) => `works of team ${teamId}`;

const shelfOf = (owner: string) => sha256Of(owner);

const linkLife = 30 * 60_000;

/** Keeps the content of files, and hands out links that show it to anyone for half an hour. */
export function createMediaStore(now: () => number, folder = temporaryFolder()) {
  const root = join(folder, "media");
  const arrivals = join(folder, "arrivals");
  const secret = randomBytes(32);
  // What was on its way when the service was killed is sent again.
  rmSync(arrivals, { recursive: true, force: true });

  /** Takes content piece by piece. Of content with a known size, it takes exactly that much. */
  async function receive(content: Content, expected?: number): Promise<Arrival> {
    mkdirSync(arrivals, { recursive: true });
    const path = join(arrivals, randomUUID());
    const hash = createHash("sha256");
    let size = 0;
    const refuseSize = () => refuse(400, "收到的文件与登记的大小不符，请重新上传");
    async function* counted() {
      for await (const bytes of content) {
        size += bytes.length;
        if (expected !== undefined && size > expected) refuseSize();
        hash.update(bytes);
        yield bytes;
      }
      if (expected !== undefined && size < expected) refuseSize();
    }
    try {
      await pipeline(counted, createWriteStream(path));
    } catch (error) {
      rmSync(path, { force: true });
      throw error;
    }
    return { path, size, sha256: hash.digest("hex") };
  }

  /** Gives the key under which the content now lies. It never waits, so that a row can go with it. */
  function keep({ path }: Arrival, owner: string): string {
    const shelf = shelfOf(owner);
    const key = `${shelf}/${randomUUID()}`;
    mkdirSync(join(root, shelf), { recursive: true });
    renameSync(path, join(root, key));
    return key;
  }

  /** Forgets an arrival that was not kept. */
  const drop = ({ path }: Arrival) => rmSync(path, { force: true });

  const pathOf = (key: string) => join(root, key);
  const remove = (key: string) => rmSync(pathOf(key), { force: true });
  const removeAllOf = (owner: string) =>
    rmSync(join(root, shelfOf(owner)), { recursive: true, force: true });
  const clear = () => rmSync(root, { recursive: true, force: true });

  /** Answers with the content, or with the part of it that the request names. */
  async function send(context: Context, key: string, mime: string): Promise<Response> {
    const onFound = () => context.header("Content-Type", mime);
    const answer = await serveStatic({ path: pathOf(key), onFound })(context, async () => {});
    return answer ?? context.text("文件不存在", 404);
  }

  const sign = (key: string, mime: string, expires: string) =>
    createHmac("sha256", secret).update(`${key}\n${mime}\n${expires}`).digest();

  function link(key: string, mime: string): { url: string; expiresAt: number } {
    const expiresAt = now() + linkLife;
    const signature = sign(key, mime, String(expiresAt)).toString("hex");
    const query = new URLSearchParams({ type: mime, expires: String(expiresAt), signature });
    return { url: `https://${mediaHost}/user-cloud/v1/${key}?${query}`, expiresAt };
  }

  const links = new Hono();
  links.get("/user-cloud/v1/:shelf/:name", (context) => {
    const { shelf, name } = context.req.param();
    const { type = "", expires = "", signature = "" } = context.req.query();
    const key = `${shelf}/${name}`;
    const isOurs = isSame(Buffer.from(signature, "hex"), sign(key, type, expires));
    if (!isOurs || Number(expires) < now()) return context.text("链接已失效", 403);
    return send(context, key, type);
  });

  return { receive, keep, drop, pathOf, remove, removeAllOf, clear, send, link, links };
}

const isSame = (one: Buffer, other: Buffer) =>
  one.length === other.length && timingSafeEqual(one, other);
