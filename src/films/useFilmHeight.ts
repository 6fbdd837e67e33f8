import { usePageWidth } from "@/ui/pageWidth";

const margins = 56;
const tallest = 420;

/** An upright film gets more room than one that lies on its side. */
export function useFilmHeight(ratio = "16:9"): number {
  const [across = 16, down = 9] = ratio.split(":").map(Number);
  return Math.round(Math.min(((usePageWidth() - margins) * down) / across, tallest));
}
