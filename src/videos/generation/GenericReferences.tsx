import { useState } from "react";
import { Modal, ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { VideoModel } from "@/films/videoModels";
import { bytes } from "@/library/bytes";
import { CloudScreen } from "@/library/CloudScreen";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { MediaPreview } from "@/library/MediaPreview";
import { useLocked } from "@/paid/toolControls";
import { SystemBars } from "@/platform/SystemBars";
import { windowAnimation } from "@/platform/windowAnimation";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { IconButton } from "@/ui/IconButton";
import { Sheet } from "@/ui/overlays/Sheet";
import { PageHeader } from "@/ui/PageHeader";
import { Row } from "@/ui/Row";
import { SafePage } from "@/ui/SafePage";
import { Text } from "@/ui/Text";
import { light, Themed } from "@/ui/theme";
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
          flow={flow}
          model={model}
          visible={isChoosing}
          onClose={() => setChoosing(false)}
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

interface LibraryPickerProps extends Required<GenericReferencesProps> {
  visible: boolean;
  onClose(): void;
}

/** The team's library, with the files that the model takes. It scrolls by itself. */
function LibraryPicker({ flow, model, visible, onClose }: LibraryPickerProps) {
  const { page } = light;
  async function choose(file: CloudFile) {
    await flow.selectReference(file);
    onClose();
  }
  return (
    <Modal
      visible={visible}
      animationType={windowAnimation("slide", visible)}
      backdropColor={page}
      onRequestClose={onClose}
    >
      <Themed value={light}>
        <SafePage style={{ backgroundColor: page }}>
          <SystemBars isDark={false} />
          <View style={styles.header}>
            <PageHeader title="选择参考素材" backLabel="返回视频生成" onBack={onClose} />
          </View>
          <CloudScreen
            accountId={flow.accountId}
            teamId={flow.teamId}
            allowedMediaKinds={videoReferenceKinds(model)}
            onSelect={choose}
          />
        </SafePage>
      </Themed>
    </Modal>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  header: { paddingHorizontal: 12 },
  shown: { padding: 16 },
});
