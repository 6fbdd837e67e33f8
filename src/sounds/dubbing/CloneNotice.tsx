/*
 * Shows numbered advice for a recording, then the message from the page and the button that
 * accepts, which hands all further steps to onAccept.
 */
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";

/**
 * Each line is also its own React key, so no two may be alike. The numbers come from the position,
 * starting at 1.
 */
const lines = [
  "音频时长：10-30秒",
  "在安静的环境下录制，确保没有其他声音干扰，只能有一个人在说话",
  "保持音量大小、语速稳定，注意断句发音和情绪管理",
  "录制时尽量避免产生干扰声音，比如衣服摩擦、吞咽口水等杂音",
  "录制后请认真试听，如不符合要求的，请重新录制",
];

interface CloneNoticeProps {
  disabled?: boolean;
  message: string;
  onAccept(): void;
}

/** What makes a good recording of one's own voice. */
export const CloneNotice = ({ disabled, message, onAccept }: CloneNoticeProps) => (
  <>
    <Text>为保证音色复刻效果，请您参考以下说明，录制自己的声音素材。</Text>
    {lines.map((line, index) => (
      <Text key={line}>
        {index + 1}　{line}
      </Text>
    ))}
    <Notice text={message} />
    <Button kind="main" title="接受并继续" disabled={disabled} onPress={onAccept} />
  </>
);
