import { useState } from "react";
import { ApkTextLinkSheet } from "@/links/ApkTextLinkSheet";
import { LinkExtractionPanel } from "@/links/LinkExtractionPanel";
import type { LinkContext } from "@/links/linkContext";
import { useLinkExtraction } from "@/links/useLinkExtraction";
import type { StoryForm } from "../form/storyForm";

interface StoryLinkScope extends Pick<LinkContext, "teamId" | "profileId" | "templateId"> {
  accountId: string;
}

/** Takes the words of a short video for the field of a story; each tab reads a link of its own. */
export function useStoryLink({ accountId, ...place }: StoryLinkScope, story: StoryForm) {
  const [isAsking, setAsking] = useState(false);
  const { profileId } = place;
  const context = { ...place, purpose: "text", consumer: "story-editor" } as const;
  const flow = useLinkExtraction(accountId, context, {
    content: () => story.form().content,
    apply: (words, before) =>
      story.adopt(words, ({ insId, content }) => {
        const isSame = content === before || content === words;
        return isSame && insId === profileId;
      }),
  });

  /** Asks for a link, unless one is still being read: that comes first. */
  function ask() {
    if (!flow.showPending()) setAsking(true);
  }

  return { flow, ask, isAsking, stopAsking: () => setAsking(false) };
}

type StoryLinkProps = Omit<ReturnType<typeof useStoryLink>, "ask">;

export const StoryLink = ({ flow, isAsking, stopAsking }: StoryLinkProps) => (
  <>
    <ApkTextLinkSheet
      visible={isAsking}
      onClose={stopAsking}
      onExtract={(link) => flow.begin(link).then(stopAsking)}
    />
    <LinkExtractionPanel flow={flow} />
  </>
);
