import type { ViewStyle } from "react-native";
import { useWindowSize } from "@/platform/frame";

const phoneWidth = 430;

/** For what fills a phone and stands in the middle of a wider window. */
export const pageWide: ViewStyle = { width: "100%", maxWidth: phoneWidth, alignSelf: "center" };

export const usePageWidth = () => Math.min(useWindowSize().width, phoneWidth);

/** Points for each unit of the 1080 wide design. */
export const useDesignScale = () => usePageWidth() / 1080;
