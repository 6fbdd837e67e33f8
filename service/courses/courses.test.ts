import { courseDetail, courseList } from "@/courses/courseRecords";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../service";
import { caller, control, openSession } from "../testing/signIn";

const origin = "https://account.tarvo.test";

async function openCourses(phone = "13800000001") {
  const service = createService({ now: Date.now, painter: quickPainter });
  const call = caller(service, await openSession(service, phone));
  const read = async (id: string) =>
    courseDetail((await call(`mobile/courses/${id}?teamId=1`)).value, 1, id);
  const watch = (path: string, headers = {}) => service.request(`${origin}${path}`, { headers });
  return { service, call, read, watch };
}

test("every course can be opened, and reads as the app expects it", async () => {
  const { call, read } = await openCourses();
  const courses = courseList((await call("mobile/courses?teamId=1")).value, 1);
  const formats: Record<string, number> = {};
  for (const { id } of courses) {
    const { format, content } = await read(id);
    formats[format] = (formats[format] ?? 0) + 1;
    if (format === "text") expect(content.length).toBeGreaterThan(120);
  }
  expect(formats).toEqual({ text: 28, video: 4, link: 3 });
});

test("a film comes in parts, behind an address that opens nothing else and not for long", async () => {
  const { service, read, watch } = await openCourses();
  const film = await read("first-prompt");
  if (film.format !== "video") throw new Error("no film");
  const part = await watch(film.mediaPath, { Range: "bytes=2-5" });
  expect([part.status, (await part.arrayBuffer()).byteLength]).toEqual([206, 4]);
  expect((await watch(film.mediaPath.replace("first-prompt", "light"))).status).toBe(403);
  expect((await watch(film.mediaPath.replace("teamId=1", "teamId=2"))).status).toBe(403);
  expect((await watch(film.mediaPath.replace(/.$/, "x"))).status).toBe(403);
  const begun = await watch(film.mediaPath);
  await control(service, "clock", { advanceMs: 301_000 });
  expect((await watch(film.mediaPath)).status).toBe(403);
  expect((await begun.arrayBuffer()).byteLength).toBeGreaterThan(100);
});

test("who may not open the courses gets none", async () => {
  const { call } = await openCourses("13655550199");
  expect((await call("mobile/courses?teamId=1")).status).toBe(403);
});
