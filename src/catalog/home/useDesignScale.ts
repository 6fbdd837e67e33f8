import { useWindowSize } from "@/platform/frame";

export const phoneWidth = 430;

/** Points for each unit of the 1080 wide design. On windows wider than a phone it grows no more. */
export const useDesignScale = () => Math.min(useWindowSize().width, phoneWidth) / 1080;
