import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { BackButton } from "@/ui/BackButton";
import { Button } from "@/ui/Button";
import { MediaFailure } from "@/ui/MediaFailure";
import { mediaViewport } from "@/ui/mediaViewport";
import { usePageWidth } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { CreationInfo } from "./CreationInfo";
import type { FavoritesFlow } from "./favoritesFlow";
import { orlimStyles } from "./orlimStyles";
import type { OrlimTemplate } from "./orlimTemplateCatalog";

interface TemplateDetailProps {
  template: OrlimTemplate;
  favorites: FavoritesFlow;
  onFavorite(): void;
  onUse(): void;
  onClose(): void;
}

export function TemplateDetail(props: TemplateDetailProps) {
  const { template, favorites, onFavorite, onUse, onClose } = props;
  const error = useStore(favorites.store, (state) => state.error);
  return (
    <View style={styles.page}>
      <ScrollView scrollEventThrottle={16} onScroll={mediaViewport.notify}>
        <Viewer template={template} />
        <CreationInfo template={template} />
      </ScrollView>
      <BackButton label="返回同款列表" style={styles.back} onPress={onClose} />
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
        <View style={styles.use}>
          <Button kind="main" title="创作同款" onPress={onUse} />
        </View>
      </View>
    </View>
  );
}

/** The cover is there already, so it stands in for the sample until that has come. */
function Viewer({ template }: { template: OrlimTemplate }) {
  const windowHeight = useWindowSize().height;
  const { mediaType, detailUrl, imageUrl, ratio, title } = template;
  const height = Math.max(windowHeight * 0.6, usePageWidth() / (ratio || 1));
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

function DetailImage({ url }: { url: string }) {
  const [hasFailed, setFailed] = useState(false);
  if (!hasFailed)
    return (
      <Picture address={url} fit="contain" style={styles.whole} onError={() => setFailed(true)} />
    );
  return (
    <MediaFailure
      text="图片暂时无法加载"
      retryLabel="重试加载同款图片"
      onRetry={() => setFailed(false)}
    />
  );
}

interface FavoriteButtonProps extends Pick<TemplateDetailProps, "template" | "favorites"> {
  onPress(): void;
}

function FavoriteButton({ template, favorites, onPress }: FavoriteButtonProps) {
  const { ids, loaded, saving } = useStore(favorites.store);
  const isKept = ids.includes(template.id);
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

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: orlimStyles.bg },
  viewer: { backgroundColor: "#08090a" },
  whole: { ...StyleSheet.absoluteFill },
  back: {
    position: "absolute",
    top: 8,
    left: 10,
    height: 44,
    alignItems: "center",
    borderRadius: 22,
    backgroundColor: "#00000059",
  },
  problem: { minHeight: 40, justifyContent: "center", paddingHorizontal: 16 },
  problemText: { color: orlim.error, fontSize: 12 },
  actions: { flexDirection: "row", gap: 12, padding: 12, paddingHorizontal: 16 },
  favorite: {
    minWidth: 108,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    backgroundColor: orlim.raised,
  },
  favoriteText: { color: orlimStyles.text, fontSize: 14 },
  kept: { color: orlimStyles.accent },
  use: { flex: 1 },
  pressed: { opacity: 0.75 },
});
