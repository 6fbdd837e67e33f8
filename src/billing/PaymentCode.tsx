/*
 * Draws a WeChat payment address as a QR code, or an error text if the address doesn't have the
 * expected form. The address is checked before anything is encoded, so no other text ends up in a
 * code that someone scans.
 */
import qrcode from "qrcode-generator";
import { View } from "react-native";
import { Path, Rect, Svg } from "@/platform/svg";
import { desktop } from "@/ui/palettes";
import { Text } from "@/ui/Text";

/** What WeChat's own codes hold. */
const payable = /^weixin:\/\/wxpay\/bizpayurl\?[!-~]{1,1800}$/;
/** The light frame without which cameras don't find a code, in modules. */
const margin = 4;

/** Is scanned with WeChat on another phone. */
export function PaymentCode({ url }: { url: string }) {
  // After the question mark only printable ASCII without the space passes, which keeps out blanks,
  // line breaks and Chinese.
  const isPayable = payable.test(url) && !url.endsWith("\n");
  if (!isPayable) return <Text tone="error">支付二维码格式无效，请重新查询订单。</Text>;
  const { size, squares } = drawCode(url);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel="微信订单支付二维码"
      style={{ alignSelf: "center" }}
    >
      <Svg width={230} height={230} viewBox={`0 0 ${size} ${size}`}>
        <Rect width={size} height={size} fill={desktop.surface} />
        <Path d={squares} fill={desktop.ink} />
      </Svg>
    </View>
  );
}

function drawCode(url: string) {
  // Type number 0 lets the library choose the smallest code that holds the address; "M" is the
  // level of error correction.
  const code = qrcode(0, "M");
  code.addData(url, "Byte");
  code.make();
  const modules = Array.from({ length: code.getModuleCount() }, (_, index) => index);
  // Each dark module becomes a unit square in one single path, moved by the margin: row 0, column
  // 0 gives "M4 4h1v1h-1z". A code of 25 modules has a size of 33 with its frame.
  const squares = modules
    .flatMap((row) =>
      modules
        .filter((column) => code.isDark(row, column))
        .map((column) => `M${column + margin} ${row + margin}h1v1h-1z`),
    )
    .join("");
  return { size: modules.length + 2 * margin, squares };
}
