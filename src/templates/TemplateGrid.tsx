/*
 * Lays templates out in two columns of cards whose heights follow their pictures. A list that
 * grows is let in two cards per frame, and once all of it is shown an end mark is placed below,
 * which calls onNearEnd when it nears the window. The owner then passes a longer list, and the
 * cycle starts again.
 */
import { memo, useDeferredValue, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { CornerMark } from "@/ui/CornerMark";
import { OrlimCover } from "@/ui/OrlimCover";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { useNearWindow } from "@/ui/useNearWindow";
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
  /** Each time that the end of what is shown comes near the window. */
  onNearEnd?(): void;
}

/** Every other template goes into the right column, so that those that follow never move any. */
export function TemplateGrid({ templates, layout, onOpen, onNearEnd }: TemplateGridProps) {
  const { spare, gap } = layouts[layout];
  // On a page 360 wide the page layout gives (360 - 24) / 2 = 168 for a column, the search layout
  // 158.5.
  const columnWidth = (usePageWidth() - spare) / 2;
  const shown = useRowByRow(templates);
  // Indexes 0, 2 and 4 go left, 1 and 3 right, whatever the heights. The end mark waits until
  // every template is shown, or it would ask for more while rows are still to come. Its key is the
  // number shown, so a longer list gets a new mark that can report again.
  return (
    <View>
      <View style={[styles.grid, { gap }]}>
        {[0, 1].map((column) => (
          <View key={column} style={{ width: columnWidth, gap }}>
            {shown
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
      {onNearEnd && shown.length === templates.length && (
        <GridEnd key={shown.length} onNear={onNearEnd} />
      )}
    </View>
  );
}

/** What is added shows row by row: a page of cards at once would hold up the finger that scrolls. */
function useRowByRow(templates: OrlimTemplate[]): OrlimTemplate[] {
  // The longer list may arrive a little later than the prop, which lets urgent updates such as a
  // tap go first.
  const all = useDeferredValue(templates);
  // Starts at the full length, so the first list appears at once and only later growth is spread
  // out.
  const [count, setCount] = useState(all.length);
  // Also follows a list that became shorter, so that its next growth is again row by row.
  if (count > all.length) setCount(all.length);
  useEffect(() => {
    if (count >= all.length) return;
    // Two cards are one row. From 20 to 40 this takes ten frames. With 21 templates the count goes
    // from 20 to 22 and is set back to 21 in the next render.
    const frame = requestAnimationFrame(() => setCount(count + 2));
    return () => cancelAnimationFrame(frame);
  }, [count, all.length]);
  return all.slice(0, count);
}

/**
 * Without collapsable={false} Android could flatten this empty view away, and the ref would have
 * nothing to measure.
 */
const GridEnd = ({ onNear }: { onNear(): void }) => (
  <View ref={useNearWindow(onNear)} collapsable={false} style={styles.end} />
);

interface TemplateCardProps {
  template: OrlimTemplate;
  width: number;
  onOpen(id: number): void;
}

/** Drawn once: a page more leaves the cards before it alone. */
const TemplateCard = memo(function TemplateCard({ template, width, onOpen }: TemplateCardProps) {
  const { id, title, ratio, mediaType, avatarUrl, nickname, tipsV2 } = template;
  const { surface } = useTheme();
  // The height comes from the ratio and not from the loaded picture, so the cards below don't
  // jump: 168 wide at 0.75 gives 224. A ratio of 0 or less gives a square.
  return (
    <Touch
      label={title}
      style={[styles.card, { backgroundColor: surface }]}
      onPress={() => onOpen(id)}
    >
      <OrlimCover
        url={template.imageUrl || template.videoCover}
        height={ratio > 0 ? width / ratio : width}
      />
      {mediaType === 1 && <CornerMark />}
      <Text kind="small" tone="ink" numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <View style={styles.credits}>
        {avatarUrl !== "" && (
          <View style={styles.avatar}>
            <OrlimCover url={avatarUrl} height={14} />
          </View>
        )}
        <Text kind="tiny" tone="muted" numberOfLines={1} style={styles.creator}>
          {nickname || "创作者"}
        </Text>
        <Text kind="tiny" tone="muted">
          ♡ {tipsV2}
        </Text>
      </View>
    </Touch>
  );
});

const styles = StyleSheet.create({
  grid: { flexDirection: "row", justifyContent: "center" },
  end: { height: 1 },
  card: { borderRadius: radii.control },
  title: { paddingTop: 7, paddingHorizontal: 9 },
  credits: { flexDirection: "row", alignItems: "center", gap: 5, padding: 9, paddingTop: 4 },
  avatar: { width: 14, height: 14, borderRadius: 7, overflow: "hidden" },
  creator: { flex: 1 },
});
