import { linkContext } from "./linkContext";
import {
  linkReceiptKey,
  normalizeLinkUrl,
  readLinkSource,
  readLinkSourceTask,
} from "./linkRecords";

const bare = "请输入独立且完整的视频链接";
const known = "请使用完整的抖音、快手HTTPS视频链接";

test.each([
  ["nothing", "", bare],
  ["a link among words", "https://v.douyin.com/a 复制此链接", bare],
  ["a link before endless space", `https://v.douyin.com/a${" ".repeat(4096)}`, bare],
  ["half a link", "v.douyin.com/a", "请输入完整视频链接地址"],
  ["an open connection", "http://v.douyin.com/a", known],
  ["a port", "https://v.douyin.com:444/a", known],
  ["a user", "https://me@v.douyin.com/a", known],
  ["a part of a page", "https://v.douyin.com/a#b", known],
  ["another host", "https://x.douyin.com/a", known],
])("%s is not read", (_, link, message) => {
  expect(() => normalizeLinkUrl(link)).toThrow(message);
});

test.each([
  { profileId: 340, purpose: "audio", consumer: "story-editor" },
  { profileId: 346, purpose: "audio", consumer: "avatar-audio" },
  { profileId: 324, purpose: "text", consumer: "text-speech", templateId: 1 },
] as const)("no link is read for %j", (context) => {
  expect(() => linkContext({ teamId: 1, ...context })).toThrow("原链接入口范围不同");
});

const id = "11111111-1111-4111-8111-111111111111";
const context = {
  teamId: 7,
  profileId: 327,
  purpose: "audio",
  consumer: "avatar-audio",
  templateId: 5,
} as const;
const url = normalizeLinkUrl(" https://V.douyin.com/a ");
const source = readLinkSource({ ...context, requestId: id, url, contentBefore: null }, context);
const proof = {
  source: {
    url,
    platform: "douyin",
    videoId: "7".repeat(19),
    title: "",
    videoBytes: 32,
    videoSha256: "a".repeat(64),
  },
  duration: 180.25,
  bytes: 44,
  sha256: "b".repeat(64),
};
const file = {
  ...{ id: 1, workspaceId: 7, parentId: 2, kind: "file", name: "声音.wav" },
  ...{ size: 44, mime: "audio/wav", status: "ready" },
};
const ready = {
  ...{ teamId: 7, profileId: 327, purpose: "audio", requestId: id, url },
  ...{ points: 0, bucket: "basic", status: "ready", message: "", file, ...proof },
};

test("a template's link has a place of its own", () => {
  const place = "tarvo.mobile.link-extract.v1:me:7:327:audio:avatar-audio:template-5";
  expect(linkReceiptKey("me", context)).toBe(place);
  expect(readLinkSourceTask(ready, source)).toEqual({ status: "ready", message: "", proof, file });
});

test.each([
  [{ duration: 180.3 }, "原链接完整音轨或视频指纹尚未核对"],
  [{ sha256: undefined }, "原链接完整音轨或视频指纹尚未核对"],
  [{ points: 1 }, "原链接处理回执身份不同"],
  [{ status: "prepared", file: null }, "原链接结果用途或完整音轨不同"],
  [{ file: { ...file, size: 45 } }, "原链接音频尚未完整归档"],
  [{ status: "failed" }, "原链接音频尚不可使用"],
])("a service that answers with %j is not believed", (change, message) => {
  expect(() => readLinkSourceTask({ ...ready, ...change }, source)).toThrow(message);
});

test("what was once found behind a link stays", () => {
  const { proof: found } = readLinkSourceTask(ready, source);
  const proven = readLinkSource({ ...source, proof: found }, context);
  const other = { ...ready, sha256: "c".repeat(64) };
  expect(() => readLinkSourceTask(other, proven)).toThrow("原链接完整音轨指纹已变化");
});
