/*
 * Plays the finished film, offers to save it, and leads on to a new story or back to the scenes.
 */
import { StyleSheet, View } from "react-native";
import { ArchivedVideoPlayer } from "@/library/ArchivedVideoPlayer";
import type { CloudFile } from "@/library/cloudRecords";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Page } from "@/ui/Page";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { StoryHeader } from "../../StoryHeader";
import type { PipelineWorkflow } from "../pipelineWorkflow";
import type { PipelineViewProps } from "./NovelPipelineView";
import { PipelineFoot } from "./PipelineFoot";

interface ResultPageProps extends PipelineViewProps {
  workflow: PipelineWorkflow;
  file: CloudFile;
}

/**
 * Upper bound for the player's height, so that an upright film leaves room for the rest of the
 * page.
 */
const tallest = 480;

/** The finished film. */
export function ResultPage({ flow, accountId, workflow, file }: ResultPageProps) {
  const isWaiting = useWaiting(flow);
  // "9:16" becomes 9 across and 16 down; the defaults fill in only for a part that is missing.
  const [across = 16, down = 9] = workflow.proportion.name.split(":").map(Number);
  // The 32 is the column's padding of 16 on either side. On a page 392 wide, 360 remain: 16:9
  // gives a height of 202.5, while 9:16 would give 640 and is cut to 480.
  const height = Math.min(tallest, ((usePageWidth() - 32) * down) / across);
  const header = (
    <StoryHeader current="分镜绘制" backLabel="返回故事输入" onBack={() => flow.setActive(false)} />
  );
  const foot = (
    <PipelineFoot flow={flow}>
      <Button kind="main" title="继续创作新视频" disabled={isWaiting} onPress={flow.newCreation} />
      <Button
        kind="link"
        title="返回分镜绘制"
        label="关闭预览"
        disabled={isWaiting}
        onPress={() => flow.setStage("scenes")}
      />
    </PipelineFoot>
  );
  return (
    <Page header={header} foot={foot}>
      <View style={styles.column}>
        <Text kind="heading">视频已生成并保存到作品</Text>
        <ArchivedVideoPlayer accountId={accountId} file={file} height={height} />
        <Text kind="note" numberOfLines={1}>
          {file.name}
        </Text>
        <MediaSaveActions accountId={accountId} file={file} />
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({ column: { gap: 14, paddingHorizontal: 16 } });
