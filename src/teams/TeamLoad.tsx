import { ActivityIndicator } from "react-native";
import { Notice } from "@/ui/Notice";
import { useTheme } from "@/ui/theme";
import type { TeamData } from "./teamData";

/** Tells that a part of the page is being read, or why it could not be. */
export function TeamLoad({ error, loading, reload }: Omit<TeamData<unknown>, "value">) {
  const { muted } = useTheme();
  return (
    <>
      {loading && <ActivityIndicator accessibilityLabel="正在读取" color={muted} />}
      <Notice text={error} action={{ title: "重新读取", disabled: loading, onPress: reload }} />
    </>
  );
}
