import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { MakingPicture } from "@/paid/MakingPicture";
import { PictureFrame } from "@/paid/PictureFrame";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { PictureKind } from "../pipelineWorkflow";

export interface StoryItemProps {
  kind: PictureKind;
  id: number;
  title: string;
  /** The part of the story that a scene tells. */
  story?: string;
  description: string;
  accountId: string;
  picture?: CloudFile;
  /** Width and height of the film, as in "16:9". */
  ratio: string;
  /** Its stage is being drawn. */
  isComing: boolean;
  onEdit(): void;
}

const nouns = { character: "角色", scene: "分镜" };

/** Someone in a story, or one of its scenes, with the picture of them. */
export function StoryItem(props: StoryItemProps) {
  const { kind, id, title, story, description, onEdit } = props;
  const what = kind === "character" ? "编辑角色描述" : "编辑分镜画面描述";
  return (
    <Group style={styles.card}>
      <StoryImage {...props} />
      <View style={styles.heading}>
        <Text kind="section" style={styles.title}>
          {title}
        </Text>
        <Button kind="link" title="编辑" label={`${what}${id}`} onPress={onEdit} />
      </View>
      {story && <Text tone="ink">{story}</Text>}
      <Text kind="small" tone="muted" numberOfLines={4}>
        {description}
      </Text>
    </Group>
  );
}

const height = 300;

function StoryImage({ kind, id, accountId, picture, ratio, isComing }: StoryItemProps) {
  const [isOpen, setOpen] = useState(false);
  const noun = nouns[kind];
  if (!picture) {
    return (
      <View accessible accessibilityLabel={`预览${noun}${id}`}>
        <MakingPicture ratio={ratio} height={height} isMoving={isComing} />
        <View style={styles.waiting}>
          <Text kind="note">{isComing ? "正在绘制" : "等待绘制"}</Text>
        </View>
      </View>
    );
  }
  return (
    <>
      <Touch label={`预览${noun}${id}`} onPress={() => setOpen(true)}>
        <PictureFrame ratio={ratio} height={height}>
          <CloudImagePreview
            accountId={accountId}
            teamId={picture.workspaceId}
            fileId={picture.id}
            file={picture}
            label={`${noun}生成图${id}`}
          />
        </PictureFrame>
      </Touch>
      <PageOverlay visible={isOpen} title={picture.name} onBack={() => setOpen(false)}>
        <View style={styles.page}>
          <MediaPreview accountId={accountId} file={picture} url="" height={420} />
        </View>
      </PageOverlay>
    </>
  );
}

const styles = StyleSheet.create({
  // The link at its edge is wider than the card; a clipped card would scroll to it.
  card: {
    gap: 8,
    marginHorizontal: 12,
    marginBottom: 12,
    padding: 12,
    overflow: "visible",
  },
  heading: { flexDirection: "row", alignItems: "center", marginVertical: -4, marginRight: -20 },
  title: { flex: 1 },
  waiting: { position: "absolute", right: 0, bottom: 12, left: 0, alignItems: "center" },
  page: { padding: 16 },
});
