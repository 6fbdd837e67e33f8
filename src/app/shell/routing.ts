import { errorText } from "@/core/errorText";
import { demand } from "@/core/records";
import { apkToolPages } from "@/home/apkToolPages";
import type { FeatureRequest } from "@/home/homeCatalog";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import type { FeatureDestination, WritingProfile } from "./destination";
import { navigate, showCategory } from "./navigation";
import { open } from "./opening";
import type { Shell } from "./shell";

/** Of a table of routes the first one that fits is taken. */
interface Route<Subject> {
  fits(subject: Subject): boolean;
  take(shell: Shell, subject: Subject): void;
}

function follow<Subject>(routes: Route<Subject>[], shell: Shell, subject: Subject) {
  routes.find(({ fits }) => fits(subject))?.take(shell, subject);
}

const categoryIds = [23, 42, 43, 11, 12, 14];
const videoProfileIds = [301, 302, 303, 348, 405, 408, 417, 418];

const entryRoutes: Route<FeatureRequest>[] = [
  {
    fits: ({ id, otherSupport }) => otherSupport === 7002 && categoryIds.includes(id),
    take: (shell, { id }) => showCategory(shell, id),
  },
  { fits: ({ id }) => id === -1, take: (shell) => navigate(shell, "全部") },
  {
    fits: ({ otherSupport }) => otherSupport === 7001,
    take: (shell) => navigate(shell, "更多AI功能"),
  },
  {
    fits: ({ id }) => id === 339 || id === 404,
    take: (shell, { id }) => open(shell, "AIGC", { novelRoot: id }),
  },
  { fits: ({ id }) => id === 306, take: (shell) => open(shell, "AIGC", { drawing: true }) },
  { fits: ({ id }) => id === 422, take: (shell) => open(shell, "Analysis") },
  {
    fits: ({ id }) => videoProfileIds.includes(id),
    take: (shell, { id }) => open(shell, "AIGC", { profileId: id }),
  },
  {
    fits: ({ id }) => id in apkToolPages,
    take: (shell, { id }) => open(shell, "AIGC", { apkProfileId: id }),
  },
  {
    fits: () => true,
    take: (shell, { title }) =>
      tell(shell, `“${title}”的原版表单与创作流程正在逐项接入。已有Tarvo创作功能可从“全部”进入。`),
  },
];

const tell = ({ store }: Shell, notice: string) => store.setState({ notice });

export const openOrlimFeature = (shell: Shell, entry: FeatureRequest) =>
  follow(entryRoutes, shell, entry);

type DestinationFields = Omit<FeatureDestination, "target">;

/** What a tool starts from when it makes another work of a template's style. */
const templateRoutes: {
  fits(template: OrlimTemplate): boolean;
  fields(template: OrlimTemplate): DestinationFields | Promise<DestinationFields>;
}[] = [
  {
    fits: ({ insId, otherSupport }) => insId === 339 && otherSupport === 8001,
    fields: (template) => ({ novelRoot: 339, apkTemplate: template }),
  },
  {
    fits: ({ insId }) => insId === 306,
    fields: async (template) => {
      const { imageTemplateSeed } = await import("@/pictures/drawing/drawingForm");
      return { drawing: true, imageTemplate: await imageTemplateSeed(template) };
    },
  },
  {
    fits: ({ insId }) => videoProfileIds.includes(insId),
    fields: async (template) => {
      const { orlimTemplateSeed } = await import("@/templates/orlimTemplateCatalog");
      return { profileId: template.insId, template: await orlimTemplateSeed(template) };
    },
  },
  {
    fits: ({ insId }) => insId in apkToolPages,
    fields: (template) => ({ apkProfileId: template.insId, apkTemplate: template }),
  },
];

export async function openOrlimTemplate(shell: Shell, template: OrlimTemplate) {
  const isCurrent = shell.generation.move();
  shell.store.setState({ checking: undefined });
  try {
    const route = templateRoutes.find(({ fits }) => fits(template));
    demand(route, `“${template.title}”的原版创作流程仍在接入，本次未提交生成或扣费。`);
    const fields = await route.fields(template);
    if (isCurrent()) open(shell, "AIGC", fields);
  } catch (error) {
    if (isCurrent()) tell(shell, errorText(error));
  }
}

const writingForms = [0, 1, 3, 12];

/** Opens a writing tool; the tools related to the root are offered beside it. */
export function openWriting(shell: Shell, profile: WritingProfile, writingRootId = profile.id) {
  const { id, title, otherSupport } = profile;
  shell.store.setState({ historyOpen: false });
  if (id === 231 && otherSupport === 20) return void open(shell, "AIGC", { apkProfileId: id });
  if (writingForms.includes(otherSupport)) {
    return void open(shell, "AIGC", { writing: profile, writingRootId });
  }
  tell(shell, `“${title}”的原版专用流程尚未接通，未发起调用或扣费。`);
}
