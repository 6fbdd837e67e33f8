/*
 * Shows the chosen pictures of a form field as a row of square tiles that scrolls sideways, or one
 * large area to press while there are none. The tray holds no list of its own: adding and removing
 * are reported to the owner, and the new files come back as props. The same add callback serves
 * the empty area and the last tile.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { LumoOriginalIcon } from "@/home/LumoOriginalIcon";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { Picture } from "@/platform/Picture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { lumoMedia } from "../catalog/lumoCatalog";
import { useContentWidth } from "../contentWidth";

interface PhotoTrayProps extends EmptyTrayProps {
  files: readonly CloudFile[];
  accountId: string;
  teamId: number;
  /**
   * Only decides whether the tile for adding is shown. With the default of 9 it goes away at the
   * ninth picture, but a longer list is still drawn in full.
   */
  maxCount?: number;
  /** Of people, whose heads are to be seen. */
  keeps?: "top";
  onRemove(fileId: number): void;
}

/** The pictures of a field, with room for more, or the way to the first one. */
export function PhotoTray({ files, accountId, teamId, maxCount = 9, ...props }: PhotoTrayProps) {
  // These are read from the rest and not taken out of it, so the empty tray still receives them
  // with its label, hero and example.
  const { single = false, keeps, onAdd, onRemove } = props;
  const { raised, body } = useTheme();
  // A content width of 360 gives 99.36, rounded to tiles of 99.
  const side = Math.round(useContentWidth() * 0.276);
  const tile = [styles.tile, { width: side, height: side, backgroundColor: raised }];
  // Stands after the hooks, so that their order stays the same when the first picture arrives or
  // the last one goes.
  if (files.length === 0) return <EmptyTray {...props} />;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.row, single && styles.centred]}
    >
      {files.map((file) => (
        <View key={file.id} style={tile}>
          <CloudImagePreview
            accountId={accountId}
            teamId={teamId}
            fileId={file.id}
            file={file}
            label={file.name}
            fit="cover"
            keeps={keeps}
          />
          <Touch
            label={`移除 ${file.name}`}
            hitSlop={8}
            style={[styles.remove, { backgroundColor: raised }]}
            onPress={() => onRemove(file.id)}
          >
            <Text kind="small" tone="ink">
              ×
            </Text>
          </Touch>
        </View>
      ))}
      {!single && files.length < maxCount && (
        <Touch label="增加图片" style={tile} onPress={onAdd}>
          <UIIcon name="plus" size={22} color={body} />
          <Text kind="note">增加图片</Text>
        </Touch>
      )}
    </ScrollView>
  );
}

/**
 * The tray takes these too and hands them on, so a caller sets the look of the empty state on the
 * tray itself.
 */
interface EmptyTrayProps {
  /** What the pictures show. */
  label?: string;
  /** Holds one picture only. */
  single?: boolean;
  /** What the page begins with. */
  hero?: boolean;
  /** A picture of the catalog that shows what is wanted. */
  example?: string;
  onAdd(): void;
}

/**
 * An example from the catalog replaces the icon and changes the words to using one's own picture.
 * The label line shows for a hero or a single picture, the hint wherever several are allowed. A
 * hero for several pictures therefore has both lines, and a plain tray for several has the hint
 * alone. The shop label has a hint of its own, chosen by its exact text, so rewording that label
 * at a caller changes the hint.
 */
function EmptyTray({ label = "商品图片", single, hero, example, onAdd }: EmptyTrayProps) {
  const { raised, line, primary } = useTheme();
  const look = { backgroundColor: raised, borderColor: line };
  return (
    <Touch
      label={`选择或上传${label}`}
      style={[styles.empty, look, hero && styles.hero]}
      onPress={onAdd}
    >
      {example ? (
        <Picture address={lumoMedia(example)} fit="contain" style={styles.example} />
      ) : (
        <View style={[styles.badge, !hero && { backgroundColor: primary }]}>
          <LumoOriginalIcon name={hero ? "upload_image" : "hot_replica_image_plus"} size={25} />
        </View>
      )}
      {(hero || single) && (
        <Text kind="small" tone="ink">
          {example ? "使用自己的" : "上传"}
          {label}
        </Text>
      )}
      {!single && (
        <Text kind="note">
          {label === "店铺图片" ? "可添加门店环境和商品照片" : "建议上传多张不同角度的白底图"}
        </Text>
      )}
    </Touch>
  );
}

/**
 * The row may grow to the width of the scroll view, without which centring a single tile would
 * have no room to work in. The hero style comes last in its list and overrides the flatter shape:
 * at a width of 320 the empty area is about 106 high, as a hero about 199.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 1, gap: 10 },
  centred: { justifyContent: "center" },
  tile: {
    alignItems: "center",
    justifyContent: "center",
    gap: 4,
    borderRadius: radii.card,
    overflow: "hidden",
  },
  remove: {
    position: "absolute",
    top: 4,
    right: 4,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: "center",
    justifyContent: "center",
  },
  empty: {
    width: "100%",
    aspectRatio: 3.021,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    padding: 10,
    borderWidth: 1,
    borderRadius: radii.card,
  },
  badge: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: "center",
    justifyContent: "center",
  },
  hero: { aspectRatio: 1.608, borderStyle: "dashed" },
  example: { width: "100%", flex: 1 },
});
