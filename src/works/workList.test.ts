import { control } from "@service/testing/signIn";
import { openWorkTeam, orders, pass } from "@service/testing/workTeam";
import { openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

async function openTeam() {
  const team = await openWorkTeam();
  const device = signedInDevice(team.service, team.token);
  const fail = (fault: object) => control(team.service, "faults", { method: "GET", ...fault });

  /** The list on a phone that has just been started. */
  async function openList(size = 2, keepsRows = true) {
    startPhone(device);
    const { createWorkList } = await import("./workList");
    const list = createWorkList(await openApp(), { size, keepsRows, failure: "读取失败" });
    const state = () => ({ ...list.works.getState(), ...list.state.getState() });
    const names = () => state().rows.map(({ name }) => name?.replace(/第|只猫/g, ""));
    return { ...list, names, state };
  }

  async function draw(...numbers: string[]) {
    for (const number of numbers) {
      await team.order({ ...orders.drawing, prompt: `第${number}只猫` });
      await pass(1);
    }
  }

  return { ...team, device, fail, openList, draw };
}

test("a running work is followed to its end, and nobody waits for that", async () => {
  const { device, draw, openList, finished } = await openTeam();
  await draw("一");
  const { network } = device;
  let answer = () => {};
  const slow = new Promise<void>((resolve) => {
    answer = resolve;
  });
  device.network = async (request) => {
    if (request.url.includes("/image/tasks/")) await slow;
    return network(request);
  };
  const { reload, state } = await openList();
  await reload();
  expect(state()).toMatchObject({ loading: false, rows: [{ statusNote: "正在核对原任务" }] });
  await finished(1);
  answer();
  for (let turn = 0; turn < 50 && state().rows[0]?.status !== "completed"; turn += 1)
    await pass(20);
  expect(state().rows[0]).toMatchObject({ status: "completed", fileId: expect.any(Number) });
  expect(state().rows[0]).not.toHaveProperty("statusNote");
});

test("reading again brings what is new, and takes nobody from where they are", async () => {
  const { draw, openList } = await openTeam();
  await draw("一", "二", "三", "四", "五");
  const { reload, more, renew, names, state } = await openList();
  await reload();
  await more();
  expect([names(), state().total]).toEqual([["五", "四", "三", "二"], 5]);
  await draw("六");
  await renew();
  expect(names()).toEqual(["六", "五", "四", "三", "二"]);
  await more();
  expect(names()).toEqual(["六", "五", "四", "三", "二", "一"]);
  await reload();
  expect(names()).toEqual(["六", "五"]);
});

test.each([
  ["stays in the messages", true, ["二", "一"]],
  ["is cleared in the gallery", false, []],
])("what is listed %s when the first page can't be read again", async (_, keepsRows, left) => {
  const { draw, fail, openList } = await openTeam();
  await draw("一", "二");
  const { reload, names, state } = await openList(2, keepsRows);
  await reload();
  await fail({ path: "mobile/works", kind: "status", status: 500, body: { error: "请稍后重试" } });
  await reload();
  expect([names(), state().error]).toEqual([left, "请稍后重试"]);
  await fail({ path: "mobile/works", kind: "status", status: 403, body: { error: "已离开团队" } });
  await reload();
  expect([names(), state().error, state().hasMore]).toEqual([[], "已离开团队", false]);
});
