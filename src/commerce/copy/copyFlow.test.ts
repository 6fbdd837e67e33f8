import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { isLumoPerformerField, lumoCatalog, lumoTemplateFields } from "../catalog/lumoCatalog";
import { lumoTemplateActors } from "../lumoActors";
import { lumoCopyLines } from "./copyLines";
import type { CopyBinding } from "./copyTask";

const service = createService({ now: Date.now, painter: quickPainter });

/** Somebody who plays in it, and has something to say. */
const template = lumoCatalog.templates.find((row) => {
  const fields = lumoTemplateFields(row);
  return fields.some(isLumoPerformerField) && fields.some(({ type }) => type === "text");
});
const [actor] = lumoTemplateActors(lumoCatalog.templates, template?.id);
const imageKeys = lumoTemplateFields(template).flatMap(({ type, ai_key }) =>
  type === "image" ? ai_key : [],
);

interface Case {
  toolId: number;
  templateId?: number;
  terms: Omit<CopyBinding, "imageIds">;
}

const film = { targetMarket: "1", targetLang: "1", nativeModelId: 1, duration: 10, ratio: "9:16" };
const cases: Record<string, Case> = {
  "selling point": { toolId: 1, terms: {} },
  script: {
    toolId: 1,
    terms: { script: { sellingPoint: " 早上装热水，晚上还烫口\n", styleId: 1, ...film } },
  },
  "template's lines": {
    toolId: 11,
    templateId: template?.id,
    terms: {
      copy: { templateId: template?.id ?? 0, imageKeys },
      actorPreset: { kind: "lumo-actor", id: template?.id ?? 0, index: actor?.fieldIndex ?? 0 },
      actorRoleKey: lumoTemplateFields(template)[actor?.fieldIndex ?? 0]?.ai_key,
    },
  },
};

async function openShop({ toolId, templateId, terms }: Case) {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const { teamId } = member;
  const imageIds: number[] = [];
  // The actor takes the place of one picture.
  for (let mark = 0; mark < (terms.copy ? imageKeys.length - 1 : 1); mark += 1) {
    const file = { name: `保温杯${mark}.png`, content: picture(mark) };
    imageIds.push((await addFile(service, token, teamId, file)).id);
  }
  const { createCopyFlow } = await import("./copyFlow");
  const used: string[] = [];
  const open = async (applyKey = "form") => {
    const scope = { ...member, toolId, templateId, input: { imageIds, ...terms }, applyKey };
    const onUse = (content: string) => used.push(content);
    const flow = createCopyFlow(scope, { onUse, onClose() {} });
    await flow.open();
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
    return { ...flow, state };
  };
  const payments = async () => {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    return entries.map(({ kind }: { kind: string }) => kind).join();
  };
  return { device, member, open, used, payments };
}

const breakSubmit = (kind: "lost" | "reply-lost") =>
  control(service, "faults", { path: "mobile/video/submit", kind });

test.each(Object.entries(cases))(
  "a %s whose reply was lost is taken up again, and paid once",
  async (_, each) => {
    const { open, used, payments } = await openShop(each);
    const first = await open();
    expect(first.state()).toMatchObject({ error: "", quote: { points: 2 } });
    await breakSubmit("reply-lost");
    await first.confirm();
    expect(first.state()).toMatchObject({ failed: true, receipt: {}, result: undefined });

    const changed = await open("another form");
    await changed.use();
    expect(changed.state().error).toBe("当前表单已变化，请保留原文案后重新核对");

    const again = await open();
    expect(again.state()).toMatchObject({ error: "", result: { status: "completed" } });
    await again.use();
    expect([again.state().error, again.state().receipt]).toEqual(["", undefined]);
    expect([used.length, await payments()]).toEqual([1, "reserve,charge"]);
    const [content = ""] = used;
    if (each.templateId) expect(lumoCopyLines(each.templateId, content)).not.toEqual({});
  },
);

test("a gateway that finds nothing doesn't make the phone forget a text that was paid", async () => {
  const { device, member, open, used } = await openShop({ toolId: 1, terms: {} });
  const sheet = await open();
  await breakSubmit("reply-lost");
  await sheet.confirm();
  await jest.advanceTimersByTimeAsync(20 * 60_000);
  const { network } = device;
  device.network = () => new Response("<html>", { status: 404 });
  await sheet.discard();
  expect(sheet.state()).toMatchObject({ error: "服务未返回可用结果（HTTP 404）", receipt: {} });
  device.network = network;
  await sheet.query();
  await sheet.use();
  expect([sheet.state().error, used.length]).toEqual(["", 1]);
  const { readScripts } = await import("@/core/storage/scriptDrafts");
  expect(await readScripts(member)).toMatchObject([{ body: used[0] }]);
});

test("a request that never came is left behind only once it can't arrive any more", async () => {
  const { open, payments } = await openShop({ toolId: 1, terms: {} });
  const sheet = await open();
  await breakSubmit("lost");
  await sheet.confirm();
  await sheet.query();
  expect(sheet.state()).toMatchObject({ isUnregistered: true, receipt: {} });
  await sheet.discard();
  expect(sheet.state().error).toContain("原请求可能仍在途中");
  await jest.advanceTimersByTimeAsync(20 * 60_000);
  await sheet.discard();
  expect([sheet.state().error, sheet.state().receipt, await payments()]).toEqual([
    "",
    undefined,
    "",
  ]);
});
