import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { characterExamples } from "@/avatars/photo/character/characterTool";
import type { VideoEntry } from "@/films/videoEntry";
import { readVideoModels } from "@/films/videoModels";
import { quickPainter } from "@/paid/testing/quickPainter";
import { orlimTemplateSeed, orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { loadTemplateTexts } from "@/templates/templateTexts";
import {
  defaultOrlimVideoForm,
  orlimExamplePatch,
  orlimTemplateForm,
} from "@/videos/generation/rules/orlimForms";
import { examplesOf } from "@/videos/profiles/exampleCase";
import { nativeReferenceProfiles } from "@/videos/profiles/nativeReferenceProfiles";
import { orlimVideoProfiles } from "@/videos/profiles/orlimVideoProfiles";
import { applyNativeReferenceCase, nativeReferenceForm } from "@/videos/reference/referenceForm";
import type { VideoForm } from "@/videos/videoForm";
import { wishOf } from "@/videos/videoWish";
import { demandChange, happeningsIn, type JobOf, readWish } from "../../../studio/studio";
import { toolOf, type Workshop } from "../../orders/family";
import { character } from "../pictures/character";
import { videoModels } from "./videoModels";
import { videos } from "./videos";

const [model] = readVideoModels({ teamId: 1, items: videoModels }, 1);
if (!model) throw new Error("no model makes films");

/** What a tap on a template, an example or a suggestion fills the form of its tool with. */
type Tap = [title: string, fill: () => VideoForm | Promise<VideoForm>];
/** Some templates ship without a text, for users to write one. */
const hasText = ({ id }: { id: number }) => Boolean(orlimTemplatePrompts[id]?.prompt);

const ofForms = orlimVideoProfiles.flatMap((profile) => {
  const entry = profile.insId as VideoEntry;
  const blank = defaultOrlimVideoForm(entry, model);
  const taps: Tap[] = [
    ...orlimTemplates
      .filter((template) => template.insId === entry && hasText(template))
      .map(
        (template): Tap => [
          `${template.title} ${template.id}`,
          async () => orlimTemplateForm(entry, await orlimTemplateSeed(template), model),
        ],
      ),
    ...examplesOf(profile).map(
      (example): Tap => [example.name, () => ({ ...blank, ...orlimExamplePatch(entry, example) })],
    ),
    ...profile.styles.map(({ title, prompt }): Tap => [title, () => ({ ...blank, prompt })]),
  ];
  return taps.map(([title, fill]) => ({ title, fill, profile, tool: { entryProfileId: entry } }));
});

const ofReferences = nativeReferenceProfiles.flatMap((profile) => {
  const { profileId, templates, cases, styles = [] } = profile;
  const blank = () => nativeReferenceForm(profileId);
  const taps: Tap[] = [
    ...templates.map(
      (template): Tap => [
        `${template.title} ${template.id}`,
        () => nativeReferenceForm(profileId, template),
      ],
    ),
    ...cases.map(
      (example): Tap => [
        example.name,
        () => ({ ...blank(), ...applyNativeReferenceCase(profileId, blank(), example) }),
      ],
    ),
    ...styles.map(({ title, prompt }): Tap => [title, () => ({ ...blank(), prompt })]),
  ];
  return taps.map(([title, fill]) => ({ title, fill, profile, tool: { profileId } }));
});

/** What the photos of a user show; a photo is a file with these words. */
const photos = ["女生", "男生", "口红"];
const folder = mkdtempSync(join(tmpdir(), "films-"));
const pathOf = (id: number) => join(folder, String(id));
beforeAll(async () => {
  for (const [index, words] of photos.entries()) writeFileSync(pathOf(index + 1), words);
  await loadTemplateTexts();
});
afterAll(() => rmSync(folder, { recursive: true }));

/** Users add photos where a tap brings none. */
function withPhotos(wish: ReturnType<typeof wishOf>, needed: number, isOfGoods = false): object {
  const own = isOfGoods ? [3] : [1, 2].slice(0, needed);
  if (!("frames" in wish)) return wish.preset ? wish : { ...wish, references: own };
  const isFilled = wish.frames.some(Boolean);
  return isFilled ? wish : { ...wish, frames: own.map((fileId) => ({ fileId })) };
}

const personOn = (photo: Uint8Array) =>
  readWish(String(photo)).words.find(({ kind }) => kind === "person")?.draws.people?.[0];

function sexOn(photo: Uint8Array) {
  const age = personOn(photo);
  return age ? (/^(?:man|boy|grandfather)$/.test(age) ? "man" : "woman") : null;
}

/** What no photo can show is known without looking at one. */
function demandFrame({ film: { script = "", change, pictures = [] } }: JobOf<"frame">) {
  if (!pictures.every((picture) => picture instanceof Uint8Array)) return;
  if (change === "fade") demandChange(script);
  else expect(happeningsIn(script).filter(({ isPart }) => isPart)).toEqual([]);
}

/** Sees on a photo what its words say, and draws nothing. */
const workshop: Workshop = {
  teamId: 1,
  accountId: "1",
  file(id) {
    const record = { id, name: "1.png", mime: "image/png", size: 1 };
    const file = { record, path: pathOf(id), sha256: String(id), width: 480, height: 640 };
    return file as ReturnType<Workshop["file"]>;
  },
  example: async ({ width, height }) => ({ bytes: 1, sha256: "", width, height }),
  async draw(job) {
    if (job.kind === "bill") return Buffer.from(job.prints?.join() ?? "");
    if (job.kind === "sex") return Buffer.from(JSON.stringify(sexOn(job.photo)));
    if (job.kind === "sight")
      return Buffer.from(JSON.stringify({ subject: personOn(job.photo) ? "人" : `${job.photo}` }));
    if (job.kind === "frame") demandFrame(job);
    return quickPainter.draw(job);
  },
};

test.each([...ofForms, ...ofReferences])(
  "the film after $title has a price",
  async ({ fill, profile, tool }) => {
    const wish = wishOf({ ...(await fill()), modelId: model.id });
    const isCommerce = "isCommerce" in profile && profile.isCommerce;
    const fields = {
      ...withPhotos(wish, profile.photos, isCommerce),
      ...tool,
      // Pages that offer no quality take that of the model.
      ...(!model.resolutions.includes(wish.resolution) && { resolution: model.defaultResolution }),
    };
    const { prices } = await toolOf(videos, fields).readOrder(fields, workshop);
    expect(prices).toEqual([{ points: expect.any(Number), bucket: "aigc" }]);
  },
);

const characters = [
  ...orlimTemplates
    .filter(({ insId }) => insId === 346)
    .map(({ id, title }) => {
      const { prompt, userPrompt } = orlimTemplatePrompts[id] ?? {};
      return { title, prompt: userPrompt || prompt };
    }),
  ...characterExamples.map(({ name, prompt }) => ({ title: name, prompt })),
];

test.each(characters)("the character $title has a price", async ({ prompt }) => {
  const order = await character.readOrder({ model: "tarvo-image-3", prompt }, workshop);
  expect(order.prices).toEqual([{ points: expect.any(Number), bucket: "aigc" }]);
});
