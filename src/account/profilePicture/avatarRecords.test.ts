import { avatarForward, avatarImageUri, avatarState, profileAvatar } from "./avatarRecords";
import { decodeAvatarBase64 } from "./pickProfileAvatar";

const accountId = "12";
const requestId = "0B1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const sourceHash = "a".repeat(64);
const image = { accountId, requestId, action: "image", expectedVersion: 3, sourceHash } as const;
const saved = { ...image, state: "saved", appliedVersion: 4, isCurrent: true } as const;
const cancelled = { ...saved, action: "cancel", sourceHash: "", state: "cancelled" } as const;

test.each([
  ["a save that moved the version by one", saved, undefined],
  ["the close of a save, which names no picture", cancelled, undefined],
  ["another account's", { ...saved, accountId: "13" }, "头像保存状态无法核验"],
  ["a reset with a picture", { ...saved, action: "reset" }, "头像保存状态无法核验"],
  [
    "another request's",
    { ...saved, requestId: requestId.replace("0", "1") },
    "原头像图片或操作不一致",
  ],
  ["another picture's", { ...saved, sourceHash: "b".repeat(64) }, "原头像图片或操作不一致"],
  ["a save without a new version", { ...saved, appliedVersion: 3 }, "头像保存版本无效"],
  ["an unfinished close", { ...cancelled, state: "processing" }, "头像保存版本无效"],
])("of a save's state, %s is judged", (_, value, refusal) => {
  const read = () => avatarState(value, accountId, image);
  if (refusal) expect(read).toThrow(refusal);
  else expect(read()).toEqual(value);
});

test("a save's end never changes", () => {
  const failed = { ...saved, state: "failed", appliedVersion: 3 } as const;
  const retry = { ...failed, state: "retry" } as const;
  const steps = [
    avatarForward(undefined, saved),
    avatarForward(retry, { ...retry, state: "processing" }),
    avatarForward(retry, saved),
    avatarForward(saved, saved),
    avatarForward(saved, failed),
    avatarForward(retry, { ...saved, requestId: "other" }),
  ];
  expect(steps).toEqual([true, true, true, true, false, false]);
});

const picture = `https://team.media-local.tarvo.test/user-cloud/v1/${sourceHash}/${"0-".repeat(18)}`;
const custom = { version: 1, custom: true, available: true, url: picture, expiresAt: 5 };

test.each([
  [custom, picture],
  [{ ...custom, url: undefined, defaultUrl: "https://a.test/b" }, undefined],
  [{ ...custom, custom: false, defaultUrl: "https://a.test/b" }, "https://a.test/b"],
  [{ ...custom, custom: false, defaultUrl: "http://a.test/b" }, undefined],
  [{ ...custom, version: -1 }, new Error("账号头像资料无效")],
  [{ ...custom, url: picture.replace(".test/", ".test:81/") }, new Error("头像图片地址无效")],
  [{ ...custom, url: picture.replace("aaa", "AAA") }, new Error("头像图片地址无效")],
  [{ ...custom, url: picture.replace("tarvo", "other") }, new Error("头像图片地址无效")],
  [{ ...custom, expiresAt: 0 }, new Error("头像图片地址无效")],
])("the picture to show comes from a valid avatar only: %j", (avatar, shown) => {
  const read = () => avatarImageUri(profileAvatar(avatar, accountId));
  if (shown instanceof Error) expect(read).toThrow(shown.message);
  else expect(read()).toBe(shown);
});

test.each([
  ["QUJD", [0x41, 0x42, 0x43]],
  ["QQ==", [0x41]],
  ["QQ=", undefined],
  ["Q=Q=", undefined],
  ["", undefined],
])("%j as picture data", (text, bytes) => {
  if (bytes) expect([...decodeAvatarBase64(text)]).toEqual(bytes);
  else expect(() => decodeAvatarBase64(text)).toThrow("头像图片数据无效");
});
