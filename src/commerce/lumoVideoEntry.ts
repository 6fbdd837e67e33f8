import * as v from "valibot";
import { demand, reader, sameJson, wholeNumber } from "@/core/records";
import { allCommerceTools, templateTool } from "./catalog/commerceTools";
import { lumoCatalog } from "./catalog/lumoCatalog";

const readFields = reader(
  v.strictObject({ toolId: v.optional(v.unknown()), templateId: v.optional(v.unknown()) }),
  "原Lumo创作入口无效",
);
const readTool = reader(
  v.pipe(
    wholeNumber(1),
    v.check((toolId) => allCommerceTools.some(({ id }) => id === toolId)),
  ),
  "原Lumo工具编号无效",
);

/** Where in the commerce edition a film was ordered. A template that is no longer shown still counts. */
export function readLumoVideoEntry(value: unknown) {
  const fields = readFields(value);
  const toolId = readTool(fields.toolId);
  const mismatch = "原Lumo模板与工具不一致";
  if (!("templateId" in fields)) {
    demand(toolId !== templateTool.id, mismatch);
    return { toolId };
  }
  const templateId = reader(wholeNumber(1), mismatch)(fields.templateId);
  const template = lumoCatalog.templates.find(({ id }) => id === templateId);
  demand(template?.tool_id === toolId, mismatch);
  return { toolId, templateId };
}

export interface LumoVideoEntry {
  toolId: number;
  templateId?: number;
}

/** A price that names no entry is taken as that of the one on screen. */
export function checkLumoVideoQuoteEntry(carried: unknown, current: LumoVideoEntry) {
  const entry = readLumoVideoEntry(current);
  const isSame = carried === undefined || sameJson(readLumoVideoEntry(carried), entry);
  demand(isSame, "电商报价与当前原工具或模板不一致");
}
