import { mkdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { quickPainter } from "@/paid/testing/quickPainter";
import { openDatabase } from "./database";
import { createTaskStore } from "./orders/taskStore";
import { createService } from "./service";
import { createWallet } from "./teams/wallet";
import { temporaryFolder } from "./temporaryFolder";
import { control, signIn } from "./testing/signIn";

/** A folder as it was before any change, with someone who has made a few works. */
function firstFolder() {
  const folder = temporaryFolder();
  mkdirSync(folder, { recursive: true });
  const file = join(folder, "service.db");
  const { define } = openDatabase(file);
  define(readFileSync(join(__dirname, "testing/firstFolder.sql"), "utf8"));
  define("pragma user_version = 0");
  return { folder, file, define };
}

test("a folder from before any change opens with everything in it", async () => {
  const { folder } = firstFolder();
  const service = createService({ folder, now: () => 1798051800000, painter: quickPainter });
  const call = await signIn(service, "13912345678");
  const ask = async (path: string) => (await call(`${path}teamId=4`)).value;
  expect((await ask("mobile/works?page=1&size=20&")).items).toMatchObject([
    { name: "照片增肌", status: "completed", fileId: 4 },
    { name: "一只橘猫在窗台上晒太阳", status: "completed", fileId: 3 },
  ]);
  expect(await ask("mobile/work-shares?page=1&")).toMatchObject({
    items: [{ name: "窗台上的猫", videoCount: 1 }],
  });
  expect(await ask("mobile/profile/favorites?")).toMatchObject({ ids: [222056] });
  expect(await ask("mobile/teams/profile?")).toMatchObject({ memberLimit: 5, canManage: true });
  const { entries } = await control(service, "ledger?teamId=4");
  const charges = entries.filter(({ kind }: { kind: string }) => kind === "charge");
  expect(charges.map(({ points }: { points: number }) => points)).toEqual([12, 2, 14]);
});

test("pictures from before the other tools came are tasks like theirs, and stay paid", () => {
  const { file, define } = firstFolder();
  const [teamId, id] = [4, "ta15182110"];
  define(`
    pragma foreign_keys = off;
    drop table tasks; drop table quotes; drop table wallet_entries;
    create table ledger (id, team_id, request_id, account_id, bucket, kind, amount, label, created_at);
    create table image_quotes
      (token, team_id, account_id, tool, request, record, files, bucket, points, expires_at);
    create table image_tasks (team_id, request_id, account_id, tool, quote_token, seed, created_at,
      prepared_at, id, is_heard, end, told_at, message, picture, file_id, save_problem, is_hidden);
    insert into ledger values (1, ${teamId}, 'r', '${id}', 'aigc', 'reserve', 12000, 'AI绘图', 1);
    insert into image_quotes
      values ('q', ${teamId}, '${id}', '{}', '{"a":1}', '{"input":{}}', '[7]', 'aigc', 12.0, 9);
    insert into image_tasks values (${teamId}, 'r', '${id}', '{}', 'q', 5, 1, 2, 't', 1,
      'completed', 3, '', 'key', 8, '', 0)`);
  const database = openDatabase(file);
  const { find } = createTaskStore(database, Date.now);
  const task = {
    path: "mobile/image",
    tool: "{}",
    type: "jpg",
    content: "key",
    fileId: 8,
    seed: 5,
  };
  expect(find(teamId, "r")).toMatchObject({ ...task, quoteToken: "q", end: "completed" });
  const quote = database.row<{ content: string }>("select content from quotes");
  expect(JSON.parse(quote?.content ?? "")).toEqual({
    path: "mobile/image",
    tool: "{}",
    request: { a: 1 },
    record: { input: {} },
    fileIds: [7],
    prices: [{ points: 12, bucket: "aigc" }],
  });
  const { entries } = createWallet(database, Date.now);
  expect(entries(teamId)).toEqual([
    { requestId: "r", bucket: "aigc", points: 12, kind: "reserve" },
  ]);
});

test("a plan keeps its end and its limits, and what was bought beside it is told apart", () => {
  const { file, define } = firstFolder();
  define(`
    create table bought_room (team_id, seats, storage_gb);
    insert into bought_room values (4, 5, 50);
    update teams set member_limit = 10, storage_quota = 70 * 1073741824 where id = 4`);
  const { row } = openDatabase(file);
  expect(
    row("select title, member_limit as seats, storage_quota as bytes from plans where team_id = 4"),
  ).toEqual({ title: "体验版", seats: 5, bytes: 20 * 1024 ** 3 });
});

test("what was on its way to the desktop arrives by the one road that there is now", () => {
  const { file, define } = firstFolder();
  const owner = "'ta15182110', 'r', 4, 'project'";
  define(`
    create table desktop_imports (account_id, request_id, team_id, project_id, capability_id, file_id,
      name, kind, content, bytes, duration_ms, state, since, asset_id);
    create table desktop_references (account_id, request_id, team_id, project_id, file_id, name, kind,
      content, state, message, since, avatar_id);
    insert into desktop_imports
      values (${owner}, 'ai_compose', 3, '春.png', 'image', 'key', 7, 0, 'working', 5, null);
    insert into desktop_references
      values (${owner}, 3, '店长', 'image', 'key', 'retry', '中断', 6, null)`);
  const rows = openDatabase(file).rows(
    "select path, capability_id as tool, name, state, since, message from desktop_transfers",
  );
  const [path, tool] = ["mobile/desktop/imports", "ai_compose"];
  expect(rows).toEqual([
    { path, tool, name: "春.png", state: "working", since: 5, message: "" },
    {
      ...{ path: "mobile/avatar-references", tool: "avatar_reference" },
      ...{ name: "店长", state: "retry", since: 6, message: "中断" },
    },
  ]);
});

test("a folder from a newer service is left alone", () => {
  const { file, define } = firstFolder();
  define("pragma user_version = 1000");
  expect(() => openDatabase(file)).toThrow("newer");
});
