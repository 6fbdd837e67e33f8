import { courseDetail, courseList, previewOf } from "./courseRecords";
import { courseDuration, courseResumePosition } from "./courseTime";

const now = 1_798_000_000_000;
const item = { id: "start", title: "开始", description: "", durationSeconds: 0 };
const course = { teamId: 7, id: "start", title: "开始", description: "", content: "" };
const mediaPath = `/api/account/mobile/courses/start/media?teamId=7&access=mc1.${"a".repeat(80)}`;
const film = { ...course, format: "video", mediaPath, expiresAt: now + 300_000 };
const link = { ...course, format: "link", url: "https://www.tarvo.test/terms.html" };

test.each([
  ["of another team", { teamId: 8, items: [] }, "课程目录不属于当前团队"],
  ["that is too long", { teamId: 7, items: Array(10_001).fill(item) }, "课程目录不属于当前团队"],
  ["with a course twice", { teamId: 7, items: [item, item] }, "课程目录编号重复"],
  ["with an empty title", { teamId: 7, items: [{ ...item, title: " " }] }, "课程目录格式无效"],
  [
    "with an endless film",
    { teamId: 7, items: [{ ...item, durationSeconds: 86_401 }] },
    "格式无效",
  ],
])("a list %s is refused", (_, reply, message) => {
  expect(() => courseList(reply, 7)).toThrow(message);
});

test.each([
  ["another course", { ...course, format: "text", id: "end" }, "课程详情不属于当前选择"],
  ["a film for too long", { ...film, expiresAt: now + 303_000 }, "课程播放链接失效或范围不一致"],
  ["a film of the past", { ...film, expiresAt: now }, "课程播放链接失效或范围不一致"],
  ["a film of another team", { ...film, mediaPath: mediaPath.replace("=7", "=8") }, "播放链接失效"],
  ["a film with a link", { ...film, url: "https://a.test" }, "课程播放链接失效或范围不一致"],
  ["an open link", { ...link, url: "http://www.tarvo.test/" }, "课程链接格式无效"],
  ["a link with a name in it", { ...link, url: "https://me@www.tarvo.test/" }, "课程链接格式无效"],
  ["a link with a text", { ...link, content: "更多" }, "课程链接格式无效"],
])("%s is refused", (_, reply, message) => {
  expect(() => courseDetail(reply, 7, "start", now)).toThrow(message);
});

test("films, links and texts are read", () => {
  const read = (reply: object) => courseDetail(reply, 7, "start", now);
  expect(read({ ...film, url: null })).toMatchObject({ mediaPath, expiresAt: now + 300_000 });
  expect(read(link)).toMatchObject({ format: "link", url: link.url });
  expect(read({ ...course, format: "text", url: 5 })).toEqual({ ...course, format: "text" });
  const reply = { previewPath: `/__mobile-preview/media?cap=${"a".repeat(36)}` };
  expect([previewOf(reply, "isolated-fixture"), previewOf(reply)]).toEqual([
    reply.previewPath,
    undefined,
  ]);
});

test.each([
  [0.9, ""],
  [59.9, "00:59"],
  [125, "02:05"],
  [3600, "1:00:00"],
  [86_400, "24:00:00"],
  [Number.NaN, ""],
])("%d seconds are written %j", (duration, text) => {
  expect(courseDuration(duration)).toBe(text);
});

test.each([
  [95, 100, 95],
  [120, 100, 99.95],
  [120, 0, 120],
  [-1, 100, 0],
  [Number.NaN, 100, 0],
])("a film left at %d of %d goes on at %d", (position, duration, at) => {
  expect(courseResumePosition(position, duration)).toBe(at);
});
