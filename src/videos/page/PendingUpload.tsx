import { View } from "react-native";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";

interface PendingUploadProps {
  flow: ToolFlow;
  /** Which picture it is, where the tool may wait for several. */
  name?: string;
  onDismiss(): unknown;
  onContinue(): unknown;
}

/** An upload that an earlier visit left behind. */
export function PendingUpload({ flow, name, onDismiss, onContinue }: PendingUploadProps) {
  const disabled = useLocked(flow);
  return (
    <View style={{ gap: 10 }}>
      <Notice kind="info" text={name ? `${name}上传待确认` : "上次上传的图片待确认"} />
      <ButtonRow>
        <Button
          title="取消本次换图"
          label={name && `取消${name}换图`}
          disabled={disabled}
          onPress={onDismiss}
        />
        <Button
          title={name ? "继续上传" : "继续原图片上传"}
          label={name && `继续上传${name}`}
          disabled={disabled}
          onPress={onContinue}
        />
      </ButtonRow>
    </View>
  );
}
