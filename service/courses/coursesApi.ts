import { createHmac, randomBytes, timingSafeEqual } from "node:crypto";
import * as v from "valibot";
import { teamPageIds } from "@/core/entryCheck";
import { reader } from "@/core/records";
import type { Painter } from "../../studio/studio";
import type { Database } from "../database";
import type { MediaStore } from "../mediaStore";
import { idNumber, type Operations } from "../operations";
import { refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { createCourseFilms } from "./courseFilms";
import { lessons } from "./lessons";

interface Parts {
  database: Database;
  media: MediaStore;
  painter: Painter;
  teams: Teams;
  now(): number;
}

/** Who may watch which film, and until when. */
interface Pass {
  accountId: string;
  teamId: number;
  id: string;
  expiresAt: number;
}

const path = "mobile/courses";
const readTeamId = reader(v.object({ teamId: idNumber }), "请选择团队后重试");
const readCourse = reader(v.object({ teamId: idNumber, id: v.string() }), "课程编号无效");
const readMedia = reader(
  v.object({ teamId: idNumber, id: v.string(), access: v.string() }),
  "课程播放链接无效",
);

const linkLife = 300_000;

/** The courses, for members who may open them. */
export function addCourses({ get, openGet }: Operations, parts: Parts) {
  const { teams, media, now } = parts;
  const films = createCourseFilms(parts);
  const secret = randomBytes(32);

  function demandReader(accountId: string, teamId: number) {
    const { isOwner, pages } = teams.memberOf(accountId, teamId);
    if (!isOwner && !pages.includes(teamPageIds.FlowCollege))
      refuse(403, "当前成员没有此功能的访问权限，请联系团队管理员");
  }

  const lessonOf = (id: string) =>
    lessons.find((lesson) => lesson.id === id) ?? refuse(404, "课程已下架，请刷新课程目录");

  /** Players know no session, so the address itself says who may watch. */
  function accessFor({ accountId, teamId, id, expiresAt }: Pass): string {
    const named = Buffer.from(`${accountId} ${expiresAt}`).toString("base64url");
    const place = JSON.stringify([accountId, teamId, id, expiresAt]);
    return `mc1.${named}${createHmac("sha256", secret).update(place).digest("hex")}`;
  }

  function readAccess(access: string, teamId: number, id: string): Pass {
    const named = /^mc1\.([\w-]+)[0-9a-f]{64}$/.exec(access)?.[1] ?? "";
    const [accountId = "", end] = Buffer.from(named, "base64url").toString().split(" ");
    const pass = { accountId, teamId, id, expiresAt: Number(end) };
    const [given, ours] = [Buffer.from(access), Buffer.from(accessFor(pass))];
    const isOurs = given.length === ours.length && timingSafeEqual(given, ours);
    return isOurs && pass.expiresAt > now() ? pass : refuse(403, "课程播放链接已失效");
  }

  get(path, readTeamId, ({ teamId }, { id: accountId }) => {
    demandReader(accountId, teamId);
    films.prepare(lessons);
    const items = lessons.map((lesson) => {
      const { id, title, description } = lesson;
      const film = lesson.format === "video" ? films.find(lesson) : undefined;
      return { id, title, description, durationSeconds: film?.seconds ?? 0 };
    });
    return { teamId, items };
  });

  get(`${path}/:id`, readCourse, async ({ teamId, id }, { id: accountId }) => {
    demandReader(accountId, teamId);
    const lesson = lessonOf(id);
    const { title, description, format } = lesson;
    const course = { teamId, id, title, description, format, content: "" };
    if (format === "text") return { ...course, content: lesson.content };
    if (format === "link") return { ...course, url: lesson.url };
    await films.open(lesson);
    const expiresAt = now() + linkLife;
    const access = accessFor({ accountId, teamId, id, expiresAt });
    const mediaPath = `/api/account/${path}/${id}/media?teamId=${teamId}&access=${access}`;
    return { ...course, mediaPath, expiresAt };
  });

  /** Checked when an answer begins. One that is under way goes on, however long the film is. */
  openGet(`${path}/:id/media`, readMedia, ({ teamId, id, access }, context) => {
    const { accountId } = readAccess(access, teamId, id);
    demandReader(accountId, teamId);
    const lesson = lessonOf(id);
    const film = lesson.format === "video" ? films.find(lesson) : undefined;
    return media.send(context, film?.content ?? refuse(404, "没有这节课的影片"), "video/mp4");
  });
}
