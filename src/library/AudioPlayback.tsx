import { SoundPlayer, type SoundWords } from "./media/SoundPlayer";

const words: SoundWords = {
  play: "播放音频",
  replay: "从头播放",
  loading: "正在加载音频…",
  late: "音频尚未载入，请关闭后重新打开获取访问链接。",
  noSession: "音频会话未建立，请重新打开试听",
  notPlayed: "暂时无法播放，请重新获取音频链接",
  broken: "音频播放失败，请检查网络或重新打开试听。",
};

interface AudioPlaybackProps {
  url: string;
  playsAtOnce?: boolean;
}

export const AudioPlayback = ({ url, playsAtOnce }: AudioPlaybackProps) => (
  <SoundPlayer key={url} address={url} words={words} playsAtOnce={playsAtOnce} />
);
