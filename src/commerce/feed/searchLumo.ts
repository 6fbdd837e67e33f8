import type { LumoTemplate } from "../catalog/catalogRows";
import { configurationOf, lumoTemplateFields, lumoTemplates } from "../catalog/lumoCatalog";

/** Where a word may stand: the title, the product, the tool, or whoever made it. */
const textOf = (template: LumoTemplate) =>
  [
    template.name,
    template.selling_point,
    template.author_name,
    configurationOf(template.tool_id)?.tool.name ?? "带货模版",
    ...lumoTemplateFields(template).map(({ example }) => example),
  ]
    .join("\n")
    .toLowerCase();

/** The templates in which every word of a query stands. Those that are named so come first. */
export function searchLumo(query: string): LumoTemplate[] {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  const isIn = (text: string) => words.every((word) => text.includes(word));
  const found = lumoTemplates.filter((template) => isIn(textOf(template)));
  const isNamed = ({ name }: LumoTemplate) => isIn(name.toLowerCase());
  return [...found.filter(isNamed), ...found.filter((template) => !isNamed(template))];
}
