import { randomBytes, randomInt } from "node:crypto";
import * as v from "valibot";
import { errorText } from "@/core/errorText";
import { uuid } from "@/core/records";
import type { Painter } from "../../studio/studio";
import type { Account } from "../account/accounts";
import type { Database } from "../database";
import type { Library } from "../library/library";
import { Refusal, refuse } from "../refusal";
import type { Price, Wallet } from "../teams/wallet";
import { demandHarmless } from "../texts/protection";
import type { Examples } from "./examples";
import { type Family, type Order, type TeamFile, type Tool, toolOf } from "./family";
import { wordsOf } from "./words";

export type Quotes = ReturnType<typeof createQuotes>;

export interface Quote {
  token: string;
  teamId: number;
  accountId: string;
  expiresAt: number;
  /** The path of the tool, and its name there as text. */
  path: string;
  tool: string;
  /** The order, as the phone sent it. */
  request: Record<string, unknown>;
  /** What every record of the task repeats. */
  record: object;
  /** The team's files that go into it. */
  fileIds: number[];
  prices: Price[];
  /** Decides what the order leaves open, so that a proof shows what will come. */
  seed: number;
}

interface Parts {
  database: Database;
  library: Library;
  painter: Painter;
  example: Examples;
  wallet: Wallet;
  now(): number;
}

const life = 10 * 60_000;
/** Who confirmed in the last moment is not refused for a slow connection. */
const grace = 30_000;

const mostPixels = 32_000_000;
/** On a side that is shorter nobody sees anything. */
const shortestSide = 64;

/** An open photo takes four bytes for each of its dots, however small its file is. */
function demandSize(file: TeamFile): TeamFile {
  const isPicture = file.record.mime.startsWith("image/");
  if (isPicture && file.width * file.height > mostPixels)
    refuse(413, "照片超过3200万像素，请缩小后重试");
  if (isPicture && Math.min(file.width, file.height) < shortestSide)
    refuse(413, `照片太小，宽和高都要有${shortestSide}像素，请换一张大一点的照片`);
  return file;
}

/** "远离毒品和赌博" warns of them. */
const unwanted =
  /(?<!(?:禁|远离|拒绝|反对|抵制)[^，。；！？\n]{0,6})(?:色情|裸体|血腥|虐杀|毒品|赌博)/;

/** There are things that nobody gets made. */
function demandWanted({ prompt = "" }: Order) {
  if (unwanted.test(prompt)) refuse(400, "描述含有不支持生成的内容，请修改后重新生成。");
}

/** Shows an order to its tool, and then knows what of it was read: the rest isn't kept. */
function watch(request: Record<string, unknown>) {
  const read = new Set<string | symbol>(["requestId"]);
  const get = (sent: object, field: string | symbol) => {
    read.add(field);
    return Reflect.get(sent, field);
  };
  const kept = () =>
    Object.fromEntries(Object.entries(request).filter(([field]) => read.has(field)));
  return { shown: new Proxy(request, { get }), kept };
}

/** Prices that phones asked for. What is bought later is what was priced, to the letter. */
export function createQuotes({ database, library, painter, example, wallet, now }: Parts) {
  database.define(`
    create table if not exists quotes (
      token text primary key, team_id integer not null references teams,
      account_id text not null references accounts, expires_at integer not null,
      content text not null
    )`);

  async function orderOf(
    family: Family,
    tool: Tool,
    { teamId, accountId }: Pick<Quote, "teamId" | "accountId">,
    request: unknown,
    draw = painter.draw,
  ): Promise<Order> {
    const file = (id: number) => {
      const isThere = library.items.isOpen(library.items.read(teamId, id));
      return isThere ? demandSize(library.file(teamId, id)) : refuse(409, wordsOf(family).fileGone);
    };
    try {
      return await tool.readOrder(request, {
        teamId,
        accountId,
        file,
        example,
        draw,
      });
    } catch (error) {
      // The app's own rules refuse with plain errors, and so do libraries, but not in words for users.
      const isRule = error instanceof Error && error.constructor === Error;
      const words = isRule && errorText(error, "");
      throw words ? new Refusal(400, words) : error;
    }
  }

  /** Whoever brings the token back gets what it stands for, at these prices. */
  function keep(
    accountId: string,
    teamId: number,
    content: Omit<Quote, "token" | "teamId" | "accountId" | "expiresAt" | "seed">,
  ) {
    const quoteToken = randomBytes(24).toString("base64url");
    const expiresAt = now() + life;
    database.insert("quotes", {
      token: quoteToken,
      teamId,
      accountId,
      expiresAt,
      content: JSON.stringify({ ...content, seed: randomInt(2 ** 31) }),
    });
    return { expiresAt, quoteToken };
  }

  async function quote(
    family: Family,
    { id: accountId }: Account,
    teamId: number,
    request: Record<string, unknown>,
  ) {
    const { path } = family;
    const tool = toolOf(family, request);
    demandHarmless(request, tool.title);
    const { shown, kept } = watch(request);
    const read = await orderOf(family, tool, { teamId, accountId }, shown);
    demandWanted(read);
    const { prices, files = [], record, ...order } = read;
    const fileIds = files.map((file) => file.record.id);
    const content = {
      path,
      tool: JSON.stringify(tool.name),
      request: kept(),
      record,
      fileIds,
      prices,
    };
    return {
      ...tool.name,
      teamId,
      ...prices[0],
      ...keep(accountId, teamId, content),
      wallet: walletOf(accountId, teamId),
      ...order.quote,
    };
  }

  /** What the team could pay with, so that phones need not ask for it. */
  function walletOf(accountId: string, teamId: number) {
    const { basic, aigc } = wallet.balance(teamId);
    return { accountId, teamId, basicBalance: basic, aigcBalance: aigc };
  }

  function find(token: string): Quote | undefined {
    const found = database.find<Quote & { content: string }>("quotes", { token });
    return found && { ...found, ...JSON.parse(found.content) };
  }

  /** Only who got a quote can use it, and only where it was made. */
  function own({ id }: Account, teamId: number, path: string, token: string): Quote {
    const quote = find(token);
    const isOwn = quote?.teamId === teamId && quote.accountId === id && quote.path === path;
    return isOwn ? quote : refuse(409, "报价无法核验，请关闭此操作后重新报价", "not_applied");
  }

  const changeSeed = ({ token }: Quote, seed: number) =>
    database.run(
      "update quotes set content = json_set(content, '$.seed', ?) where token = ?",
      seed,
      token,
    );

  /** Some phones name their request when they ask for its price, and never again. */
  function requestIdOf(token: string): string {
    const requestId = find(token)?.request.requestId;
    return v.is(uuid, requestId) ? requestId : refuse(400, "请求编号无效");
  }

  const isExpired = ({ expiresAt }: Quote) => expiresAt + grace <= now();

  return { orderOf, keep, quote, find, own, changeSeed, requestIdOf, isExpired };
}
