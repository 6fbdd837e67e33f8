/*
 * Shows one template: a viewer and its details scroll, while the back button, the error bar and
 * the row of actions stay in place. Favorites live in the store inside the favorites flow, and the
 * parts of the page subscribe to it separately. Presses go out through the callbacks, except that
 * the error bar calls the flow's read itself. Each scroll event is passed to mediaViewport.notify.
 * The viewer lays a video or an image over the cover, depending on the template's media type.
 */
import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { mediaViewport } from "@/ui/mediaViewport";
import { phoneWidth } from "../home/useDesignScale";
import { CreationInfo } from "./CreationInfo";
import type { FavoritesFlow } from "./favoritesFlow";
import { orlimStyles } from "./orlimStyles";
import type { OrlimTemplate } from "./orlimTemplateCatalog";

interface TemplateDetailProps {
  template: OrlimTemplate;
  favorites: FavoritesFlow;
  /**
   * Gets no template id, so the parent must know which template is open.
   */
  onFavorite(): void;
  onUse(): void;
  onClose(): void;
}

export function TemplateDetail(props: TemplateDetailProps) {
  const { template, favorites, onFavorite, onUse, onClose } = props;
  // Selecting only the error spares the whole page a render when ids or saving change. An empty
  // text means that there is no problem, and the retry bar is then left out.
  const error = useStore(favorites.store, (state) => state.error);
  return (
    <View style={styles.page}>
      <ScrollView scrollEventThrottle={16} onScroll={mediaViewport.notify}>
        <Viewer template={template} />
        <CreationInfo template={template} />
      </ScrollView>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="返回同款列表"
        style={styles.back}
        onPress={onClose}
      >
        <Text style={styles.backMark}>‹</Text>
      </Pressable>
      {error !== "" && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="重试读取收藏"
          style={styles.problem}
          onPress={favorites.read}
        >
          <Text style={styles.problemText}>{error} · 重试读取收藏</Text>
        </Pressable>
      )}
      <View style={styles.actions}>
        <FavoriteButton template={template} favorites={favorites} onPress={onFavorite} />
        <Pressable
          accessibilityRole="button"
          style={({ pressed }) => [styles.use, pressed && styles.pressed]}
          onPress={onUse}
        >
          <Text style={styles.useText}>创作同款</Text>
        </Pressable>
      </View>
    </View>
  );
}

/** The cover is there already, so it stands in for the sample until that has come. */
function Viewer({ template }: { template: OrlimTemplate }) {
  const { width, height: windowHeight } = useWindowSize();
  const { mediaType, detailUrl, imageUrl, ratio, title } = template;
  // The height is the larger of 60% of the window and what the ratio asks for at the shown width.
  // In a window of 400 by 800, with phoneWidth at least 400, a ratio of 0.75 gives 533, while 1.78
  // gives only 225 and so becomes 480. A missing or zero ratio counts as a square, which avoids a
  // division by zero.
  const height = Math.max(windowHeight * 0.6, Math.min(width, phoneWidth) / (ratio || 1));
  return (
    <View style={[styles.viewer, { height }]}>
      <Picture address={imageUrl} fit="contain" style={styles.whole} />
      <View style={styles.whole}>
        {mediaType === 1 ? (
          <ApkSampleVideo url={detailUrl} height={height} label={title} loop transparent />
        ) : (
          <DetailImage url={detailUrl || imageUrl} />
        )}
      </View>
    </View>
  );
}

/**
 * Swaps the picture for a message with a retry button when loading fails. The message fills the
 * same box, so the height of the viewer doesn't change.
 */
function DetailImage({ url }: { url: string }) {
  // A failure takes the Picture out of the tree, so setting this back to false mounts a new one,
  // which can load and fail afresh with the same address.
  const [hasFailed, setFailed] = useState(false);
  if (!hasFailed)
    return (
      <Picture address={url} fit="contain" style={styles.whole} onError={() => setFailed(true)} />
    );
  return (
    <View style={styles.failure}>
      <Text accessibilityRole="alert" style={styles.failureText}>
        图片暂时无法加载
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="重试加载同款图片"
        style={styles.retry}
        onPress={() => setFailed(false)}
      >
        <Text style={styles.useText}>重试</Text>
      </Pressable>
    </View>
  );
}

interface FavoriteButtonProps extends Pick<TemplateDetailProps, "template" | "favorites"> {
  onPress(): void;
}

/**
 * Shows whether the template is kept and leaves the change itself to onPress. It is disabled
 * during a save, so a second press can't start another one. A user who isn't a guest must also
 * wait until the favorites are loaded, since before that the ids can't tell whether a press would
 * add or remove; a guest needn't wait.
 */
function FavoriteButton({ template, favorites, onPress }: FavoriteButtonProps) {
  // Without a selector this follows the whole store, so the button also renders again when only
  // the error changes.
  const { ids, loaded, saving } = useStore(favorites.store);
  const isKept = ids.includes(template.id);
  // Replaced by the saving text during a save, while the accessibility label goes on following
  // isKept.
  const text = isKept ? "♥ 已收藏" : `♡ ${template.tipsV2}`;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isKept ? "取消收藏同款" : "收藏同款"}
      aria-selected={isKept}
      disabled={saving || (!favorites.isGuest && !loaded)}
      style={({ pressed }) => [styles.favorite, pressed && styles.pressed]}
      onPress={onPress}
    >
      <Text style={[styles.favoriteText, isKept && styles.kept]}>{saving ? "保存中…" : text}</Text>
    </Pressable>
  );
}

/**
 * The cover and the sample both fill the viewer absolutely and so give it no height, which is why
 * the viewer needs the computed one.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: orlimStyles.bg },
  viewer: { backgroundColor: "#08090a" },
  whole: { ...StyleSheet.absoluteFill },
  back: {
    position: "absolute",
    top: 8,
    left: 10,
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 22,
    backgroundColor: "#00000059",
  },
  backMark: { marginTop: -5, color: orlimStyles.text, fontSize: 30, fontWeight: "300" },
  problem: { minHeight: 40, justifyContent: "center", paddingHorizontal: 16 },
  problemText: { color: "#ffb5a4", fontSize: 12 },
  actions: { flexDirection: "row", gap: 12, padding: 12, paddingHorizontal: 16 },
  favorite: {
    minWidth: 108,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    backgroundColor: "#24272a",
  },
  favoriteText: { color: orlimStyles.text, fontSize: 14 },
  kept: { color: orlimStyles.accent },
  use: {
    flex: 1,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    backgroundColor: orlimStyles.accent,
  },
  pressed: { opacity: 0.75 },
  useText: { color: orlimStyles.text, fontSize: 15, fontWeight: "600" },
  failure: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center", gap: 12 },
  failureText: { color: orlimStyles.text, fontSize: 13 },
  retry: {
    minWidth: 88,
    minHeight: 44,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 22,
    backgroundColor: "#24272a",
  },
});
