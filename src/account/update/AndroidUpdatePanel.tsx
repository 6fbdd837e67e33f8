import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { appVersion } from "@/core/products";
import { ShippedPicture } from "@/platform/ShippedPicture";
import type { TarvoUpdater } from "@/platform/updater";
import { Button } from "@/ui/Button";
import { ProgressBar } from "@/ui/ProgressBar";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { Headline } from "../Headline";
import { StepMessages } from "../StepMessages";
import { androidUpdater } from "./androidUpdater";
import { createUpdateFlow, type UpdateFlow } from "./updateFlow";

const orb = require("../../../assets/assistant-ai-orb-open-v1.png");

export const AndroidUpdatePanel = () =>
  androidUpdater ? (
    <Updates updater={androidUpdater} />
  ) : (
    <Panel version={appVersion}>
      <Text kind="note" style={styles.centred}>
        此安装包尚未包含应用内更新，请安装支持更新的新版。
      </Text>
    </Panel>
  );

const Panel = ({ version, children }: { version: string; children: ReactNode }) => (
  <View style={styles.panel}>
    <Headline
      picture={<ShippedPicture picture={orb} style={styles.orb} />}
      title={`Tarvo AI ${version}`}
    />
    {children}
  </View>
);

function Updates({ updater }: { updater: TarvoUpdater }) {
  const flow = useFlow(() => createUpdateFlow(updater));
  const { version, release, message, error, running } = useStore(flow.store);
  const { raised } = useTheme();
  return (
    <Panel version={version}>
      {release && (
        <View style={styles.release}>
          <Text style={styles.centred}>
            新版本 {release.version} · {(release.size / 1_048_576).toFixed(1)} MB
          </Text>
          {release.notes !== "" && (
            <Text kind="small" style={[styles.notes, { backgroundColor: raised }]}>
              {release.notes}
            </Text>
          )}
        </View>
      )}
      <StepMessages error={error} notice={message} />
      {running === "download" ? <Download flow={flow} /> : <Actions flow={flow} />}
    </Panel>
  );
}

const percent = (part: number) => `${Math.floor(part * 100)}%`;

function Download({ flow }: { flow: UpdateFlow }) {
  const progress = useStore(flow.store, (state) => state.progress);
  return (
    <View style={styles.actions}>
      <ProgressBar share={progress} />
      <Text style={styles.centred}>
        正在下载 {percent(progress)}
        {progress === 1 && " · 正在校验安装包"}
      </Text>
      <Button title="暂停下载" onPress={flow.pause} />
    </View>
  );
}

function Actions({ flow }: { flow: UpdateFlow }) {
  const { release, running } = useStore(flow.store);
  const isBusy = running !== undefined;
  const main = useMainAction(flow);
  return (
    <View style={styles.actions}>
      <Button kind="main" title={main.label} disabled={isBusy} onPress={main.press} />
      {release && <Button title="重新检查" disabled={isBusy} onPress={flow.check} />}
    </View>
  );
}

function useMainAction(flow: UpdateFlow): { label: string; press(): void } {
  const { release, isReady, progress, running } = useStore(flow.store);
  if (running === "check") return { label: "正在检查…", press: flow.check };
  if (!release) return { label: "检查更新", press: flow.check };
  const install = () => flow.install(release);
  if (running === "install") return { label: "正在打开安装…", press: install };
  if (isReady) return { label: "安装更新", press: install };
  const label = progress > 0 ? `继续下载 ${percent(progress)}` : "下载更新";
  return { label, press: () => flow.download(release) };
}

const styles = StyleSheet.create({
  panel: { gap: 14, paddingTop: 24 },
  orb: { width: 76, height: 76 },
  release: { gap: 12 },
  notes: { padding: 14, borderRadius: radii.card },
  centred: { textAlign: "center" },
  actions: { gap: 10, marginTop: 6 },
});
