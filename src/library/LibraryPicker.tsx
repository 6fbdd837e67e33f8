import type { ComponentProps } from "react";
import { StyleSheet, View } from "react-native";
import { Notice } from "@/ui/Notice";
import { Sliding } from "@/ui/overlays/PageOverlay";
import { PageHeader, type PageHeaderProps } from "@/ui/PageHeader";
import { light, Themed } from "@/ui/theme";
import { CloudScreen } from "./CloudScreen";

interface LibraryPickerProps
  extends ComponentProps<typeof CloudScreen>,
    Omit<PageHeaderProps, "children"> {
  visible: boolean;
  /** Why the last file could not be taken; empty if nothing. */
  error: string;
}

/** Lets the user choose a file of the team, on a page that slides over another one. */
export function LibraryPicker({ visible, error, ...props }: LibraryPickerProps) {
  const { title, backLabel, disabled, onBack, ...library } = props;
  return (
    <Themed value={light}>
      <Sliding visible={visible} onBack={onBack}>
        <View style={styles.header}>
          <PageHeader title={title} backLabel={backLabel} disabled={disabled} onBack={onBack} />
          <Notice text={error} />
        </View>
        <CloudScreen {...library} />
      </Sliding>
    </Themed>
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: 12, backgroundColor: light.page },
});
