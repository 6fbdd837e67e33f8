import { memo } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { OrlimCover } from "@/ui/OrlimCover";
import { PlayMark } from "@/ui/PlayMark";
import { usePageWidth } from "@/ui/pageWidth";
import { orlimStyles } from "./orlimStyles";
import type { OrlimTemplate } from "./orlimTemplateCatalog";

/** `spare` is what the two columns leave of the width, the gap between them included. */
const layouts = {
  page: { spare: 24, gap: 8 },
  search: { spare: 43, gap: 13 },
};

interface TemplateGridProps {
  templates: OrlimTemplate[];
  layout: keyof typeof layouts;
  onOpen(id: number): void;
}

/** Every other template goes into the right column, so that those that follow never move any. */
export function TemplateGrid({ templates, layout, onOpen }: TemplateGridProps) {
  const { spare, gap } = layouts[layout];
  const columnWidth = (usePageWidth() - spare) / 2;
  return (
    <View style={[styles.grid, { gap }]}>
      {[0, 1].map((column) => (
        <View key={column} style={{ width: columnWidth, gap }}>
          {templates
            .filter((_, index) => index % 2 === column)
            .map((template) => (
              <TemplateCard
                key={template.id}
                template={template}
                width={columnWidth}
                onOpen={onOpen}
              />
            ))}
        </View>
      ))}
    </View>
  );
}

interface TemplateCardProps {
  template: OrlimTemplate;
  width: number;
  onOpen(id: number): void;
}

/** Drawn once: a page more leaves the cards before it alone. */
const TemplateCard = memo(function TemplateCard({ template, width, onOpen }: TemplateCardProps) {
  const { id, title, ratio, mediaType, avatarUrl, nickname, tipsV2 } = template;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      onPress={() => onOpen(id)}
    >
      <OrlimCover
        url={template.imageUrl || template.videoCover}
        height={ratio > 0 ? width / ratio : width}
      />
      {mediaType === 1 && (
        <View style={styles.film}>
          <PlayMark size={9} />
        </View>
      )}
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <View style={styles.credits}>
        {avatarUrl !== "" && (
          <View style={styles.avatar}>
            <OrlimCover url={avatarUrl} height={14} />
          </View>
        )}
        <Text numberOfLines={1} style={[styles.small, styles.creator]}>
          {nickname || "创作者"}
        </Text>
        <Text style={styles.small}>♡ {tipsV2}</Text>
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  grid: { flexDirection: "row", justifyContent: "center" },
  card: { borderRadius: 10, backgroundColor: orlimStyles.surface },
  pressed: { opacity: 0.75 },
  film: {
    position: "absolute",
    top: 8,
    right: 8,
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: "#00000073",
  },
  title: { paddingTop: 9, paddingHorizontal: 9, color: orlimStyles.text, fontSize: 13 },
  credits: { flexDirection: "row", alignItems: "center", gap: 5, padding: 9, paddingTop: 6 },
  avatar: { width: 14, height: 14, borderRadius: 7, overflow: "hidden" },
  small: { color: orlimStyles.muted, fontSize: 11 },
  creator: { flex: 1 },
});
