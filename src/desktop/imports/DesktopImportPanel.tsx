import { use } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { LibraryPicker } from "@/library/LibraryPicker";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { Panel } from "../execution/Panel";
import { ComputerNews } from "../relay/ComputerNews";
import type { RelayPlace } from "../relay/relayRecords";
import { createImportFlow, type ImportFlow } from "./importFlow";
import { type ImportCapability, importProfiles } from "./importProfiles";
import { canResume, canStop, type DesktopImport, type ImportedAsset } from "./importRecords";

interface DesktopImportPanelProps extends RelayPlace {
  projectId: string;
  disabled: boolean;
  /** The project holds more than its list tells. */
  onCatalogue(): void;
  capabilityId?: ImportCapability;
  flat?: boolean;
  /** Takes a file that has arrived, where the tool works with a single one. */
  onImported?(asset: ImportedAsset): void;
}

/** Brings files of the team into a project on the desktop. Another project needs another panel. */
export function DesktopImportPanel({
  capabilityId = "ai_compose",
  flat = false,
  ...props
}: DesktopImportPanelProps) {
  const { accountId, teamId, projectId, disabled } = props;
  const onComputer = use(ComputerNews);
  const flow = useFlow(() =>
    createImportFlow({ accountId, teamId, projectId, capabilityId }, onComputer),
  );
  const { rows, pending, hasMore, isLoaded } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const { title, note, pick } = importProfiles[capabilityId];
  const parts = { ...props, flow, capabilityId, flat, busy };
  return (
    <Panel title={title} steps={flow.steps} flat={flat}>
      <Text kind="note">{note}</Text>
      <Button
        title={pick}
        icon="plus"
        disabled={busy || disabled || !isLoaded || pending !== undefined}
        onPress={() => flow.showPicker(true)}
      />
      <FilePicker {...parts} />
      {pending && <Pending {...parts} />}
      {rows.map((transfer) => (
        <Transfer key={transfer.requestId} transfer={transfer} {...parts} />
      ))}
      <Button kind="link" title="读取传输记录" disabled={busy} onPress={flow.readList} />
      {hasMore && (
        <Button kind="link" title="更多传输记录" disabled={busy} onPress={flow.readMore} />
      )}
    </Panel>
  );
}

interface PartProps extends DesktopImportPanelProps {
  flow: ImportFlow;
  capabilityId: ImportCapability;
  busy: boolean;
}

function FilePicker({ flow, accountId, teamId, capabilityId, disabled }: PartProps) {
  const isPicking = useStore(flow.store, (state) => state.isPicking);
  const error = useStore(flow.steps.state, (state) => state.error);
  const { choice, pick } = importProfiles[capabilityId];
  return (
    <LibraryPicker
      visible={isPicking}
      title={pick}
      backLabel="收起素材选择"
      error={error}
      accountId={accountId}
      teamId={teamId}
      {...choice}
      onBack={() => flow.showPicker(false)}
      onSelect={(file) => (disabled ? undefined : flow.pick(file))}
    />
  );
}

function Pending({ flow, flat, busy, disabled }: PartProps) {
  const pending = useStore(flow.store, (state) => state.pending);
  if (!pending) return null;
  const isLocked = busy || disabled;
  return (
    <View style={styles.entry}>
      <Text kind="entry">{pending.name}</Text>
      <Text kind="small">原提交结果待核对{!flat && `：${pending.requestId}`}</Text>
      <Button title="核对或提交原传输" disabled={isLocked} onPress={flow.submitAgain} />
      <Button
        kind="link"
        title="停止原提交"
        disabled={isLocked}
        onPress={() => flow.stop(pending)}
      />
    </View>
  );
}

function Transfer({ transfer, ...props }: PartProps & { transfer: DesktopImport }) {
  const { flow, flat, busy, disabled } = props;
  const { name, message, status, computerOnline, requestId } = transfer;
  const isLocked = busy || disabled;
  return (
    <View style={styles.entry}>
      <Text kind="entry">{name || "原素材传输"}</Text>
      <Text kind="small">{message || status}</Text>
      {computerOnline === false && <Text kind="small">原电脑离线，保留回执等待核对。</Text>}
      {!flat && (
        <Text kind="note" selectable>
          {requestId}
        </Text>
      )}
      <View style={styles.actions}>
        <Button
          kind="link"
          title="核对传输状态"
          disabled={busy}
          onPress={() => flow.read(transfer)}
        />
        {canResume(transfer) && (
          <Button
            kind="link"
            title="恢复原传输"
            disabled={isLocked}
            onPress={() => flow.resume(transfer)}
          />
        )}
        {canStop(transfer) && (
          <Button
            kind="link"
            title="停止后续传输"
            disabled={isLocked}
            onPress={() => flow.stop(transfer)}
          />
        )}
        {status === "ready" && <UseButton asset={transfer.asset} {...props} />}
      </View>
    </View>
  );
}

function UseButton({
  asset,
  capabilityId,
  flat,
  busy,
  disabled,
  onImported,
  onCatalogue,
}: PartProps & { asset?: ImportedAsset }) {
  return (
    <Button
      kind={flat && onImported ? "main" : "link"}
      title={onImported ? importProfiles[capabilityId].use : "更新电脑素材目录"}
      disabled={busy || disabled}
      onPress={() => (onImported && asset ? onImported(asset) : onCatalogue())}
    />
  );
}

const styles = StyleSheet.create({
  entry: { gap: spaces.small },
  /** Links have room around them; their words begin where the others do. */
  actions: { flexDirection: "row", flexWrap: "wrap", marginLeft: -20 },
});
