import { Notice } from "@/ui/Notice";
import {
  type ProjectPages,
  type ProjectSection,
  projectSections,
  type SettingsPageProps,
  settingsPages,
} from "./settingsPages";

interface SettingsSubpageProps extends SettingsPageProps {
  section: string;
  projectPages?: ProjectPages;
}

/** A section of the settings that is a screen of its own. */
export function SettingsSubpage({ section, projectPages, ...page }: SettingsSubpageProps) {
  const { accountId, teamId } = page;
  const sections: readonly ProjectSection[] = projectSections;
  const withoutTeam = sections.find(({ title }) => title === section)?.withoutTeam;
  if (withoutTeam && !(Number.isSafeInteger(teamId) && Number(teamId) >= 1)) {
    return <Notice text={withoutTeam} />;
  }
  const pages: typeof settingsPages = { ...settingsPages, ...projectPages };
  const Page = pages[section];
  return Page && <Page key={`${accountId}:${teamId}`} {...page} />;
}
