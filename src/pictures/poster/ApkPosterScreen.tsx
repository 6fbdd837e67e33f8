/*
 * Lays out the poster tool around one flow, which holds the receipt, and one page store, which
 * holds what lies over the screen. The parts are given one or both of them and work together
 * through that shared state. With a receipt the body shows the result, without one a blank
 * picture. A template the tool was opened with only supplies start values for the flow.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { BlankPicture } from "@/paid/BlankPicture";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { templateText } from "@/templates/templateTexts";
import { Arrival, Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { ExamplePreview } from "./ExamplePreview";
import { PickedPicture } from "./PickedPicture";
import { PosterBar } from "./PosterBar";
import { PosterComposer } from "./PosterComposer";
import { PosterError } from "./PosterError";
import { PosterExamples } from "./PosterExamples";
import { PosterGenerationPanel } from "./PosterGenerationPanel";
import { PosterResult } from "./PosterResult";
import { posterTool } from "./posterCatalog";
import { createPosterFlow, type PosterScope } from "./posterFlow";
import { createPosterPage } from "./posterPage";

interface ApkPosterScreenProps {
  accountId: string;
  teamId: number;
  /** The template that the tool was opened with. */
  initialTemplate?: Pick<OrlimTemplate, "id" | "title">;
  onBack(): void;
  onBilling(): void;
}

/** A poster from a description, an example or a template. */
export function ApkPosterScreen(props: ApkPosterScreenProps) {
  const { accountId, teamId, initialTemplate, onBack, onBilling } = props;
  // Without a template the spread adds nothing, so the scope is just the account and the team.
  const { flow, page } = usePosterGeneration({
    accountId,
    teamId,
    ...(initialTemplate && startOf(initialTemplate)),
  });
  // The selector gives a boolean, so this subscription redraws the screen when a receipt comes or
  // goes, not when its contents change.
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  // What lies over the page shows the error itself.
  const isCovered = useStore(
    page.store,
    ({ isComposing, example, picked }) => isComposing || !!example || !!picked,
  );
  const error = <PosterError flow={flow} page={page} margin={16} />;
  return (
    <Page
      title={posterTool.title}
      backLabel="返回全部"
      onBack={onBack}
      foot={<PosterBar flow={flow} page={page} />}
    >
      <PosterExamples page={page} />
      {isPending ? (
        <Arrival key="result" isTall>
          {error}
          <PosterResult flow={flow} accountId={accountId} />
        </Arrival>
      ) : (
        <>
          {!isCovered && error}
          <BlankPicture ratio="3:4" />
        </>
      )}
      <PosterComposer flow={flow} page={page} onBilling={onBilling} />
      <ExamplePreview flow={flow} page={page} />
      <PickedPicture flow={flow} page={page} accountId={accountId} teamId={teamId} />
      <PosterGenerationPanel flow={flow} />
    </Page>
  );
}

/**
 * The page is made once, in the first render, and stays bound to the flow of that render; a later
 * change of scope makes no new page.
 */
function usePosterGeneration(scope: PosterScope) {
  const flow = useFlow(() => createPosterFlow(scope));
  const [page] = useState(() => createPosterPage(flow));
  return { flow, page };
}

/**
 * The template's text becomes the first prompt. The kind keeps its literal type instead of
 * widening to string.
 */
const startOf = ({ id, title }: Pick<OrlimTemplate, "id" | "title">) => ({
  initialPrompt: templateText(id),
  initialTemplate: { id, title, kind: "poster-generation" as const },
});
