import { demand } from "@/core/records";

const storyProfiles = [340, 341, 342, 343, 413, 414, 415, 416];

/** Who may take what, by the tool that the link was given to. */
const consumers = {
  audio: { "avatar-audio": [327], "photo-audio": [346] },
  text: {
    "story-editor": storyProfiles,
    "text-speech": [324],
    dubbing: [327],
    "clone-dubbing": [327],
    "photo-avatar": [346],
  },
} satisfies Record<string, Record<string, number[]>>;

type Purpose = keyof typeof consumers;

/** What a link is read for. The words of a video cost points, its sound is free. */
export interface LinkContext {
  teamId: number;
  /** The tool that takes the result, and which of its fields. */
  profileId: number;
  purpose: Purpose;
  consumer: keyof typeof consumers.audio | keyof typeof consumers.text;
  templateId?: number;
}

export const isStoryLinkProfile = (profileId: number) => storyProfiles.includes(profileId);

/** The tools that take the words of a video. */
export const textLinkProfiles = [...new Set(Object.values(consumers.text).flat())];

/** How long a text the tool's field takes. */
export function linkTextLimit(profileId: number): number {
  if (isStoryLinkProfile(profileId)) return 2000;
  return profileId === 324 ? 1500 : 500;
}

/** How long the field may be before a link is read: a story from a template may still be too long. */
export const baselineLimit = (profileId: number) =>
  isStoryLinkProfile(profileId) ? 10_000 : linkTextLimit(profileId);

export function linkContext(context: LinkContext): LinkContext {
  const { teamId, profileId, purpose, consumer, templateId } = context;
  const allowed = new Map<string, number[]>(Object.entries(consumers[purpose] ?? {}));
  const isId = (id: number) => Number.isSafeInteger(id) && id >= 1;
  const isOfTemplate = templateId === undefined || (isId(templateId) && profileId !== 324);
  const isAllowed = allowed.get(consumer)?.includes(profileId) && isId(teamId) && isOfTemplate;
  demand(isAllowed, "原链接入口范围不同");
  return context;
}
