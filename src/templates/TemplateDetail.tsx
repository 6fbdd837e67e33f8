/*
 * Shows one template in full: its sample, the facts about it, and the buttons to keep it or to
 * make another. The sample and facts scroll, while the notice and the actions stay below them and
 * the back button floats above. Keeping and using are left to the callbacks; the favourites' store
 * is read here only to label the button and to block it while a tap could not be handled.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { BackButton } from "@/ui/BackButton";
import { Button } from "@/ui/Button";
import { MediaFailure } from "@/ui/MediaFailure";
import { mediaViewport } from "@/ui/mediaViewport";
import { usePageWidth } from "@/ui/pageWidth";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import { CreationInfo } from "./CreationInfo";
import { FavoritesNotice } from "./FavoritesNotes";
import type { FavoritesFlow } from "./favoritesFlow";
import type { OrlimTemplate } from "./orlimTemplateCatalog";

interface TemplateDetailProps {
  template: OrlimTemplate;
  favorites: FavoritesFlow;
  onFavorite(): void;
  /** The tool that makes another one is on its way. */
  isOpening: boolean;
  onUse(): void;
  onClose(): void;
}

export function TemplateDetail(props: TemplateDetailProps) {
  const { template, favorites, isOpening, onFavorite, onUse, onClose } = props;
  const { page } = useTheme();
  // The back button comes after the scroll view so that it is drawn over it. While the tool is on
  // its way the main button is at work and disabled, so a second tap can't ask for it again.
  return (
    <View style={[styles.page, { backgroundColor: page }]}>
      <ScrollView {...whileScrolling(mediaViewport.notify)}>
        <Viewer template={template} />
        <CreationInfo template={template} />
      </ScrollView>
      <BackButton label="返回同款列表" style={styles.back} onPress={onClose} />
      <FavoritesNotice favorites={favorites} />
      <View style={styles.actions}>
        <FavoriteButton template={template} favorites={favorites} onPress={onFavorite} />
        <View style={styles.use}>
          <Button
            kind="main"
            title="创作同款"
            isAtWork={isOpening}
            disabled={isOpening}
            faded={false}
            onPress={onUse}
          />
        </View>
      </View>
    </View>
  );
}

/** The cover is there already, so it stands in for the sample until that has come. */
function Viewer({ template }: { template: OrlimTemplate }) {
  // At least 60% of the window, and more if the full page width needs it. In a window 800 high and
  // 360 wide, a ratio of 0.5625 gives 640, while 1.5 would give 240 and so becomes 480. A ratio of
  // 0 counts as 1, which avoids dividing by zero.
  const windowHeight = useWindowSize().height;
  const { mediaType, detailUrl, imageUrl, ratio, title } = template;
  const height = Math.max(windowHeight * 0.6, usePageWidth() / (ratio || 1));
  // Both layers fill the same box, the cover below. A mediaType of 1 plays detailUrl as a video;
  // anything else is an image, which falls back to the cover's address if detailUrl is empty.
  return (
    <View style={{ height }}>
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
  // Holds for one template only, as the owner keys the detail by its id.
  const [hasFailed, setFailed] = useState(false);
  if (!hasFailed)
    return (
      <Picture address={url} fit="contain" style={styles.whole} onError={() => setFailed(true)} />
    );
  // The failed picture has been unmounted by now, so going back to it mounts a new one, which
  // loads the address again.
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
  const { raised } = useTheme();
  // A member's button waits until the favourites are read, since before that it can't tell whether
  // a tap should add or remove. A guest needn't wait: the tap goes to the owner instead.
  const isUnread = !favorites.isGuest && !loaded;
  const isKept = ids.includes(template.id);
  const text = isKept ? "♥ 已收藏" : `♡ ${template.tipsV2}`;
  // Saving also disables the button, so one change ends before the next begins, but only the
  // unread state fades it. The text shows the saving first; the label keeps naming what a tap
  // does.
  return (
    <Touch
      label={isKept ? "取消收藏同款" : "收藏同款"}
      aria-selected={isKept}
      disabled={saving || isUnread}
      faded={isUnread}
      style={[styles.favorite, { backgroundColor: raised }]}
      onPress={onPress}
    >
      <Text tone={isKept ? "link" : "ink"}>{saving ? "保存中…" : text}</Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  whole: { ...StyleSheet.absoluteFill },
  back: {
    position: "absolute",
    top: 8,
    left: 10,
    height: 44,
    alignItems: "center",
    borderRadius: 22,
    backgroundColor: veils.dark,
  },
  actions: { flexDirection: "row", gap: 12, padding: 12, paddingHorizontal: 16 },
  favorite: {
    minWidth: 108,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
  },
  use: { flex: 1 },
});
