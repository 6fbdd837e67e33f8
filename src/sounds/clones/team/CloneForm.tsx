import { View } from "react-native";
import { useStore } from "zustand";
import { bytes } from "@/library/bytes";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { ListenButton } from "../request/ListenButton";
import type { CloneSheet } from "./CloneSheets";
import type { CloneFlow } from "./cloneFlow";

interface CloneFormProps {
  flow: CloneFlow;
  onOpen(sheet: CloneSheet): void;
}

export function CloneForm({ flow, onOpen }: CloneFormProps) {
  const { name, language, authorized, sample } = useStore(flow.store, ({ form }) => form);
  const options = useStore(flow.catalog, (state) => state.options);
  const disabled = useLocked(flow);
  // What couldn't be read at first is read again before there is a price.
  const isServed = options?.ready !== false;
  const isWhole = isServed && sample && authorized && name.trim() !== "";
  return (
    <View style={{ gap: 20 }}>
      <Section title="声音样本">
        <Text kind="note">
          建议10–20秒清晰单人声音，支持10–60秒样本；音频或视频不超过50MB。请避免背景音乐和多人说话。
        </Text>
        <Group>
          <Row
            icon="microphone"
            label="选择声音样本"
            title={sample?.name ?? "上传或选择声音样本"}
            note={sample ? `${bytes(sample.size)} · 点击更换` : "从当前团队素材选择音频或视频"}
            disabled={disabled}
            onPress={() => onOpen("sample")}
          />
        </Group>
        {sample && (
          <ListenButton
            flow={flow}
            file={sample}
            title="试听原始样本"
            page={{ title: "声音样本试听" }}
          />
        )}
      </Section>
      <Field
        isTitled
        label="音色名称"
        placeholder="为音色起一个名字"
        value={name}
        editable={!disabled}
        onChangeText={flow.writeName}
      />
      <Group>
        <Row
          title="样本语种"
          label="选择样本语种"
          value={language}
          disabled={disabled}
          onPress={() => onOpen("language")}
        />
      </Group>
      <VoiceConsent
        checked={authorized}
        label="我确认该声音属于本人，或已取得声音本人的明确授权，同意用于创建及在当前团队使用音色。"
        disabled={disabled}
        onChange={() => flow.edit({ authorized: !authorized })}
      />
      <Button
        kind="main"
        title="核验样本并获取算力报价"
        disabled={disabled || !isWhole}
        onPress={() => flow.getQuote()}
      />
      <Notice kind="info" text={isServed ? "" : "声音处理服务暂时不可用，请稍后重新读取配置。"} />
    </View>
  );
}
