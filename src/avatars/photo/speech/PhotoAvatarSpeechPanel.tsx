/*
 * Shows one synthesis flow in two places: a sheet that asks for agreement to the quote, and a page
 * for what became of the speech. Both name the voice through the same function, so price and
 * outcome describe it alike. The page's main button hands the finished sound to the taker that
 * came in with the props.
 */
import { useWaiting } from "@/paid/toolControls";
import { useResultView } from "@/paid/useResultView";
import { SynthesisPage } from "@/sounds/synthesis/SynthesisPage";
import { SynthesisQuoteSheet } from "@/sounds/synthesis/SynthesisQuoteSheet";
import type { SpeechConfig } from "@/sounds/synthesis/synthesisForm";
import { Button } from "@/ui/Button";
import { speakers } from "../photoAvatarCatalog";
import type { AnchorSpeechFlow } from "./anchorSpeechFlow";
import type { SpeechTaker } from "./speechTaker";
import { speechWords, tuningOf } from "./speechWords";

interface PhotoAvatarSpeechPanelProps extends SpeechTaker {
  flow: AnchorSpeechFlow;
  /** Each new one shows the pending speech again. */
  openVersion: number;
}

/**
 * The tuning shows only where it is unusual: with rate 1.2 and no pitch the line ends in " · 1.2
 * 倍速".
 */
const nameOf = ({ speakerId, ...tuning }: SpeechConfig) =>
  `${speakers.find(({ id }) => id === speakerId)?.name} · 无背景音乐${tuningOf(tuning)}`;

/** The price of a script in a voice of the catalog, and what became of it. */
export function PhotoAvatarSpeechPanel(props: PhotoAvatarSpeechPanelProps) {
  // What remains after these two is the taker, passed on whole when the button is pressed.
  const { flow, openVersion, ...taker } = props;
  const view = useResultView(flow, openVersion);
  const disabled = useWaiting(flow);
  return (
    <>
      <SynthesisQuoteSheet
        flow={flow}
        nameOf={nameOf}
        title={speechWords.quote}
        soundNote="完整人声不足3秒时只在尾部补静音至3秒，供人物口型使用。"
        notice="以上为本次完整配音的算力预占上限。配音完成后另行确认人物检测和口型视频报价，本次不自动提交视频。按实际回执结算。中断后核对原任务；剩余段需明确继续，避免重复生成。"
      />
      <SynthesisPage
        flow={flow}
        nameOf={nameOf}
        view={view}
        words={speechWords}
        action={
          <Button
            kind="main"
            title={speechWords.use}
            disabled={disabled}
            onPress={() => flow.handOver(taker)}
          />
        }
      />
    </>
  );
}
