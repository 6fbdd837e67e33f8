import type { LumoTemplate, LumoTemplateField } from "./catalogRows";
import { lumoCatalogSnapshot } from "./lumoCatalogSnapshot";

/** The one catalog that all of the edition reads. */
export const lumoCatalog = lumoCatalogSnapshot();

/** Only what can be played is ever listed. */
export const isShown = ({ enable, video }: LumoTemplate) => enable !== 0 && video !== "";

/** The templates of these ids, in this order. Those that can't be shown are left out. */
export function orderedLumoTemplates(
  ids: readonly number[],
  templates: readonly LumoTemplate[],
): LumoTemplate[] {
  const rows = new Map(templates.map((row) => [row.id, row]));
  return ids.flatMap((id) => rows.get(id) ?? []).filter(isShown);
}

const listed = (ids: readonly number[]) => orderedLumoTemplates(ids, lumoCatalog.templates);

/** Categories, and the shelves of the home page. */
export interface LumoShelf {
  id: number;
  title: string;
  items: readonly LumoTemplate[];
}

export const lumoEntries = lumoCatalog.entries.filter(
  ({ enable, type }) => enable === 1 && type <= 2,
);

export const lumoSections: readonly LumoShelf[] = lumoCatalog.home.map(
  ({ code, name, videos }) => ({
    id: code,
    title: name,
    items: listed(videos.map(({ id }) => id)),
  }),
);

export const lumoCategories: readonly LumoShelf[] = lumoCatalog.categories.map(
  ({ id, name, example_video_ids }) => ({ id, title: name, items: listed(example_video_ids) }),
);

/** The templates with a plot, which are tool 11. */
export const lumoShopping = listed(lumoCatalog.shoppingTemplateIds);

export const lumoTemplates = listed(lumoCatalog.templates.map(({ id }) => id));

export const configurationOf = (toolId: number) =>
  lumoCatalog.toolConfigurations.find(({ tool }) => tool.id === toolId);

/** Films that a tool has made. */
export const lumoToolItems = (toolId: number) =>
  listed(configurationOf(toolId)?.tool.example_video_ids ?? []);

export const lumoMedia = (address: string) => address.replace(/^http:\/\//, "https://");

export const lumoCover = ({ cover, cover_webp }: Pick<LumoTemplate, "cover" | "cover_webp">) =>
  lumoMedia(cover_webp || cover);

export const lumoTemplateFields = (
  template?: Pick<LumoTemplate, "config_items">,
): readonly LumoTemplateField[] => template?.config_items ?? [];

const performer =
  /^(?:(?:男主|女主)(?:形象)?|前女友|新郎|新娘|人物(?:图片|形象|头像|设定与穿搭|A|B|[12]\s*面部)?)$/;

/** Whether a field asks for a picture of somebody who plays a part. */
export const isLumoPerformerField = ({ type, name }: Pick<LumoTemplateField, "type" | "name">) =>
  type === "image" && performer.test(name);
