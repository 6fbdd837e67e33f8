import type { ComponentProps } from "react";
import { ApkTextLinkSheet } from "@/links/ApkTextLinkSheet";

type AudioLinkSheetProps = Pick<
  ComponentProps<typeof ApkTextLinkSheet>,
  "visible" | "onClose" | "onExtract"
>;

/** Takes the link of a short film whose sound is wanted. */
export const AudioLinkSheet = (props: AudioLinkSheetProps) => (
  <ApkTextLinkSheet
    {...props}
    title="通过链接提取音频"
    inputLabel="音频来源视频链接"
    action="提取音频"
  />
);
