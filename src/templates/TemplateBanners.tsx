/*
 * Shows the banners as a paged strip that advances every five seconds while nothing covers it. The
 * index in state says which banner is current: the timer sets it before scrolling, and a finger
 * sets it through the scroll events once the strip has come to rest. A touch is noted in a ref,
 * which the timer checks on each tick.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { ScrollView, StyleSheet } from "react-native";
import type { FeatureRequest } from "@/home/homeCatalog";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { usePageWidth } from "@/ui/pageWidth";
import { Touch } from "@/ui/Touch";
import { orlimTemplateScreenData } from "./orlimTemplateScreenData";

const { banners } = orlimTemplateScreenData;

interface TemplateBannersProps {
  /** Something covers the strip, so it stays where it is. */
  isCovered: boolean;
  onFeature(entry: FeatureRequest): void;
}

/** Moves on by itself, one banner at a time, unless a finger rests on it. */
export function TemplateBanners({ isCovered, onFeature }: TemplateBannersProps) {
  const width = usePageWidth();
  // The width of one banner and so the distance between two: 336 on a page 360 wide.
  const step = width - 24;
  const strip = useRef<ScrollView>(null);
  const isTouched = useRef(false);
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [index, setIndex] = useState(0);
  const show = (next: number, animated: boolean) =>
    strip.current?.scrollTo({ x: next * step, animated });

  // Reads the latest index and step without restarting the interval. After the last banner the
  // remainder is 0, and the strip jumps there without animation instead of running back past all
  // the others.
  const advance = useEffectEvent(() => {
    if (isTouched.current) return;
    const next = (index + 1) % banners.length;
    setIndex(next);
    show(next, next !== 0);
  });
  // Covering the strip stops the timer; uncovering it starts a full five seconds anew.
  useEffect(() => {
    if (isCovered) return;
    const timer = setInterval(() => advance(), 5000);
    return () => clearInterval(timer);
  }, [isCovered]);

  // A window of another width has its banners at other places.
  const align = useEffectEvent((_: number) => show(index, false));
  // The step is passed only to make the effect depend on it; align itself uses the current one.
  useEffect(() => align(step), [step]);

  // Each scroll event restarts the wait, so the index changes only after 150 ms without movement
  // and not for banners passed on the way. With a step of 336, an offset of 500 gives 1.49, so
  // banner 1. The limits catch an offset beyond either end.
  const settle = (offset: number) => {
    clearTimeout(settling.current);
    settling.current = setTimeout(() => {
      const nearest = Math.round(offset / step);
      setIndex(Math.min(Math.max(nearest, 0), banners.length - 1));
    }, 150);
  };
  // Keeps a wait that is still running from setting state after the strip is gone.
  useEffect(() => () => clearTimeout(settling.current), []);

  const hold = () => {
    isTouched.current = true;
  };
  const release = () => {
    isTouched.current = false;
  };
  return (
    <ScrollView
      ref={strip}
      horizontal
      pagingEnabled
      accessibilityLabel={`同款推荐第${index + 1}页`}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      style={[styles.strip, { width: step, height: (width * 296) / 1080 }]}
      onTouchStart={hold}
      onTouchEnd={release}
      onTouchCancel={release}
      // A phone cancels the touch as soon as the finger moves the strip.
      onScrollBeginDrag={hold}
      onScrollEndDrag={release}
      onScroll={({ nativeEvent }) => {
        settle(nativeEvent.contentOffset.x);
        mediaViewport.notify();
      }}
    >
      {banners.map(({ displayUrl, inspiration }) => (
        <Touch
          key={inspiration.id}
          label={inspiration.title}
          style={{ width: step }}
          onPress={() => onFeature(inspiration)}
        >
          <OrlimCover url={displayUrl} height={(width * 296) / 1080} />
        </Touch>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, alignSelf: "center", borderRadius: 10 },
});
