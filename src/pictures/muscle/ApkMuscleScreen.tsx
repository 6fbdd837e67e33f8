import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { CostRules } from "@/paid/CostRules";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useLasting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { MuscleError } from "./MuscleError";
import { MuscleGenerationPanel } from "./MuscleGenerationPanel";
import { MusclePhoto } from "./MusclePhoto";
import { MuscleRecords } from "./MuscleRecords";
import { muscleCatalog } from "./muscleCatalog";
import { createMuscleFlow } from "./muscleFlow";
import { createMusclePage } from "./musclePage";
import { StrengthChoice } from "./StrengthChoice";

interface ApkMuscleScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
}

/** One photo, with a body that has trained. */
export function ApkMuscleScreen({ accountId, teamId, onBack, onBilling }: ApkMuscleScreenProps) {
  const { flow, page } = useMuscleGeneration({ accountId, teamId });
  const { picked, isUploading } = useStore(page.store);
  const isReady = useStore(flow.store, ({ ready }) => ready);
  const isBusy = useStore(flow.steps.state, ({ busy }) => busy);
  const isLocked = isBusy || !isReady;
  return (
    <>
      <Page
        title="AI增肌"
        backLabel="返回全部"
        onBack={onBack}
        corner={<HeaderButton title="创作记录" onPress={() => page.showRecords(true)} />}
        foot={
          <View style={styles.foot}>
            <MuscleError flow={flow} page={page} />
            <BusyLine flow={flow} />
            <CostRules onBilling={onBilling} />
            <Button
              kind="main"
              title="立即生成"
              disabled={isLocked}
              faded={useLasting(isLocked, 300)}
              onPress={page.generate}
            />
          </View>
        }
      >
        <MusclePhoto flow={flow} page={page} />
        <StrengthChoice flow={flow} page={page} />
      </Page>
      <PhotoUpload
        accountId={accountId}
        teamId={teamId}
        profileId={muscleCatalog.profileId}
        title="上传图片"
        backLabel="返回增肌页面"
        picked={isUploading ? picked : undefined}
        onSelect={page.takePhoto}
        onClose={page.leaveUpload}
      />
      <MuscleGenerationPanel flow={flow} onReplace={page.choosePhoto} />
      <MuscleRecords flow={flow} page={page} />
    </>
  );
}

function useMuscleGeneration(scope: Parameters<typeof createMuscleFlow>[0]) {
  const flow = useFlow(() => createMuscleFlow(scope));
  const [page] = useState(() => createMusclePage(flow));
  return { flow, page };
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
});
