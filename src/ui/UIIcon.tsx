import { Path, Svg } from "@/platform/svg";
import { type Glyph, glyphs } from "./glyphs";

interface UIIconProps {
  /** One of `glyphs`. Any other name leaves the space empty. */
  name: string;
  size?: number;
  /** The filled form, where the glyph has one. */
  solid?: boolean;
  color?: string;
}

/** As on the phone: without it a browser paints the icon below pictures that come before it. */
const inFlow = { position: "relative" } as const;

const byName: Record<string, Glyph | undefined> = glyphs;

export function UIIcon({ name, size = 18, solid = false, color = "#626a75" }: UIIconProps) {
  const { line, fill } = byName[name] ?? {};
  const isFilled = fill !== undefined && (solid || line === undefined);
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" style={inFlow}>
      {isFilled && <Path d={fill} fill={color} />}
      {!isFilled && (
        <Path
          d={line}
          stroke={color}
          strokeWidth={1.65}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      )}
    </Svg>
  );
}
