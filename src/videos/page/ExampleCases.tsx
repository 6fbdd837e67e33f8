/*
 * Offers finished films in groups, as a row of tiles with tabs above it when there is more than
 * one group. Pressing a tile opens its preview, and applying it there hands the example to the
 * flow. Two pieces of state live here, the chosen group and the example shown, and they don't
 * affect each other. While the flow is locked examples can still be looked at but not applied.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { CornerMark } from "@/ui/CornerMark";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { PictureCaption } from "@/ui/PictureCaption";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import type { OrlimExampleCase } from "../profiles/exampleCase";
import type { OrlimVideoProfile } from "../profiles/orlimVideoProfiles";
import { ApkCasePreview } from "./ApkCasePreview";
import { PartHeading } from "./FormPart";

/**
 * Whatever is not the flow or the groups goes on to the preview unchanged.
 */
interface ExampleCasesProps {
  flow: ToolFlow & { tryExample(example: OrlimExampleCase): unknown };
  /**
   * May be empty; then there are neither tabs nor tiles, only the heading.
   */
  groups: OrlimVideoProfile["exampleGroups"];
  /** Of the preview. */
  closeLabel?: string;
  referenceHeading?: boolean;
}

/** Finished films to start from. */
export function ExampleCases({ flow, groups, ...preview }: ExampleCasesProps) {
  // Holds the id and not the group itself, so the tiles come from the current groups. The first
  // group is chosen only at mounting: if later groups lack this id, no tiles show until a tab is
  // pressed.
  const [groupId, setGroup] = useState(groups[0]?.id);
  // Undefined means that the preview is closed.
  const [shown, show] = useState<OrlimExampleCase>();
  const disabled = useLocked(flow);
  // The row of tiles has this id as its key, so another group gets a new scroller that begins at
  // its first tile and not where the last one was left.
  const group = groups.find(({ id }) => id === groupId);
  const close = () => show(undefined);
  return (
    <View style={styles.column}>
      <View style={styles.margin}>
        <PartHeading icon="spark" title="热门案例" note="点击下方素材，查看创意描述示例" />
      </View>
      {groups.length > 1 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          accessibilityRole="tablist"
          contentContainerStyle={[styles.row, styles.margin]}
        >
          {groups.map(({ id, name }) => (
            <Touch
              key={id}
              accessibilityRole="tab"
              aria-selected={id === groupId}
              style={styles.tab}
              onPress={() => setGroup(id)}
            >
              <Text tone={id === groupId ? "link" : "muted"}>{name}</Text>
            </Touch>
          ))}
        </ScrollView>
      )}
      <ScrollView
        key={groupId}
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={[styles.row, styles.margin]}
        {...whileScrolling(mediaViewport.notify)}
      >
        {group?.details.map((example) => (
          <CaseTile key={example.id} example={example} onPress={() => show(example)} />
        ))}
      </ScrollView>
      <ApkCasePreview
        {...preview}
        example={shown}
        images={shown?.imageList}
        disabled={disabled}
        onClose={close}
        onApply={() => {
          // The preview can report without an example as far as its types go, hence the check. The
          // result isn't awaited, so the preview closes at once, whatever the flow does next.
          if (shown) flow.tryExample(shown);
          close();
        }}
      />
    </View>
  );
}

function CaseTile({ example, onPress }: { example: OrlimExampleCase; onPress(): void }) {
  // A tile takes 236 of 1080 parts of the page, and its cover keeps 236 to 315. On a page 360 wide
  // that is about 79 by 105.
  const width = (usePageWidth() * 236) / 1080;
  return (
    <Touch label={example.name} style={[styles.tile, { width }]} onPress={onPress}>
      <OrlimCover url={example.imageUrl} height={(width * 315) / 236} />
      <CornerMark />
      <PictureCaption>{example.name}</PictureCaption>
    </Touch>
  );
}

/**
 * The margin is set on the content of the scrollers, not around them, so tiles can slide up to the
 * edge of the page.
 */
const styles = StyleSheet.create({
  column: { gap: 12 },
  margin: { paddingHorizontal: 12 },
  row: { flexDirection: "row", gap: 8 },
  tab: { minHeight: 36, justifyContent: "center", paddingRight: 12 },
  tile: { borderRadius: radii.control, overflow: "hidden" },
});
