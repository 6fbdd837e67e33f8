import * as v from "valibot";
import { demand, parseJson, reader } from "@/core/records";
import { templateTool } from "../catalog/commerceTools";
import { lumoCatalog, lumoTemplateFields } from "../catalog/lumoCatalog";
import type { CopyScope } from "./copyTask";

/** A template whose people speak, with what it asks for. */
function lumoCopyTemplate(templateId: number) {
  const template = lumoCatalog.templates.find(
    ({ id, tool_id, enable }) => id === templateId && tool_id === templateTool.id && enable === 1,
  );
  const fields = lumoTemplateFields(template);
  const texts = fields.filter(({ type }) => type === "text");
  demand(template && texts.length > 0, "当前带货模版没有可生成的台词字段");
  return { template, texts, images: fields.filter(({ type }) => type === "image") };
}

const fence = /^```(?:json)?\s*([\s\S]*?)\s*```$/i;

/** Gives each text field of the template its line. */
export function lumoCopyLines(templateId: number, content: string): Record<string, string> {
  const { texts } = lumoCopyTemplate(templateId);
  const bare = content.trim();
  const lines = reader(
    v.pipe(v.array(v.unknown()), v.length(texts.length)),
    "返回的台词条数与模板不同",
  )(parseJson(fence.exec(bare)?.[1] ?? bare));
  const entries = texts.map(({ name, ai_key, max_length }, index) => {
    const line = lines[index];
    const said = typeof line === "string" ? line.trim() : "";
    const isFitting = said !== "" && (!max_length || [...said].length <= max_length);
    demand(isFitting, `“${name}”台词为空或超过模板字数限制`);
    return [ai_key, said];
  });
  return Object.fromEntries(entries);
}

/** The lines of a template come as one text for the form. People read them one below the other. */
export function legible(content: string, { templateId, input }: CopyScope): string {
  if (!input.copy) return content;
  try {
    return Object.values(lumoCopyLines(templateId ?? 0, content)).join("\n");
  } catch {
    return content;
  }
}
