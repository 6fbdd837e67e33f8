import * as v from "valibot";
import { demand, reader, sameJson, text } from "@/core/records";
import { findTemplate, type OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { templateText } from "@/templates/templateTexts";
import { type NovelForm, type NovelRoot, readNovelForm } from "./novelForm";

/** What a story starts with that is made in the style of a template. */
export interface StoryTemplateSeed {
  id: number;
  title: string;
  content: string;
}

/** A template's text may be too long for a film; the user then shortens it. */
const longestText = 10_000;

/** The tool that makes a film of a template's own text. */
export const oneClickTool = 332;

const isStory = ({ insId, otherSupport }: OrlimTemplate) =>
  insId === oneClickTool || (insId === 339 && otherSupport === 8001);

export function legacyStoryTemplate(template: OrlimTemplate): StoryTemplateSeed {
  const row = findTemplate(template.id);
  demand(row && isStory(row) && sameJson(row, template), "原一键成片模板身份无法核验");
  const content = templateText(row.id);
  demand(
    content !== "" && content.length <= longestText,
    "原模板正文尚未取得或超过可保留的编辑范围",
  );
  return { id: row.id, title: row.title, content };
}

/** Ends the keys under which the phone keeps what belongs to an entry or to a template. */
export function novelStorageSuffix(root: NovelRoot, templateId?: number): string {
  if (templateId === undefined) return String(root);
  demand(root === 339, "原故事同款不属于当前入口");
  const template = findTemplate(templateId);
  demand(template && isStory(template), "故事草稿的原模板编号无法核验");
  return `${root}:template-${templateId}`;
}

const readEdited = reader(
  v.looseObject({ root: v.literal(339), content: text(longestText) }),
  "原模板编辑稿的内容或入口无法核验",
);

/** A stored form, whose text may be longer than a film's if it came from a template. */
export function readTemplateNovelDraft(
  value: unknown,
  root: NovelRoot,
  templateId?: number,
): NovelForm {
  if (templateId === undefined) return readNovelForm(value, root);
  novelStorageSuffix(root, templateId);
  return readNovelForm(readEdited(value), root, longestText);
}
