/*
 * Draws a film's settings as tiles in a row and serves them all with one shared option sheet.
 * Tapping a tile stores its label, and each render finds the opened parameter again by that label,
 * so the sheet follows whatever the parent passes. A choice leaves as the option's change through
 * flow.edit; the new value comes back only by way of the parameters prop, since nothing chosen is
 * kept here.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { FormPart } from "./FormPart";
import { OptionSheet, type VideoOption } from "./OptionSheet";

export interface Parameter {
  /**
   * Serves as React key and as the mark of the open tile, so it must be unique within one list.
   */
  label: string;
  /** What is chosen, where that isn't simply one of the options. */
  value?: string;
  /**
   * May be empty; a tap then asks findOptions before the sheet can open.
   */
  options: VideoOption[];
}

interface ParameterTilesProps {
  flow: ToolFlow & { edit(change: VideoOption["change"]): unknown };
  parameters: Parameter[];
  /** A choice counts once it is confirmed. */
  isConfirmed: boolean;
  /** Finds options where there are none; gives whether there are any then. */
  findOptions?(): Promise<boolean>;
}

/** The settings of a film, each with a sheet of all that it can be. */
export function ParameterTiles({
  flow,
  parameters,
  isConfirmed,
  findOptions,
}: ParameterTilesProps) {
  // The label is kept instead of the parameter itself, because a stored object would go on showing
  // old options after the parent has built new ones.
  const [openLabel, setOpen] = useState<string>();
  const opened = parameters.find(({ label }) => label === openLabel);
  const disabled = useLocked(flow);

  async function open({ label, options }: Parameter) {
    // Without findOptions the awaited value is undefined, so an empty tile stays shut. After a
    // successful search only the label is set; the options found arrive with a later render.
    if (options.length > 0 || (await findOptions?.())) setOpen(label);
  }

  return (
    <FormPart icon="settings" title="参数设置">
      <View style={styles.tiles}>
        {parameters.map((parameter) => (
          <Tile
            key={parameter.label}
            {...parameter}
            disabled={disabled}
            onPress={() => open(parameter)}
          />
        ))}
      </View>
      <OptionSheet
        name={opened?.label}
        options={opened?.options ?? []}
        isConfirmed={isConfirmed}
        onChoose={(option) => flow.edit(option.change)}
        onClose={() => setOpen(undefined)}
      />
    </FormPart>
  );
}

interface TileProps extends Parameter {
  disabled: boolean;
  onPress(): void;
}

function Tile({ label, options, disabled, onPress, ...props }: TileProps) {
  // An explicit value wins, then the title of the chosen option, then the request to choose. Only
  // undefined falls through, so an empty string would be shown as it is.
  const { value = options.find(({ isChosen }) => isChosen)?.title ?? "请选择" } = props;
  const { surface } = useTheme();
  return (
    <Touch
      label={label}
      disabled={disabled}
      style={[styles.tile, { backgroundColor: surface }]}
      onPress={onPress}
    >
      <Text kind="note">{label}：</Text>
      <View style={styles.value}>
        <Text kind="small" tone="ink" numberOfLines={2} style={styles.words}>
          {value}
        </Text>
        <Text tone="faint">›</Text>
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: "row", gap: 8 },
  tile: { flex: 1, gap: 4, paddingHorizontal: 12, paddingVertical: 10, borderRadius: radii.card },
  value: { flex: 1, flexDirection: "row", alignItems: "center", gap: 4 },
  words: { flex: 1, fontWeight: "500" },
});
