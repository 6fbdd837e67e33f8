import type { LumoTemplate } from "./catalogRows";
import { lumoReplicaLocaleOptions } from "./lumoDictionary";
import { lumoModelCatalog } from "./lumoModelCatalog";
import {
  lumoCategoryTemplates,
  lumoHomeCategories,
  lumoHomeVideos,
  lumoShoppingTemplates,
  lumoTemplatePage,
} from "./lumoTemplateLists";
import { lumoCoreToolConfigs, lumoHomeEntries, lumoToolConfigs } from "./lumoTools";
import { lumoFashionCategories } from "./shoppingVideos";

/** A template stands where it was first listed, and is what was last said of it. */
function joinTemplates(): LumoTemplate[] {
  const listed = [
    ...lumoHomeVideos.data.flatMap(({ videos }) => videos),
    ...lumoTemplatePage.data.list,
    ...lumoShoppingTemplates.templates,
    ...lumoCategoryTemplates.templates,
  ];
  return [...new Map(listed.map((row) => [row.id, row])).values()];
}

/** The whole catalog of the commerce edition. Its rows are shared: nobody changes one. */
export const lumoCatalogSnapshot = () => ({
  categories: lumoHomeCategories.data,
  fashionCategories: lumoFashionCategories.data,
  entries: lumoHomeEntries,
  home: lumoHomeVideos.data,
  templates: joinTemplates(),
  shoppingTemplateIds: lumoShoppingTemplates.templates.map(({ id }) => id),
  models: lumoModelCatalog.data,
  toolConfigurations: [...lumoCoreToolConfigs.configurations, ...lumoToolConfigs.configurations],
  localization: lumoReplicaLocaleOptions,
});
