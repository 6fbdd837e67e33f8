/*
 * Draws the full page of one template: a bar with back and info buttons, a scrolling poster with
 * optional facts below it, an error notice, and a foot with the use and favourite buttons. The
 * page holds two flags of its own, whether the film plays and whether the facts are open, and
 * hands them down. The mark and its notice live in the favourites store instead, which the page
 * and the heart button each subscribe to separately. Nothing here loads a mark, so the owner of
 * the flow has to call its look method with the same template.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { BackButton } from "@/ui/BackButton";
import { Gradient } from "@/ui/Gradient";
import { IconButton } from "@/ui/IconButton";
import { PlayMark } from "@/ui/PlayMark";
import { pageWide } from "@/ui/pageWidth";
import { caption, lumoPalette, veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoCover, lumoMedia, lumoTemplateFields } from "../catalog/lumoCatalog";
import { margin, useContentWidth } from "../contentWidth";
import type { FavoritesFlow } from "./favoritesFlow";
import { posterShape } from "./feedLayout";

interface LumoTemplateDetailProps {
  template: LumoTemplate;
  /**
   * Its store should already be following this template: the heart toggles whatever template the
   * flow was last told to look at, not the one passed beside it.
   */
  favorites: FavoritesFlow;
  onUse(): void;
  onClose(): void;
}

/** A template with its film, what it asks for, and the way to one of one's own. */
export function LumoTemplateDetail(props: LumoTemplateDetailProps) {
  const { template, favorites, onUse, onClose } = props;
  // Goes from false to true only. Once started, the film keeps the cover's place until this
  // component is mounted anew, so a different template passed to the same instance would begin in
  // its film.
  const [isPlaying, setPlaying] = useState(false);
  const [isInfoShown, setInfoShown] = useState(false);
  // Selects the notice alone, so a change of the mark by itself doesn't redraw the whole page. The
  // flow clears it to an empty string on each look, which hides the alert.
  const notice = useStore(favorites.store, (state) => state.notice);
  return (
    <View style={styles.ground}>
      <View style={styles.page}>
        <View style={styles.bar}>
          <BackButton label="返回电商版" style={styles.back} onPress={onClose} />
          <Text kind="title">模板详情</Text>
          <IconButton
            icon="more"
            label="详情信息"
            aria-expanded={isInfoShown}
            onPress={() => setInfoShown(!isInfoShown)}
          />
        </View>
        <ScrollView contentContainerStyle={styles.content}>
          <Poster template={template} isPlaying={isPlaying} onPlay={() => setPlaying(true)} />
          {isInfoShown && <Information template={template} />}
        </ScrollView>
        {notice !== "" && (
          <Text accessibilityRole="alert" tone="error" style={styles.notice}>
            {notice}
          </Text>
        )}
        <View style={styles.foot}>
          <Touch label="做同款" style={styles.use} onPress={onUse}>
            <Gradient from={lumoPalette.mint} to={lumoPalette.mintEnd} direction="right" />
            <Text kind="section" tone="onPrimary">
              做同款
            </Text>
          </Touch>
          <FavoriteButton favorites={favorites} />
        </View>
      </View>
    </View>
  );
}

interface PosterProps {
  template: LumoTemplate;
  isPlaying: boolean;
  onPlay(): void;
}

function Poster({ template, isPlaying, onPlay }: PosterProps) {
  const windowHeight = useWindowSize().height;
  // Height divided by width, taken from the film's scale before the cover's size. The cover may
  // therefore have another shape than this box.
  const shape = posterShape(template);
  // The height left by the window limits the width, so that a tall film fits without scrolling.
  // With a shape of 16/9 and a window 600 high, 450 / 1.78 gives about 253 wide and 450 high,
  // unless the content is narrower still. The floor of 120 keeps the size positive in a very low
  // window: at 200 high the poster is 120 high and about 68 wide.
  const width = Math.min(useContentWidth(), Math.max(120, windowHeight - 150) / shape);
  const height = Math.round(width * shape);
  const { name, video } = template;
  const cover = lumoCover(template);
  return (
    <View style={[styles.poster, { width, height }]}>
      {isPlaying ? (
        <ApkSampleVideo url={lumoMedia(video)} height={height} label={name} />
      ) : (
        <Touch label="播放样片" style={styles.whole} onPress={onPlay}>
          {/* A cover of another shape stands before itself, out of focus. */}
          <Picture address={cover} blurRadius={24} style={styles.whole} />
          <Picture address={cover} fit="contain" style={styles.whole} />
          <View style={styles.shade}>
            <Gradient
              from={`${lumoPalette.page}00`}
              to={`${lumoPalette.page}db`}
              direction="down"
            />
            <Text kind="title" style={styles.name}>
              {name}
            </Text>
          </View>
          <View style={styles.play}>
            <PlayMark size={24} />
          </View>
        </Touch>
      )}
    </View>
  );
}

