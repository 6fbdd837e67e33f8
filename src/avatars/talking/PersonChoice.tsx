/*
 * Lets the user pick the film of a person, from the phone or from the examples, and look at it
 * before ordering. Choosing goes to flow.film, which fetches the file and later hands it to the
 * form; the name and the preview link come back through the stores. Whether the preview is open is
 * the only state kept here. The large area serves as button, still picture and progress sign at
 * once.
 */
import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ArchivedVideoPlayer } from "@/library/ArchivedVideoPlayer";
import { FilmStill } from "@/library/FilmStill";
import { useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { PictureCaption } from "@/ui/PictureCaption";
import { useDesignScale } from "@/ui/pageWidth";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { avatarExamples } from "./avatarCatalogue";
import { exampleMedia } from "./personFilm";
import type { VideoAvatarFlow } from "./videoAvatarFlow";

/** Who speaks: a film of the phone, or one of the examples. */
export function PersonChoice({ flow }: { flow: VideoAvatarFlow }) {
  const [isPreviewing, setPreviewing] = useState(false);
  const video = useStore(flow.store, ({ form }) => form.video);
  // An empty string means that there is no link yet, even though the form may already hold a film.
  const url = useStore(flow.preview, (state) => state.url);
  const isFetching = useStore(flow.film.store, (state) => state.isFetching);
  // The hook has to stand before the "or": behind isFetching it would be skipped while a film is
  // fetched, and React does not allow the number of hooks to change.
  const disabled = useLocked(flow) || isFetching;
  const scale = useDesignScale();
  const { surface, line, muted, ink } = useTheme();

  function preview() {
    // Without a link the press only shows a message and asks for the link. The sheet does not open
    // by itself when the link arrives, so the user has to press again.
    if (url) return setPreviewing(true);
    flow.steps.setError(new Error("原人物视频预览链接正在读取，请稍后重试"));
    flow.readPreview();
  }

  // The sizes are in units of the design and shrink with the page: at a scale of 0.5 the row is
  // 401.5 high. An example is 234 wide with a cover of 312, which is 3 to 4, and two covers take
  // 624 of the 803, leaving room for the captions and gaps. While a film is fetched the upload
  // area is disabled but not faded, so that its spinner stays clear.
  return (
    <View style={[styles.row, { height: 803 * scale }]}>
      <View style={styles.own}>
        <Touch
          label={video ? "更换数字人视频" : "添加视频"}
          disabled={disabled}
          faded={disabled && !isFetching}
          style={[styles.upload, { backgroundColor: surface, borderColor: line }]}
          onPress={flow.film.choose}
        >
          {url !== "" && <FirstPicture key={url} url={url} />}
          {isFetching ? (
            <ActivityIndicator color={muted} />
          ) : (
            <UIIcon name="upload" size={30} color={url ? ink : muted} />
          )}
          <Text kind="entry" numberOfLines={2} style={styles.middle}>
            {video?.name ?? "添加视频"}
          </Text>
          <Text kind="note" tone={url ? "ink" : "muted"} style={styles.middle}>
            {"仅支持mp4/mov格式\n时长不超过2分钟"}
          </Text>
        </Touch>
        {video && (
          <Touch label="预览数字人视频" style={styles.play} onPress={preview}>
            <UIIcon name="play" size={20} color={ink} />
          </Touch>
        )}
      </View>
      <View style={{ width: 234 * scale, gap: 8 }}>
        <Text kind="small">示例</Text>
        {avatarExamples.map((example) => (
          <Touch
            key={example.id}
            label={`使用示例视频${example.title}`}
            disabled={disabled}
            style={styles.example}
            onPress={() => flow.film.chooseExample(example)}
          >
            <OrlimCover url={exampleMedia(example, "jpg")} height={312 * scale} />
            <PictureCaption>{example.title}</PictureCaption>
          </Touch>
        ))}
      </View>
      <Preview flow={flow} visible={isPreviewing} onClose={() => setPreviewing(false)} />
    </View>
  );
}

/** How the film begins, dark enough for words on it. */
const FirstPicture = ({ url }: { url: string }) => (
  <View style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}>
    <FilmStill url={url} />
    <View style={[StyleSheet.absoluteFill, { backgroundColor: veils.dark }]} />
  </View>
);

interface PreviewProps {
  flow: VideoAvatarFlow;
  /**
   * What the parent wishes; the sheet also needs a film in the form.
   */
  visible: boolean;
  onClose(): void;
}

/**
 * Reads the film and its link from the flow again instead of taking them as props, so both follow
 * a change while the sheet is open. If the film leaves the form, the sheet loses its name and its
 * content even though visible is still true.
 */
function Preview({ flow, visible, onClose }: PreviewProps) {
  const video = useStore(flow.store, ({ form }) => form.video);
  const url = useStore(flow.preview, (state) => state.url);
  // The player takes six tenths of the window up to 430: a window of 600 gives 360, one of 800
  // would give 480 and is held at 430.
  const height = Math.min(useWindowSize().height * 0.6, 430);
  return (
    <Sheet
      name={visible && video ? "film" : undefined}
      closeLabel="关闭数字人选项"
      onClose={onClose}
    >
      {video && (
        <View style={styles.preview}>
          <Text kind="section" numberOfLines={1}>
            {video.name}
          </Text>
          <ArchivedVideoPlayer
            accountId={flow.accountId}
            file={video}
            initialUrl={url}
            height={height}
          />
          <Button title="关闭" label="关闭数字人选项面板" onPress={onClose} />
        </View>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 12 },
  own: { flex: 1 },
  upload: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: 10,
    padding: 16,
    borderRadius: radii.group,
    borderWidth: 1,
    borderStyle: "dashed",
    overflow: "hidden",
  },
  middle: { textAlign: "center" },
  play: {
    position: "absolute",
    right: 8,
    bottom: 8,
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
  },
  example: { borderRadius: radii.control, overflow: "hidden" },
  preview: { gap: 14, padding: 16, paddingTop: 20 },
});
