import { readUploadReceipts } from "./uploadReceipt";

const receipt = { requestId: "r", teamId: 7, parentId: 1, name: "a.png", size: 9, createdAt: 1 };
const picture = { ...receipt, imageWidth: 3, imageHeight: 4 };

test.each([
  [{}],
  [{ fileId: 3, cacheLeaseId: "0A1B2C3D-0000-4000-8000-000000000001" }],
  [{ ...picture, sourceProfile: 302, sourceSlot: 1 }],
  [{ ...picture, sourceProfile: 346, sourcePurpose: "photo-avatar-character" }],
  [{ videoSourceProfile: 327, videoFileKey: "0".repeat(64) }],
])("a receipt with %j is good", (change) => {
  const list = [{ ...receipt, ...change }];
  expect(readUploadReceipts(list, 7)).toEqual(list);
});

test("the one picture of an old receipt loses its slot", () => {
  const old = { ...picture, sourceProfile: 300 };
  expect(readUploadReceipts([{ ...old, sourceSlot: 0 }], 7)).toEqual([old]);
});

test.each([
  [{ teamId: 8 }],
  [{ ...picture, sourceProfile: 302 }],
  [{ ...picture, sourceProfile: 302, sourceSlot: 2 }],
  [{ ...picture, sourceProfile: 306, sourceSlot: 0 }],
  [{ ...picture, sourceProfile: 301 }],
  [{ ...picture, sourceProfile: 306, imageWidth: undefined }],
  [{ ...picture, sourceProfile: 306, sourcePurpose: "photo-avatar-character" }],
  [{ ...picture, sourceProfile: 306, videoSourceProfile: 327 }],
  [{ sourceSlot: 0 }],
  [{ audioSourceProfile: 327 }],
  [{ videoFileKey: "0".repeat(64) }],
  [{ sourceMd5: "0".repeat(31) }],
  [{ cacheLeaseId: "1" }],
])("one receipt with %j spoils the whole list", (change) => {
  const list = [receipt, { ...receipt, ...change }];
  expect(() => readUploadReceipts(list, 7)).toThrow();
});