function Information({ template }: { template: LumoTemplate }) {
  const { name, author_name, duration, scale, resolution, selling_point } = template;
  // Missing facts become falsy here and are filtered out before joining, so no stray dots appear.
  // A duration of 15 with a scale of 9:16 and nothing else reads "15秒 · 9:16"; a duration of 0 is
  // left out.
  const facts = [author_name, duration ? `${duration}秒` : "", scale, resolution];
  return (
    <View style={styles.information}>
      <Text kind="title">{name}</Text>
      <Text kind="small">{facts.filter(Boolean).join(" · ")}</Text>
      {selling_point !== "" && (
        <>
          <Text kind="section">商品卖点</Text>
          <Text selectable>{selling_point}</Text>
        </>
      )}
      {lumoTemplateFields(template).map((field) => (
        <View key={field.ai_key}>
          <Text tone="ink">{field.name}</Text>
          {field.hint !== "" && <Text kind="note">{field.hint}</Text>}
        </View>
      ))}
    </View>
  );
}

function FavoriteButton({ favorites }: { favorites: FavoritesFlow }) {
  // Has three states: undefined means not known, which holds during a read, during a write and for
  // a guest. The button is disabled then, so a press can't act on a mark that is still changing.
  // Only the guest's button is faded as well, since for a guest the state lasts.
  const isMarked = useStore(favorites.store, (state) => state.isMarked);
  return (
    <View style={styles.favorite}>
      <IconButton
        icon="heart"
        label={isMarked ? "取消收藏" : "收藏同款"}
        solid={isMarked}
        color={isMarked ? lumoPalette.mint : lumoPalette.muted}
        disabled={isMarked === undefined}
        // Reading a mark takes a moment that need not show.
        faded={favorites.isGuest}
        onPress={favorites.toggle}
      />
    </View>
  );
}

/**
 * The cover, its blurred double and the touch area are positioned absolutely and give their parent
 * no height, which is why the poster needs the explicit size set above. The play mark is centred
 * by moving it back half of its 64 points from the middle.
 */
const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: lumoPalette.page },
  page: { ...pageWide, flex: 1 },
  bar: {
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingRight: 6,
  },
  back: { width: 44, height: 44, alignItems: "center" },
  content: { gap: 16, paddingHorizontal: margin, paddingBottom: 16 },
  poster: {
    alignSelf: "center",
    borderRadius: 16,
    overflow: "hidden",
    backgroundColor: lumoPalette.surface,
  },
  whole: { ...StyleSheet.absoluteFill },
  shade: { position: "absolute", right: 0, bottom: 0, left: 0, padding: 16, paddingTop: 56 },
  name: { color: caption.ink },
  play: {
    position: "absolute",
    top: "50%",
    left: "50%",
    width: 64,
    height: 64,
    alignItems: "center",
    justifyContent: "center",
    marginTop: -32,
    marginLeft: -32,
    borderRadius: 32,
    backgroundColor: veils.dark,
  },
  information: { gap: 10 },
  notice: { paddingHorizontal: 16, textAlign: "center" },
  foot: { flexDirection: "row", gap: 12, padding: 14 },
  use: {
    flex: 1,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    overflow: "hidden",
  },
  favorite: {
    width: 56,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    backgroundColor: lumoPalette.surface,
  },
});
