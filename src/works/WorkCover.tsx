import { useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import { FilmStill } from "@/library/FilmStill";
import { Picture } from "@/platform/Picture";
import { mediaViewport } from "@/ui/mediaViewport";
import { useTheme } from "@/ui/theme";
import { useWorkPreview } from "./detail/useWorkPreview";
import type { WorkRecord } from "./workRecords";

interface WorkCoverProps {
  accountId: string;
  work: WorkRecord;
}

/** Fills its parent with the picture or the first moment of a work, once the reader stops at it. */
export const WorkCover = (props: WorkCoverProps) => useRest() && <Cover {...props} />;

const pause = 160;
let movedAt = 0;
mediaViewport.subscribe(() => {
  movedAt = performance.now();
});

/** Opening pictures and films would hold up the finger that scrolls past them. */
function useRest() {
  const [isResting, setResting] = useState(false);
  useEffect(() => {
    let timer = setTimeout(check, pause);
    function check() {
      const wait = movedAt + pause - performance.now();
      if (wait <= 0) setResting(true);
      else timer = setTimeout(check, wait);
    }
    return () => clearTimeout(timer);
  }, []);
  return isResting;
}

function Cover({ accountId, work }: WorkCoverProps) {
  const { preview } = useWorkPreview(accountId, work);
  const { raised } = useTheme();
  const [failed, setFailed] = useState("");
  if (!preview || preview.url === "" || preview.url === failed) return null;
  const { url } = preview;
  if (work.mediaKind === undefined) return <FilmStill key={url} url={url} />;
  // Nothing shines through a picture without a background.
  const style = [StyleSheet.absoluteFill, { backgroundColor: raised }];
  return <Picture address={url} style={style} onError={() => setFailed(url)} />;
}
