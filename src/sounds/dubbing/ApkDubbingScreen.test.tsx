/*
 * Checks the dubbing screen through its labels and buttons, with a small hand-made service or with
 * none. The tests cover a text that the service refuses, the messages shown where no service
 * stands behind an action, the service's right to step in before a sheet opens, and the way to a
 * speech that is already waiting.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { ApkDubbingScreen } from "./ApkDubbingScreen";

const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

test("a text that is refused closes nothing, however it comes in", async () => {
  // Throws at once, as the flow's write does with a text that is too long.
  const onText = () => {
    throw new Error("too long");
  };
  const service = { form: { text: "原文" }, onText, onGenerate() {} };
  render(<ApkDubbingScreen clone service={service} onBack={() => {}} />);
  const ways = [
    () => fireEvent.changeText(screen.getByLabelText("配音文案"), "长"),
    () => press("清空配音文案"),
    () => press("粘贴"),
  ];
  // The form of this service never changes, so the old text must still be on show after typing,
  // clearing and pasting.
  for (const change of ways) {
    change();
    expect(await screen.findByText("请手动粘贴内容")).toBeTruthy();
    expect(screen.getByDisplayValue("原文")).toBeTruthy();
  }
});

test("without a service it is a form whose actions say what is missing", () => {
  render(<ApkDubbingScreen clone onBack={() => {}} />);
  press("合成音频");
  expect(screen.getByText("请输入配音文案")).toBeTruthy();
  // With no service the screen keeps the text itself, so the same button now gets past the check
  // for an empty text and reaches the next message.
  fireEvent.changeText(screen.getByLabelText("配音文案"), "大家好");
  press("合成音频");
  expect(screen.getByText("当前配音服务暂不可用，请稍后再试")).toBeTruthy();
  press("创建我的声音");
  press("接受并继续");
  expect(screen.getByText("当前录音与音色复刻服务暂不可用，请稍后再试")).toBeTruthy();
});

test("what is still on its way to the text comes before another wish or link", () => {
  // An answer of true means that the service has shown something itself, so neither sheet may open
  // and the buttons inside them must be absent.
  const ways = { showWriting: jest.fn(() => true), showLink: jest.fn(() => true) };
  const service = { form: { text: "" }, onText() {}, onGenerate() {}, ...ways };
  render(<ApkDubbingScreen clone service={service} onBack={() => {}} />);
  press("AI帮你写");
  press("提取文案");
  expect(ways.showWriting).toHaveBeenCalledTimes(1);
  expect(ways.showLink).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole("button", { name: "开始创作" })).toBeNull();
  expect(screen.queryByRole("button", { name: "获取文字内容" })).toBeNull();
});

test("a speech that waits can be looked at, whatever else is locked", () => {
  const onGenerate = jest.fn();
  // The lock and the empty text would each stop a new order; hasReceipt overrides both.
  const service = { form: { text: "" }, hasReceipt: true, disabled: true, onText() {}, onGenerate };
  render(<ApkDubbingScreen clone service={service} onBack={() => {}} />);
  press("合成音频");
  expect(onGenerate).toHaveBeenCalledTimes(1);
});
