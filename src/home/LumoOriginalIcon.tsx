/*
 * Recolours a drawing from lumoIcons by replacing the fixed greys and white in its SVG text, then
 * shows it as a square; a given color overrides both greys but not the white.
 */
import { SvgXml } from "@/platform/svg";
import { lumoPalette } from "@/ui/palettes";
import { lumoIcons } from "./lumoIcons";

interface LumoOriginalIconProps {
  name: keyof typeof lumoIcons;
  size?: number;
  color?: string;
}

export function LumoOriginalIcon({ name, size = 26, color }: LumoOriginalIconProps) {
  const drawing = lumoIcons[name]
    .replace(/#111111|#333333/gi, color ?? lumoPalette.ink)
    .replace(/#666666/gi, color ?? lumoPalette.muted)
    .replace(/\bwhite\b/g, lumoPalette.page)
    .replace('preserveAspectRatio="none"', 'preserveAspectRatio="xMidYMid meet"');
  return <SvgXml xml={drawing} width={size} height={size} />;
}
