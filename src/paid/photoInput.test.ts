import type { CloudFile } from "@/library/cloudRecords";
import { picture } from "@/library/testing/member";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

test("two quick taps open one upload, whose photo gets into the form", async () => {
  const device = createDevice(() => new Response("{}"));
  device.offers.push({ name: "我.png", type: "image/png", content: picture() });
  startPhone(device);
  const { session } = await import("@/core/session/session");
  session.accountId = "a1";
  const { createPhotoInput } = await import("./photoInput");
  const { createSteps } = await import("@/core/flow/steps");
  const page = { isOpen: () => true, isLocked: () => false, cancelQuote() {} };
  const adopt = async (_: CloudFile, isWanted: () => boolean) => {
    if (!isWanted()) throw new Error("the upload is no longer wanted");
  };
  const photo = createPhotoInput({ ...page, steps: createSteps("") }, adopt);
  await photo.choose();
  const then = jest.fn();
  photo.upload(then);
  const uploader = photo.uploader();
  photo.upload(then);
  await uploader.take({
    id: 5,
    workspaceId: 7,
    parentId: 0,
    name: "我.png",
    kind: "file",
    status: "ready",
    size: 8,
    mime: "image/png",
  });
  expect(photo.store.getState()).toMatchObject({ isUploading: false, copy: { fileId: 5 } });
  expect(then).toHaveBeenCalledTimes(1);
});
