import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { Picture } from "@/platform/Picture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { StockActor } from "../lumoActors";
import type { CreationPage } from "./creationPage";

interface TileProps {
  label: string;
  isChosen?: boolean;
  /** Of a tile that is one of a grid. */
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

function Tile({
  label,
  isChosen = false,
  style,
  children,
  onPress,
}: TileProps & { children: ReactNode }) {
  const { surface, primary, onPrimary } = useTheme();
  const edge = isChosen ? primary : "transparent";
  return (
    <Touch
      accessibilityRole="radio"
      aria-checked={isChosen}
      label={label}
      style={[styles.tile, { backgroundColor: surface, borderColor: edge }, style]}
      onPress={onPress}
    >
      {children}
      {isChosen && (
        <View style={[styles.badge, { backgroundColor: primary }]}>
          <UIIcon name="check" size={12} color={onPrimary} />
        </View>
      )}
    </Touch>
  );
}

/** Somebody of the catalog. */
export const ActorTile = ({ actor, ...tile }: Omit<TileProps, "label"> & { actor: StockActor }) => (
  <Tile {...tile} label={`选择模特 ${actor.label}`}>
    <Picture address={actor.url} style={StyleSheet.absoluteFill} />
  </Tile>
);

/** A photo of the team. */
export const TeamActorTile = ({
  page: { scope },
  file,
  ...tile
}: TileProps & { page: CreationPage; file: CloudFile }) => (
  <Tile {...tile}>
    <CloudImagePreview
      accountId={scope.accountId}
      teamId={scope.teamId}
      fileId={file.id}
      file={file}
      label={file.name}
      fit="cover"
      keeps="top"
    />
  </Tile>
);

/** A way to others. */
export function ActorLink({
  icon,
  title,
  label = title,
  style,
  onPress,
}: Omit<TileProps, "label"> & { icon: string; title: string; label?: string }) {
  const { surface, link } = useTheme();
  return (
    <Touch
      label={label}
      style={[styles.tile, styles.link, { backgroundColor: surface }, style]}
      onPress={onPress}
    >
      <UIIcon name={icon} size={22} color={link} />
      <Text kind="tiny">{title}</Text>
    </Touch>
  );
}

export const actorSide = 77;

const styles = StyleSheet.create({
  tile: {
    width: actorSide,
    height: actorSide,
    borderWidth: 2,
    borderColor: "transparent",
    borderRadius: radii.card,
    overflow: "hidden",
  },
  link: { alignItems: "center", justifyContent: "center", gap: 6 },
  badge: {
    position: "absolute",
    right: 2,
    bottom: 2,
    width: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
  },
});
