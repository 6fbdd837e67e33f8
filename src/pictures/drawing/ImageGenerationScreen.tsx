/*
 * Shows the drawing page in one of its stages, read from the flow's store: editing, a quote to
 * confirm, or a submitted drawing. A quote brings up DrawingQuote, a receipt brings up
 * DrawingResult, and without either the composer bar and a blank picture are there. The
 * inspiration strip and the sheets stay throughout.
 */
import { useStore } from "zustand";
import { BlankPicture } from "@/paid/BlankPicture";
import { Arrival, Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { ComposerBar } from "./ComposerBar";
import { DrawingFeedback } from "./DrawingFeedback";
import { DrawingQuote } from "./DrawingQuote";
import { DrawingResult } from "./DrawingResult";
import { DrawingSheets } from "./DrawingSheets";
import { createDrawingFlow, type DrawingPage } from "./drawingFlow";
import { drawingProfile, drawingRatio } from "./drawingProfile";
import { Inspiration } from "./Inspiration";

interface ImageGenerationScreenProps extends DrawingPage {
  onBack(): void;
  onBilling(): void;
}

export function ImageGenerationScreen(props: ImageGenerationScreenProps) {
  const { accountId, teamId, onBack, onBilling } = props;
  const flow = useFlow(() => createDrawingFlow(props));
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  // Editing is what is left when there is neither quote nor receipt. The other two are tested
  // separately, so with both set both blocks show.
  const isEditing = !isQuoted && !isPending;
  // Used for the blank picture alone; quote and result read the form themselves.
  const proportionId = useStore(flow.store, ({ form }) => form.proportionId);
  return (
    <Page
      title={drawingProfile.title}
      onBack={onBack}
      foot={isEditing && <ComposerBar flow={flow} />}
    >
      <Inspiration flow={flow} />
      {isEditing && (
        <>
          <DrawingFeedback flow={flow} />
          <BlankPicture ratio={drawingRatio(proportionId).name} />
        </>
      )}
      {isQuoted && (
        <Arrival key="quote">
          <DrawingFeedback flow={flow} />
          <DrawingQuote flow={flow} />
        </Arrival>
      )}
      {isPending && (
        <Arrival key="result" isTall>
          <DrawingFeedback flow={flow} />
          <DrawingResult flow={flow} accountId={accountId} />
        </Arrival>
      )}
      <DrawingSheets flow={flow} accountId={accountId} teamId={teamId} onBilling={onBilling} />
    </Page>
  );
}
