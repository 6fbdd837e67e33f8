import { ShippedPicture } from "@/platform/ShippedPicture";

const picture = require("../../assets/brand-day.png");

export const BrandMark = ({ size = 64 }: { size?: number | "100%" }) => (
  <ShippedPicture picture={picture} style={{ width: size, height: size }} />
);
