import { useStore } from "zustand";
import { LinkExtractionPanel } from "@/links/LinkExtractionPanel";
import { useLinkExtraction } from "@/links/useLinkExtraction";
import type { Readable } from "@/paid/toolControls";
import { useVoiceWriting } from "./useVoiceWriting";
import { VoiceWritingPanel } from "./VoiceWritingPanel";
import type { VoiceWritingProfile } from "./voiceWritingInput";

interface ScriptFlow {
  accountId: string;
  teamId: number;
  store: Readable<{ form: { text: string } }>;
  applyWriting(text: string, madeFrom: string): Promise<boolean>;
}

interface ScriptPlace {
  /** Of the avatar that speaks, where that isn't the person on a film. */
  profileId?: VoiceWritingProfile;
  editor: "dubbing" | "clone" | "photo-avatar";
  consumer: "dubbing" | "clone-dubbing" | "photo-avatar";
  template?: { id: number };
}

/** Where the script of a page can come from: a tool that writes, or the words of a film. */
export function useScriptSources(
  flow: ScriptFlow,
  { profileId = 327, editor, consumer, template }: ScriptPlace,
) {
  const { accountId, teamId, store, applyWriting: apply } = flow;
  const content = useStore(store, ({ form }) => form.text);
  const writing = useVoiceWriting({
    accountId,
    teamId,
    profileId,
    template: template && { id: template.id, editor },
    content,
    apply,
  });
  const link = useLinkExtraction(
    accountId,
    { teamId, profileId, purpose: "text", consumer, ...(template && { templateId: template.id }) },
    { content: () => store.getState().form.text, apply },
  );
  const isWriting = useStore(writing.store, ({ open }) => open);
  const error = useStore(writing.steps.state, (state) => state.error);
  return {
    writing,
    link,
    /** What can't be said on the panel, because that is closed. */
    error: isWriting ? "" : error,
    /** What the page needs to lead to them. */
    ways: {
      showWriting: writing.showPending,
      onWriting: writing.generate,
      showLink: link.showPending,
      onExtractText: link.begin,
    },
  };
}

export const ScriptSources = ({
  writing,
  link,
}: Pick<ReturnType<typeof useScriptSources>, "writing" | "link">) => (
  <>
    <LinkExtractionPanel flow={link} />
    <VoiceWritingPanel flow={writing} />
  </>
);
