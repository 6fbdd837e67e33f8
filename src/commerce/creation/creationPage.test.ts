import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { holdBack } from "@/paid/testing/holdBack";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import type { CreationPage } from "./creationPage";

const service = createService({ now: Date.now, painter: quickPainter });

const pages: CreationPage[] = [];
afterEach(() => {
  for (const page of pages.splice(0)) page.close();
});

/** A page of the edition, and two pictures in the team's library. */
async function openPage(toolId: number, templateId?: number) {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const add = (name: string) =>
    addFile(service, token, member.teamId, { name, content: picture() });
  const files = [await add("一.png"), await add("二.png")] as const;
  const { enterCreationPage } = await import("./creationPage");
  const page = enterCreationPage({ ...member, toolId, templateId });
  pages.push(page);
  await page.open();
  const pick = (slot: string, file = files[0]) => {
    page.pick(slot);
    page.choose(file);
  };
  const form = () => page.store.getState().form;
  const error = () => page.steps.state.getState().error;
  return { device, page, files, pick, form, error, at: () => page.page.getState() };
}

test("the tool for any product leads from pictures over texts to a price", async () => {
  const { page, files, pick, form, error, at } = await openPage(1);
  pick("images");
  pick("images");
  expect([form().files, error()]).toEqual([[files[0]], "最多选择5张不同的图片"]);

  page.setLink("https://example.com/1");
  page.advanceSource();
  expect(error()).toBe("请先提取当前链接，或清空链接后使用已选素材");
  page.setLink("");
  page.advanceSource();
  expect(at()).toMatchObject({ sheet: "selling", isSource: true });
  // Nobody has to pay for a text to get on.
  page.leaveCopy();
  expect([page.goBack(), at().isSource]).toEqual([true, true]);
  page.advanceSource();
  const before = page.applyKey();
  page.takeCopy("三秒即溶", before);
  expect(at()).toMatchObject({ sheet: undefined, isSource: false, step: 1 });

  page.advanceProduct();
  page.advanceProduct();
  page.leaveCopy();
  expect([at().step, form().confirmedScript, page.goBack()]).toEqual([3, "", true]);
  page.advanceProduct();
  expect(() => page.takeCopy("镜头一", before)).toThrow("当前创作表单已变化，请重新核对文案");
  page.takeCopy("镜头一", page.applyKey());
  expect(at().step).toBe(3);

  // The script was written for one picture.
  pick("images", files[1]);
  await page.getQuote();
  expect(error()).toContain("请基于当前资料重新生成或编辑带货脚本");
  page.editScript("口播：三秒即溶");
  await page.getQuote();
  expect([error(), page.store.getState().quote?.points]).toEqual(["", expect.any(Number)]);
  // From the price it is one step to the form. What was written is paid for, and only this page has it.
  expect([page.goBack(), page.store.getState().quote, at().step]).toEqual([true, undefined, 3]);
  expect(page.isLosing()).toBe(true);
});

test("a link that shows nothing changes no form, and a wrong file is refused", async () => {
  const { page, pick, form, error, at } = await openPage(2);
  pick("reference");
  expect([form().slots, error()]).toEqual([{}, "请选择当前栏位支持的素材类型"]);
  page.setLink("https://example.com/2");
  await page.importLink();
  expect([form().slots, at().link]).toEqual([{}, "https://example.com/2"]);
  expect(error()).toContain("暂时无法读取这个链接");
});

test("one actor at a time, and whoever gets a picture of their own loses the actor", async () => {
  const { lumoShopping } = await import("../catalog/lumoCatalog");
  const { isLumoPerformerField } = await import("../catalog/lumoCatalog");
  const template = lumoShopping.find(({ config_items }) =>
    config_items?.some(isLumoPerformerField),
  );
  const { page, files, pick, form } = await openPage(11, template?.id);
  const [actor] = page.place.stockActors;
  const [part] = page.place.performerFields;
  if (!actor || !part) throw new Error("the template has no actor");
  pick("actor");
  page.castActor(actor);
  expect(form()).toMatchObject({ stockActor: actor, slots: { actor: undefined } });
  pick(part.ai_key);
  expect(form()).toMatchObject({ stockActor: undefined, slots: { [part.ai_key]: files[0] } });
});

test("what a template says of its product isn't said of another one", async () => {
  const { lumoTemplates } = await import("../catalog/lumoCatalog");
  const template = lumoTemplates.find((row) => row.tool_id === 9 && row.selling_point);
  const { files, pick, page, form } = await openPage(9, template?.id);
  expect(form().sellingPoint).toBe(template?.selling_point);
  pick("images");
  expect(form().sellingPoint).toBe("");
  page.editSelling("轻便好穿");
  pick("images", files[1]);
  expect(form().sellingPoint).toBe("轻便好穿");
});

test("a film that the team can't pay any more is not ordered", async () => {
  const { device, page, pick, error } = await openPage(8);
  pick("images");
  page.edit({ sellingPoint: "轻便好穿" });
  await page.getQuote();
  const { network } = device;
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.endsWith("commerce/workspace")) return reply;
    return Response.json({ ...(await reply.json()), aigcBalance: 1.5 }, { headers: reply.headers });
  };
  page.setConsent(true);
  await page.confirm();
  expect(error()).toBe("本次报价对应的可用算力不足");
  const { quote, receipt } = page.store.getState();
  expect([quote?.available, receipt]).toEqual([1.5, undefined]);
});

test("an order that never arrived leads back to its form, also when the page was left", async () => {
  const { device, page, pick, form } = await openPage(8);
  pick("images");
  page.edit({ sellingPoint: "轻便好穿" });
  const written = form();
  await page.getQuote();
  page.setConsent(true);
  holdBack(device, "video/submit");
  await page.confirm();
  const { enterCreationPage, leaveCreationPage } = await import("./creationPage");
  leaveCreationPage(page);
  page.close();
  const later = enterCreationPage(page.scope);
  pages.push(later);
  await later.open();
  await later.cancel();
  await later.next();
  expect(later.store.getState()).toMatchObject({ receipt: undefined, form: written });
});

test("what was written outlasts a second reading, and a page that closes unasked", async () => {
  const { page, pick, form } = await openPage(1);
  pick("images");
  page.advanceSource();
  page.takeCopy("三秒即溶", page.applyKey());
  page.advanceProduct();
  page.advanceProduct();
  page.takeCopy("口播：三秒即溶", page.applyKey());
  const written = form();
  await page.open();
  expect(form()).toEqual(written);

  await page.getQuote();
  const { enterCreationPage, leaveCreationPage } = await import("./creationPage");
  page.close();
  const later = enterCreationPage(page.scope);
  pages.push(later);
  await later.open();
  expect(later.store.getState()).toMatchObject({ form: written, quote: undefined });
  await later.getQuote();
  expect(later.store.getState().quote?.points).toEqual(expect.any(Number));
  leaveCreationPage(later);
  expect(enterCreationPage(page.scope).store.getState().form.files).toEqual([]);
});
