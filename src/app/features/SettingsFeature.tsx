import type { ComponentProps } from "react";
import { AccountSettingsScreen } from "@/account/settings/AccountSettingsScreen";
import { projectPages } from "@/projects/projectPages";

type Inputs = Omit<ComponentProps<typeof AccountSettingsScreen>, "projectPages">;

/** The settings, with the pages about desktop projects. */
export const SettingsFeature = (inputs: Inputs) => (
  <AccountSettingsScreen {...inputs} projectPages={projectPages} />
);
