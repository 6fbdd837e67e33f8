import { randomUUID } from "node:crypto";
import { defaultNovelForm } from "@/novels/novelForm";
import { planTopic } from "@/novels/pipeline/pipelinePlan";
import { posterProportionId, posterStyles } from "@/pictures/poster/posterTool";
import { musicBody } from "@/sounds/music/musicForm";
import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import type { TemplateSource } from "@/templates/templateFamily";
import { openWorkTeam } from "../testing/workTeam";
import { templateScene } from "./templates";

test("a template's scene holds for another name, and takes in what is added", () => {
  const template = { id: 95001 };
  const prompt = orlimTemplatePrompts[template.id]?.prompt ?? "";
  expect(templateScene(template, prompt.replace("“林”", "“周”"))).toBe("竹");
  expect(templateScene(template, `${prompt}旁边坐着一只猫`)).toBe("竹，旁边坐着一只猫");
  expect(templateScene(template, "一只猫坐在窗边")).toBeUndefined();
  expect(() => templateScene(template, `${prompt}旁边有一台粒子对撞机`)).toThrow("还画不了");
});

/** What a tool's page begins with, once its user has picked a photo where it needs one. */
interface Begun extends TemplateSource {
  text: string;
  photo: number;
}

const painted = { path: "image", model: "tarvo-image-3" };
const edit = ({ insId, text, photo }: Begun) => ({
  ...painted,
  profileId: insId,
  sourceId: photo,
  prompt: text,
});
const effect = ({ insId, templateId, photo }: Begun) => ({
  path: "video",
  profileId: insId,
  effectId: templateId,
  sourceId: photo,
});
const song = ({ insId, text }: Begun) => ({
  path: "music",
  body: musicBody({ text, selected: {} }, insId),
});
const speech =
  (path: string) =>
  ({ text }: Begun) => ({
    path,
    requestId: randomUUID(),
    text,
    speakerId: 140,
    bgmId: 0,
  });
const writing =
  (path: string) =>
  ({ insId, text }: Begun) => ({
    path,
    model: "qwen-plus",
    profileId: insId,
    topic: text,
  });
const story = (begun: Begun) => {
  const form = { ...defaultNovelForm(339), content: begun.text };
  return writing("novel-plan")({ ...begun, insId: form.insId, text: planTopic(form) });
};

/** How each tool's page asks for a price. */
const orders: Record<number, (begun: Begun) => { path: string }> = {
  304: effect,
  305: effect,
  306: ({ id, title, text }) => ({
    ...painted,
    prompt: text,
    styleId: 1057,
    proportionId: 1034,
    template: { id, title, kind: "image-generation" },
  }),
  307: ({ id, photo }) => ({
    ...painted,
    profileId: 307,
    sourceId: photo,
    originalModelId: id,
  }),
  311: edit,
  314: ({ id, title, text }) => ({
    ...painted,
    profileId: 314,
    prompt: text,
    styleId: posterStyles.template.id,
    proportionId: posterProportionId,
    template: { id, title, kind: "poster-generation" },
  }),
  317: writing("writing"),
  318: song,
  319: song,
  320: song,
  323: writing("ppt-outline"),
  324: speech("text-speech"),
  327: speech("dubbing"),
  329: effect,
  330: effect,
  331: effect,
  332: story,
  339: story,
  419: edit,
  420: edit,
};

const team = openWorkTeam();
const photo = team.then(({ addPhoto }) => addPhoto());

/** Films that are told by a text are tried in `videos/templateFilms.test.ts`. */
const told = [300, 301, 302, 303, 346, 348, 405, 408, 417, 418, 427, 428];
const rows = orlimTemplateData.rows.filter(({ insId }) => !told.includes(insId));

test.each(rows)("$insId $title has a price as it ships", async (row) => {
  const { call } = await team;
  const { prompt, userPrompt } = orlimTemplatePrompts[row.id] ?? {};
  const begun = { ...row, text: userPrompt || prompt || "", photo: (await photo).id };
  const { path, ...fields } = orders[row.insId]?.(begun) ?? { path: "unknown" };
  expect(await call(`${path}/quote`, fields)).toMatchObject({ points: expect.any(Number) });
});
