import type { CloudFile } from "@/library/cloudRecords";
import { useResultView } from "@/paid/useResultView";
import { CharacterQuoteSheet } from "./CharacterQuoteSheet";
import { CharacterResult } from "./CharacterResult";
import type { CharacterFlow } from "./characterFlow";

interface PhotoCharacterGenerationPanelProps {
  flow: CharacterFlow;
  /** Each new one shows the pending character again. */
  openVersion: number;
  /** Takes the finished picture over, or fails with the reason. */
  onUse(file: CloudFile): Promise<unknown>;
}

/** The price of a character, and what became of it. */
export function PhotoCharacterGenerationPanel(props: PhotoCharacterGenerationPanelProps) {
  const { flow, openVersion, onUse } = props;
  const view = useResultView(flow, openVersion);
  return (
    <>
      <CharacterQuoteSheet flow={flow} />
      <CharacterResult flow={flow} view={view} onUse={onUse} />
    </>
  );
}
