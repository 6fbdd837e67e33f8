import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { openLink } from "@/platform/links";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { AboutPage } from "./AboutPage";
import { ProfileEditor } from "./ProfileEditor";
import { SettingsList } from "./SettingsList";
import { SettingsSubpage } from "./SettingsSubpage";
import { SupportPage } from "./SupportPage";
import { createSettingsFlow } from "./settingsFlow";
import type { ProjectPages } from "./settingsPages";

interface AccountSettingsScreenProps {
  /** Empty for a guest. */
  accountId: string;
  teamId?: number;
  /** Someone is signed in whose account can't be read: another one has to be able to follow. */
  isUnread?: boolean;
  initialSection?: string;
  /** The screens about the user's desktop projects, under the titles of their sections. */
  projectPages?: ProjectPages;
  onBack(): void;
  onChanged(): Promise<unknown>;
  onLogout(): Promise<unknown>;
  onErasure(): void;
}

export function AccountSettingsScreen(props: AccountSettingsScreenProps) {
  const { accountId, teamId, isUnread = false, initialSection = "设置" } = props;
  const { projectPages, onBack, onChanged } = props;
  const flow = useFlow(() => createSettingsFlow(accountId));
  const [section, setSection] = useState(initialSection);
  const { error } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);

  function open(next: string) {
    flow.steps.clearError();
    setSection(next);
  }
  function leaveSection() {
    if (section === initialSection) onBack();
    else open(initialSection);
  }
  async function save() {
    if (!(await flow.save(onChanged))) return;
    if (initialSection === "编辑资料") onBack();
    else open("设置");
  }
  /** A hosted page has changed the picture or the number. What stands in the name field stays. */
  async function profileChanged() {
    await flow.readProfile();
    await onChanged();
  }
  const openPage = (address: string) =>
    openLink(address).catch(() => flow.steps.setError(new Error("无法打开链接，请稍后重试")));

  const ownSections: Record<string, ReactNode> = {
    设置: (
      <SettingsList
        isGuest={accountId === ""}
        canLogOut={accountId !== "" || isUnread}
        busy={busy}
        onOpen={open}
        onOpenPage={openPage}
        onErasure={props.onErasure}
        onLogout={() => flow.logout(props.onLogout)}
      />
    ),
    编辑资料: <ProfileEditor flow={flow} onSave={save} onOpen={open} />,
    关于我们: <AboutPage onOpenPage={openPage} />,
    技术支持: <SupportPage topic="support" onOpenPage={openPage} />,
    推广用户: <SupportPage topic="promotion" onOpenPage={openPage} />,
  };

  return (
    <Page key={section} title={section} disabled={busy} onBack={leaveSection}>
      <View style={{ gap: 16, padding: 16 }}>
        <Notice text={error} />
        {ownSections[section] ?? (
          <SettingsSubpage
            section={section}
            accountId={accountId}
            teamId={teamId}
            projectPages={projectPages}
            onBack={() => open("编辑资料")}
            onChanged={profileChanged}
          />
        )}
      </View>
    </Page>
  );
}
