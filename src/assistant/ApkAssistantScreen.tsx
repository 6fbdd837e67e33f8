import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { pageWide } from "@/ui/pageWidth";
import { useTheme } from "@/ui/theme";
import { AssistantChat } from "./AssistantChat";
import { AssistantSettings } from "./AssistantSettings";
import { AttachmentMenu } from "./AttachmentMenu";
import { createAssistantPage } from "./assistantPage";
import { EaseIn } from "./EaseIn";
import { InstructionEditor } from "./InstructionEditor";
import { NameSheet } from "./NameSheet";
import { NoticeLine } from "./NoticeLine";
import { TaskDrawer } from "./TaskDrawer";
import { useAssistantPreferences } from "./useAssistantPreferences";

interface ApkAssistantScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
}

export function ApkAssistantScreen({ accountId, teamId, onBack }: ApkAssistantScreenProps) {
  const [page] = useState(() => createAssistantPage(accountId, teamId));
  const settings = useAssistantPreferences(accountId, teamId);
  const mode = useStore(page.store, (state) => state.mode);
  const isReturning = useStore(page.store, (state) => state.isReturning);
  const isEditorOpen = useStore(page.store, (state) => state.isEditorOpen);
  const parts = { page, settings };
  return (
    <View style={[styles.page, { backgroundColor: useTheme().page }]}>
      <EaseIn key={mode} across={isReturning ? -20 : 20} style={styles.mode}>
        {mode === "chat" ? (
          <AssistantChat page={page} preferences={settings.preferences} onBack={onBack} />
        ) : (
          <AssistantSettings mode={mode} {...parts} />
        )}
      </EaseIn>
      <NoticeLine {...parts} isMuted={isEditorOpen} />
      <TaskDrawer page={page} />
      <InstructionEditor {...parts} />
      <NameSheet {...parts} />
      <AttachmentMenu page={page} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide, overflow: "hidden" },
  mode: { flex: 1 },
});
