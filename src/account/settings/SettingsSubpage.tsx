import { StyleSheet, Text, View } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlimAccount } from "@/ui/palettes";
import {
  type ProjectPages,
  projectSections,
  type SettingsPageProps,
  settingsPages,
} from "./settingsPages";

interface SettingsSubpageProps extends SettingsPageProps {
  section: string;
  projectPages?: ProjectPages;
}

/** A section of the settings that is a screen of its own. */
export function SettingsSubpage({ section, projectPages = {}, ...page }: SettingsSubpageProps) {
  const { accountId, teamId } = page;
  const withoutTeam = projectSections.find(({ title }) => title === section)?.withoutTeam;
  if (withoutTeam && !(Number.isSafeInteger(teamId) && Number(teamId) >= 1)) {
    return <Text style={sheet.error}>{withoutTeam}</Text>;
  }
  const Page = settingsPages[section] ?? projectPages[section];
  if (!Page) {
    return (
      <View style={styles.empty}>
        <Text style={styles.note}>此功能正在接入</Text>
      </View>
    );
  }
  return <Page key={`${accountId}:${teamId}`} {...page} />;
}

const styles = StyleSheet.create({
  empty: { alignItems: "center", paddingTop: 120 },
  note: { color: orlimAccount.muted, fontSize: 14 },
});
