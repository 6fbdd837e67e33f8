import { type ReactNode, useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { FilmView, openFilm } from "@/platform/films";
import { onForegroundChange } from "@/platform/foreground";
import { usePlayback } from "@/platform/playback";
import { HeaderButton } from "./HeaderButton";
import { Notice } from "./Notice";
import { PageHeader } from "./PageHeader";
import { pageWide } from "./pageWidth";
import { guide } from "./palettes";

interface ApkGuideLandingProps {
  title: string;
  /** What the tool does, as a film that comes with the app. */
  film: number;
  error?: string;
  /** The button that the work begins with. */
  children: ReactNode;
  onBack(): void;
  onRecords(): void;
}

/** The page of a tool for as long as there is nothing to work on. */
export const ApkGuideLanding = (props: ApkGuideLandingProps) => (
  <View style={styles.page}>
    <View style={styles.header}>
      <PageHeader title={props.title} backLabel="返回全部" onBack={props.onBack}>
        <HeaderButton title="生成记录" onPress={props.onRecords} />
      </PageHeader>
    </View>
    <View style={styles.film}>
      <ApkGuideVideo source={props.film} />
    </View>
    <View style={styles.foot}>
      <Notice text={props.error ?? ""} />
      {props.children}
    </View>
  </View>
);

/** Plays silently, again and again, for as long as it is shown. */
function ApkGuideVideo({ source }: { source: number }) {
  const film = usePlayback(() => openFilm(source, { loop: true, muted: true }));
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
});
