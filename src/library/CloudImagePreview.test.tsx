import { startPhone } from "@/platform/testing/phone";
import { newService, newSession, openApp, signedInDevice } from "./testing/member";
import { uploadPicture } from "./testing/uploadPicture";

const service = newService();

/** Shows a picture of the library, with the screen of the phone that was started last. */
async function start(initialUrl?: string) {
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const member = await openApp();
  const file = await uploadPicture(device, member);
  const { act, fireEvent, render } = await import("@testing-library/react-native/pure");
  const { Picture } = await import("@/platform/Picture");
  const { CloudImagePreview } = await import("./CloudImagePreview");
  const view = render(
    <CloudImagePreview {...member} fileId={file.id} initialUrl={initialUrl} label="春" />,
  );
  const settle = () => act(() => new Promise<void>((resolve) => setImmediate(resolve)));
  await settle();

  async function address(): Promise<string> {
    // The service really reads files, which takes a busy machine its time.
    const patience = performance.now() + 20_000;
    while (performance.now() < patience) {
      const [picture] = view.UNSAFE_queryAllByType(Picture);
      if (picture) return picture.props.address;
      await settle();
    }
    throw new Error("no picture");
  }

  async function breakPicture() {
    fireEvent(view.UNSAFE_getByType(Picture), "error");
    await settle();
  }
  return { device, view, fireEvent, settle, address, breakPicture };
}

test("a picture whose address has expired is read to the phone, for as long as it is shown", async () => {
  const old = "https://team.media-local.tarvo.test/old.png";
  const { device, view, address, breakPicture, settle } = await start(old);
  expect(await address()).toBe(old);
  await breakPicture();
  const local = await address();
  expect([...device.files.keys()]).toEqual([local]);
  view.unmount();
  while (device.files.size > 0) await settle();
});

test("a picture that the phone can't draw can be tried again, from a new address", async () => {
  const { view, fireEvent, address, breakPicture } = await start("");
  expect(await address()).toMatch(/^file:/);
  await breakPicture();
  const retry = view.getByRole("button", { name: "重试预览春" });
  expect(retry.props.accessibilityHint).toBe("已读取原文件，当前设备无法显示这张图片。");
  fireEvent.press(retry);
  expect(await address()).toMatch(/^https:/);
});
