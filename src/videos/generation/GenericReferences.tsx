import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { VideoModel } from "@/films/videoModels";
import { bytes } from "@/library/bytes";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { LibraryPicker } from "@/library/LibraryPicker";
import { MediaPreview } from "@/library/MediaPreview";
import { useLocked } from "@/paid/toolControls";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { IconButton } from "@/ui/IconButton";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import type { VideoFlow } from "./videoFlow";

interface GenericReferencesProps {
  flow: VideoFlow;
  model?: VideoModel;
}

/** The kinds of files that a model takes. */
const videoReferenceKinds = ({ maxImages, maxVideos, maxAudios }: VideoModel) =>
  (["image", "video", "audio"] as const).filter(
    (kind) => ({ image: maxImages, video: maxVideos, audio: maxAudios })[kind] > 0,
  );

const icons: Record<string, string | undefined> = { image: "grid", video: "video" };

/** The files of the team that a film is made from. */
export function GenericReferences({ flow, model }: GenericReferencesProps) {
  const references = useStore(flow.store, ({ form }) => form.references);
  const [isChoosing, setChoosing] = useState(false);
  const [shown, show] = useState<SignedMedia>();
  const disabled = useLocked(flow);
  const limits = model
    ? `所选模型最多支持 ${model.maxImages} 张图片、${model.maxVideos} 个视频、${model.maxAudios} 个音频。`
    : "请先选择生成模型";

  async function choose(file: CloudFile) {
    await flow.selectReference(file);
    setChoosing(false);
  }
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="section">参考素材 · {references.length} 份</Text>
        <HeaderButton
          title="添加素材 ›"
          disabled={disabled || !model}
          onPress={() => setChoosing(true)}
        />
      </View>
      <Text kind="note">{limits}文件格式、大小和时长会在报价前核验。</Text>
      {references.length > 0 && (
        <Group>
          {references.map((file) => (
            <Row
              key={file.id}
              title={file.name}
              label={`预览参考素材${file.name}`}
              note={`${bytes(file.size)} · 点击预览`}
              icon={icons[file.mime.split("/")[0] ?? ""] ?? "microphone"}
              trailing={
                <IconButton
                  icon="trash"
                  label={`移除参考素材${file.name}`}
                  disabled={disabled}
                  onPress={() => flow.dropReference(file.id)}
                />
              }
              onPress={async () => show(await flow.previewReference(file.id))}
            />
          ))}
        </Group>
      )}
      {model && (
        <LibraryPicker
          visible={isChoosing}
          title="选择参考素材"
          backLabel="返回视频生成"
          error=""
          accountId={flow.accountId}
          teamId={flow.teamId}
          allowedMediaKinds={videoReferenceKinds(model)}
          onBack={() => setChoosing(false)}
          onSelect={choose}
        />
      )}
      <Sheet
        name={shown && String(shown.file.id)}
        closeLabel="返回视频生成"
        onClose={() => show(undefined)}
      >
        {shown && (
          <ScrollView contentContainerStyle={styles.shown}>
            <MediaPreview accountId={flow.accountId} {...shown} onClose={() => show(undefined)} />
          </ScrollView>
        )}
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  shown: { padding: 16 },
});
