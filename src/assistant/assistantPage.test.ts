/*
 * Runs the assistant's page store against a simulated phone and service. Pictures are offered to
 * the device beforehand, page methods are called as the screen would call them, and the resulting
 * state is checked.
 */
import { newService, newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const service = newService();

/**
 * The state handed back is the store's getter, so calling it gives the present values. Pages made
 * with openFor share one loaded module and with it the unsent instructions.
 */
async function open(...offers: Device["offers"]) {
  const device = signedInDevice(service, await newSession(service));
  device.offers.push(...offers);
  startPhone(device);
  await openApp();
  const { createAssistantPage } = await import("./assistantPage");
  const openFor = (accountId: string) => {
    const page = createAssistantPage(accountId, 12);
    return { ...page, state: page.store.getState };
  };
  return { ...openFor("a1"), openFor };
}

/**
 * The name ends in .png whatever the type, so a refusal can't come from the name.
 */
const photo = (type: string) => ({ name: "猫.png", type, content: picture() });

// The offers are used up in order: the png is attached, the gif refused, and the third call finds
// none, as when the user cancels.
test("a picture becomes the attachment, and a refused or cancelled one leaves it there", async () => {
  const { attach, show, state } = await open(photo("image/png"), photo("image/gif"));
  show({ isMenuOpen: true });
  await attach("library");
  const { attachment, isMenuOpen } = state();
  expect([attachment, isMenuOpen]).toEqual([expect.stringMatching(/^file:/), false]);
  await attach("camera");
  expect(state().notice.text).toBe("图片支持jpg/png格式，文件大小不超过10M");
  await attach("library");
  expect(state().attachment).toBe(attachment);
});

test("a new avatar can't be saved yet, which nobody is told who cancels", async () => {
  const { changeAvatar, state } = await open(photo("image/png"));
  await changeAvatar();
  expect(state().notice.text).toBe("当前助手头像保存服务暂不可用，请稍后再试");
  const cancelled = await open();
  await cancelled.changeAvatar();
  expect(cancelled.state().notice.text).toBe("");
});

// The first way back leads from the models to the editor and clears that mark, so the second visit
// to the models returns to the settings. From the chat there is no further step, and goBack gives
// false.
test("the way back leads one step back, and no instruction is lost on it", async () => {
  const { goBack, openEditor, openFor, openModelsFromEditor, openSetting, openSettings, ...page } =
    await open();
  const { state, suggest } = page;
  suggest("写一首歌");
  openEditor();
  openModelsFromEditor();
  expect(state()).toMatchObject({ mode: "model", isEditorOpen: false });
  goBack();
  expect(state()).toMatchObject({ mode: "chat", isEditorOpen: true, instruction: "写一首歌" });

  openSettings();
  openSetting("model");
  goBack();
  expect(state()).toMatchObject({ mode: "settings", isEditorOpen: false });
  expect(goBack()).toBe(true);
  expect(state()).toMatchObject({ mode: "chat", isEditorOpen: false });

  expect(goBack()).toBe(false);
  expect(openFor("a1").state().instruction).toBe("写一首歌");
  expect(openFor("a2").state().instruction).toBe("");
});
