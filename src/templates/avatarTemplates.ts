import { demand } from "@/core/records";
import { type OrlimTemplate, orlimTemplates } from "./orlimTemplateCatalog";
import { templateText } from "./templateTexts";

/** What a talking avatar starts with. */
interface AvatarTemplate {
  id: number;
  title: string;
  text: string;
}

/** What a photo avatar starts with. */
interface PhotoAvatarTemplate {
  id: number;
  title: string;
  characterPrompt: string;
}

interface Kind {
  insId: number;
  otherSupport: number;
  longest: number;
  /** Said of a template that isn't the catalog's. */
  unknown: string;
  unreadable: string;
}

function checked(template: OrlimTemplate, kind: Kind) {
  const isOfKind = ({ insId, otherSupport }: OrlimTemplate) =>
    insId === kind.insId && otherSupport === kind.otherSupport;
  const row = orlimTemplates.find((known) => known.id === template.id && isOfKind(known));
  demand(row && isOfKind(template) && row.title === template.title, kind.unknown);
  const text = templateText(row.id);
  demand(text !== "" && text.length <= kind.longest, kind.unreadable);
  return { id: row.id, title: row.title, text };
}

/** Both checks need the texts to be loaded. */
export const avatarTemplate = (template: OrlimTemplate): AvatarTemplate =>
  checked(template, {
    insId: 327,
    otherSupport: 6001,
    longest: 500,
    unknown: "口播同款与原模板不一致",
    unreadable: "该同款的原口播文案暂时无法完整载入",
  });

export function photoAvatarTemplate(template: OrlimTemplate): PhotoAvatarTemplate {
  const { id, title, text } = checked(template, {
    insId: 346,
    otherSupport: 6006,
    longest: 10_000,
    unknown: "照片数字人同款与原模板不一致",
    unreadable: "该同款的角色描述暂时无法完整载入",
  });
  return { id, title, characterPrompt: text };
}

/** Names the drafts and receipts of a voice or avatar tool; work begun from a template has its own. */
export const avatarDraftScope = (accountId: string, teamId: number, template?: { id: number }) =>
  `${accountId}:${teamId}${template ? `:template-${template.id}` : ""}`;
