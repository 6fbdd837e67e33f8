import { createHash } from "node:crypto";
import { readFile } from "node:fs/promises";
import { type ProjectCapability, projectCapabilities } from "@/projects/projectCapabilities";
import type { Job } from "../../../studio/studio";
import type { Database } from "../../database";
import type { MediaStore } from "../../mediaStore";
import type { Asset, Assets } from "./assets";
import { sampleFaces } from "./sampleAvatars";
import { sampleFilms } from "./sampleFilms";
import type { ShortFilm } from "./shortFilms";
import { voices } from "./voices";

interface Sample {
  name: string;
  job: Job | ShortFilm;
  seconds?: number;
}

const film = (name: string, text: string, seed: number): Sample => ({
  name: `${name}.mp4`,
  job: { kind: "film", text, seed, width: 540, height: 960, seconds: 5 },
  seconds: 5,
});
const picture = (name: string, text: string, seed: number): Sample => ({
  name: `${name}.jpg`,
  job: { kind: "picture", text, seed, width: 900, height: 1600 },
});
const speech = (name: string, text: string, place: number): Sample => ({
  name: `${name}.wav`,
  job: { kind: "speech", text, voice: voices[place]?.name ?? "" },
  seconds: Math.round(text.length / 4),
});

/** What lies in each sample project, by what they are about. */
const themes: Sample[][] = [
  [
    film("冲泡特写", "茶 江南 山水", 3),
    film("茶山晨雾", "江南 烟雨 风景", 50),
    film("礼盒展示", "礼盒 棚拍", 16),
    picture("明前龙井", "茶 清晨 庭院", 21),
    picture("茶席一角", "茶 竹林", 22),
    picture("春茶礼盒", "礼盒 窗边 暖光", 23),
    picture("茶点搭配", "点心 窗边 暖光", 24),
    picture("采茶时节", "高山 云海 清晨 风景", 51),
    picture("茶艺师", "汉服女写真 竹林", 45),
  ],
  [
    film("吧台忙碌", "咖啡店 暖光", 48),
    film("招牌奶茶", "奶茶 棚拍", 31),
    film("新鲜出炉", "点心 窗边 暖光", 32),
    picture("门店吧台", "咖啡店 暖光", 49),
    picture("会客区", "客厅 日出", 50),
    picture("桂花鲜奶茶", "奶茶 清晨 庭院", 33),
    picture("冷泡果茶", "果汁 棚拍", 34),
    picture("樱桃蛋糕", "蛋糕 窗边 暖光", 35),
    picture("店员迎客", "女生 T恤 咖啡店", 36),
  ],
  [
    film("礼盒开箱", "礼盒 窗边 暖光", 41),
    film("节日蛋糕", "蛋糕 棚拍", 42),
    film("团圆夜景", "江南 夜 风景", 43),
    picture("礼盒主图", "礼盒 棚拍", 44),
    picture("礼盒细节", "礼盒 清晨 庭院", 46),
    picture("茶点拼盘", "点心 棚拍", 47),
    picture("暖光茶席", "茶 窗边 暖光", 52),
    picture("云海日出", "高山 云海 清晨 风景", 53),
    picture("闺蜜聚会", "闺蜜 春 草原半身", 54),
  ],
];
const speeches = [
  speech(
    "春茶上新口播",
    "大家好，今年的明前龙井到了。第一口清香，越喝越甜，喜欢的朋友点个关注。",
    0,
  ),
  speech("门店介绍口播", "欢迎来到南巷茶馆。每天现泡现做，带上朋友，来坐一坐吧。", 3),
  speech("礼盒讲解口播", "这份礼盒里有三款春茶，送长辈、送朋友都合适，现在下单当天发货。", 4),
];

/** Films that tell something, for those who take films apart. */
const shortFilms = sampleFilms.map((films) =>
  films.map(({ name, ...job }): Sample => {
    const signs = job.scenes.reduce((sum, { says }) => sum + says.length, 0);
    return { name: `${name}.mp4`, job, seconds: Math.round(signs / 4.3) };
  }),
);

const isFilm = ({ job }: Sample) => job.kind === "film";
const samplesFor: Record<ProjectCapability, (theme: number) => Sample[]> = {
  ai_compose: (theme) => themes[theme] ?? [],
  digital_avatar: () => speeches,
  avatar_reference: () => [],
  intelligent_analysis: (theme) => shortFilms[theme] ?? [],
  matrix_publishing: (theme) => (themes[theme] ?? []).filter(isFilm),
};

/** Stands where other media have their key in the media store. */
const mark = "sample:";
const all = new Map<string, Sample["job"]>([
  ...[...themes, ...shortFilms, speeches]
    .flat()
    .map(({ name, job }) => [mark + name, job] as const),
  ...sampleFaces,
]);
/** The studio made it, so nobody has to look into it. */
export const isSample = ({ content }: Pick<Asset, "content">) => all.has(content);
const kinds: Partial<Record<Sample["job"]["kind"], Asset["kind"]>> = {
  film: "video",
  short: "video",
  speech: "audio",
};

/** Fills the sample projects of a team, once. */
export function createSampleMedia(database: Database, assets: Assets) {
  database.define(
    "create table if not exists desktop_sample_media (team_id integer primary key references teams)",
  );

  return function addOnce(teamId: number) {
    if (!database.insertOnce("desktop_sample_media", { teamId })) return;
    for (const capabilityId of projectCapabilities)
      for (const theme of themes.keys()) {
        const projectId = `project-sample-${teamId}-${capabilityId}-${theme + 1}`;
        if (!database.find("desktop_projects", { id: projectId })) continue;
        for (const { name, job, seconds = 0 } of samplesFor[capabilityId](theme))
          assets.add({
            projectId,
            kind: kinds[job.kind] ?? "image",
            name,
            content: mark + name,
            // About what the studio's files come to.
            bytes: 300_000,
            durationMs: seconds * 1000,
          });
      }
  };
}

/** A film that answers for the one behind a link, always the same. */
export function sampleAt(link: string): Pick<Asset, "name" | "content" | "durationMs"> {
  const films = shortFilms.flat();
  const place = createHash("sha256").update(link).digest().readUInt32BE(0) % films.length;
  const { name = "", seconds = 0 } = films[place] ?? {};
  return { name, content: mark + name, durationMs: seconds * 1000 };
}

export type ReadMedium = ReturnType<typeof createMediumReader>;

/** Opens what lies in a project. Samples are painted when someone first needs them. */
export const createMediumReader =
  (media: MediaStore, paint: (job: Sample["job"]) => Promise<Buffer>) =>
  async ({ content }: Pick<Asset, "content">): Promise<Buffer> => {
    const job = all.get(content);
    return job ? paint(job) : readFile(media.pathOf(content));
  };

/** Lends what lies in a project as a file, for as long as it is used. */
export const createMediumLender =
  (media: MediaStore, readMedium: ReadMedium) =>
  async <T>(medium: Pick<Asset, "content">, use: (path: string) => Promise<T>): Promise<T> => {
    if (!isSample(medium)) return use(media.pathOf(medium.content));
    const copy = await media.receive([await readMedium(medium)]);
    return use(copy.path).finally(() => media.drop(copy));
  };
export type LendMedium = ReturnType<typeof createMediumLender>;
