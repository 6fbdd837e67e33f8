/*
 * Draws one slot for a picture: an invitation to press while it is empty, otherwise the picture
 * above a bar to replace or remove it. The caller owns the choice, which comes in as `chosen` and
 * is changed through `onOpen` and `onRemove`. A catalog row is shown from its address, a file
 * through the cloud preview for the flow's account and team.
 */
import { StyleSheet, View } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { useLocked } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { catalogItem } from "../catalog/fashionRegistry";
import type { MaterialKind } from "../catalog/fashionTool";
import type { FashionFlow } from "./fashionFlow";
import type { Garment } from "./fashionForm";

interface SourceTileProps {
  flow: FashionFlow;
  /**
   * Completes the labels of the picture and of both actions, such as 替换 plus this name.
   */
  name: string;
  /** Said while nothing is chosen. */
  invitation: string;
  /**
   * Picks the icon of the empty tile and the part of the catalog in which an id is looked up.
   */
  kind: MaterialKind;
  chosen: Garment;
  /**
   * Of the whole tile; the picture gets what the bar of actions leaves.
   */
  height: number;
  onOpen(): void;
  onRemove(): void;
}

/** The place of one picture of a try-on. */
export function SourceTile(props: SourceTileProps) {
  const { flow, name, invitation, kind, chosen, height, onOpen, onRemove } = props;
  const isLocked = useLocked(flow);
  const { surface, line, muted } = useTheme();
  const look = [styles.tile, { height, backgroundColor: surface, borderColor: line }];
  if (!chosen) {
    return (
      <Touch label={invitation} style={[look, styles.empty]} onPress={onOpen}>
        <UIIcon name={kind === "model" ? "user" : "upload"} size={26} color={muted} />
        <Text kind="small">{invitation}</Text>
      </Touch>
    );
  }
  // `chosen.kind` tells a catalog row from a file, while the prop `kind` tells the model from a
  // garment. The notice in `whenGone` fills the picture's frame, so the bar below stays in place
  // and the user can still replace the file.
  return (
    <View style={look}>
      <View style={styles.picture}>
        {chosen.kind === "system" ? (
          <Picture
            address={catalogItem(kind, chosen.id)?.url ?? ""}
            label={`所选${name}`}
            fit="contain"
            style={StyleSheet.absoluteFill}
          />
        ) : (
          <CloudImagePreview
            showsWaiting
            accountId={flow.accountId}
            teamId={flow.teamId}
            fileId={chosen.id}
            file={chosen}
            label={`所选${name}`}
            whenGone={
              <View style={[StyleSheet.absoluteFill, styles.empty]}>
                <Text kind="note">原图片暂时无法读取，请替换</Text>
              </View>
            }
          />
        )}
      </View>
      <View style={[styles.actions, { borderTopColor: line }]}>
        <Action title="替换" label={`替换${name}`} disabled={isLocked} onPress={onOpen} />
        <Text tone="faint">|</Text>
        <Action title="删除" label={`删除${name}`} disabled={isLocked} onPress={onRemove} />
      </View>
    </View>
  );
}

interface ActionProps {
  title: string;
  label: string;
  disabled: boolean;
  onPress(): void;
}

/**
 * Keeps the title for the visible text and passes the rest to `Touch`, whose label also says what
 * is replaced or removed.
 */
const Action = ({ title, ...touch }: ActionProps) => (
  <Touch {...touch} style={styles.action}>
    <Text kind="small">{title}</Text>
  </Touch>
);

/**
 * The hidden overflow cuts the picture at the rounded corners. Both actions have `flex: 1`, which
 * splits the bar evenly around the divider.
 */
const styles = StyleSheet.create({
  tile: { borderRadius: radii.card, borderWidth: 1, overflow: "hidden" },
  empty: { alignItems: "center", justifyContent: "center", gap: 10, padding: 10 },
  picture: { flex: 1 },
  actions: {
    flexDirection: "row",
    alignItems: "center",
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  action: { flex: 1, minHeight: 40, alignItems: "center", justifyContent: "center" },
});
