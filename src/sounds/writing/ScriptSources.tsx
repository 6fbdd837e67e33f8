import { useStore } from "zustand";
import { LinkExtractionPanel } from "@/paid/links/LinkExtractionPanel";
import { useLinkExtraction } from "@/paid/links/useLinkExtraction";
import type { Readable } from "@/paid/toolControls";
import { useVoiceWriting } from "./useVoiceWriting";
import { VoiceWritingPanel } from "./VoiceWritingPanel";

interface ScriptFlow {
  accountId: string;
  teamId: number;
  store: Readable<{ form: { text: string } }>;
  applyWriting(text: string, madeFrom: string): Promise<boolean>;
}

interface ScriptPlace {
  editor: "dubbing" | "clone";
  consumer: "dubbing" | "clone-dubbing";
  template?: { id: number };
}

const profileId = 327;

/** Where the script of a dubbing page can come from: a tool that writes, or the words of a film. */
export function useScriptSources(flow: ScriptFlow, { editor, consumer, template }: ScriptPlace) {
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
