/*
 * Draws vector pictures with the browser's own SVG elements. The shapes are bare tag names, which
 * JSX takes as components, so their props reach the DOM unchanged. `Svg` adapts the outer element,
 * while `SvgXml` shows a drawing given as text through an image.
 */
import { StyleSheet } from "react-native";
import type { SvgProps } from "react-native-svg";

// A browser draws these by itself.
export const Circle = "circle";
export const Defs = "defs";
export const G = "g";
export const LinearGradient = "linearGradient";
export const Path = "path";
export const RadialGradient = "radialGradient";
export const Rect = "rect";
export const Stop = "stop";

/**
 * React Native styles may be nested lists, so they are flattened for the DOM; a `flexShrink` among
 * them wins over the 0.
 */
export const Svg = ({ width, height, viewBox, fill, style, children }: SvgProps) => (
  <svg
    aria-hidden
    width={String(width)}
    height={String(height)}
    viewBox={viewBox}
    fill={typeof fill === "string" ? fill : undefined}
    style={{ flexShrink: 0, ...Object(StyleSheet.flatten(style)) }}
  >
    {children}
  </svg>
);

/** A whole drawing as text. */
export function SvgXml({ xml, width, height }: { xml: string; width: number; height: number }) {
  // An image reads the drawing as a document of its own, which needs the namespace.
  const drawing = xml.replace("<svg", '<svg xmlns="http://www.w3.org/2000/svg"');
  const address = `data:image/svg+xml,${encodeURIComponent(drawing)}`;
  return <img src={address} alt="" width={width} height={height} />;
}
