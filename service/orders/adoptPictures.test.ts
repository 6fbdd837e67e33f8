import { createAccounts } from "../account/accounts";
import { openDatabase } from "../database";
import { createTeams } from "../teams/teams";
import { createWallet } from "../teams/wallet";
import { adoptPictures } from "./adoptPictures";
import { createTaskStore } from "./taskStore";

test("a picture from before the other tools came is a task like theirs, and stays paid", () => {
  const database = openDatabase();
  const { id } = createAccounts(database, Date.now).create("13800000001", "林小满");
  const plan = { name: "团队", planEndsAt: 0, memberLimit: 1, storageQuotaBytes: 0 };
  const { id: teamId } = createTeams(database, Date.now).create(plan);
  const { entries } = createWallet(database, Date.now);
  database.define(
    "create table quotes (token primary key, team_id, account_id, expires_at, content)",
  );
  const { find } = createTaskStore(database, Date.now);
  database.define(`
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
  for (let start = 0; start < 2; start += 1) adoptPictures(database);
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
  expect(entries(teamId)).toEqual([
    { requestId: "r", bucket: "aigc", points: 12, kind: "reserve" },
  ]);
});
