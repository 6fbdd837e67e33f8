/*
 * Checks which addresses are drawn as a code and which are answered with the error text.
 */
import { render, screen } from "@testing-library/react-native";
import { PaymentCode } from "./PaymentCode";

const prefix = "weixin://wxpay/bizpayurl?";
const problem = "支付二维码格式无效，请重新查询订单。";

// The limit of 1800 counts what follows the question mark, not the whole address. The bare prefix
// fails because at least one character must follow.
test.each([
  ["a usual address", `${prefix}pr=a1B2c3`, true],
  ["the longest one", prefix + "~".repeat(1800), true],
  ["a longer one", prefix + "~".repeat(1801), false],
  ["nothing to pay", prefix, false],
  ["a blank", `${prefix}pr=a b`, false],
  ["Chinese", `${prefix}pr=付`, false],
  ["a line break at its end", `${prefix}pr=a\n`, false],
  ["capitals", `${prefix.toUpperCase()}pr=a`, false],
  ["an address of the web", "https://pay.example/?pr=a", false],
])("%s", (_, url, isDrawn) => {
  render(<PaymentCode url={url} />);
  // Exactly one of the two may show: a code or the problem.
  expect(screen.queryByLabelText("微信订单支付二维码") !== null).toBe(isDrawn);
  expect(screen.queryByText(problem) !== null).toBe(!isDrawn);
});
