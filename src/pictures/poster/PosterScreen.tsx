/*
 * Puts the poster tool on one page, from the choice of a start to the finished picture.
 * TemplatePages decides which template is open, and its id is the key of PosterView, so moving to
 * another template mounts a new view with a new flow and page state. Those two objects are shared
 * by the bar, the editor and the overlays. A receipt in the flow's store switches the page from
 * preparing an order to showing it.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PendingCard } from "@/paid/PendingCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { ModelNotice } from "@/paid/ToolNotice";
import { taskWords } from "@/paid/toolWords";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { templateText } from "@/templates/templateTexts";
import { Arrival } from "@/ui/Arrival";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { BlankPicture } from "../BlankPicture";
import { TemplateOrders, TemplatePages } from "../TemplateOrders";
import { ExampleBand } from "./ExampleBand";
import { ExamplePreview } from "./ExamplePreview";
import { PickedPicture } from "./PickedPicture";
import { PosterBar } from "./PosterBar";
import { PosterComposer } from "./PosterComposer";
import { PosterGenerationPanel } from "./PosterGenerationPanel";
import { createPosterFlow, type PosterFlow, type PosterScope } from "./posterFlow";
import { createPosterPage } from "./posterPage";
import { posterTool } from "./posterTool";

interface ApkPosterScreenProps {
  accountId: string;
  teamId: number;
  /** The template that the tool was opened with. */
  initialTemplate?: Pick<OrlimTemplate, "id" | "title">;
  onBack(): void;
  onBilling(): void;
}

/** A poster from a description, an example or a template. */
export const ApkPosterScreen = ({ initialTemplate, onBack, ...props }: ApkPosterScreenProps) => (
  <TemplatePages initial={initialTemplate} onBack={onBack}>
    {({ template, ...page }) => (
      <PosterView key={template?.id} {...props} {...page} initialTemplate={template} />
    )}
  </TemplatePages>
);

/**
 * In this view initialTemplate is the template of the page now open, which may differ from the one
 * the screen was started with.
 */
interface PosterViewProps extends ApkPosterScreenProps {
  open(template: Pick<OrlimTemplate, "id" | "title">): void;
}

function PosterView(props: PosterViewProps) {
  const { accountId, teamId, initialTemplate, open, onBack, onBilling } = props;
  // Without a template this is undefined and spreads to nothing, so the flow starts with an empty
  // prompt and the tool's own style.
  const origin = initialTemplate && startOf(initialTemplate);
  const { flow, page } = usePosterGeneration({ accountId, teamId, ...origin });
  // The receipt decides and not the task, so the pending card can already stand there before a
  // task is known.
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const notice = (
    <View style={styles.margin}>
      <ModelNotice flow={flow} noun={posterTool.noun} />
    </View>
  );
  // The editor, the preview of examples, the picked picture and the quote sheet stand outside the
  // pending choice. They stay mounted when a receipt arrives and decide for themselves whether to
  // show.
  return (
    <Page
      title={posterTool.title}
      backLabel="返回全部"
      onBack={onBack}
      foot={!isPending && <PosterBar flow={flow} page={page} />}
    >
      <ExampleBand page={page} />
      {isPending ? (
        <Arrival isTall>
          {notice}
          <PosterResult flow={flow} />
        </Arrival>
      ) : (
        <>
          {notice}
          <TemplateOrders noun={posterTool.noun} find={flow.templateOrders} onOpen={open} />
          <BlankPicture ratio="3:4" />
        </>
      )}
      <PosterComposer flow={flow} page={page} onBilling={onBilling} />
      <ExamplePreview flow={flow} page={page} />
      <PickedPicture flow={flow} page={page} />
      <PosterGenerationPanel flow={flow} />
    </Page>
  );
}

/**
 * Creates the flow and the page state that belongs to it, in that order, since the page listens to
 * the flow's store.
 */
function usePosterGeneration(scope: PosterScope) {
  const flow = useFlow(() => createPosterFlow(scope));
  // The initializer runs once per mounted view. Creating the page on each render would add another
  // subscription to the flow every time and forget whether the editor was open.
  const [page] = useState(() => createPosterPage(flow));
  return { flow, page };
}

/**
 * templateText gives its text at once, without waiting, which is why templateOrders loads the
 * texts before it offers templates to open.
 */
const startOf = ({ id, title }: Pick<OrlimTemplate, "id" | "title">) => ({
  initialPrompt: templateText(id),
  initialTemplate: { id, title, kind: "poster-generation" as const },
});

const usual = taskWords(posterTool.noun);
/**
 * Only the title for a cancelled order differs from the usual words; the inner spread keeps the
 * other titles, which a plain titles object would drop.
 */
const words = { ...usual, titles: { ...usual.titles, cancelled: "已关闭未提交操作" } };

/** The poster that was paid for, from its submission to its place in the library. */
function PosterResult({ flow }: { flow: PosterFlow }) {
  // Reads the form kept in the receipt, because the form being edited may have moved on since the
  // order.
  const template = useStore(flow.store, ({ receipt }) => receipt?.form.legacyTemplate);
  // The whole task is needed here: its input gives the name and prompt, and TaskPicture gets the
  // task itself.
  const task = useStore(flow.store, (state) => state.task);
  return (
    <PendingCard
      flow={flow}
      words={words}
      name={template?.title ?? task?.input?.example?.title ?? posterTool.title}
      prompt={task?.input?.prompt}
      result={
        <TaskPicture
          flow={flow}
          accountId={flow.accountId}
          task={task}
          ratio="3:4"
          label="生成的海报"
        />
      }
    />
  );
}

const styles = StyleSheet.create({ margin: { marginHorizontal: 12 } });
