/*
 * Shows the choices of the flow and sends each press back to it; the form keeps no state of its
 * own. Without a project there is only an invitation to choose one. With a project come the face,
 * the sound, the consent and the button that asks for a plan, which all go by one lock worked out
 * from the steps and the request.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, spaces, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { ComputerOff } from "../relay/ComputerOff";
import { isLocked } from "../relay/relayedRequest";
import { isOnline } from "../relay/relayRecords";
import { isComplete, namesOf } from "./avatarChoices";
import type { AvatarFilmFlow } from "./avatarFilmFlow";

interface FormProps {
  flow: AvatarFilmFlow;
}

/**
 * The form works out the lock once and hands it down, so its parts can't disagree about whether
 * something may be pressed.
 */
interface PartProps extends FormProps {
  disabled: boolean;
}

/** Who is to speak, and which sound. */
export function AvatarFilmForm({ flow }: FormProps) {
  const choices = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  const disabled = isLocked(steps, request);
  // A name comes from the catalogue first, then from what was remembered with the choice, then
  // from a placeholder. A restored choice thus stays readable before any catalogue is there.
  const names = namesOf(choices);
  // A plan needs more than an unlocked form: the computer has to be online, consent given, and
  // both the face and the sound listed under this project in an available catalogue. With restored
  // ids but no catalogue the rows show names, yet isComplete is false and the button stays off.
  return (
    <>
      <Group>
        <Row
          title="所属项目"
          value={names.project}
          disabled={disabled}
          onPress={flow.openProjects}
        />
      </Group>
      {choices.projectId === "" ? (
        <Start flow={flow} disabled={disabled} />
      ) : (
        <>
          <Text kind="note">
            选择当前项目的形象和一份已完成配音，先核对方案与算力预算，再开始合成。
          </Text>
          <Speaker flow={flow} name={names.avatar} disabled={disabled} />
          <Group>
            <Row
              title="驱动配音"
              value={names.audio}
              disabled={disabled}
              onPress={() => flow.openSheet("audio")}
            />
          </Group>
          <Text kind="note">配音大于2秒、至8分钟，不超过30MB。可从团队素材添加已完成配音。</Text>
          <VoiceConsent
            label="我已取得本次所选形象和声音的使用授权"
            checked={choices.consent}
            disabled={disabled}
            onChange={flow.agree}
          />
          <ComputerOff
            relay={flow.relay}
            steps={flow.steps}
            onConnect={() => flow.openSheet("computer")}
            onCheck={flow.connect}
          />
          <Button
            kind="main"
            title="生成分身方案"
            disabled={disabled || !isOnline(connection) || !isComplete(choices)}
            onPress={flow.plan}
          />
        </>
      )}
    </>
  );
}

function Speaker({ flow, name, disabled }: PartProps & { name: string }) {
  const { surface, line, link, faint } = useTheme();
  // An empty id means that nothing is chosen. The colour goes by the id and not by the name,
  // because the name is filled with a placeholder even then.
  const isChosen = useStore(flow.store, ({ avatarId }) => avatarId !== "");
  return (
    <Touch
      label="选择分身形象"
      disabled={disabled}
      style={[styles.speaker, { backgroundColor: surface, borderColor: line }]}
      onPress={() => flow.openSheet("avatar")}
    >
      <UIIcon name="face" size={40} color={isChosen ? link : faint} />
      <Text kind="entry" numberOfLines={2} style={styles.centred}>
        {name}
      </Text>
      <Text kind="note">使用当前项目已保存的形象</Text>
    </Touch>
  );
}

function Start({ flow, disabled }: PartProps) {
  const { link } = useTheme();
  // Compares with false on purpose: while the connection is still undefined nothing is known, and
  // the button speaks of choosing a project. Only a known missing connection changes its title;
  // the press calls openProjects either way.
  const isUnpaired = useStore(
    flow.relay.store,
    ({ connection }) => connection?.connected === false,
  );
  return (
    <View style={styles.start}>
      <UIIcon name="user" size={32} color={link} />
      <Text kind="title">从项目形象开始创作</Text>
      <Text kind="small" tone="muted" style={styles.centred}>
        选择团队项目，使用已有形象和配音制作分身视频。
      </Text>
      <Button
        kind="main"
        title={isUnpaired ? "连接执行电脑" : "选择分身项目"}
        disabled={disabled}
        onPress={flow.openProjects}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  speaker: {
    minHeight: 150,
    alignItems: "center",
    justifyContent: "center",
    gap: spaces.small,
    padding: spaces.large,
    borderWidth: 1,
    borderRadius: radii.card,
  },
  start: { alignItems: "center", gap: spaces.medium, paddingVertical: 48 },
  centred: { textAlign: "center" },
});
