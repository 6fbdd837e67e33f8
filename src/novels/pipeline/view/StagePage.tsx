/*
 * Lists the characters or the scenes of a story with their pictures, and offers the orders that
 * come next. The stage in the saved state decides which of the two is shown; itemsOf brings both
 * into one shape, so a single list serves them. The buttons either order a stage through
 * issueStage or just move between stages through setStage. Descriptions are edited in a sheet that
 * opens for the item kept in local state.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { ListPage } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { StoryHeader } from "../../StoryHeader";
import { type PictureKind, type PipelineWorkflow, pictureOf } from "../pipelineWorkflow";
import { DescriptionEditor, type EditedItem } from "./DescriptionEditor";
import { NewCreation } from "./NewCreation";
import type { PipelineViewProps } from "./NovelPipelineView";
import { PipelineFoot } from "./PipelineFoot";
import { StageProgress } from "./StageProgress";
import { StoryItem, type StoryItemProps } from "./StoryItem";
import { VoiceRow } from "./StoryVoices";

interface StagePageProps extends PipelineViewProps {
  workflow: PipelineWorkflow;
}

type Item = Pick<StoryItemProps, "kind" | "id" | "title" | "story" | "description">;

/**
 * Characters carry no story text, while a scene has no name and is titled by its id.
 */
const itemsOf = ({ plan }: PipelineWorkflow, kind: PictureKind): Item[] =>
  kind === "character"
    ? plan.characterList.map(({ id, name, paintingPrompt }) => ({
        kind,
        id,
        title: name,
        description: paintingPrompt,
      }))
    : plan.sceneList.map(({ id, originalText, pictureDescription }) => ({
        kind,
        id,
        title: `分镜 ${id}`,
        story: originalText.trim(),
        description: pictureDescription,
      }));

/** The people of a story, or its scenes: how they are described, and their pictures as they come. */
export function StagePage({ flow, accountId, workflow }: StagePageProps) {
  // Any stage other than "characters" is shown as scenes, including "result" as long as no film is
  // ready.
  const isOfPeople = useStore(flow.store, ({ state }) => state?.stage === "characters");
  // Whether something runs is read from the news, which stage it belongs to from the saved order.
  // Scenes being drawn thus don't mark the characters' pictures as coming.
  const isDrawing = useStore(
    flow.store,
    ({ state, operation }) =>
      operation?.status === "running" &&
      state?.operation?.kind === (isOfPeople ? "characters" : "scenes"),
  );
  // Undefined keeps the editor closed; setting an item opens it.
  const [edited, edit] = useState<EditedItem>();
  const kind = isOfPeople ? "character" : "scene";
  const items = itemsOf(workflow, kind);
  const title = isOfPeople ? "角色绘制" : "分镜绘制";
  const header = (
    <StoryHeader current={title} backLabel="返回故事输入" onBack={() => flow.setActive(false)} />
  );
  // The length is checked because every() is true for an empty list, and a story without
  // characters would pass as fully drawn.
  const isWhole = items.length > 0 && items.every(({ id }) => pictureOf(workflow, kind, id));
  const foot = (
    <PipelineFoot flow={flow}>
      {isOfPeople ? (
        <PeopleButtons flow={flow} count={items.length} isWhole={isWhole} />
      ) : (
        <SceneButtons flow={flow} isWhole={isWhole} />
      )}
    </PipelineFoot>
  );
  return (
    <>
      <ListPage
        // The next stage begins at its top.
        key={kind}
        header={header}
        foot={foot}
        entries={items}
        keyOf={({ id }) => `${kind} ${id}`}
        show={(item) => (
          <StoryItem
            {...item}
            accountId={accountId}
            picture={pictureOf(workflow, kind, item.id)}
            ratio={workflow.proportion.name}
            isComing={isDrawing}
            onEdit={() => edit(item)}
          />
        )}
        top={
          <View style={styles.top}>
            <Text kind="heading">{title}</Text>
            <StageProgress flow={flow} isOfPeople={isOfPeople} />
            {!isOfPeople && <VoiceRow flow={flow} workflow={workflow} />}
          </View>
        }
        empty={<Text style={styles.empty}>当前正文没有需要单独绘制的角色</Text>}
      />
      <DescriptionEditor flow={flow} item={edited} onClose={() => edit(undefined)} />
    </>
  );
}

interface ButtonsProps extends Pick<PipelineViewProps, "flow"> {
  /** All pictures are there, so the next step is what matters most. */
  isWhole: boolean;
}

/** While the end of a stage isn't known, no other one can be ordered. */
function useHeld(flow: ButtonsProps["flow"]) {
  // isPending serves as the selector, so it is worked out again when the store changes, and the
  // buttons open up once the stage has ended.
  const isPending = useStore(flow.store, flow.isPending);
  // The hook stands on the left of the ||, so it runs at each render whatever isPending says.
  return useWaiting(flow) || isPending;
}

function PeopleButtons({ flow, count, isWhole }: ButtonsProps & { count: number }) {
  const isWaiting = useWaiting(flow);
  const isHeld = useHeld(flow);
  // With no characters there is nothing to draw, so the emphasis moves to the next step just as
  // when all pictures are there.
  const isDone = isWhole || count === 0;
  // Drawing is held while an earlier order is open, but moving on to the scenes waits only for the
  // flow itself: one can look ahead while characters are still being drawn.
  return (
    <>
      <ButtonRow>
        <Button
          kind={isDone ? "plain" : "main"}
          title="绘制全部角色"
          disabled={isHeld || count === 0}
          onPress={() => flow.issueStage("characters")}
        />
        <Button
          kind={isDone ? "main" : "plain"}
          title="下一步：分镜绘制"
          disabled={isWaiting}
          onPress={() => flow.setStage("scenes")}
        />
      </ButtonRow>
      <NewCreation flow={flow} />
    </>
  );
}

function SceneButtons({ flow, isWhole }: ButtonsProps) {
  const isWaiting = useWaiting(flow);
  const isHeld = useHeld(flow);
  // The order must be for composing as well as ready, since a finished drawing stage is no film.
  const hasFilm = useStore(
    flow.store,
    ({ state, operation }) => state?.operation?.kind === "compose" && operation?.status === "ready",
  );
  // The emphasis follows progress: drawing while pictures are missing, composing once all are
  // there, and viewing once a film is ready. Drawing and composing stay possible after that, but
  // both are held while an order is pending.
  return (
    <>
      {hasFilm && (
        <Button
          kind="main"
          title="查看已生成视频"
          disabled={isWaiting}
          onPress={() => flow.setStage("result")}
        />
      )}
      <ButtonRow>
        <Button
          kind={isWhole ? "plain" : "main"}
          title="绘制全部分镜与配音"
          disabled={isHeld}
          onPress={() => flow.issueStage("scenes")}
        />
        <Button
          kind={isWhole && !hasFilm ? "main" : "plain"}
          title="合成视频"
          disabled={isHeld}
          onPress={() => flow.issueStage("compose")}
        />
      </ButtonRow>
      <View style={styles.links}>
        <Button
          kind="link"
          title="返回角色绘制"
          disabled={isWaiting}
          onPress={() => flow.setStage("characters")}
        />
        <NewCreation flow={flow} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  top: { gap: 12, paddingHorizontal: 12, paddingBottom: 12 },
  links: { flexDirection: "row", justifyContent: "space-evenly" },
  empty: { padding: 32, textAlign: "center" },
});
