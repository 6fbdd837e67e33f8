import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { onForegroundChange } from "@/platform/foreground";
import { usePlayback } from "@/platform/playback";
import { Button } from "./Button";
import { Gradient } from "./Gradient";
import { HeaderButton } from "./HeaderButton";
import { Notice } from "./Notice";
import { PageHeader } from "./PageHeader";
import { pageWide } from "./pageWidth";
import { guide } from "./palettes";
import { Text } from "./Text";
import { Touch } from "./Touch";
import { radii } from "./theme";

/** What a tool does, as a film that comes with the app. */
const films = {
  315: require("../../assets/orlim-apk/guides/kuotu.mp4"),
  316: require("../../assets/orlim-apk/guides/koutu.mp4"),
  327: require("../../assets/orlim-apk/guides/koubo_1021.mp4"),
  338: require("../../assets/orlim-apk/guides/jiazhuang.mp4"),
};

type GuideId = keyof typeof films;

interface ApkGuideLandingProps {
  id: GuideId;
  title: string;
  /** Of the button that the work begins with. */
  action: string;
  error?: string;
  onAction(): void;
  onBack(): void;
  onRecords(): void;
}

/** The page of a tool for as long as there is nothing to work on. */
export function ApkGuideLanding({
  id,
  title,
  action,
  error = "",
  onAction,
  onBack,
  onRecords,
}: ApkGuideLandingProps) {
  return (
    <View style={styles.page}>
      <View style={styles.header}>
        <PageHeader title={title} backLabel="返回全部" onBack={onBack}>
          <HeaderButton title="生成记录" onPress={onRecords} />
        </PageHeader>
      </View>
      <View style={styles.film}>
        <ApkGuideVideo id={id} />
      </View>
      <View style={styles.foot}>
        <Notice text={error} />
        {id === 327 ? (
          <OutlinedButton title={action} onPress={onAction} />
        ) : (
          <Button kind="main" title={action} onPress={onAction} />
        )}
      </View>
    </View>
  );
}

const OutlinedButton = ({ title, onPress }: { title: string; onPress(): void }) => (
  <Touch style={styles.outline} onPress={onPress}>
    <Gradient {...guide.outline} direction="right" />
    <View style={styles.face}>
      <Text kind="section">{title}</Text>
    </View>
  </Touch>
);

/** Plays silently, again and again, for as long as it is shown. */
export function ApkGuideVideo({ id }: { id: GuideId }) {
  const film = usePlayback(() => openFilm(films[id], { loop: true, muted: true }));
  const status = useStore(film.state, (state) => state.status);
  useEffect(() => {
    if (status === "loading" || status === "ready") film.play();
  }, [film, status]);
  // A phone pauses every film while a picker is open.
  useEffect(() => onForegroundChange((isForeground) => isForeground && film.play()), [film]);
  return (
    <View style={styles.whole}>
      <FilmView film={film} controls={false} fit="contain" style={styles.whole} />
      {status === "failed" && (
        <View style={styles.failure}>
          <Notice text="介绍视频暂时无法播放，请稍后再试" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide, backgroundColor: guide.page },
  header: { paddingHorizontal: 12 },
  film: { flex: 1, paddingVertical: 8 },
  whole: { width: "100%", height: "100%" },
  failure: { position: "absolute", right: 16, bottom: 16, left: 16 },
  foot: { gap: 12, paddingHorizontal: 24, paddingTop: 12, paddingBottom: 24 },
  outline: {
    width: 280,
    height: 52,
    alignSelf: "center",
    padding: 2,
    borderRadius: radii.round,
    overflow: "hidden",
  },
  face: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
    backgroundColor: guide.page,
  },
});
