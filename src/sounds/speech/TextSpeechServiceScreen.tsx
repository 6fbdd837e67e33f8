/*
 * Joins editing, link extraction, pricing and result of a spoken text on one page. A single flow
 * is created here and shared by the screen and the sheets over it, so they meet in its store
 * instead of passing values to each other. Until that store is ready only the opening is shown.
 */
import { useStore } from "zustand";
import { LinkExtractionPanel } from "@/links/LinkExtractionPanel";
import { useLinkExtraction } from "@/links/useLinkExtraction";
import { useResultView } from "@/paid/useResultView";
import { templateText } from "@/templates/templateTexts";
import { useFlow } from "@/ui/useFlow";
import { SynthesisOpening } from "../synthesis/SynthesisOpening";
import { SynthesisPage } from "../synthesis/SynthesisPage";
import { SynthesisQuoteSheet } from "../synthesis/SynthesisQuoteSheet";
import type { SpeechConfig } from "../synthesis/synthesisForm";
import { ApkTextSpeechScreen } from "./ApkTextSpeechScreen";
import { createTextSpeechFlow } from "./textSpeechFlow";
import { textSpeechRegistry } from "./textSpeechRegistry";

interface TextSpeechServiceScreenProps {
  accountId: string;
  teamId: number;
  /** The template whose text is to be spoken. */
  initialTemplate?: { id: number };
  onBack(): void;
}

const { voices, music } = textSpeechRegistry;

/**
 * No track has to carry the id 0: a bgmId that isn't found falls back to the words for no music. A
 * known speaker with bgmId 0 gives "name · 无背景音乐".
 */
function nameOf({ speakerId, bgmId }: SpeechConfig): string {
  const voice = voices.find(({ id }) => id === speakerId)?.name;
  const track = music.find(({ id }) => id === bgmId)?.title ?? "无背景音乐";
  return `${voice} · ${track}`;
}

const useTextSpeechGeneration = (scope: Parameters<typeof createTextSpeechFlow>[0]) =>
  useFlow(() => createTextSpeechFlow(scope));

/** Speaks a text in one of many voices, with music if the user likes. */
export function TextSpeechServiceScreen(props: TextSpeechServiceScreenProps) {
  const { accountId, teamId, initialTemplate, onBack } = props;
  const initialText = initialTemplate && templateText(initialTemplate.id);
  const flow = useTextSpeechGeneration({ accountId, teamId, initialText });
  const view = useResultView(flow);
  const context = { teamId, profileId: 324, purpose: "text", consumer: "text-speech" } as const;
  // The text is read from the store when asked for, so it is the current one and not that of the
  // last render.
  const link = useLinkExtraction(accountId, context, {
    content: () => flow.store.getState().form.text,
    apply: flow.applyWriting,
  });
  // The early return has to stay below all the hooks, which React needs in the same order on every
  // render.
  const isReady = useStore(flow.store, ({ ready }) => ready);
  if (!isReady) return <SynthesisOpening flow={flow} backLabel="返回全部" onBack={onBack} />;
  return (
    <>
      <ApkTextSpeechScreen flow={flow} link={link} onBack={onBack} onOpenReceipt={view.open} />
      <LinkExtractionPanel flow={link} />
      <SynthesisQuoteSheet flow={flow} nameOf={nameOf} title="确认文案配音报价" />
      <SynthesisPage flow={flow} nameOf={nameOf} view={view} />
    </>
  );
}
