import { createAccounts } from "../account/accounts";
import { openDatabase } from "../database";
import { createTeams } from "./teams";
import { createWallet } from "./wallet";

function newTeam(points: number) {
  const database = openDatabase();
  const { id: accountId } = createAccounts(database, Date.now).create("13800000001", "林小满");
  const teams = createTeams(database, Date.now);
  const { id: teamId } = teams.create("团队");
  const wallet = createWallet(database, Date.now);
  wallet.add({ teamId, bucket: "basic", points, label: "赠送" });
  const hold = (requestId: string, points: number) =>
    wallet.reserve({ teamId, accountId, requestId, bucket: "basic", points, label: "绘图" });
  return { database, wallet, teamId, hold, left: () => wallet.balance(teamId).basic };
}

test("a request is paid once, however often each step is repeated", () => {
  const { wallet, teamId, hold, left } = newTeam(10);
  for (let time = 0; time < 2; time += 1) hold("a", 4);
  expect(left()).toBe(6);
  for (let time = 0; time < 2; time += 1) wallet.charge(teamId, "a", 2.5);
  wallet.giveBack(teamId, "a");
  expect(left()).toBe(7.5);
  hold("b", 7.5);
  for (let time = 0; time < 2; time += 1) wallet.giveBack(teamId, "b");
  wallet.charge(teamId, "b");
  wallet.charge(teamId, "unknown");
  expect(left()).toBe(7.5);
  expect(wallet.entries(teamId)).toEqual([
    { requestId: "a", bucket: "basic", points: 4, kind: "reserve" },
    { requestId: "a", bucket: "basic", points: 2.5, kind: "charge" },
    { requestId: "a", bucket: "basic", points: 1.5, kind: "return" },
    { requestId: "b", bucket: "basic", points: 7.5, kind: "reserve" },
    { requestId: "b", bucket: "basic", points: 7.5, kind: "return" },
  ]);
});

test("decimal prices add up, and what is left can be spent to the last point", () => {
  const { hold, left } = newTeam(1);
  for (let part = 0; part < 10; part += 1) hold(`part ${part}`, 0.1);
  expect(left()).toBe(0);
  expect(() => hold("more", 0.1)).toThrow("当前团队普通算力不足，请充值后重试");
});

test("a request id can't carry a second operation past the till", () => {
  const { hold, left } = newTeam(10);
  hold("a", 1);
  expect(() => hold("a", 5)).toThrow("该请求编号已用于另一项操作，请重新获取报价");
  expect(left()).toBe(9);
});

test("an operation that fails takes nothing, also inside one that goes on", () => {
  const { database, hold, left } = newTeam(10);
  database.whole(() => {
    hold("a", 1);
    expect(() =>
      database.whole(() => {
        hold("b", 2);
        throw new Error("broken");
      }),
    ).toThrow("broken");
  });
  expect(left()).toBe(9);
});

test("the movements of a bucket add up to its balance, and bought points come once", () => {
  const { wallet, teamId, hold, left } = newTeam(10);
  hold("a", 4);
  wallet.charge(teamId, "a", 2.5);
  const bought = { teamId, requestId: "b", bucket: "basic", points: 5, label: "算力充值" } as const;
  for (let time = 0; time < 2; time += 1) wallet.add(bought);
  const { rows, total } = wallet.movements(teamId, { bucket: "basic", page: 1, size: 3 });
  expect(rows.map(({ label, points }) => [label, points])).toEqual([
    ["算力充值", 5],
    ["绘图（退回）", 1.5],
    ["绘图", -4],
  ]);
  expect([total, left()]).toEqual([4, 12.5]);
});
