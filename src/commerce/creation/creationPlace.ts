import {
  configurationOf,
  isLumoPerformerField,
  lumoCatalog,
  lumoTemplateFields,
  lumoToolItems,
} from "../catalog/lumoCatalog";
import { plotFamily } from "../catalog/templateTable";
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
  const isTemplateTool = toolId === plotFamily.toolId;
  return {
    toolId,
    templateId,
    template,
    configuration,
    /** Follows a template, whose fields are its form. */
    isTemplateTool,
    fields,
    imageFields: fields.filter(({ type }) => type === "image"),
    performerFields: fields.filter(isLumoPerformerField),
    catalogModels: configuration?.models.filter(({ enable }) => enable === 1) ?? [],
    samples: configuration?.shoppingVideos.filter(({ enable }) => enable === 1) ?? [],
    /** Decides which of the team's models can run the template. */
    templateModel: lumoCatalog.models.find(({ id }) => id === template?.ai_model_id),
    stockActors: lumoTemplateActors(lumoCatalog.templates, templateId),
    cases: lumoToolItems(toolId),
    imageLimit: toolId === 1 ? 5 : 9,
    hasActors: configuration !== undefined || isTemplateTool,
  };
}

export type CreationPlace = ReturnType<typeof creationPlace>;
