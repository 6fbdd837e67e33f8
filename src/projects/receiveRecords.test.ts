import { teamProjectShareCode } from "./receiveRecords";

const code = "903de82fe62d3c37a5b9982dc683e214d12c6850ef402227";

test.each([
  [`  ${code}\n`, code],
  [`共享码：\n${code.toUpperCase()}\n请在 7 天内接收`, code],
  [`shared CODE : ${code}`, code],
  [code.toUpperCase(), undefined],
  [`共享码：${code}a`, undefined],
  [`请接收 共享码：${code}`, undefined],
  [code.padEnd(4097), undefined],
])("finds the code in %j", (pasted, found) => {
  const read = () => teamProjectShareCode(pasted);
  if (found) expect(read()).toBe(found);
  else expect(read).toThrow("共享码格式无效");
});
