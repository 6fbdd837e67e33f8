import { useState } from "react";
import { StyleSheet } from "react-native";
import { digits } from "@/account/digits";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import type { ShareForm } from "./shareForm";
import { longestShareName } from "./workShareRecords";

interface ShareFieldsProps {
  form: ShareForm;
  disabled: boolean;
  edit(change: Partial<ShareForm>): void;
}

const validities: [ShareForm["validDays"], string][] = [
  ["keep", "保留原有效期"],
  [1, "1天"],
  [7, "7天"],
  [30, "30天"],
  [0, "长期"],
];

/** The name, the end and the rights of a link. An existing one may keep its end. */
export function ShareFields({
  form,
  disabled,
  edit,
  canKeepEnd = false,
}: ShareFieldsProps & { canKeepEnd?: boolean }) {
  const [isChoosing, setChoosing] = useState(false);
  const { name, validDays, allowDownload } = form;
  const offered = validities.filter(([days]) => canKeepEnd || days !== "keep");
  return (
    <>
      <Field
        isTitled
        label="分享名称"
        value={name}
        maxLength={longestShareName}
        editable={!disabled}
        onChangeText={(text) => edit({ name: text })}
      />
      <Group>
        <Row
          title="有效期"
          value={validities.find(([days]) => days === validDays)?.[1]}
          disabled={disabled}
          onPress={() => setChoosing(true)}
        />
        <Row
          isTicked
          title="允许下载"
          label="允许接收人下载成片"
          selected={allowDownload}
          disabled={disabled}
          onPress={() => edit({ allowDownload: !allowDownload })}
        />
      </Group>
      <Sheet
        name={isChoosing ? "validity" : undefined}
        closeLabel="返回分享配置"
        onClose={() => setChoosing(false)}
      >
        <Text kind="title" style={styles.title}>
          分享有效期
        </Text>
        {offered.map(([days, title]) => (
          <Row
            key={days}
            title={title}
            selected={days === validDays}
            onPress={() => {
              edit({ validDays: days });
              setChoosing(false);
            }}
          />
        ))}
      </Sheet>
    </>
  );
}

export const PinField = ({ form, disabled, edit }: ShareFieldsProps) => (
  <Field
    label="成片分享访问密码"
    placeholder="请输入4位数字访问密码"
    value={form.pin}
    secureTextEntry
    keyboardType="number-pad"
    editable={!disabled}
    onChangeText={(text) => edit({ pin: digits(text, 4) })}
  />
);

const styles = StyleSheet.create({ title: { paddingVertical: 14, textAlign: "center" } });
