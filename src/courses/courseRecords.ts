import * as v from "valibot";
import { demand, isLegible, type RecordOf, reader, text, wholeNumber } from "@/core/records";

const courseId = v.pipe(v.string(), v.regex(/^[\w-]{1,100}$/));
const words = (most: number) => v.pipe(text(most), v.check(isLegible));
const title = v.pipe(
  words(120),
  v.check((value) => value.trim() !== ""),
);

const readItem = reader(
  v.object({
    id: courseId,
    title,
    description: words(500),
    durationSeconds: v.pipe(v.number(), v.finite(), v.minValue(0), v.maxValue(86_400)),
  }),
  "课程目录格式无效",
);
export type CourseSummary = RecordOf<typeof readItem>;

/** The courses of a team, in the order in which they are meant to be read. */
export function courseList(reply: unknown, teamId: number): CourseSummary[] {
  const { items } = reader(
    v.object({
      teamId: v.literal(teamId),
      items: v.pipe(v.array(v.unknown()), v.maxLength(10_000)),
    }),
    "课程目录不属于当前团队",
  )(reply);
  const courses = items.map(readItem);
  demand(new Set(courses.map(({ id }) => id)).size === courses.length, "课程目录编号重复");
  return courses;
}

const none = v.optional(v.null());
/** A link to a film lives five minutes; the clocks may differ by a moment. */
const longestLink = 302_000;

const readFilm = (teamId: number, id: string, now: number) => {
  const path = `/api/account/mobile/courses/${id}/media?teamId=${teamId}&access=mc1.`;
  const mediaPath = v.pipe(
    v.string(),
    v.check((value) => value.startsWith(path) && /^[\w-]{80,900}$/.test(value.slice(path.length))),
  );
  return reader(
    v.object({
      mediaPath,
      expiresAt: wholeNumber(now + 1, now + longestLink),
      content: v.literal(""),
      url: none,
    }),
    "课程播放链接失效或范围不一致",
  );
};

const readLink = reader(
  v.object({
    url: v.pipe(
      v.string(),
      v.url(),
      v.transform((address) => new URL(address)),
      v.check(
        ({ protocol, username, password }) => protocol === "https:" && !username && !password,
      ),
      v.transform(({ href }) => href),
      v.maxLength(30_000),
    ),
    content: v.literal(""),
  }),
  "课程链接格式无效",
);

/** One course: a film, a text, or a page elsewhere. */
export function courseDetail(reply: unknown, teamId: number, id: string, now = Date.now()) {
  const course = reader(
    v.object({
      teamId: v.literal(teamId),
      id: v.pipe(courseId, v.literal(id)),
      title,
      description: words(500),
      format: v.picklist(["video", "text", "link"]),
      content: words(30_000),
    }),
    "课程详情不属于当前选择",
  )(reply);
  const { format, ...base } = course;
  if (format === "text") return { ...base, format };
  if (format === "link") return { ...base, format, url: readLink(reply).url };
  const { mediaPath, expiresAt } = readFilm(teamId, id, now)(reply);
  return { ...base, format, mediaPath, expiresAt };
}
export type CourseDetail = ReturnType<typeof courseDetail>;

const previewReply = v.object({
  previewPath: v.pipe(v.string(), v.regex(/^\/__mobile-preview\/media\?cap=[a-f0-9-]{36}$/)),
});

/** Where a film is read instead while the app is tried without its service. */
export const previewOf = (reply: unknown, environment?: string): string | undefined =>
  environment === "isolated-fixture" && v.is(previewReply, reply) ? reply.previewPath : undefined;
