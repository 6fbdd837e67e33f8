import { randomBytes } from "node:crypto";
import type { Account } from "../accounts";
import type { Database } from "../database";
import type { Library } from "../library/library";
import { refuse } from "../refusal";
import type { Painter } from "../studio/easel";
import type { Bucket } from "../wallet";
import { createExamples } from "./examples";
import { priceOf } from "./imageModels";
import type { ImageTool } from "./imageTool";
import { toolName } from "./imageTools";

export type ImageQuotes = ReturnType<typeof createImageQuotes>;

interface StoredQuote {
  token: string;
  teamId: number;
  accountId: string;
  /** The tool's name, as text. */
  tool: string;
  /** The order, as the phone sent it. */
  request: string;
  /** What every record of the task repeats, in the very words of the first one. */
  record: string;
  /** The ids of the team's pictures that go to the studio. */
  files: string;
  bucket: Bucket;
  points: number;
  expiresAt: number;
}

const life = 10 * 60_000;
/** Who confirmed in the last moment is not refused for a slow connection. */
const grace = 30_000;

/** Prices that phones asked for. What is bought later is what was priced, to the letter. */
export function createImageQuotes(
  database: Database,
  library: Library,
  painter: Painter,
  now: () => number,
) {
  const example = createExamples(painter);
  database.define(`
    create table if not exists image_quotes (
      token text primary key, team_id integer not null references teams,
      account_id text not null references accounts, tool text not null, request text not null,
      record text not null, files text not null, bucket text not null, points real not null,
      expires_at integer not null
    )`);

  const orderOf = async (tool: ImageTool, teamId: number, request: unknown) =>
    tool.readOrder(request, (fileId) => library.file(teamId, fileId), example);

  async function quote(tool: ImageTool, { id }: Account, teamId: number, request: object) {
    const order = await orderOf(tool, teamId, request);
    const { model, points } = priceOf(order);
    const bucket: Bucket = "aigc";
    const token = randomBytes(24).toString("base64url");
    const expiresAt = now() + life;
    database.run(
      "insert into image_quotes values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
      token,
      teamId,
      id,
      toolName(tool.name),
      JSON.stringify(request),
      JSON.stringify(order.record),
      JSON.stringify(order.references.map(({ record }) => record.id)),
      bucket,
      points,
      expiresAt,
    );
    return {
      ...tool.name,
      teamId,
      model: model.id,
      referenceCount: order.references.length,
      points,
      bucket,
      expiresAt,
      quoteToken: token,
      quality: model.defaultQuality,
      resolution: model.defaultResolution,
      ...order.quote,
    };
  }

  const find = (token: string) =>
    database.row<StoredQuote>(
      `select token, team_id as teamId, account_id as accountId, tool, request, record, files,
         bucket, points, expires_at as expiresAt
       from image_quotes where token = ?`,
      token,
    );

  /** The quote that a submit pays; any other is refused, and nothing has happened then. */
  function payable({ id }: Account, teamId: number, token: string): StoredQuote {
    const found = find(token);
    const isOurs = found?.teamId === teamId && found.accountId === id;
    if (!found || !isOurs) refuse(409, "报价无法核验，请关闭此操作后重新报价", "not_applied");
    if (found.expiresAt + grace <= now())
      refuse(409, "报价已到期，请关闭此操作后重新报价", "not_applied");
    return found;
  }

  return { orderOf, quote, find, payable };
}
