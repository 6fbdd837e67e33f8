import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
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
    return <Notice text={withoutTeam} />;
  }
  const Page = settingsPages[section] ?? projectPages[section];
  if (!Page) {
    return (
      <Text tone="muted" style={{ paddingTop: 120, textAlign: "center" }}>
        此功能正在接入
      </Text>
    );
  }
  return <Page key={`${accountId}:${teamId}`} {...page} />;
}
