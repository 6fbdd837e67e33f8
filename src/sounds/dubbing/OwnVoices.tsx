/*
 * Lists the cloned voices as a radio group, with a spinner while they are late, a link to read
 * them again if the service offers that, and a button for a new voice.
 */
import { ActivityIndicator } from "react-native";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import type { DubbingPageService } from "./dubbingPageService";

interface OwnVoicesProps {
  service?: DubbingPageService;
  /**
   * Not affected by disabled. The page decides what follows: the notice first, or straight on when
   * a clone order already has a receipt.
   */
  onCreate(): void;
}

/** The user's cloned voices, and the way to another one. */
export function OwnVoices({ service, onCreate }: OwnVoicesProps) {
  // Without a service the list is empty and its group is left out, so only the button for a new
  // voice remains.
  const { voices = [], voiceId, disabled, areVoicesLate } = service ?? {};
  const { muted } = useTheme();
  return (
    <>
      {voices.length > 0 && (
        <Group accessibilityRole="radiogroup">
          {voices.map(({ id, name }) => (
            <Row
              key={id}
              title={name}
              label={`本人音色 ${name}`}
              selected={id === voiceId}
              disabled={disabled}
              onPress={() => service?.onCloneVoice?.(id)}
            />
          ))}
        </Group>
      )}
      {areVoicesLate && <ActivityIndicator accessibilityLabel="正在读取我的声音" color={muted} />}
      {service?.onReadVoices && (
        <Button
          kind="link"
          title="重新读取我的声音"
          disabled={disabled}
          onPress={service.onReadVoices}
        />
      )}
      <Button title="✚ 创建我的声音" label="创建我的声音" onPress={onCreate} />
    </>
  );
}
