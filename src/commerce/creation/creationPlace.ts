import { commerceTool, templateTool } from "../catalog/commerceTools";
import {
  configurationOf,
  isLumoPerformerField,
  lumoCatalog,
  lumoTemplateFields,
  lumoToolItems,
} from "../catalog/lumoCatalog";
import { lumoTemplateActors } from "../lumoActors";

/** For whom and with what a creation page was opened. */
export interface CreationScope {
  accountId: string;
  teamId: number;
  toolId: number;
  templateId?: number;
}

/** What the catalog says of a tool and a template: all that a creation page offers. */
export function creationPlace({ toolId, templateId }: Omit<CreationScope, "accountId" | "teamId">) {
  const template = lumoCatalog.templates.find(
    (row) => row.id === templateId && row.tool_id === toolId,
  );
  const configuration = configurationOf(toolId);
  const fields = lumoTemplateFields(template);
  const tool = commerceTool(toolId);
  return {
    toolId,
    tool,
    templateId,
    template,
    configuration,
    /** Follows a template, whose fields are its form. */
    isTemplateTool: tool === templateTool,
    fields,
    imageFields: fields.filter(({ type }) => type === "image"),
    performerFields: fields.filter(isLumoPerformerField),
    catalogModels: configuration?.models.filter(({ enable }) => enable === 1) ?? [],
    samples: configuration?.shoppingVideos.filter(({ enable }) => enable === 1) ?? [],
    /** Decides which of the team's models can run the template. */
    templateModel: lumoCatalog.models.find(({ id }) => id === template?.ai_model_id),
    stockActors: lumoTemplateActors(lumoCatalog.templates, templateId),
    cases: lumoToolItems(toolId),
  };
}

export type CreationPlace = ReturnType<typeof creationPlace>;
