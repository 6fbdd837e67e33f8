import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import type { RelayClient } from "./relayClient";
import type { DesktopConnection } from "./relayRecords";

const usualWords = {
  link: "电脑一次性连接链接",
  check: "核对连接并继续",
  pair: "连接本人的电脑",
};

interface ConnectionFormProps {
  relay: RelayClient;
  steps: Steps;
  /** What the controls are called. */
  words?: typeof usualWords;
  /** Checks and pairs at any time, whether or not there is a connection. */
  isWhole?: boolean;
  /** What the desktop client does for the tool. */
  note: string;
  /** What to know of a simulated desktop client. */
  isolatedNote?: string;
  /** What was stored has been read; a new pairing would drop it. */
  isLoaded: boolean;
  onCheck(): void;
  /** Gets the link as it was pasted; true once it has led to a connection. */
  onPair(ticket: string): Promise<boolean>;
  onDisconnect?(): void;
}

/** Shows whether the user's desktop client is there, and pairs it by the link that it shows. */
export function ConnectionForm({
  relay,
  steps,
  note,
  isolatedNote,
  words = usualWords,
  isWhole = false,
  ...props
}: ConnectionFormProps) {
  const { isLoaded, onCheck, onPair, onDisconnect } = props;
  const { connection, isIsolated } = useStore(relay.store);
  const busy = useStore(steps.state, isUserBusy);
  const error = useStore(steps.state, (state) => state.error);
  const [ticket, setTicket] = useState("");
  const isConnected = connection?.connected === true;
  return (
    <>
      <Text kind="small">{note}</Text>
      {isConnected && (
        <>
          <Text kind="section">{deviceText(connection.device)}</Text>
          {connection.expiresAt && (
            <Text kind="note">授权有效至 {timeText(connection.expiresAt)}</Text>
          )}
        </>
      )}
      {(connection?.connected !== false || isWhole) && (
        <Button
          kind={isWhole || !isConnected ? "plain" : "main"}
          title={words.check}
          disabled={busy}
          onPress={onCheck}
        />
      )}
      {isConnected && onDisconnect && (
        <Button kind="link" title="断开手机连接" disabled={busy} onPress={onDisconnect} />
      )}
      {(!isConnected || isWhole) && (
        <>
          <Field
            label={words.link}
            placeholder="粘贴本人电脑版的一次性连接链接"
            value={ticket}
            editable={!busy}
            secureTextEntry
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="off"
            onChangeText={setTicket}
          />
          <Button
            kind="main"
            title={words.pair}
            disabled={busy || !isLoaded || ticket.trim() === ""}
            onPress={async () => (await onPair(ticket)) && setTicket("")}
          />
        </>
      )}
      {isIsolated && isolatedNote && <Text kind="note">{isolatedNote}</Text>}
      <Notice text={error} />
    </>
  );
}

export const deviceText = ({ name, online }: { name: string; online: boolean }) =>
  `${name} · ${online ? "在线" : "离线"}`;

/** What leads to the connection. Until that was read, nobody knows whether there is one. */
export function computerText(connection?: DesktopConnection): string {
  if (!connection) return "执行电脑";
  return connection.connected ? deviceText(connection.device) : "连接执行电脑";
}

interface ConnectionSheetProps extends ConnectionFormProps {
  visible: boolean;
  closeLabel: string;
  onClose(): void;
}

/** The same on a sheet, which stays while something is under way. */
export function ConnectionSheet({ visible, closeLabel, onClose, ...form }: ConnectionSheetProps) {
  const busy = useStore(form.steps.state, isUserBusy);
  const close = () => !busy && onClose();
  return (
    <Sheet name={visible ? "connection" : undefined} closeLabel="关闭连接面板" onClose={close}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <View style={styles.heading}>
          <Text kind="section">连接执行电脑</Text>
          <HeaderButton title="关闭" label={closeLabel} disabled={busy} onPress={close} />
        </View>
        <ConnectionForm {...form} />
      </ScrollView>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: spaces.large, padding: spaces.large },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
